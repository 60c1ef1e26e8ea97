// The records with a handful of fields: varbits, floors, render animations and spot animations.
import { describe, expect, test } from "vitest";
import { overlay, underlay } from "../../sample/encode/configs";
import {
  CONFIG_667,
  CONFIG_742,
  CONFIG_VN,
  GROUP_ENTITY_DATA,
  GROUP_OVERLAY,
  GROUP_SPOT_ANIM,
  GROUP_UNDERLAY,
  GROUP_VARBIT,
} from "../../src/definitions/ConfigSource";
import { loadEntityData } from "../../src/definitions/entityData";
import { FloorCache, FloorOverlay, FloorUnderlay } from "../../src/definitions/floors";
import { loadSpotAnimation } from "../../src/definitions/spotAnimation";
import { loadVarbit, VarbitDefinition } from "../../src/definitions/varbit";
import { configSource, field, olderCounts, open, record } from "./records";

const sizes = olderCounts(100);

// A varbit is a range of bits in a varp, both ends included. Bit 3 of 8 is 1, bits 1 and 2 of -8
// are 0, and the full range 0 to 31 must give back -8 with its sign. Ranges that end before they
// start or beyond bit 31 read 0, as does varp 6, which lies outside the array of six.
describe("a varbit", () => {
  test.each([
    [[5, 3, 3], 8, 1],
    [[5, 0, 31], -8, -8],
    [[5, 1, 2], -8, 0],
    [[5, 3, 2], -1, 0],
    [[5, 0, 32], -1, 0],
    [[6, 0, 7], -1, 0],
  ])("%j of %i reads %i", ([setting, start, end], varp, value) => {
    const varbit = VarbitDefinition.decode(open(field(1).short(setting).byte(start).byte(end)));
    expect(varbit.read([0, 0, 0, 0, 0, varp])).toBe(value);
  });

  // The same id has a different setting in each archive, so the result tells which one was read.
  // The non-vintage record is found in the 742 archive although the sizes describe the older
  // build.
  test("comes from its own edition, and is empty when it is missing", () => {
    const varbit = (setting: number) => record(field(1).short(setting).byte(0).byte(1));
    const source = configSource({
      [CONFIG_VN]: { [GROUP_VARBIT]: { 1: varbit(10) } },
      [CONFIG_742]: { [GROUP_VARBIT]: { 1: varbit(20) } },
    });
    expect(loadVarbit(1, true, source, sizes).setting).toBe(10);
    expect(loadVarbit(1, false, source, sizes).setting).toBe(20);
    expect(loadVarbit(2, true, source, sizes)).toEqual(new VarbitDefinition());
  });
});

describe("floors", () => {
  // The hue inside the braces is the underlay's and the last number is the overlay's. For 0x405020
  // the channels are 64, 80 and 32, so the chroma is 80 - 32 = 48 and the hue is 2/9 of the
  // circle. The overlay has 2/9 × 256 = 56.9, cut to 56, while the underlay weights it by chroma:
  // 2/9 × 48 = 10.7, cut to 10. Greys keep a chroma of 1, and a hue just below red stays negative
  // instead of wrapping round.
  test.each([
    [0xff0000, { hue: 0, saturation: 255, lightness: 127, chroma: 255 }, 0],
    [0x0000ff, { hue: 170, saturation: 255, lightness: 127, chroma: 255 }, 170],
    [0xff00ff, { hue: -42, saturation: 255, lightness: 127, chroma: 255 }, -42],
    [0x808080, { hue: 0, saturation: 0, lightness: 128, chroma: 1 }, 0],
    [0xffffff, { hue: 0, saturation: 0, lightness: 255, chroma: 1 }, 0],
    [0x405020, { hue: 10, saturation: 109, lightness: 56, chroma: 48 }, 56],
  ])("of colour %i are blended by its hue", (color, blended, hue) => {
    expect(FloorUnderlay.decode(underlay(color))).toEqual({ color, varn: false, ...blended });
    const { saturation, lightness } = blended;
    expect(FloorOverlay.decode(overlay({ rgb: color }))).toMatchObject({
      hue,
      saturation,
      lightness,
    });
  });

  test("may be textured and have a colour of their own on the minimap", () => {
    // Fields 3, 5, 11 and 13 come first, so the texture and the second colour are right only if
    // their data is taken in full. 200 must be read as an unsigned byte.
    const bytes = record(
      ...[field(3).short(1), field(5), field(11).byte(1), field(13).medium(1)],
      ...[field(2).byte(200), field(7).medium(0x405020)],
    );
    expect(FloorOverlay.decode(bytes)).toMatchObject({
      color: 0,
      texture: 200,
      hue: 0,
      lightness: 0,
      secondaryRgb: 0x405020,
      secondaryHue: 56,
      secondarySaturation: 109,
      secondaryLightness: 56,
    });
  });

  test("are decoded once, and vintage squares make do with later ones", () => {
    const source = configSource({
      [CONFIG_VN]: {
        [GROUP_UNDERLAY]: { 1: underlay(1) },
        [GROUP_OVERLAY]: { 1: overlay({ rgb: 2 }) },
      },
      [CONFIG_667]: { [GROUP_UNDERLAY]: { 1: underlay(3), 2: underlay(4) } },
    });
    // The second argument of each lookup below asks for the later edition when true. Underlay 1
    // exists in both, so the cache has to keep the two apart.
    const floors = new FloorCache(source, { underlayHm2: 100, overlayHm2: 100 });
    expect(floors.underlay(1, false)).toMatchObject({ color: 1, varn: true });
    expect(floors.underlay(1, true)).toMatchObject({ color: 3, varn: false });
    expect(floors.overlay(1, false)).toMatchObject({ color: 2, varn: true });
    // Vintage has no underlay 2, so both lookups end at the later record, and even at the same
    // object.
    expect(floors.underlay(2, false)).toBe(floors.underlay(2, true));
    expect(floors.overlay(9, true)).toMatchObject({ color: 0, texture: -1, secondaryRgb: -1 });
    expect(floors.underlay(9, true)).toMatchObject({ lightness: 0, chroma: 1 });
    // Forgets what the first lookups read, so that the list shows only repeated reads. Id 9 is
    // among the repeats: that a record is missing is remembered too.
    source.asked.length = 0;
    floors.underlay(1, false);
    floors.underlay(1, true);
    floors.underlay(9, true);
    expect(source.asked).toEqual([]);
  });
});

test("a render animation gives its movements, in wide ids from the newer build on", () => {
  // In the newer build 32767 in two bytes means no id and gives -1; in the older one it is an
  // ordinary id.
  const movements = [field(40).short(3), field(41).short(4), field(42).short(32767)];
  const older = record(field(1).short(1).short(2), field(5).short(9), ...movements);
  // The top bit marks an id of four bytes, and the remaining bits hold 70000. The 2 after it has a
  // clear top bit and takes just two bytes, so both forms occur in one field.
  const newer = record(
    field(1)
      .int(0x80000000 + 70000)
      .short(2),
    field(5).int(-1),
    ...movements,
  );
  const source = configSource({
    [CONFIG_667]: { [GROUP_ENTITY_DATA]: { 1: older } },
    [CONFIG_742]: { [GROUP_ENTITY_DATA]: { 2: newer } },
  });
  const rest = { walk: 2, back: 3, right: 4 };
  // The edition follows from where the record is found: the first is in the 667 archive, the
  // second only in the 742 one. A record that is in neither counts as newer.
  expect(loadEntityData(1, source, 50)).toEqual({ ...rest, idle: 1, left: 32767, is718: false });
  expect(loadEntityData(2, source, 50)).toEqual({ ...rest, idle: 70000, left: -1, is718: true });
  expect(loadEntityData(3, source, 50)).toMatchObject({ idle: -1, walk: -1, is718: true });
});

describe("a spot animation", () => {
  // 65535 as an old colour comes back as -1, being kept as a signed number. Field 12 has no data,
  // and the empty list in field 41 gives empty arrays rather than null.
  const looks = [
    field(1).short(10),
    field(2).short(20),
    field(4).short(128),
    field(5).short(64),
    field(6).short(90),
    field(7).byte(200),
    field(8).byte(201),
    field(12),
    field(14).byte(1),
    field(15).short(1),
    field(16).int(1),
    field(40).byte(1).short(65535).short(3),
    field(41).byte(0),
  ];

  test("has looks and a sequence", () => {
    const files = { [GROUP_SPOT_ANIM]: { 1: record(...looks) } };
    const source = configSource({ [CONFIG_VN]: files, [CONFIG_667]: files });
    const load = (newFormat: boolean) =>
      loadSpotAnimation(1, newFormat, source, sizes, (id, varn) => ({
        id: id + (varn ? 1000 : 0),
      }));
    const expected = {
      id: 1,
      mesh: 10,
      sequenceId: 20,
      scaleX: 128,
      scaleY: 64,
      rotation: 90,
      ambient: 200,
      contrast: 201,
      is718: false,
      oldColors: Int32Array.of(-1),
      newColors: Int32Array.of(3),
      oldTextures: new Int16Array(0),
      newTextures: new Int16Array(0),
    };
    expect(load(false)).toEqual({ ...expected, varnic: true, sequences: { id: 1020 } });
    expect(load(true)).toEqual({ ...expected, varnic: false, sequences: { id: 20 } });
  });

  test("has fields that only the vintage format fills", () => {
    const vintage = open(field(3).int(70000), field(9).textNul("x"), field(42).short(7));
    // The fields that carry data in the vintage record stand alone here. If a decoder took data
    // for them, the rotation of 7 at the end would be lost.
    const middle = open(field(3), field(9), field(42), field(2).short(32767), field(6).short(7));
    const source = configSource({
      [CONFIG_VN]: { [GROUP_SPOT_ANIM]: { 1: vintage } },
      [CONFIG_742]: { [GROUP_SPOT_ANIM]: { 1: middle } },
    });
    expect(loadSpotAnimation(1, false, source, sizes)).toMatchObject({ mesh: 70000, rotation: 0 });
    // The sequence id 32767 means none, so no sequence is loaded either.
    expect(loadSpotAnimation(1, true, source, sizes)).toMatchObject({
      mesh: 0,
      sequenceId: -1,
      sequences: null,
      rotation: 7,
      is718: true,
    });
  });

  test("may borrow from another vintage one", () => {
    const other = record(field(1).short(99), field(2).short(98), field(40).byte(0));
    const files = { 1352: other, 1374: other, 1377: record(...looks), 2126: record(...looks) };
    const source = configSource({ [CONFIG_VN]: { [GROUP_SPOT_ANIM]: files } });
    const load = (id: number) => loadSpotAnimation(id, false, source, sizes);
    // The sequence is replaced by number 5, while the id from the record stays 98.
    expect(load(1352)).toMatchObject({ sequenceId: 98, sequences: { id: 5 } });
    // The mesh, the scale and the loaded sequence are borrowed, while the id, the sequence id of
    // 98 and the empty recolouring remain its own.
    expect(load(1374)).toMatchObject({
      id: 1374,
      mesh: 10,
      sequenceId: 98,
      sequences: { id: 20 },
      scaleY: 64,
      oldColors: new Int32Array(0),
    });
    // The source has no record 32126, so the looks are borrowed as a whole. Both scales grow by
    // the same factor: 128 to 268 and 64 to 134, each times 2.09375.
    expect(load(32126)).toMatchObject({
      id: 32126,
      mesh: 10,
      sequenceId: 20,
      scaleX: 268,
      scaleY: 134,
      ambient: 200,
      oldColors: Int32Array.of(-1),
    });
  });
});
