// The names of the items that lie on the ground around the player.

import { isInScene, TILE_SHIFT, TILE_UNITS } from "../../map/sceneSize";
import type { Raster2D } from "../../rendering/pixels/Raster2D";
import type { Fonts } from "../../rendering/text/fonts";
import {
  entityScreenPos,
  newScreenPoint,
  type OverheadProjection,
} from "../../scene/frame/scenePoint";
import type { GroundItem } from "../../world/GroundItemMap";
import type { World } from "../../world/World";
import { isNamed } from "../overheads/names";
import { VALUABLE_ITEM_IDS } from "./generated/valuableItems";

/** The farthest labelled tile, by the whole part of its distance. */
const LABEL_RANGE = 12;
const FADE_PER_TILE = 12;
const FULL_OPACITY = 256;

/** How high above its tile a label is, in the scene and then on the screen. */
const LABEL_HEIGHT = 64;
const FIRST_LABEL_RISE = 2;
const LABEL_PITCH = 9;

const VALUABLE_COLOUR = 0x00ff00;
const ORDINARY_COLOUR = 0xffffff;
const SHADOW = 0;

/** How far from a tile's corner somebody belongs to the tile before. */
const TILE_SLACK = 6;

const THOUSANDS_ABOVE = 10_000;
const MILLIONS_FROM = 10_000_000;
const MOST = 2_147_483_647;

export interface ItemOverlayContext {
  readonly raster: Raster2D;
  readonly fonts: Fonts;
  readonly world: Pick<World, "groundItems" | "localPlayer" | "plane">;
  readonly projection: OverheadProjection;
  /** Null for an item that nobody has described. */
  itemName(id: number): string | null;
}

const point = newScreenPoint();

export function itemOverlay(context: ItemOverlayContext): void {
  const { world, projection } = context;
  const { groundItems, localPlayer, plane } = world;
  const playerX = (localPlayer.x - TILE_SLACK) >> TILE_SHIFT;
  const playerY = (localPlayer.y - TILE_SLACK) >> TILE_SHIFT;
  for (let x = playerX - LABEL_RANGE; x <= playerX + LABEL_RANGE; x++) {
    for (let y = playerY - LABEL_RANGE; y <= playerY + LABEL_RANGE; y++) {
      const pile = isInScene(x, y) ? groundItems.get(plane, x, y) : null;
      if (pile === null) continue;
      const distance = Math.floor(Math.hypot(x - playerX, y - playerY));
      if (distance > LABEL_RANGE) continue;
      const middleX = (x + 0.5) * TILE_UNITS;
      const middleY = (y + 0.5) * TILE_UNITS;
      if (entityScreenPos(middleX, LABEL_HEIGHT, middleY, projection, point)) {
        labelPile(pile, FULL_OPACITY - FADE_PER_TILE * distance, context);
      }
    }
  }
}

/** One label above the other, the oldest item's at the bottom. */
function labelPile(
  pile: readonly GroundItem[],
  opacity: number,
  { raster, fonts, itemName }: ItemOverlayContext,
): void {
  let baseline = point.y - FIRST_LABEL_RISE;
  for (const { id, amount } of pile) {
    const name = itemName(id);
    if (!isNamed(name)) continue;
    if (VALUABLE_ITEM_IDS.has(id)) fonts.small.setColourAndShadow(VALUABLE_COLOUR, SHADOW);
    else fonts.small.setColourAndShadow(ORDINARY_COLOUR, SHADOW, opacity);
    fonts.small.drawEffectCentered(raster, itemLabel(name, amount), point.x, baseline);
    baseline -= LABEL_PITCH;
  }
}

const itemLabel = (name: string, amount: number): string =>
  amount > 1 ? `${name} (${shortAmount(amount)})` : name;

function shortAmount(amount: number): string {
  if (amount <= THOUSANDS_ABOVE || amount === MOST) return String(amount);
  return amount < MILLIONS_FROM
    ? `${Math.trunc(amount / 1000)}K`
    : `${Math.trunc(amount / 1_000_000)}M`;
}
