// The client's six fonts, under the names of their members in the title archive.
import { ALL_GLYPHS, encodeFont, UP_TO_DIGITS } from "../../encode/font";
import { encodePictures } from "../../encode/pictures";
import { bold } from "./bold";
import { lifted, spaced, thickened } from "./face";
import { fancy } from "./fancy";
import { regular } from "./regular";
import { small } from "./small";

/** The client writes these numbers so far below their place. */
const HIT_NUMBERS_RISE = 30;

/** How much farther apart lines are than their letters need. */
export const LINE_GAP = { small: 2, regular: 3, bold: 0, fancy: 0 } as const;

export const fonts = () =>
  encodePictures({
    p11_full: encodeFont(spaced(small, LINE_GAP.small), ALL_GLYPHS),
    p12_full: encodeFont(spaced(regular, LINE_GAP.regular), ALL_GLYPHS),
    b12_full: encodeFont(bold, ALL_GLYPHS),
    q8_full: encodeFont(fancy, ALL_GLYPHS),
    hit_full: encodeFont(lifted(thickened(small), HIT_NUMBERS_RISE), UP_TO_DIGITS),
    critical_full: encodeFont(bold, UP_TO_DIGITS),
  });
