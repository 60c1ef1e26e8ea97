/*
 * Composes player models from small parts that carry their file number as colour, so the colours
 * of a model tell which parts it is made of. `setUp` joins a new cache with the ports and answers
 * a `draw`, and `playerIn` makes the player to draw. Many tests draw the same player repeatedly
 * and count fetches or cache entries, to see what is reused and what is built again. The last ones
 * cover previews and the offsets of worn items.
 */
import { expect, it, vi } from "vitest";
import { IdentityKitDefinition } from "../../src/definitions/identityKit";
import { ItemDefinition } from "../../src/definitions/item";
import { SequenceDefinition } from "../../src/definitions/sequence";
import { Player } from "../../src/entities/Player";
import { PlayerModelCache } from "../../src/entities/PlayerModelCache";
import {
  PLAYER_REST_POSE,
  type PlayerModelPorts,
  type PlayerPose,
  rotatedPlayerModel,
} from "../../src/entities/playerModel";
import { buildPlayerPreviewModel, standFrame } from "../../src/entities/playerPreview";
import { wornOffsets } from "../../src/entities/wornOffsets";
import type { Model } from "../../src/rendering/models/model";
import { partOf, SECOND_LABEL_MASK, shiftFrame } from "./bodyParts";

/**
 * Equipment holds kits and items in one number: 256 plus the id of a kit, or 512 plus the id of an
 * item.
 */
const KIT = 256;
const ITEM = 512;
const CAPE = 20769;
const HUED = 900;
const AURA = 901;

const kitOf = (id: number) =>
  Object.assign(new IdentityKitDefinition(), { bodyModels: Int32Array.of(id) });

/** Items are worn as the model of their number; the first colour of capes is dyed. */
const itemOf = (id: number) =>
  Object.assign(new ItemDefinition(), {
    id,
    maleModel1: id,
    oldColors: id === CAPE ? Int32Array.of(CAPE) : null,
    newColors: id === CAPE ? Int32Array.of(1) : null,
    animatedColor: id === HUED,
  });

/**
 * The given ports replace the defaults. Cache and `fetch` are new for each call, so counts don't
 * carry over between tests.
 */
function setUp(ports: Partial<PlayerModelPorts> = {}) {
  const cache = new PlayerModelCache();
  const fetch = vi.fn(partOf);
  const all: PlayerModelPorts = {
    fetch,
    identityKit: kitOf,
    item: itemOf,
    frame: shiftFrame,
    masks: () => SECOND_LABEL_MASK,
    ...ports,
  };
  const draw = (player: Player, changes: Partial<PlayerPose> = {}): Model | null => {
    const pose = { ...PLAYER_REST_POSE, uid: player.modelUid, ...changes };
    return rotatedPlayerModel(player, { kind: "body", pose }, all, cache);
  };
  return { cache, all, fetch, draw };
}

function playerIn(equipment: readonly number[], fields: Partial<Player> = {}): Player {
  // Players get the same modelUid unless a test gives another, which lets several of them meet
  // under one cache key.
  const player = Object.assign(new Player(), { visible: true, modelUid: 5n }, fields);
  player.equipment.set(equipment);
  return player;
}

const coloursOf = (model: Model | null) => [...(model?.colours ?? [])];

it("composes a body for each look, whoever shares the key", () => {
  const { draw, cache } = setUp();
  const plain = playerIn([KIT + 100, ITEM + 200]);
  const painted = playerIn([KIT + 100, ITEM + 200], { modelColourOverride: 77 });
  const twin = playerIn([KIT + 100, ITEM + 200]);
  // The second round must find what the first one stored. `plain` and `twin` share an entry, while
  // `painted` has its own under the same key, which makes two.
  for (let frame = 0; frame < 2; frame++) {
    expect(coloursOf(draw(plain))).toEqual([100, 200]);
    expect(coloursOf(draw(painted))).toEqual([77, 77]);
    expect(coloursOf(draw(twin))).toEqual([100, 200]);
    expect(cache.size).toBe(2);
  }
  cache.remove(5n);
  expect(cache.size).toBe(0);
});

it("poses a copy, and leaves out the pose in a crowd", () => {
  const { draw, cache } = setUp();
  const player = playerIn([KIT + 100]);
  const act = { primaryFrame: 10, secondaryFrame: 50 };
  expect(draw(player, act)?.verticesX.slice(0, 2)).toEqual(Int32Array.of(10, 178));
  expect(player.height).toBe(100);
  player.invisible = true;
  // In a crowd the cached model itself is handed out, not a copy. That the pose above went into a
  // copy shows in the next line, where the first vertex is still at 0.
  expect(draw(player, act)).toBe(cache.get(5n)?.model);
  expect(cache.get(5n)?.model.verticesX[0]).toBe(0);
});

it("wears the old clothes until the new ones have arrived", () => {
  const there = new Set([100, 200]);
  const onMiss = vi.fn();
  const { draw, cache } = setUp({ cached: (file) => there.has(file), onMiss });
  const player = playerIn([KIT + 100, ITEM + 200]);
  draw(player);
  player.equipment.set([KIT + 100, ITEM + 300]);
  // A new key and the removal of the old entry leave nothing in the cache to fall back on, yet the
  // former look must still be drawn.
  player.modelUid = 6n;
  cache.remove(5n);
  expect(coloursOf(draw(player))).toEqual([100, 200]);
  there.add(300);
  expect(coloursOf(draw(player))).toEqual([100, 300]);

  // A player who was never drawn has no former look, so there is no model.
  expect(draw(playerIn([ITEM + 400], { modelUid: 7n }))).toBeNull();
  expect(onMiss.mock.calls.map(([cause]) => cause)).toEqual(["residency"]);
});

it("dyes a cape with its wearer's colours, also when they change", () => {
  const { draw, fetch } = setUp();
  const wearers = [300, 400].map((colour) => {
    const player = playerIn([0, ITEM + CAPE]);
    player.componentColours[0] = colour;
    return player;
  });
  const [first, second] = wearers;
  // Both wearers have the same equipment and the same key; only the dye tells them apart. Drawing
  // them again fetches nothing, and a new dye for one must not reach the other.
  expect(wearers.map((player) => coloursOf(draw(player)))).toEqual([[300], [400]]);
  fetch.mockClear();
  expect(wearers.map((player) => coloursOf(draw(player)))).toEqual([[300], [400]]);
  expect(fetch).not.toHaveBeenCalled();
  second.componentColours[0] = 500;
  expect([coloursOf(draw(second)), coloursOf(draw(first))]).toEqual([[500], [300]]);
});

it("turns the hue of some items alone", () => {
  let hue = 1;
  const { draw } = setUp({ animatedHueShift: () => hue });
  const player = playerIn([KIT + 100, ITEM + HUED]);
  // The hue lies in the bits from 10 up. Both colours, 100 and 900, start with hue 0, so a 1 or 5
  // comes from the shift alone.
  const hues = () => coloursOf(draw(player)).map((colour) => colour >> 10);
  expect(hues()).toEqual([0, 1]);
  hue = 5;
  expect(hues()).toEqual([0, 5]);
});

it("builds an aura once, around the body", () => {
  const { draw, fetch } = setUp();
  const player = playerIn([KIT + 100]);
  player.equipment[12] = ITEM + AURA;
  // Two draws read the aura's file once. The second triangle is the aura's, yet the height below
  // stays that of the body.
  const sizes = [1, 2].map(() => draw(player)?.trianglesCount);
  expect(sizes).toEqual([2, 2]);
  expect(fetch.mock.calls.filter(([file]) => file === AURA)).toHaveLength(1);
  expect(player.height).toBe(100);
});

it("tries on an outfit over what the player wears", () => {
  const { all } = setUp({ cached: () => true });
  const player = playerIn([KIT + 1]);
  player.realEquipment.set([KIT + 100, ITEM + 200, ITEM + 300]);
  // The outfit is laid over realEquipment, not over `equipment`: 0 keeps the kit 100, -1 takes off
  // item 200, and item 400 replaces 300.
  player.tempOutfit.set([0, -1, ITEM + 400]);
  const preview = () => buildPlayerPreviewModel(player, all, 10, false, true);
  const shown = preview();
  expect([coloursOf(shown), shown.verticesX[0]]).toEqual([[100, 400], 10]);
  // Painting over the answered model must not show in the next preview.
  shown.colours?.fill(9);
  expect(coloursOf(preview())).toEqual([100, 400]);
});

it("stands in a preview as in the world, whichever edition the movements are of", () => {
  const sequence = (id: number, varnic: boolean) =>
    Object.assign(new SequenceDefinition(), {
      primaryFrameIds: Int32Array.of(id + (varnic ? 1000 : 0)),
    });
  const player = playerIn([]);
  player.seqStand = 808;
  expect(standFrame(player, sequence)).toBe(808);
  player.varnMovementAnims = true;
  expect(standFrame(player, sequence)).toBe(1808);
});

it("puts a preview together once for what is there, and again once all is", () => {
  let isThere = false;
  const { all, fetch } = setUp({ cached: () => isThere });
  const player = playerIn([KIT + 100, ITEM + 200]);
  const partsRead = () => {
    fetch.mockClear();
    buildPlayerPreviewModel(player, all, 10, false, false);
    return fetch.mock.calls.length;
  };
  // Even parts that are not there yet are asked for once, and that result is kept. Once all are
  // there, it is built anew a single time.
  expect([partsRead(), partsRead()]).toEqual([2, 0]);
  isThere = true;
  expect([partsRead(), partsRead()]).toEqual([2, 0]);
});

// The item's own offsets are 7, 8 and 9. The rows in slot 0 replace all three, the first two in
// slot 3 only x, and the last two rows keep their own.
it.each([
  { slot: 0, id: 51_214, male: [0, -8, 4] },
  { slot: 0, id: 50_001, male: [0, -5, 4] },
  { slot: 3, id: 51_006, male: [-3, 7, 9] },
  { slot: 3, id: 50_001, male: [-6, 7, 9] },
  { slot: 3, id: 50_997, male: [7, 8, 9] },
  { slot: 7, id: 50_517, male: [7, 8, 9] },
])("vintage item $id in slot $slot is worn at $male", ({ slot, id, male }) => {
  const own = { maleOffsetX: 7, maleOffsetY: 8, maleOffsetZ: 9 };
  const item = Object.assign(new ItemDefinition(), { id, varn: true }, own);
  const offsets = wornOffsets(item, slot);
  expect([offsets?.maleX, offsets?.maleY, offsets?.maleZ]).toEqual(male);
});
