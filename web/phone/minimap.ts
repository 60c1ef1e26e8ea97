// The minimap of a phone: painted as in the resizable layout, and put together anew on the screen.
import type { Point } from "../../src/core/geometry";
import type { Pointer } from "../../src/input/MouseState";
import type { Raster2D } from "../../src/rendering/pixels/Raster2D";
import type { MobileMinimapPresenter } from "../../src/ui/phone/minimapPresenter";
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

/** Draws the minimap while there is room for it; `paint` fills the presenter's pictures. */
export function presentedMinimap(
  phone: Phone,
  presenter: MobileMinimapPresenter,
  target: Raster2D,
  paint: () => void,
  drawCompass: () => void,
): () => void {
  return () => {
    const { hudControls, minimap, minimapVisible } = phone.mobileUiLayout();
    if (!minimapVisible) return;
    presenter.prepare();
    paint();
    presenter.present(target, minimap, hudControls, drawCompass);
  };
}
