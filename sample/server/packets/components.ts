// Changes single components of interfaces.
import { fields, fixed, type GamePacket, large, type Tile } from "./packet";

/**
 * The text goes before the id. The clan and duel commands travel through here too, as texts that
 * begin with a bracketed mark.
 */
export const componentText = (id: number, text: string): GamePacket =>
  large(126, fields().text(text).int(id));

/**
 * The id has only two bytes here, so one above 65535 doesn't fit, while componentText gives it
 * four. The width and byte order of an id differ from packet to packet and can't be made uniform
 * on this side alone.
 */
export const componentTooltip = (id: number, text: string): GamePacket =>
  large(247, fields().shortLE(id).text(text));

export const hideComponent = (id: number, hidden: boolean): GamePacket =>
  fixed(171, fields().flag(hidden).int(id));

export const hideComponents = (first: number, last: number, hidden: boolean): GamePacket =>
  fixed(191, fields().flag(hidden).int(first).int(last));

export const moveComponent = (id: number, { x, y }: Tile): GamePacket =>
  fixed(70, fields().int(id).short(x).short(y));

export const resizeComponent = (id: number, width: number, height: number): GamePacket =>
  fixed(213, fields().int(id).short(width).short(height));

export const scrollComponent = (id: number, position: number): GamePacket =>
  fixed(79, fields().int(id).shortAdd(position));

export const componentScrollHeight = (id: number, height: number): GamePacket =>
  fixed(129, fields().short(id).short(height));

export const colourComponent = (id: number, colour: number): GamePacket =>
  fixed(212, fields().int(id).int(colour));

export const componentSprite = (id: number, sprite: number): GamePacket =>
  fixed(209, fields().int(id).short(sprite));

/**
 * Model and id are written in the reverse order of the parameters.
 */
export const componentModel = (id: number, model: number, zoom: number): GamePacket =>
  fixed(75, fields().shortLEAdd(model).shortLEAdd(id).short(zoom));

export const componentNpc = (id: number, npc: number, zoom: number): GamePacket =>
  fixed(190, fields().int(id).int(npc).short(zoom));

/** The player's own head. */
export const componentHead = (id: number): GamePacket => fixed(185, fields().shortLEAdd(id));

/**
 * The item id travels as it is, without the one that itemContainer adds to its ids.
 */
export const componentItem = (
  id: number,
  item: number,
  zoom: number,
  offset: Tile = { x: 0, y: 0 },
): GamePacket =>
  fixed(246, fields().shortLE(id).short(zoom).int(item).short(offset.x).short(offset.y));

export const animateComponent = (id: number, animation: number): GamePacket =>
  fixed(200, fields().short(id).short(animation));

/** A change of a button that the client has built itself; an empty one changes nothing. */
export type ButtonChange = { readonly button: number } & (
  | { readonly text: string; readonly colour?: number }
  | { readonly sprites: readonly [disabled: number, enabled: number]; readonly kind?: 2 | 4 }
  | object
);

/**
 * Each change becomes its button, a byte for its kind, and what that kind needs: button 5 with
 * text "Go" and colour 255 gives 5, 3, the text, then 255 as an int.
 */
export function changeButtons(id: number, changes: readonly ButtonChange[]): GamePacket {
  // Empty changes are counted too, which is why they still write their button and a 0 below.
  const body = fields().int(id).short(changes.length);
  for (const change of changes) {
    body.byte(change.button);
    // A change that holds both text and sprites goes out as text alone.
    if ("text" in change) {
      const { text, colour } = change;
      // Kind 3 announces a colour after the text, kind 1 none. Comparing with undefined lets
      // colour 0 through.
      body.byte(colour === undefined ? 1 : 3).textUtf8(text);
      if (colour !== undefined) body.int(colour);
    } else if ("sprites" in change) {
      const [disabled, enabled] = change.sprites;
      body
        .byte(change.kind ?? 2)
        .short(disabled)
        .short(enabled);
    } else body.byte(0);
  }
  return large(204, body);
}
