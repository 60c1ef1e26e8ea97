// A place in the land says what it makes of the ground and what stands there. Tiles count from the
// land's south-western corner, heights in steps of 1/16 tile.
import type { Placement } from "../../encode/mapSquare";
import type { Shape } from "../../paint/shapes";

/** Whole tiles, from the south-western one on. */
export interface Area {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly depth: number;
}

interface Level {
  readonly shape: Shape;
  readonly height: number;
  /** How many tiles around the ground takes to get there. */
  readonly slope: number;
}

export interface Deck {
  readonly area: Area;
  /** At a tile's south-western corner. */
  readonly height: (x: number, y: number) => number;
  readonly floor: number;
  /**
   * So high that one walks below, too; it is entered from the west and the east. What lies below other
   * decks is out of reach.
   */
  readonly high?: boolean;
  /** Nobody simply walks onto it. */
  readonly byLadder?: boolean;
}

export interface Place {
  readonly levels?: readonly Level[];
  /** What is laid over the soil; the first one that covers a tile is seen. */
  readonly floors?: readonly { readonly shape: Shape; readonly floor: number }[];
  /** The same for whole tiles, over all shapes. */
  readonly paved?: readonly { readonly area: Area; readonly floor: number }[];
  readonly decks?: readonly Deck[];
  /** Inside of houses. Those that nobody can enter always show their roof. */
  readonly houses?: readonly { readonly area: Area; readonly entered: boolean }[];
  /** Where nothing grows wild, besides everything that has a floor. */
  readonly tended?: readonly Shape[];
  readonly things?: readonly Placement[];
}

export const covers = ({ x, y, width, depth }: Area, tileX: number, tileY: number): boolean =>
  tileX >= x && tileX < x + width && tileY >= y && tileY < y + depth;

/** All places as one. */
export function together(...places: readonly Place[]): Required<Place> {
  const all = <T>(part: (place: Place) => readonly T[] | undefined): T[] =>
    places.flatMap((place) => part(place) ?? []);
  return {
    levels: all(({ levels }) => levels),
    floors: all(({ floors }) => floors),
    paved: all(({ paved }) => paved),
    decks: all(({ decks }) => decks),
    houses: all(({ houses }) => houses),
    tended: all(({ tended }) => tended),
    things: all(({ things }) => things),
  };
}
