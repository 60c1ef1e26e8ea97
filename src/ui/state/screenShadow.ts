// A curtain over the game view, which the server fades in and out.

/** Nothing is seen of the curtain. */
const SHADOW_CLEAR = 255;
const SHADOW_SPEED = 1;

export class ScreenShadow {
  opacity = SHADOW_CLEAR;
  /** The opacity that the server asks for. */
  destination = SHADOW_CLEAR;

  /** One tick of the fading. */
  process(): void {
    this.opacity += SHADOW_SPEED * Math.sign(this.destination - this.opacity);
  }

  get visible(): boolean {
    return this.opacity !== 0 && this.opacity !== SHADOW_CLEAR;
  }
}
