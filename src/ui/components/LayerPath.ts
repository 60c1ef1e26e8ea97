/** The layers that a walk down an interface is in. Damaged data can put one inside itself. */
export class LayerPath {
  private readonly ids: number[] = [];

  /** False when the walk is in that layer already, and would never end. */
  enter(id: number): boolean {
    if (this.ids.includes(id)) return false;
    this.ids.push(id);
    return true;
  }

  leave(): void {
    this.ids.pop();
  }
}
