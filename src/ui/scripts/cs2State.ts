/** There are as many numbers as texts. */
const VARC_COUNT = 3000;

/** The variables of the interfaces' scripts. */
export class Cs2State {
  private readonly ints = new Int32Array(VARC_COUNT);
  /** Null is a value of its own, not the empty text. */
  private readonly strings = new Array<string | null>(VARC_COUNT).fill(null);

  getInt(id: number): number {
    checkId("varcint", id);
    return this.ints[id];
  }

  setInt(id: number, value: number): void {
    checkId("varcint", id);
    this.ints[id] = value;
  }

  getString(id: number): string | null {
    checkId("varcstring", id);
    return this.strings[id];
  }

  setString(id: number, value: string | null): void {
    checkId("varcstring", id);
    this.strings[id] = value;
  }
}

function checkId(kind: string, id: number): void {
  if (!(id >= 0 && id < VARC_COUNT)) throw new RangeError(`${kind} ${id} is out of range`);
}
