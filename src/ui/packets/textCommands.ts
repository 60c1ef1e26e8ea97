// Some texts of the server are commands to the client: a word, and fields behind separators.
import { vmSplit } from "../../core/vmSplit";
import type { Widget } from "../components/widget";

/** What is wrong with a command; who reads the text says which text it is. */
export class CommandError extends Error {
  override readonly name = "CommandError";
}

/** The pieces of a command, read as what they stand for. */
export class CommandFields {
  private readonly pieces: readonly string[];
  private readonly missing: string;

  /** `missing` is what a piece that isn't there is reported with. */
  constructor(text: string, separator: string, missing = "a field is missing") {
    this.pieces = vmSplit(text, separator);
    this.missing = missing;
  }

  get count(): number {
    return this.pieces.length;
  }

  text(index: number): string {
    const piece = this.pieces[index];
    if (piece === undefined) throw new CommandError(this.missing);
    return piece;
  }

  integer(index: number): number {
    return parseInteger(this.text(index));
  }

  /** `count` integers from `first` on. */
  integers(first: number, count: number): number[] {
    // A count may be anything, but no more integers than pieces are there.
    const end = Math.min(first + count, this.count + 1);
    const values: number[] = [];
    for (let index = first; index < end; index++) values.push(this.integer(index));
    return values;
  }

  real(index: number): number {
    const piece = this.text(index);
    if (!/^\s*[+-]?(Infinity|(\d+\.?\d*|\.\d+)([eE][+-]?\d+)?)\s*$/.test(piece)) {
      throw new CommandError(`Double.parseDouble("${piece}") would throw`);
    }
    return Number(piece);
  }

  /** False for a piece that isn't there. */
  flag(index: number): boolean {
    return parseFlag(this.pieces[index] ?? "");
  }
}

/** A whole number; what is beyond 32 bits is cut off. */
export function parseInteger(text: string): number {
  if (!/^[+-]?[0-9]+$/.test(text)) {
    throw new CommandError(`Integer.parseInt("${text}") would throw`);
  }
  return Number(BigInt.asIntN(32, BigInt(text)));
}

export const parseFlag = (text: string): boolean => text.toLowerCase() === "true";

/** The component that a command names and can't do without. */
export function requireWidget(context: { widget(id: number): Widget | null }, id: number): Widget {
  const widget = context.widget(id);
  if (!widget) throw new CommandError(`interface ${id} is missing`);
  return widget;
}
