// Where the pointer finds the panels of a phone. What lies under the keypad or a button can't be touched.
import { type Point, rectContains } from "../../src/core/geometry";
import { hudControlAt } from "../../src/ui/phone/mobileMinimap";
import type { MobileRegions } from "../../src/ui/pointer/rightClick";
import type { Phone } from "./phone";

/** Made once: it follows what opens and closes. */
export function mobileRegions(mouse: Readonly<Point>, phone: Phone): MobileRegions {
  return {
    get exclusions() {
      return phone.mobileUiLayout().worldExclusions;
    },
    get tabs() {
      return phone.mobileUiLayout().tabTouchBounds;
    },
    get panel() {
      const layout = phone.mobileUiLayout();
      const { keypad, sidePanelBounds } = layout;
      const { x, y } = mouse;
      const isOnKeypad = keypad !== null && rectContains(keypad.bounds, x, y);
      return isOnKeypad || hudControlAt(layout, x, y) ? null : sidePanelBounds;
    },
    get panelOrigin() {
      return phone.mobileUiLayout().panelDrawOrigin;
    },
    get central() {
      return phone.mobileUiLayout().central;
    },
    get centralScale() {
      return phone.mobileUiLayout().centralScale;
    },
    get chatOrigin() {
      return phone.mobileUiLayout().chatTextOrigin;
    },
  };
}
