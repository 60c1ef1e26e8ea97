import type { Font } from "./font";

/** The fonts that the client itself writes with. */
export interface Fonts {
  readonly small: Font;
  readonly regular: Font;
  readonly bold: Font;
  readonly fancy: Font;
  /** Of the numbers on hits. */
  readonly smallHit: Font;
  readonly bigHit: Font;
}
