// What a player has clicked, read from the client's packets. Numbers travel changed in many ways: with the
// low byte first, or with 128 added to the low byte.
import { lineOf } from "../Company";
import type { Design } from "../world/World";
import type { Approach } from "./together/Together";

export type Click =
  | {
      readonly on: "button";
      readonly id: number;
      readonly isOption?: boolean;
      /** Which of the parts that a script has put into it. */
      readonly part?: number;
    }
  | { readonly on: "continue" }
  | { readonly on: "close" }
  | { readonly on: "amount"; readonly amount: number }
  | { readonly on: "pouch"; readonly amount: number }
  | { readonly on: "examine"; readonly item: number }
  /** Somebody, by their kind. */
  | { readonly on: "look"; readonly kind: number }
  | { readonly on: "attack" }
  /** Whom the player sends their animal to. */
  | { readonly on: "send"; readonly to: number; readonly isPlayer: boolean }
  /** A thing or a spell, with whatever or whomever it does nothing to. */
  | { readonly on: "use" }
  | { readonly on: "cast"; readonly spell: number; readonly villager: number }
  | ItemClick
  | {
      readonly on: "drag";
      readonly id: number;
      readonly inserts: boolean;
      readonly from: number;
      readonly to: number;
    }
  | { readonly on: "ground"; readonly item: number; readonly x: number; readonly y: number }
  | { readonly on: "player"; readonly index: number; readonly approach: Approach }
  /** Of a task on the board. */
  | { readonly on: "padlock"; readonly slot: number }
  | { readonly on: "stopped wheel" }
  /** Found by the client among all there is. */
  | { readonly on: "found"; readonly item: number }
  | { readonly on: "command"; readonly text: string }
  | { readonly on: "mirror"; readonly design: Design }
  | {
      readonly on: "thing";
      readonly thing: number;
      readonly x: number;
      readonly y: number;
      /** The second of the things that one can do with it. */
      readonly isSecond?: boolean;
    };

/** Of what an item offers by itself, or of what the grid offers for each of its items. */
export interface ItemClick {
  readonly on: "item";
  readonly option: "first" | "second" | "third" | "fourth" | "drop" | "all" | number;
  readonly id: number;
  readonly slot: number;
  readonly item: number;
}

const added = (low: number) => (low - 128) & 255;
const short = (body: Buffer, at: number) => body.readUInt16BE(at);
const shortAdded = (body: Buffer, at: number) => (body[at] << 8) | added(body[at + 1]);
const little = (body: Buffer, at: number) => body.readUInt16LE(at);
const littleAdded = (body: Buffer, at: number) => added(body[at]) | (body[at + 1] << 8);
const int = (body: Buffer, at: number) => body.readInt32BE(at);

const item = (option: ItemClick["option"], id: number, slot: number, number: number): Click => ({
  on: "item",
  option,
  id,
  slot,
  item: number,
});

const player = (approach: Approach, index: number): Click => ({ on: "player", index, approach });
/** Nobody can do less than nothing with what they have. */
const amount = (body: Buffer, at: number) => Math.max(0, int(body, at));

const PARTS = 7;

/** Thirteen numbers: the gender, the parts of the body, and the colours. */
function readDesign(line: string): Design {
  const [gender, ...choices] = line.split(" ").map(Number);
  return { female: gender === 1, parts: choices.slice(0, PARTS), colours: choices.slice(PARTS) };
}

const READERS: Readonly<Record<number, (body: Buffer) => Click>> = {
  185: (body) => ({ on: "button", id: int(body, 4) }),
  222: (body) => ({ on: "button", id: int(body, 0), isOption: true, part: short(body, 4) }),
  40: () => ({ on: "continue" }),
  130: () => ({ on: "close" }),
  7: (body) => ({ on: "pouch", amount: amount(body, 0) }),
  208: (body) => ({ on: "amount", amount: amount(body, 1) }),
  122: (body) => item("first", short(body, 0), short(body, 2), int(body, 4)),
  41: (body) => item("second", shortAdded(body, 6), shortAdded(body, 4), int(body, 0)),
  16: (body) => item("third", littleAdded(body, 6), littleAdded(body, 4), int(body, 0)),
  75: (body) => item("fourth", littleAdded(body, 0), little(body, 2), int(body, 4)),
  87: (body) => item("drop", short(body, 4), shortAdded(body, 6), int(body, 0)),
  145: (body) => item(0, int(body, 0), shortAdded(body, 4), int(body, 6)),
  117: (body) => item(1, int(body, 0), little(body, 8), int(body, 4)),
  43: (body) => item(2, int(body, 0), shortAdded(body, 8), int(body, 4)),
  129: (body) => item(3, int(body, 2), shortAdded(body, 0), int(body, 6)),
  135: (body) => item(4, int(body, 2), little(body, 0), int(body, 6)),
  138: (body) => item("all", int(body, 0), shortAdded(body, 4), int(body, 6)),
  11: (body) => ({ on: "mirror", design: readDesign(lineOf(body)) }),
  103: (body) => ({ on: "command", text: lineOf(body) }),
  175: (body) => ({ on: "padlock", slot: body[0] }),
  204: (body) => ({ on: "found", item: short(body, 0) }),
  225: () => ({ on: "stopped wheel" }),
  2: (body) => ({ on: "examine", item: int(body, 0) }),
  6: (body) => ({ on: "look", kind: short(body, 0) }),
  72: () => ({ on: "attack" }),
  231: (body) => ({ on: "send", to: shortAdded(body, 0), isPlayer: false }),
  232: (body) => ({ on: "send", to: shortAdded(body, 0), isPlayer: true }),
  14: () => ({ on: "use" }),
  25: () => ({ on: "use" }),
  53: () => ({ on: "use" }),
  57: () => ({ on: "use" }),
  192: () => ({ on: "use" }),
  249: () => ({ on: "use" }),
  214: (body) => ({
    on: "drag",
    id: littleAdded(body, 0),
    inserts: body[2] !== 0,
    from: littleAdded(body, 3),
    to: little(body, 5),
  }),
  236: (body) => ({ on: "ground", y: little(body, 0), item: int(body, 2), x: little(body, 6) }),
  39: (body) => player("invite", little(body, 0)),
  73: (body) => player("dice", little(body, 0)),
  128: (body) => player("duel", short(body, 0)),
  134: (body) => player("join", short(body, 0)),
  139: (body) => player("trade", little(body, 0)),
  142: (body) => player("dice", little(body, 0)),
  153: (body) => player("follow", little(body, 0)),
  131: (body) => ({ on: "cast", villager: littleAdded(body, 0), spell: shortAdded(body, 2) }),
  132: (body) => ({
    on: "thing",
    x: littleAdded(body, 0),
    thing: short(body, 2),
    y: shortAdded(body, 4),
  }),
  252: (body) => ({
    on: "thing",
    thing: littleAdded(body, 0),
    y: little(body, 2),
    x: shortAdded(body, 4),
    isSecond: true,
  }),
};

export const readClick = (opcode: number, body: Buffer): Click | undefined =>
  READERS[opcode]?.(body);
