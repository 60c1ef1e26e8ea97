/** Ids of components that scripts create: from the first up to the pool's size. */
const CC_ID_BASE = 250_000;
const CC_POOL_LIMIT = 5000;

/** The free ids of script-created components: the last one returned is the first handed out. */
export class CcIdPool {
  private readonly ids = new Int32Array(CC_POOL_LIMIT);
  private pointer = 0;

  get remaining(): number {
    return this.pointer;
  }

  populate(): void {
    for (let i = 0; i < CC_POOL_LIMIT; i++) this.push(CC_ID_BASE + i);
  }

  push(id: number): void {
    if (this.pointer === CC_POOL_LIMIT) {
      throw new RangeError(`cc id pool overflow at ${CC_POOL_LIMIT} ids`);
    }
    this.ids[this.pointer++] = id;
  }

  /** The last id pushed, or -1 when none is left. */
  pop(): number {
    return this.pointer === 0 ? -1 : this.ids[--this.pointer];
  }

  clear(): void {
    this.pointer = 0;
  }
}
