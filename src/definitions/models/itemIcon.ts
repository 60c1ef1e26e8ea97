// Draws the icons of items: the model as its definition has it seen, with a dark edge around it, and
// around that an outline or a shadow.
import { ANGLE_MASK, COSINE, SINE } from "../../core/trig";
import { toVmInt } from "../../core/vmMath";
import { ModelProjector } from "../../rendering/models/drawing/ModelProjector";
import { ModelRenderer } from "../../rendering/models/drawing/ModelRenderer";
import type { ProjectionContext } from "../../rendering/models/drawing/projection";
import type { Model } from "../../rendering/models/model";
import type { TextureSource } from "../../rendering/pixels/KernelTextures";
import { Raster2D } from "../../rendering/pixels/Raster2D";
import { drawSprite } from "../../rendering/sprites/spriteBlit";
import type { Sprite } from "../../rendering/sprites/spriteRecord";
import { Raster3D } from "../../rendering/triangles/Raster3D";
import type { ItemDefinition } from "../item";
import { heapFor } from "./itemModel";

export const ICON_SIZE = 32;
const ICON_MIDDLE = ICON_SIZE / 2;

/** The colour of the edge. Nothing else has it. */
const MARKER = 1;
const SHADOW = 0x302020;
const RGB = 0xffffff;
const EMPTY = 0;

/** Outlines that are no colour. */
const SHADOWED = 0;
const BARE = -1;

/** What a note or a lent item has its template drawn with, so that both leave some room. */
const NOTE_COUNT = 10;
const LENT_COUNT = 50;

/**
 * How a zoom changes the distance from which the item is seen: as a percentage that it is divided by, so
 * that 200 shows the item twice as large, or as a factor.
 */
export type IconZoomMode = "divisor" | "multiplier";

/** What an icon is drawn of; all of it answers null for what is missing. */
export interface IconContext {
  readonly projection: ProjectionContext;
  definition(id: number): ItemDefinition | null;
  model(definition: ItemDefinition): Model | null;
  /** The icon that a note or a lent item has over its own. */
  template(id: number, count: number, outline: number): Sprite | null;
}

/** Where icons are drawn, one after the other. */
export class IconSurface {
  readonly target = new Raster2D(ICON_SIZE, ICON_SIZE);
  readonly raster = new Raster3D(this.target);
  readonly projector = new ModelProjector();
  readonly renderer = new ModelRenderer(this.projector, this.raster);

  constructor(textures: TextureSource | null = null) {
    this.raster.textureLoader = textures;
  }

  /** A copy of a view that looks at the middle of the icon. */
  projectionFor(template: ProjectionContext): ProjectionContext {
    return {
      ...template,
      originViewX: ICON_MIDDLE,
      originViewY: ICON_MIDDLE,
      viewportCenterX: ICON_MIDDLE,
      viewportCenterY: ICON_MIDDLE,
      lastX: ICON_SIZE,
    };
  }
}

/**
 * Null while anything is missing. The canvas tells about the item: it is a pixel wider than the icon if
 * the item stacks, and as high as the count if the item looks different in heaps, else -1.
 */
export function renderItemIcon(
  id: number,
  requestedCount: number,
  outline: number,
  zoom: number,
  context: IconContext,
  surface: IconSurface,
  zoomMode: IconZoomMode = "divisor",
): Sprite | null {
  const asked = context.definition(id);
  if (asked === null) return null;
  const count = asked.stacks === null ? -1 : requestedCount;
  const heap = count > 1 ? heapFor(asked, count) : null;
  const definition = heap === null ? asked : context.definition(heap);
  const model = definition && context.model(definition);
  if (!definition || !model) return null;
  // Drawn on the same surface, so it must be finished first.
  const template = templateOf(definition, context);
  if (template === null) return null;

  const { target } = surface;
  const distance = distanceOf(definition, outline, zoom, zoomMode);
  drawItem(definition, model, distance, context.projection, surface);
  finishPicture(target.pixels, outline);
  if (template !== undefined) drawSprite(target, template, 0, 0);
  return {
    width: ICON_SIZE,
    height: ICON_SIZE,
    canvasWidth: definition.stackable ? ICON_SIZE + 1 : ICON_SIZE,
    canvasHeight: count,
    offsetX: 0,
    offsetY: 0,
    pixels: target.pixels.slice(),
  };
}

/** Undefined for an item that has none. */
function templateOf(
  { note, noteTemplate, lentTemplate }: ItemDefinition,
  context: IconContext,
): Sprite | null | undefined {
  if (lentTemplate !== -1) return context.template(lentTemplate, LENT_COUNT, SHADOWED);
  if (note !== -1) return context.template(noteTemplate, NOTE_COUNT, BARE);
  return undefined;
}

/** How far away the item is; an outline needs some room. */
function distanceOf(
  definition: ItemDefinition,
  outline: number,
  zoom: number,
  mode: IconZoomMode,
): number {
  let distance = definition.zoom;
  if (zoom !== -1 && zoom !== 0) {
    distance = toVmInt(mode === "multiplier" ? distance * zoom : (distance * 100) / zoom);
  }
  if (outline === BARE) return toVmInt(distance * 1.5);
  return outline > 0 ? toVmInt(distance * 1.04) : distance;
}

function drawItem(
  { rotationX, rotationY, rotationZ, offsetX, offsetY, varn }: ItemDefinition,
  model: Model,
  distance: number,
  template: ProjectionContext,
  surface: IconSurface,
): void {
  const { target, raster, projector, renderer } = surface;
  const projection = surface.projectionFor(template);
  const pitch = angle(rotationX);
  const down = Math.imul(SINE[pitch], distance) >> 16;
  const ahead = Math.imul(COSINE[pitch], distance) >> 16;
  target.clear();
  raster.clearDepth();
  const { skipDepthBuffering } = raster;
  raster.drawTexturized = false;
  if (model.texturesCount > 0 || varn) raster.skipDepthBuffering = true;
  try {
    projector.renderSingle(
      model,
      projection,
      pitch,
      angle(rotationY),
      angle(rotationZ),
      offsetX,
      down + toVmInt(model.modelHeight / 2) + offsetY,
      ahead + offsetY,
    );
    renderer.drawModel(model, projection, false);
  } finally {
    raster.drawTexturized = true;
    raster.skipDepthBuffering = skipDepthBuffering;
  }
}

const angle = (rotation: number): number => rotation & ANGLE_MASK;

// ── The picture: 32 rows of 32 pixels. ──

function finishPicture(pixels: Int32Array, outline: number): void {
  markEdges(pixels);
  if (outline > 0) drawOutline(pixels, outline);
  else if (outline === SHADOWED) drawShadow(pixels);
}

/** Puts a dark line around what was drawn. */
function markEdges(pixels: Int32Array): void {
  surround(pixels, MARKER + 1, RGB, MARKER);
}

/** Puts a line of another colour around the dark one. */
function drawOutline(pixels: Int32Array, colour: number): void {
  surround(pixels, MARKER, MARKER, colour);
}

/** Colours the empty pixels that have one from `least` to `greatest` on any side. */
function surround(pixels: Int32Array, least: number, greatest: number, colour: number): void {
  const counts = (pixel: number) => pixel >= least && pixel <= greatest;
  for (let at = 0; at < pixels.length; at++) {
    if (pixels[at] !== EMPTY) continue;
    const column = at % ICON_SIZE;
    if (
      (column > 0 && counts(pixels[at - 1])) ||
      (column < ICON_SIZE - 1 && counts(pixels[at + 1])) ||
      (at >= ICON_SIZE && counts(pixels[at - ICON_SIZE])) ||
      (at < pixels.length - ICON_SIZE && counts(pixels[at + ICON_SIZE]))
    ) {
      pixels[at] = colour;
    }
  }
}

/** Goes backwards, so that the shadow casts none itself. */
function drawShadow(pixels: Int32Array): void {
  for (let at = pixels.length - 1; at > ICON_SIZE; at--) {
    const hasCaster = at % ICON_SIZE > 0 && pixels[at - ICON_SIZE - 1] !== EMPTY;
    if (pixels[at] === EMPTY && hasCaster) pixels[at] = SHADOW;
  }
}
