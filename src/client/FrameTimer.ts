// For the frames of another host than the page: measures their rate over the last 32, and says when one is
// to be redrawn whole.

const FRAME_TIME_RING = 32;
const RING_MASK = FRAME_TIME_RING - 1;
const FULL_REDRAW_START = 500;
const FULL_REDRAW_THRESHOLD = 50;
/** 32 frames, times the milliseconds of a second. */
const FRAME_RATE_NUMERATOR = 32_000;

export class FrameTimer {
  /** Frames a second; 0 until the ring is full. */
  fps = 0;
  frames = 0;
  private readonly times = new Float64Array(FRAME_TIME_RING);
  private at = 0;
  private redrawCounter = FULL_REDRAW_START;

  /** Records a frame; answers whether it owes a full redraw. */
  frame(nowMillis: number): boolean {
    const displaced = this.times[this.at];
    this.times[this.at] = nowMillis;
    this.at = (this.at + 1) & RING_MASK;
    this.frames++;
    if (displaced !== 0 && nowMillis > displaced) {
      const elapsed = nowMillis - displaced;
      this.fps = Math.trunc(((elapsed >> 1) + FRAME_RATE_NUMERATOR) / elapsed);
    }
    const owesRedraw = this.redrawCounter > FULL_REDRAW_THRESHOLD;
    this.redrawCounter++;
    if (owesRedraw) this.redrawCounter -= FULL_REDRAW_THRESHOLD;
    return owesRedraw;
  }
}
