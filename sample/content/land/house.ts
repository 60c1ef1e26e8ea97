// A house: walls with windows and a door, a floor, and a roof on the plane above.
import type { Placement } from "../../encode/mapSquare";
import { box } from "../../paint/shapes";
import type { ThingName } from "../models/things";
import { FLOOR } from "./floors";
import { enclose, movedBy, put, SIDE, turnedBy } from "./layout";
import type { Place } from "./Place";

export interface House {
  readonly x: number;
  readonly y: number;
  /** Along the ridge, and across. */
  readonly width: number;
  readonly depth: 3 | 4;
  /** In quarters, clockwise; the door looks south until then. */
  readonly turned?: number;
  readonly roof: "tiles" | "slates";
  /** Counted from the house's corner. */
  readonly door: number;
  readonly doorStandsOpen?: boolean;
  /** Whether players can go in. */
  readonly entered?: boolean;
  /** What stands inside, counted from the corner and turned with the house. */
  readonly inside?: readonly Placement[];
  /** How high the ground is there. */
  readonly height: number;
}

export function house(plan: House): Place {
  const { x, y, width, depth, turned = 0, inside = [], height } = plan;
  const { roof, door, doorStandsOpen = false, entered = doorStandsOpen } = plan;
  const walls = enclose({ x: 0, y: 0, width, depth }, "timberWall", (side, along) => {
    if (side === SIDE.south && along === door) return doorStandsOpen ? "openDoor" : "door";
    if (side === SIDE.north && entered) return along % 2 === 1 ? "beamedWindow" : "beamedWall";
    return along % 2 === 1 ? "timberWindow" : undefined;
  });
  const parts = [...walls, ...inside, ...roofOver(width, depth, roof)];
  const [eastward, northward] = turned % 2 === 0 ? [width, depth] : [depth, width];
  const area = { x, y, width: eastward, depth: northward };
  return {
    levels: [{ shape: box(x - 1, y - 1, eastward + 2, northward + 2), height, slope: 4 }],
    paved: [{ area, floor: FLOOR.planks }],
    houses: [{ area, entered }],
    tended: [box(x - 2, y - 2, eastward + 4, northward + 4)],
    things: movedBy(x, y, turnedBy(turned, width, depth, parts)),
  };
}

type Row = readonly [slope: ThingName, turned: number, west: ThingName, east: ThingName];

/** From south to north. The gables' eastern halves are the western ones turned about. */
function rows(depth: 3 | 4, roof: House["roof"]): Row[] {
  const southern: Row = [`${roof}0`, 0, "gable0", "fallingGable0"];
  const northern: Row = [`${roof}0`, 2, "fallingGable0", "gable0"];
  if (depth === 3) return [southern, [`${roof}Ridge`, 0, "gableTop", "gableTop"], northern];
  return [
    southern,
    [`${roof}1`, 0, "gable1", "fallingGable1"],
    [`${roof}1`, 2, "fallingGable1", "gable1"],
    northern,
  ];
}

function roofOver(width: number, depth: 3 | 4, roof: House["roof"]): Placement[] {
  const sides = rows(depth, roof).flatMap(([slope, turned, west, east], y) => [
    ...Array.from({ length: width }, (_, x) => put(slope, x, y, turned, 1)),
    put(west, 0, y, SIDE.west, 1),
    put(east, width - 1, y, SIDE.east, 1),
  ]);
  const chimney = depth === 3 ? "ridgeChimney" : "chimney";
  return [...sides, put(chimney, width - 2, 1, 0, 1)];
}
