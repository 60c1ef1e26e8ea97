// The fonts come with the client's load, after those who draw with them have been made.
import type { FontField } from "../src/app/clientLoad";
import type { VestrelBoot } from "../src/app/VestrelBoot";
import type { Font } from "../src/rendering/text/font";
import type { Fonts } from "../src/rendering/text/fonts";

export function loadedFonts({ assets }: Pick<VestrelBoot, "assets">): Fonts {
  // Asking too early throws with the field's name, so a missing font shows up here and not as an
  // undefined value deep in the text drawing.
  const font = (field: FontField): Font => {
    const found = assets.fonts.get(field);
    if (!found) throw new Error(`Client.load produced no ${field}`);
    return found;
  };
  // Getters put the lookup off until a font is used. Plain properties would call `font` at once
  // and throw while the map is still empty.
  return {
    get small() {
      return font("newSmallFont");
    },
    get regular() {
      return font("newRegularFont");
    },
    get bold() {
      return font("newBoldFont");
    },
    get fancy() {
      return font("newFancyFont");
    },
    get smallHit() {
      return font("newSmallHit");
    },
    get bigHit() {
      return font("newBigHit");
    },
  };
}
