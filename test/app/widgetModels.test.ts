/*
 * Checks how a widget's media type and number become a model, from the sources through the cache
 * to the lit and posed copy that is drawn. The fake sources give models whose colour is a number,
 * so a list of colours tells which files went into a result and in what order. Model identity and
 * the cache's size then show whether something was kept or built anew. Tests that compare two
 * calls must share one scene, because another setUp brings an empty cache and a new player.
 */
import { describe, expect, test, vi } from "vitest";
import {
  type WidgetModelContext,
  widgetModelCoverage,
  widgetModelSources,
} from "../../src/app/widgetModelRoot";
import { IdentityKitDefinition } from "../../src/definitions/identityKit";
import { ItemDefinition } from "../../src/definitions/item";
import { Player } from "../../src/entities/Player";
import { buildPlayerHead } from "../../src/entities/playerHead";
import type { Model } from "../../src/rendering/models/model";
import {
  type AnimatedModelStages,
  getAnimatedModel,
  getMediaModel,
  MEDIA_ACCOUNT_HEAD,
  MEDIA_ITEM,
  MEDIA_NONE,
  MEDIA_NPC_HEAD,
  MEDIA_OWN_HEAD,
  MEDIA_REGULAR,
  MediaModelCache,
  type MediaWidgetView,
} from "../../src/ui/drawing/mediaModel";
import { partOf, shiftFrame } from "../entities/bodyParts";
import { verticesOf } from "../rendering/modelOf";

/**
 * Offsets in a player's equipment: a value from 256 up is a kit and from 512 up an item, so KIT +
 * 20 is kit 20 and ITEM + 30 is item 30. Values below 256 add nothing to a head.
 */
const KIT = 256;
const ITEM = 512;
/** An item that comes in heaps. */
const COINS = 60;
/**
 * Unknown both as a file and as an item, so either lookup answers null for it.
 */
const MISSING = 404;

/**
 * The id serves as mesh and head, while the worn model is one higher, so the colour tells which of
 * them was taken.
 */
const define = (id: number, fields: Partial<ItemDefinition> = {}) =>
  Object.assign(new ItemDefinition(), {
    id,
    mesh: id,
    maleHead: id,
    maleModel1: id + 1,
    ...fields,
  });
/**
 * Model and least amount stand at the same position: fifty reaches 25 but not 100, which gives
 * item 63.
 */
const heaps = {
  stacks: Int32Array.of(61, 62, 63, 64),
  stacksSize: Int32Array.of(2, 5, 25, 100),
};
const kitOf = (id: number) => {
  const kit = new IdentityKitDefinition();
  kit.headModels[0] = id;
  return kit;
};
const widget: MediaWidgetView = {
  disabledMediaType: MEDIA_REGULAR,
  disabledMedia: 10,
  enabledMediaType: MEDIA_REGULAR,
  enabledMedia: 11,
  displaysRecolourable: false,
  gender: 0,
  headKit: [KIT + 20],
  headColours: [],
};

/** Models are of the colour of their file's number. */
function setUp(changes: Partial<WidgetModelContext> = {}) {
  // The own head needs a visible player; one test below hides the player and gets null.
  const player = Object.assign(new Player(), { visible: true });
  player.equipment[0] = KIT + 20;
  const fetch = vi.fn((file: number): Model | null => (file === MISSING ? null : partOf(file)));
  const context: WidgetModelContext = {
    fetch,
    item: (id) => (id === MISSING ? null : define(id, id === COINS ? heaps : {})),
    identityKit: kitOf,
    localPlayer: () => player,
    // The shift by five sets an NPC's head apart from a plain file of the same number: 10 gives
    // 15.
    npcHead: (id) => partOf(id + 5),
    ...changes,
  };
  const sources = widgetModelSources(context);
  const cache = new MediaModelCache();
  // Goes through the one cache of this scene, so a second call with the same number can return the
  // very same model.
  const show = (type: number, file: number, fields: Partial<MediaWidgetView> = {}) =>
    getMediaModel(type, file, { ...widget, ...fields }, sources, cache).model;
  return { player, fetch, context, sources, cache, show };
}
const coloursOf = (model: Model | null) => model?.colours && [...model.colours];

test.each([
  ["a file", MEDIA_REGULAR, 10, 10, 1],
  ["the head of an NPC", MEDIA_NPC_HEAD, 10, 15, 1],
  ["the player's own head", MEDIA_OWN_HEAD, 10, 20, 1],
  ["an item", MEDIA_ITEM, 30, 30, 1],
  ["fifty of an item", MEDIA_ITEM, COINS, 63, 1],
  ["the head of an account, which no number tells", MEDIA_ACCOUNT_HEAD, 10, 20, 0],
])("%s", (_, type, file, colour, kept) => {
  const { cache, show } = setUp();
  const model = show(type, file);
  expect([coloursOf(model), cache.size]).toEqual([[colour], kept]);
  // Identity tells a held model from an equal one that was built again.
  expect(show(type, file) === model).toBe(kept === 1);
});

// The NPC number stays 1 and the cache is the same, so the shape has to count in what is looked
// up: shape 10 gives 15 and shape 11 gives 16.
test("an NPC that changes its shape changes its head", () => {
  let shape = 10;
  const { show } = setUp({ npcShape: () => shape });
  const before = show(MEDIA_NPC_HEAD, 1);
  shape = 11;
  expect([before, show(MEDIA_NPC_HEAD, 1)].map(coloursOf)).toEqual([[15], [16]]);
});

test("nothing is shown for other types, or without what it takes", () => {
  const { cache, show } = setUp();
  const none = [show(7, 1), show(MEDIA_ITEM, MISSING), show(MEDIA_NONE, 0)];
  expect([...none, show(MEDIA_ACCOUNT_HEAD, 0, { headKit: null })]).toEqual([
    null,
    null,
    null,
    null,
  ]);
  // With nothing but files and items to draw from, the three kinds of head come out as null
  // instead of throwing.
  const bare = widgetModelSources({ fetch: partOf, item: define });
  for (const type of [MEDIA_OWN_HEAD, MEDIA_NPC_HEAD, MEDIA_ACCOUNT_HEAD]) {
    expect(getMediaModel(type, 1, widget, bare, cache).model).toBeNull();
  }
  // Misses leave no entry behind, so a model that arrives later can still be shown.
  expect(cache.size).toBe(0);
  const { ownHead, npcHead, item } = widgetModelCoverage({ fetch: partOf, item: define });
  expect([ownHead, npcHead, item]).toEqual([false, false, true]);

  // The cache is asked even for the type that has no source of its own, so a model put there by
  // hand is shown.
  const preview = partOf(1);
  cache.put(MEDIA_NONE, 0, preview);
  expect(show(MEDIA_NONE, 0)).toBe(preview);
});

describe("the player's own head", () => {
  test("is built anew only when a part that was late is there", () => {
    let isThere = false;
    const { player, fetch, show } = setUp({ cached: (file) => file !== 20 || isThere });
    player.equipment.set([KIT + 20, ITEM + 30]);
    // The first fetch is for the kit's file 20, as slot 0 comes first; it fails once and the head
    // has to do with the item's 30.
    fetch.mockReturnValueOnce(null);
    const head = show(MEDIA_OWN_HEAD, 1);
    expect(coloursOf(head)).toEqual([30]);
    expect(show(MEDIA_OWN_HEAD, 1)).toBe(head);
    // From here on the late file counts as present, and that alone sets off a new build with both
    // parts.
    isThere = true;
    expect(coloursOf(show(MEDIA_OWN_HEAD, 1))).toEqual([20, 30]);
  });

  test("is built once, though a part of it will never come", () => {
    // Every file is said to be present, so the failed part is not waited for and the incomplete
    // head stays.
    const { player, fetch, show } = setUp({ cached: () => true });
    player.equipment.set([KIT + 20, ITEM + 30]);
    fetch.mockReturnValueOnce(null);
    const head = show(MEDIA_OWN_HEAD, 1);
    expect(coloursOf(head)).toEqual([30]);
    fetch.mockClear();
    expect(show(MEDIA_OWN_HEAD, 1)).toBe(head);
    expect(fetch).not.toHaveBeenCalled();
  });

  test("is that of the NPC which the player is disguised as", () => {
    const { player, show } = setUp();
    // The disguise wins over the worn parts: NPC 70 has the head 75, and the kit's 20 does not
    // appear.
    player.npcId = 70;
    expect(coloursOf(show(MEDIA_OWN_HEAD, 1))).toEqual([75]);
    player.visible = false;
    // The number 2 was not asked for before, so the head shown for 1 cannot answer here.
    expect(show(MEDIA_OWN_HEAD, 2)).toBeNull();
  });
});

test("a head is made of what is worn, in the chosen colours", () => {
  const source = { kitHead: partOf, itemHead: (id: number) => (id === 9 ? null : partOf(id)) };
  const build = (equipment: readonly number[], colours: readonly number[] = []) =>
    coloursOf(buildPlayerHead(equipment, colours, 0, source));
  // The values 100 and 0 are below the kits and are passed over, item 9 has no head, and the rest
  // follow in the order of the slots.
  expect(build([100, 0, ITEM + 9, ITEM + 4, KIT + 3])).toEqual([4, 3]);
  // The first colour of the first part of the body takes the place of 6798, and there are not 40.
  expect(build([ITEM + 6798], [1])).toEqual([107]);
  expect(build([ITEM + 6798], [40])).toEqual([6798]);
  // Wearing nothing gives an empty model, whereas null stands for a head that has to wait.
  expect(buildPlayerHead([], [], 0, source)).toMatchObject({ verticesCount: 0, trianglesCount: 0 });
  const waiting = { ...source, itemHeadCached: (id: number) => id !== 4 };
  // One head that is not cached yet holds back the whole model, the kit's part included.
  expect(buildPlayerHead([KIT, ITEM + 4], [], 0, waiting)).toBeNull();
  expect(buildPlayerHead([KIT, ITEM + 5], [], 0, waiting)).not.toBeNull();
});

describe("a widget", () => {
  // A call that passes no scene gets a new one, and with it an empty cache.
  const draw = (
    [first, second]: readonly [number, number],
    { selected = false, fields = {}, stages = {} as AnimatedModelStages } = {},
    { sources, cache } = setUp(),
  ) => getAnimatedModel(first, second, selected, { ...widget, ...fields }, sources, cache, stages);

  test("lights a copy, and poses it by the frames that are there", () => {
    const scene = setUp();
    const still = draw([-1, -1], {}, scene);
    const held = scene.cache.get(MEDIA_REGULAR, 10);
    expect(held?.coloursX).toBeNull();
    expect([still?.colours, still?.coloursX?.length]).toEqual([held?.colours, 1]);
    // A posed model's x is the sum of the frames that were applied: 30 and 4 give 34, and with
    // frame 7 absent 4 alone is left.
    const stages = { frame: (id: number) => (id === 7 ? null : shiftFrame(id)) };
    const xOf = (first: number, second: number) => {
      const posed = draw([first, second], { stages }, scene);
      return posed && verticesOf(posed)[0][0];
    };
    expect([xOf(30, -1), xOf(-1, 30), xOf(30, 4), xOf(7, 4)]).toEqual([30, 30, 34, 4]);
    // The held model must stay at 0, or each pose would add to the one before.
    expect(held && verticesOf(held)[0][0]).toBe(0);
    expect(coloursOf(draw([-1, -1], { selected: true }, scene))).toEqual([11]);
  });

  test("shows the worn model of an item that is being recoloured", () => {
    // Stands for the place outside the cache where the recoloured model is kept between draws.
    let display: Model | null = null;
    const stages: AnimatedModelStages = {
      displayModel: () => display,
      setDisplayModel: (model) => {
        display = model;
      },
    };
    const fields = { displaysRecolourable: true, disabledMediaType: MEDIA_ITEM, disabledMedia: 30 };
    expect(coloursOf(draw([-1, -1], { fields, stages }))).toEqual([31]);
    expect(coloursOf(display)).toEqual([31]);
    // Once a display model is there it is shown as it is, even though this draw starts with an
    // empty cache.
    display = partOf(99);
    expect(coloursOf(draw([-1, -1], { fields, stages }))).toEqual([99]);
  });
});
