/*
 * Pins the settings file byte by byte and checks how decoding treats files that are short, of
 * another version or malformed. The file is big-endian: a version, flags, key codes, labels with a
 * length in front, and then the remaining fields. Most cases start from the encoded defaults and
 * patch single bytes, so their offsets depend on the layout that the first test spells out.
 */
import { describe, expect, it } from "vitest";
import {
  decodeSettings,
  defaultSettings,
  encodeSettings,
} from "../../../src/ui/settings/settingsFile";

/**
 * The labels start at byte 92. Fourteen lengths of two bytes and 34 characters take 62 bytes,
 * which ends them at 154.
 */
const LABELS_END = 154;

/** The default file, changed by `change` and cut or extended to `length` bytes. */
function file(change: (view: DataView) => void = () => {}, length?: number): Uint8Array {
  const bytes = encodeSettings(defaultSettings());
  // The offsets that `change` uses are file offsets only as long as the encoded array starts at
  // the beginning of its buffer.
  change(new DataView(bytes.buffer));
  return bytes.subarray(0, length);
}

describe("the settings file", () => {
  it("has every value in its place", () => {
    const settings = defaultSettings();
    // With the flags off, the expected bytes stay zero except where a flag is switched on below.
    for (const name of Object.keys(settings.flags) as (keyof typeof settings.flags)[]) {
      settings.flags[name] = false;
    }
    settings.flags.ANIMATE_TEXTURES = true;
    settings.flags.RESIZABLE_CLOSE_TABS = true;
    settings.flags.HM3_HITSPLATS = true;
    settings.keyBindKeys[0] = -2;
    settings.numbers.CAMERA_SPEED = 0x01020304;
    settings.numbers.musicVolume = -1;
    const bytes = encodeSettings(settings);

    const expected = new Uint8Array(233);
    expected.set([0, 0, 0, 9, 1]);
    // The flags written here fill bytes 4 to 35, one byte each, so this is the last of that block.
    expected[35] = 1;
    const view = new DataView(expected.buffer);
    [-2, 115, 119, 122, 113, 116, 120, -1, 114, 117, 123, 27, 118, 121].forEach((key, i) => {
      // Fourteen codes of four bytes run from 36 up to 92, where the labels begin. DataView writes
      // big-endian unless told otherwise.
      view.setInt32(36 + 4 * i, key);
    });
    let at = 92;
    for (const label of "F1 F4 F8 F11 F2 F5 F9 None F3 F6 F12 Esc F7 F10".split(" ")) {
      expected.set([0, label.length, ...Buffer.from(label)], at);
      at += 2 + label.length;
    }
    expect(at).toBe(LABELS_END);
    expected.set([1, 2, 3, 4], LABELS_END);
    // This is byte 227: the four bytes of -1, then two single bytes, of which the last, byte 232,
    // is HM3_HITSPLATS.
    expected.set([255, 255, 255, 255, 0, 1], LABELS_END + 73);
    expect(Buffer.from(bytes).toString("hex")).toBe(Buffer.from(expected).toString("hex"));
    expect(decodeSettings(bytes)).toEqual({
      values: { ...settings, flags: { ...settings.flags, SLAYER_OVERLAY: true } },
      version: 9,
      versionMismatch: false,
      legacySkip: false,
      complete: true,
    });
  });

  it("reads what an early end leaves and says so", () => {
    const changed = (view: DataView) => {
      view.setUint8(4, 0);
      view.setUint8(93, 1); // the first label becomes "F"
    };
    // The cuts fall inside the version, right after it, after the first flag, after the first
    // label (bytes 92 to 94), inside the first number and one byte before the shortest complete
    // file.
    for (const length of [0, 3, 4, 5, 95, LABELS_END + 2, 231]) {
      const { values, complete, versionMismatch } = decodeSettings(file(changed, length));
      expect({ length, complete }).toEqual({ length, complete: false });
      expect(versionMismatch).toBe(false);
      // The default is on and the file says off, so the flag stays on exactly while byte 4 is cut
      // away.
      expect(values.flags.ANIMATE_TEXTURES).toBe(length < 5);
      expect(values.keyBindLabels[0]).toBe(length < 95 ? "F1" : "F");
    }
  });

  it("takes a file that ends before its youngest field", () => {
    // Only the last of the 233 bytes is gone, which still counts as complete and leaves the flag
    // off.
    const { values, complete } = decodeSettings(file(undefined, 232));
    expect(complete).toBe(true);
    expect(values.flags.HM3_HITSPLATS).toBe(false);
  });

  it.each([
    { version: 8, extra: [7], legacySkip: true },
    { version: 10, extra: [], legacySkip: false },
  ])("reads version $version but flags it", ({ version, extra, legacySkip }) => {
    const current = file((view) => view.setUint8(5, 2)); // CHAT_CENSOR; any byte but 0 is on
    // A new version number replaces the first four bytes. Version 8 has one more byte after it,
    // which decoding must skip or every later field would shift by one.
    const old = Uint8Array.from([0, 0, 0, version, ...extra, ...current.subarray(4)]);
    const result = decodeSettings(old);
    expect(result).toMatchObject({ version, versionMismatch: true, legacySkip, complete: true });
    expect(result.values.flags).toEqual({ ...defaultSettings().flags, CHAT_CENSOR: true });
  });

  it("passes on a malformed label, and refuses to write a hole", () => {
    expect(() => decodeSettings(file((view) => view.setUint8(94, 0xff)))).toThrow("0xff");
    const settings = defaultSettings();
    // Reflect removes the property without the compile error that `delete` gives for a required
    // one.
    Reflect.deleteProperty(settings.numbers, "XP_BAR");
    expect(() => encodeSettings(settings)).toThrow("no value for the int field XP_BAR");
  });
});
