// The map squares as the cache holds them. Vintage ones are found by name; those of the middle edition
// by a table, and they have things, models and floors in archives of their own.
import { type Archive, type Group, oneFile } from "../encode/archive";
import { ByteWriter } from "../encode/ByteWriter";
import type { Loc } from "../encode/configs";
import type { Mesh } from "../encode/model";
import { EDITION } from "../server/packets/region";
import { type SquareFiles, squareFiles } from "./land/squares";
import { thingModels, things } from "./models/things";

const squares = squareFiles();
const isMiddle = ({ edition }: SquareFiles) => edition === EDITION.middle;
const middle = squares.filter(isMiddle);

const numbered = (groups: readonly Group[]): Archive => new Map([...groups.entries()]);

export const vintageMaps: Archive = numbered(
  squares
    .filter((square) => !isMiddle(square))
    .flatMap(({ x, y, key, ground, placements }) => [
      oneFile(ground, `m${x}_${y}`),
      {
        ...oneFile(placements, `l${x}_${y}`),
        ...(key.some((word) => word !== 0) && { key }),
      },
    ]),
);

export const middleMaps: Archive = numbered(
  middle.flatMap(({ ground, placements }) => [oneFile(ground), oneFile(placements)]),
);

/** For each square the numbers of its two files. */
export function middleMapIndex(): Uint8Array {
  const table = new ByteWriter().short(middle.length);
  middle.forEach(({ x, y }, at) => {
    table
      .short(x * 256 + y)
      .short(at * 2)
      .short(at * 2 + 1);
  });
  return table.toBytes();
}

/** Bodies have the lower numbers there. */
const FIRST_MIDDLE_MODEL = 1000;

const used = new Set(middle.flatMap((square) => square.things.map(({ loc }) => loc)));

export const middleThings: ReadonlyMap<number, Loc> = new Map(
  [...things]
    .filter(([id]) => used.has(id))
    .map(([id, thing]) => [id, { ...thing, model: FIRST_MIDDLE_MODEL + thing.model }]),
);

export const middleModels: ReadonlyMap<number, Mesh> = new Map(
  [...thingModels]
    .map(([id, mesh]) => [FIRST_MIDDLE_MODEL + id, mesh] as const)
    .filter(([id]) => [...middleThings.values()].some(({ model }) => model === id)),
);
