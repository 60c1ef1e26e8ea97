// The world that the game server runs: the land with its cellar, and what happens there.
import { STANDING } from "../encode/configs";
import type { Tile } from "../server/packets/packet";
import { buildRegion, loadRegion } from "../server/packets/region";
import { addLoc, removeLoc } from "../server/packets/zone";
import { type Change, lying } from "../server/world/Changes";
import type { World } from "../server/world/World";
import { itemNumber } from "./items/items";
import { CELLAR, cellarChunks } from "./land/cellar";
import { cellarMap, landMap, vaultMap } from "./land/footing";
import { SIDE } from "./land/layout";
import { HATCH } from "./land/lookout";
import { inWorld, squareAt, squaresAround } from "./land/squares";
import { inRoom, LOCKED_DOOR, vaultChunks } from "./land/vaults";
import { type ThingName, thingId } from "./models/things";
import { answers } from "./people/answers";
import { oldHen, osbert } from "./people/below";
import { training, villagers } from "./people/rounds";
import { newcomer, travellers } from "./people/travellers";

/**
 * Gives a tile without a plane, so changes that use it spread it and add `plane: 0`.
 */
const land = (x: number, y: number): Tile => inWorld({ x, y });
/**
 * Counts from the cellar's own corner and doesn't pass through `inWorld`: `cellar(4, 12)` lies 4
 * and 12 tiles beyond `CELLAR`.
 */
const cellar = (x: number, y: number): Tile => ({ x: CELLAR.x + x, y: CELLAR.y + y });

const APPLE = itemNumber("apple");

const WALL = 0;

/**
 * The side of the tile doubles as the number of quarter turns, so the numbers in `SIDE` must agree
 * with how the wall things are turned.
 */
const wallThing = (thing: ThingName, side: number) =>
  addLoc({ id: thingId(thing), type: WALL, quarterTurns: side }, 0);

/** A door in a southern wall, which falls shut some time after it was opened. */
function door(x: number, y: number): Change {
  // `change` and `undo` name the same side and the same type, so that one door takes the other's
  // place; `opens` must name that side too. With `usual` infinite the door doesn't open by itself,
  // and `changed` limits how long it stays open. `lockedDoor` leaves `changed` out, which is why
  // it stays open.
  return {
    at: { ...land(x, y), plane: 0 },
    usual: Infinity,
    changed: 100,
    change: wallThing("openDoor", SIDE.south),
    undo: wallThing("door", SIDE.south),
    opens: SIDE.south,
  };
}

/** Once open, it stays so. */
const lockedDoor: Change = {
  at: { ...LOCKED_DOOR, plane: 0 },
  usual: Infinity,
  change: wallThing("unlockedDoor", SIDE.west),
  undo: wallThing("lockedDoor", SIDE.west),
  opens: SIDE.west,
};

/** Bears again some time after it was picked. */
function appleTree(x: number, y: number): Change {
  // Both trees are placed with the same type on the same tile, so the bare one replaces the other
  // and is replaced in turn.
  const place = (thing: ThingName) => addLoc({ id: thingId(thing), type: STANDING }, 0);
  return {
    at: { ...land(x, y), plane: 0 },
    usual: Infinity,
    changed: 500,
    change: place("bareAppleTree"),
    undo: place("appleTree"),
  };
}

/** Nothing is left of it until another one has fallen. */
const log = (x: number, y: number): Change => ({
  at: { ...land(x, y), plane: 0 },
  usual: Infinity,
  changed: 800,
  change: removeLoc({ type: STANDING }, 0),
  undo: addLoc({ id: thingId("log"), type: STANDING }, 0),
  clears: true,
});

/** Lies there from the beginning, or turns up and is gone again. */
const find = (at: Tile, item: number, times?: Pick<Change, "usual" | "changed">): Change =>
  lying({ ...at, plane: 0 }, { item, amount: 1 }, times);

/** Nobody walks through the straw man. */
function village() {
  // The tile comes from `training`, so a target that is moved there takes its blocked tile along.
  const map = landMap();
  map.block({ ...training.target.at, plane: 0 });
  return map;
}

/**
 * Entrances work in pairs, and each leads to the tile beside the one that leads back, so that
 * nobody arrives on an entrance. From the land at 106, 103 one reaches 4, 12 in the cellar; the
 * way up is at 4, 13 and ends at 106, 102. Keep that step when moving either end. The energy item
 * calls `lying` directly because it is on plane 1, while `find` sets plane 0. Finds without times
 * lie there from the beginning; the apple at 98, 95 has times, and so comes and goes.
 */
export const world: World = {
  realms: [
    { map: village(), load: (centre) => loadRegion(centre, squaresAround(centre)) },
    { map: cellarMap(), load: (centre) => buildRegion(centre, cellarChunks(centre), squareAt) },
    { map: vaultMap(), load: (centre) => buildRegion(centre, vaultChunks(centre), squareAt) },
  ],
  entrances: [
    { at: land(106, 103), leadsTo: cellar(4, 12), says: "You climb down into the cellar." },
    { at: cellar(4, 13), leadsTo: land(106, 102), says: "You climb up into the inn." },
    {
      at: cellar(6, 11),
      leadsTo: inRoom("landing", 5, 4),
      says: "You climb down further than the innkeeper likes.",
    },
    { at: inRoom("landing", 5, 5), leadsTo: cellar(6, 10), says: "You climb up into the cellar." },
  ],
  changes: [
    door(87, 101),
    lockedDoor,
    appleTree(104, 92),
    log(105, 93),
    lying({ ...inWorld(HATCH), plane: 1 }, { item: itemNumber("energy"), amount: 1 }),
    find(land(98, 95), APPLE, { usual: 8, changed: 60 }),
    find(land(94, 95), itemNumber("pointedHat")),
    find(land(100, 97), itemNumber("copperOre")),
    ...[
      [138, 105],
      [140, 107],
      [142, 109],
      [142, 105],
      [104, 104],
      [122, 161],
      [157, 154],
      [39, 113],
      [92, 39],
    ].map(([x, y]) => find(land(x, y), APPLE)),
    ...[
      [89, 94],
      [105, 91],
      [70, 90],
      [44, 108],
    ].map(([x, y]) => find(land(x, y), itemNumber("redMushroom"))),
    find(cellar(7, 8), APPLE),
    find(cellar(11, 4), APPLE),
  ],
  arrival: { ...land(96, 95), plane: 0 },
  appearance: newcomer,
  villagers: [...villagers, oldHen],
  answers,
  travellers: [...travellers, osbert],
  training,
};
