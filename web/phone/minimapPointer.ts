// Where the pointer finds the minimap of a phone.
import type { Point } from "../../src/core/geometry";
import type { Pointer } from "../../src/input/MouseState";
import { clusterButtonPoint, clusterMapPoint } from "../../src/ui/phone/mobileMinimap";
import type { Phone } from "./phone";

/** The pointer as the minimap sees it, and as the buttons around it do. */
export const clusterPointers = (mouse: Pointer, phone: Phone) => ({
  mapPointer: pointerIn(mouse, (x, y) => clusterMapPoint(phone.mobileUiLayout(), x, y)),
  pointer: pointerIn(mouse, (x, y) => clusterButtonPoint(phone.mobileUiLayout(), x, y)),
});

function pointerIn(mouse: Pointer, at: (x: number, y: number) => Point): Pointer {
  return {
    get x() {
      return at(mouse.x, mouse.y).x;
    },
    get y() {
      return at(mouse.x, mouse.y).y;
    },
    get clickMode3() {
      return mouse.clickMode3;
    },
    get clickX() {
      return at(mouse.clickX, mouse.clickY).x;
    },
    get clickY() {
      return at(mouse.clickX, mouse.clickY).y;
    },
  };
}
