// What comes of something only after a while.
export class Later {
  private waiting: readonly { readonly due: number; readonly then: () => void }[] = [];
  private now = 0;

  /** In server ticks. */
  after(ticks: number, then: () => void): void {
    this.waiting = [...this.waiting, { due: this.now + ticks, then }];
  }

  tick(): void {
    this.now++;
    const due = this.waiting.filter((one) => one.due <= this.now);
    this.waiting = this.waiting.filter((one) => one.due > this.now);
    for (const { then } of due) then();
  }
}
