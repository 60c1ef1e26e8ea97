// The client's six fonts, under the names of their members in the title archive.
import { ALL_GLYPHS, encodeFont, UP_TO_DIGITS } from "../../encode/font";
import { encodePictures } from "../../encode/pictures";
import { bold } from "./bold";
import { lifted, thickened } from "./face";
import { fancy } from "./fancy";
import { regular } from "./regular";
import { small } from "./small";

/** The client writes these numbers so far below their place. */
const HIT_NUMBERS_RISE = 30;

export const fonts = () =>
  encodePictures({
    p11_full: encodeFont(small, ALL_GLYPHS),
    p12_full: encodeFont(regular, ALL_GLYPHS),
    b12_full: encodeFont(bold, ALL_GLYPHS),
    q8_full: encodeFont(fancy, ALL_GLYPHS),
    hit_full: encodeFont(lifted(thickened(small), HIT_NUMBERS_RISE), UP_TO_DIGITS),
    critical_full: encodeFont(bold, UP_TO_DIGITS),
  });
