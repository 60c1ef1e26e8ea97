// Copies what the minimap's drawing has painted into the cluster to where the phone shows it.
import type { Rectangle } from "../../core/geometry";
import { Raster2D } from "../../rendering/pixels/Raster2D";
import { drawSpriteBlendedPadded } from "../../rendering/sprites/sprite";
import { kipSprite } from "./kipSprite";
import {
  DISC_SOURCE,
  type HudControl,
  KIP_FRAME_WINDOW_X,
  KIP_FRAME_WINDOW_Y,
  MOBILE_CLUSTER_HEIGHT,
  MOBILE_CLUSTER_WIDTH,
} from "./mobileMinimap";

/** Marks the pixels that nothing was drawn upon. */
const CLUSTER_SENTINEL = 0xff00ff;
/** The ring around the map, with the compass's housing. */
const KIP_FRAME_ID = 5832;

export interface MobileMinimapPresenter {
  /** The map, and the button for experience. */
  readonly minimap: Raster2D;
  /** The orbs and the other buttons, each in its cell. */
  readonly controls: Raster2D;
  /** Empties both for a new frame. */
  prepare(): void;
  /** `box` is where the map goes; the compass is drawn between it and its ring. */
  present(
    target: Raster2D,
    box: Rectangle,
    controls: readonly HudControl[],
    drawCompass?: () => void,
  ): void;
}

export function createMobileMinimapPresenter(): MobileMinimapPresenter {
  const minimap = new Raster2D(MOBILE_CLUSTER_WIDTH, MOBILE_CLUSTER_HEIGHT);
  const controls = new Raster2D(MOBILE_CLUSTER_WIDTH, MOBILE_CLUSTER_HEIGHT);
  const rasters = { minimap, controls };
  const clear = (raster: Raster2D) => {
    raster.resetClip();
    raster.clear(CLUSTER_SENTINEL);
  };
  return {
    ...rasters,
    prepare() {
      clear(minimap);
      clear(controls);
    },
    present(target, box, hudControls, drawCompass) {
      blitScaledRegion(target, minimap, DISC_SOURCE, box);
      drawCompass?.();
      const ring = kipSprite(KIP_FRAME_ID);
      if (ring) {
        const x = box.x - KIP_FRAME_WINDOW_X;
        const y = box.y - KIP_FRAME_WINDOW_Y;
        drawSpriteBlendedPadded(target, ring, x, y);
      }
      for (const { from, rect, source } of hudControls) {
        blitScaledRegion(target, rasters[from], source, rect);
      }
    },
  };
}

/** Copies a part of a raster, stretched to another size; steps count 65536ths of a pixel. */
export function blitScaledRegion(
  target: Raster2D,
  source: Raster2D,
  from: Rectangle,
  to: Rectangle,
): void {
  if (to.width <= 0 || to.height <= 0) return;
  const stepX = Math.trunc((from.width << 16) / to.width);
  const stepY = Math.trunc((from.height << 16) / to.height);
  const left = Math.max(to.x, target.clipLeft);
  const right = Math.min(to.x + to.width, target.clipRight);
  const top = Math.max(to.y, target.clipTop);
  const bottom = Math.min(to.y + to.height, target.clipBottom);
  const firstX = (from.x << 16) + (left - to.x) * stepX;
  let sourceY = (from.y << 16) + (top - to.y) * stepY;
  for (let y = top; y < bottom; y++, sourceY += stepY) {
    const row = (sourceY >> 16) * source.width;
    let at = y * target.width + left;
    for (let x = left, sourceX = firstX; x < right; x++, at++, sourceX += stepX) {
      const pixel = source.pixels[row + (sourceX >> 16)];
      if (pixel !== CLUSTER_SENTINEL) target.pixels[at] = pixel;
    }
  }
}
