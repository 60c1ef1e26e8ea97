/*
 * Hands panels the fonts they draw with and lookups by id for components, sprites and item data,
 * each of which may answer null.
 */
import type { Sprite } from "../../rendering/sprites/sprite";
import type { Fonts } from "../../rendering/text/fonts";
import type { Widget } from "../components/widget";

/** What panels need from outside. */
export interface PanelStages {
  readonly fonts: Pick<Fonts, "bold" | "regular" | "small">;
  widget(id: number): Widget | null;
  storeSprite(id: number): Sprite | null;
  itemIcon(itemId: number, amount: number): Sprite | null;
  itemName(itemId: number): string | null;
}
