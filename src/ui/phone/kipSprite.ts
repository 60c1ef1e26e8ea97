// The pictures of the phone's chrome, which come with the client.
import { decodePng } from "../../images/png";
import { imageSprite, keepSprite, type Sprite } from "../../rendering/sprites/sprite";
import { KIP_SPRITES } from "./generated/kipSprites";

const decoded = new Map<number, Sprite>();

/** Null for an id that the phone doesn't have. Asked for each picture in every frame. */
export const kipSprite = (id: number): Sprite | null => decoded.get(id) ?? decode(id);

function decode(id: number): Sprite | null {
  const row = KIP_SPRITES.find((sprite) => sprite.id === id);
  if (!row) return null;
  const { padBottom, padLeft, padRight, padTop, png } = row;
  const image = imageSprite(decodePng(Uint8Array.from(atob(png), (byte) => byte.charCodeAt(0))));
  const sprite = keepSprite({
    ...image,
    canvasWidth: padLeft + image.width + padRight,
    canvasHeight: padTop + image.height + padBottom,
    offsetX: padLeft,
    offsetY: padTop,
  });
  decoded.set(id, sprite);
  return sprite;
}
