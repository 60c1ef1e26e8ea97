// The records of items, and of the effects that play upon people or fly between them.
import { ByteWriter } from "./ByteWriter";
import { type Dyes, recolour } from "./people";

const END = 0;

/** How an item's picture is taken. */
export interface View {
  readonly zoom: number;
  /** In 2048ths of a turn: tipped towards the eye, turned about, and rolled. */
  readonly tipped?: number;
  readonly turned?: number;
  readonly rolled?: number;
  readonly right?: number;
  readonly down?: number;
}

/** What a man and a woman look like who wear it. */
interface Worn {
  /** Up to three models each. */
  readonly male: readonly number[];
  readonly female: readonly number[];
  /** Over their heads in the chat box. */
  readonly maleHead?: number;
  readonly femaleHead?: number;
}

export interface Item {
  readonly name: string;
  readonly model: number;
  readonly view: View;
  readonly dyes?: Dyes;
  readonly stacks?: boolean;
  readonly value?: number;
  /** The client finds it when it searches what can be bought. */
  readonly tradeable?: boolean;
  /** What a player can do with it once it is theirs. */
  readonly options?: readonly string[];
  readonly worn?: Worn;
  /** Other items that show so many of them, from the smallest heap up. */
  readonly heaps?: readonly { readonly item: number; readonly from: number }[];
}

export function item(one: Item, edition: "vintage" | "middle" = "middle"): Uint8Array {
  const { name, model, view, dyes = new Map(), options = [], worn, heaps = [] } = one;
  const record = new ByteWriter().byte(1).short(model).byte(2).textNul(name);
  record
    .byte(4)
    .short(view.zoom)
    .byte(5)
    .short(view.tipped ?? 0)
    .byte(6)
    .short(view.turned ?? 0);
  record
    .byte(95)
    .short(view.rolled ?? 0)
    .byte(7)
    .short(view.right ?? 0);
  record.byte(8).short(view.down ?? 0);
  if (one.stacks) record.byte(11);
  if (one.value !== undefined) record.byte(12).int(one.value);
  if (one.tradeable) record.byte(65);
  if (worn) {
    const { male, female, maleHead, femaleHead } = worn;
    const wear = (opcodes: readonly number[], models: readonly number[]) =>
      models.forEach((model, at) => {
        record.byte(opcodes[at]).short(model);
        // Vintage items say how much lower the first model sits.
        if (at === 0 && edition === "vintage") record.byte(0);
      });
    wear([23, 24, 78], male);
    wear([25, 26, 79], female);
    if (maleHead !== undefined) record.byte(90).short(maleHead);
    if (femaleHead !== undefined) record.byte(91).short(femaleHead);
  }
  options.forEach((option, at) => {
    if (option !== "") record.byte(35 + at).textNul(option);
  });
  recolour(record, dyes);
  heaps.forEach((heap, at) => {
    record
      .byte(100 + at)
      .short(heap.item)
      .short(heap.from);
  });
  return record.byte(END).toBytes();
}

/** A paper that stands for an item, and the item that shows an empty one. */
export interface Note {
  readonly item: number;
  readonly paper: number;
}

export const note = ({ item, paper }: Note): Uint8Array =>
  new ByteWriter().byte(97).short(item).byte(98).short(paper).byte(END).toBytes();

export interface Effect {
  readonly model: number;
  readonly animation: number;
  readonly dyes?: Dyes;
  /** 128 is its own size. */
  readonly scale?: number;
  /** Makes it shine. */
  readonly glow?: number;
}

export function effect({ model, animation, dyes = new Map(), scale, glow }: Effect): Uint8Array {
  const record = new ByteWriter().byte(1).short(model).byte(2).short(animation);
  if (scale !== undefined) record.byte(4).short(scale).byte(5).short(scale);
  if (glow !== undefined) record.byte(7).byte(glow);
  recolour(record, dyes);
  return record.byte(END).toBytes();
}
