// The world that the game server runs: the land with its cellar, and what happens there.
import { type Change, lying } from "../server/Changes";
import type { Tile } from "../server/packets/packet";
import { dungeonProgress, endDungeon, startDungeon } from "../server/packets/panels";
import { buildRegion, loadRegion } from "../server/packets/region";
import { addLoc } from "../server/packets/zone";
import type { World } from "../server/World";
import { itemNumber } from "./items/items";
import { CELLAR, cellarChunks } from "./land/cellar";
import { cellarMap, landMap } from "./land/footing";
import { SIDE } from "./land/layout";
import { inWorld, squareAt, squaresAround } from "./land/squares";
import { type ThingName, thingId } from "./models/things";
import { answers } from "./people/answers";
import { training, villagers } from "./people/rounds";
import { newcomer, travellers } from "./people/travellers";

const land = (x: number, y: number): Tile => inWorld({ x, y });
const cellar = (x: number, y: number): Tile => ({ x: CELLAR.x + x, y: CELLAR.y + y });

const APPLE = itemNumber("apple");

const WALL = 0;

const SMALL_DUNGEON = 0;
/** In the client's list of keys. */
const CELLAR_KEY = 0;

/** A door in a southern wall, which falls shut some time after it was opened. */
function door(x: number, y: number): Change {
  const place = (thing: ThingName) =>
    addLoc({ id: thingId(thing), type: WALL, quarterTurns: SIDE.south }, 0);
  return {
    at: { ...land(x, y), plane: 0 },
    usual: Infinity,
    changed: 100,
    change: place("openDoor"),
    undo: place("door"),
    opens: SIDE.south,
  };
}

/** Lies there from the beginning, or turns up and is gone again. */
const find = (at: Tile, item: number, times?: Pick<Change, "usual" | "changed">): Change =>
  lying({ ...at, plane: 0 }, { item, amount: 1 }, times);

/** Nobody walks through the straw man. */
function village() {
  const map = landMap();
  map.block({ ...training.target.at, plane: 0 });
  return map;
}

export const world: World = {
  realms: [
    { map: village(), load: (centre) => loadRegion(centre, squaresAround(centre)) },
    {
      map: cellarMap(),
      load: (centre) => buildRegion(centre, cellarChunks(centre), squareAt),
      arrival: [startDungeon(SMALL_DUNGEON), dungeonProgress(0, [CELLAR_KEY])],
      departure: [endDungeon()],
    },
  ],
  entrances: [
    { at: land(106, 103), leadsTo: cellar(4, 12), says: "You climb down into the cellar." },
    { at: cellar(4, 13), leadsTo: land(106, 102), says: "You climb up into the inn." },
  ],
  changes: [
    door(87, 101),
    find(land(98, 95), APPLE, { usual: 8, changed: 60 }),
    find(land(94, 95), itemNumber("pointedHat")),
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
  villagers,
  answers,
  travellers,
  training,
};
