// The client's common picture: its record, its decoders, what makes one from another, its blitters.
export * from "./spriteBlit";
export * from "./spriteDecode";
export { imageSprite, keepSprite, type Sprite, SpriteError } from "./spriteRecord";
export {
  cutSprite,
  flipSpriteHorizontally,
  flipSpriteVertically,
  resizeSprite,
} from "./spriteShape";
