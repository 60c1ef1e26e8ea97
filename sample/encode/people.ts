// The records of people: the parts of players' bodies, and NPCs.
import { ByteWriter } from "./ByteWriter";

const END = 0;

/** Colours of a model, as they are packed, and what they become. */
export type Dyes = ReadonlyMap<number, number>;

export function recolour(record: ByteWriter, dyes: Dyes): void {
  if (dyes.size === 0) return;
  record.byte(40).byte(dyes.size);
  for (const [from, to] of dyes) record.short(from).short(to);
}

export interface IdentityKit {
  /** Which part of the body it is; women's parts count from 7. */
  readonly part: number;
  readonly models: readonly number[];
  /** What it adds to the head in the chat box. */
  readonly heads: readonly number[];
}

export function identityKit({ part, models, heads }: IdentityKit): Uint8Array {
  const record = new ByteWriter().byte(1).byte(part).byte(2).byte(models.length);
  for (const model of models) record.short(model);
  heads.forEach((model, at) => {
    record.byte(60 + at).short(model);
  });
  return record.byte(END).toBytes();
}

/** Who somebody is depends on a variable, whose value picks one of these. */
interface Guises {
  readonly varbit: number;
  readonly kinds: readonly number[];
}

export interface Npc {
  readonly name: string;
  readonly models?: readonly number[];
  /** What shows them in the chat box. */
  readonly heads?: readonly number[];
  readonly dyes?: Dyes;
  readonly stands?: number;
  readonly walks?: number;
  /** Names a record that says how it stands and walks. */
  readonly gait?: number;
  readonly options?: readonly string[];
  readonly combatLevel?: number;
  /** 128 is its own size. */
  readonly scale?: number;
  /** How far it turns in a client tick. */
  readonly turns?: number;
  readonly guises?: Guises;
}

const NONE = 0xffff;

/** The middle edition's later build has longer numbers for models. */
export function npc(one: Npc, build: "first" | "later" = "first"): Uint8Array {
  const { name, models = [], heads = [], dyes = new Map(), options = [], guises } = one;
  const record = new ByteWriter();
  const list = (opcode: number, ids: readonly number[]) => {
    if (ids.length === 0) return;
    record.byte(opcode).byte(ids.length);
    for (const id of ids) {
      if (build === "later") record.largeSmart(id);
      else record.short(id);
    }
  };
  const field = (opcode: number, value: number | undefined) => {
    if (value !== undefined) record.byte(opcode).short(value);
  };
  list(1, models);
  record.byte(2).textNul(name);
  field(13, one.stands);
  field(14, one.walks);
  field(127, one.gait);
  options.forEach((option, at) => {
    record.byte(30 + at).textNul(option);
  });
  recolour(record, dyes);
  list(60, heads);
  field(95, one.combatLevel);
  field(97, one.scale);
  field(98, one.scale);
  field(103, one.turns);
  if (guises) {
    const { varbit, kinds } = guises;
    record
      .byte(106)
      .short(varbit)
      .short(NONE)
      .byte(kinds.length - 1);
    for (const kind of kinds) record.short(kind);
  }
  return record.byte(END).toBytes();
}

/** How NPCs stand and walk, by the numbers of animations. */
export interface Gait {
  readonly stands: number;
  readonly walks: number;
}

export const gait = ({ stands, walks }: Gait): Uint8Array =>
  new ByteWriter().byte(1).short(stands).short(walks).byte(END).toBytes();

/** Some bits of one of the player's variables. */
export interface Varbit {
  readonly variable: number;
  readonly lowest: number;
  readonly highest: number;
}

export const varbit = ({ variable, lowest, highest }: Varbit): Uint8Array =>
  new ByteWriter().byte(1).short(variable).byte(lowest).byte(highest).byte(END).toBytes();
