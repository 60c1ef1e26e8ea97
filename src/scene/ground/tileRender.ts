// Draws the ground of a tile, and finds out on which tile the pointer is and on which the player has
// clicked.
import { mulAddShift16, mulSubShift16 } from "../../core/trig";
import type { HeightGrid } from "../../map/groundHeight";
import { TILE_UNITS } from "../../map/sceneSize";
import { isFrontFace, NEAR_PLANE, onScreen } from "../../rendering/models/drawing/projection";
import type { Raster3D } from "../../rendering/triangles/Raster3D";
import { averageTextureColour } from "./generated/tileShapes";
import type { PlainTile, ShapedTile } from "./tileModel";
import { INVISIBLE } from "./tileModels";

/** The last texture that the ground may have. */
export const MAX_TILE_TEXTURE = 50;
export const NO_TEXTURE = -1;

const HUE_AND_SATURATION = 0xff80;
const LIGHTNESS = 0x7f;
const MIN_LIGHTNESS = 2;
const MAX_LIGHTNESS = 126;

/** The corners of a tile: the vertices of a plain one, and the first four of a shaped one. */
const SOUTH_WEST = 0;
const SOUTH_EAST = 1;
const NORTH_EAST = 2;
const NORTH_WEST = 3;
export const TILE_CORNERS = 4;
/** A shaped tile has two more vertices at most. */
const MAX_CORNERS = 6;

/** The camera and the view of a frame, and what the pointer does in it. */
export interface TileContext {
  cameraX: number;
  cameraY: number;
  cameraZ: number;
  pitchSin: number;
  pitchCos: number;
  yawSin: number;
  yawCos: number;
  /** The screen position of the view axis. */
  originViewX: number;
  originViewY: number;
  /** The focal length in pixels. */
  fieldOfView: number;
  /** The right edge of the view. */
  lastX: number;
  /** Draws plain colours in place of textures. */
  lowMem: boolean;
  /** A click waits to be tested. */
  clicked: boolean;
  clickScreenX: number;
  clickScreenY: number;
  mouseX: number;
  mouseY: number;
  /** An open menu keeps the tile that it was opened on. */
  menuOpen: boolean;
}

/** Of all tiles that are drawn under a point, the last one is picked: it covers the others. */
export class TileRenderer {
  readonly raster: Raster3D;

  clickedTileX = -1;
  clickedTileY = -1;
  hoverX = -1;
  hoverY = -1;

  /** The corners of the tile that is being drawn, as offsets from the camera: east, down and north. */
  protected readonly worldX = new Int32Array(MAX_CORNERS);
  protected readonly worldY = new Int32Array(MAX_CORNERS);
  protected readonly worldZ = new Int32Array(MAX_CORNERS);
  /** The same as the camera sees them: to the right, down and ahead. */
  private readonly viewX = new Int32Array(MAX_CORNERS);
  private readonly viewY = new Int32Array(MAX_CORNERS);
  protected readonly viewZ = new Int32Array(MAX_CORNERS);
  protected readonly screenX = new Int32Array(MAX_CORNERS);
  protected readonly screenY = new Int32Array(MAX_CORNERS);

  constructor(raster: Raster3D) {
    this.raster = raster;
  }

  /** Called before a frame's first tile. */
  beginFrame(_context: TileContext): void {}

  /** The heights are those of the tile's plane. */
  drawUnderlay(
    tile: PlainTile,
    context: TileContext,
    heights: HeightGrid,
    x: number,
    y: number,
  ): void {
    const west = x * TILE_UNITS - context.cameraX;
    const south = y * TILE_UNITS - context.cameraY;
    const east = west + TILE_UNITS;
    const north = south + TILE_UNITS;
    const { cameraZ } = context;
    const western = heights[x];
    const eastern = heights[x + 1];
    if (
      !this.project(context, SOUTH_WEST, west, western[y] - cameraZ, south) ||
      !this.project(context, SOUTH_EAST, east, eastern[y] - cameraZ, south) ||
      !this.project(context, NORTH_EAST, east, eastern[y + 1] - cameraZ, north) ||
      !this.project(context, NORTH_WEST, west, western[y + 1] - cameraZ, north)
    ) {
      return;
    }
    this.begin();
    const { texture, flat } = tile;
    const southEastColour = tile.northColour;
    const northWestColour = tile.eastColour;
    // biome-ignore format: the corners, then their colours
    this.drawTriangle(
      context, x, y, NORTH_EAST, NORTH_WEST, SOUTH_EAST,
      tile.centreColour, northWestColour, southEastColour, texture, flat,
    );
    // biome-ignore format: the corners, then their colours
    this.drawTriangle(
      context, x, y, SOUTH_WEST, SOUTH_EAST, NORTH_WEST,
      tile.northEastColour, southEastColour, northWestColour, texture, flat,
    );
  }

  drawOverlay(tile: ShapedTile, context: TileContext, x: number, y: number): void {
    const { vertexX, vertexY, vertexZ, faceTexture } = tile;
    const { cameraX, cameraY, cameraZ } = context;
    for (let corner = 0; corner < vertexX.length; corner++) {
      const east = vertexX[corner] - cameraX;
      const down = vertexY[corner] - cameraZ;
      const north = vertexZ[corner] - cameraY;
      if (!this.project(context, corner, east, down, north)) return;
    }
    this.closeEdges(vertexX.length);
    this.begin();
    const { faceA, faceB, faceC, faceHslA, faceHslB, faceHslC, flat } = tile;
    for (let face = 0; face < faceA.length; face++) {
      const texture = faceTexture === null ? NO_TEXTURE : faceTexture[face];
      // biome-ignore format: the corners, then their colours
      this.drawTriangle(
        context, x, y, faceA[face], faceB[face], faceC[face],
        faceHslA[face], faceHslB[face], faceHslC[face], texture, flat,
      );
    }
  }

  /**
   * Called for each triangle before it is filled; false leaves it unfilled. The numbers are those of
   * corners. A texture lies on three corners that needn't be the triangle's own.
   */
  protected emitTriangle(
    _a: number,
    _b: number,
    _c: number,
    _colourA: number,
    _colourB: number,
    _colourC: number,
    _texture: number,
    _textureA: number,
    _textureB: number,
    _textureC: number,
  ): boolean {
    return true;
  }

  /** Ground is drawn from far to near, each tile over the ones before it. */
  private begin(): void {
    this.raster.alpha = 0;
    this.raster.depthCheck = false;
  }

  /**
   * Moves the vertices on a tile's edges outwards by a pixel. The next tile may have a straight edge
   * there, and rounding would leave gaps between the two.
   */
  private closeEdges(corners: number): void {
    const { worldX, worldZ } = this;
    for (let vertex = TILE_CORNERS; vertex < corners; vertex++) {
      const x = worldX[vertex];
      const z = worldZ[vertex];
      if (x === worldX[SOUTH_WEST]) this.moveOut(vertex, SOUTH_WEST, NORTH_WEST, SOUTH_EAST);
      else if (x === worldX[SOUTH_EAST]) this.moveOut(vertex, SOUTH_EAST, NORTH_EAST, SOUTH_WEST);
      else if (z === worldZ[SOUTH_WEST]) this.moveOut(vertex, SOUTH_WEST, SOUTH_EAST, NORTH_WEST);
      else if (z === worldZ[NORTH_WEST]) this.moveOut(vertex, NORTH_WEST, NORTH_EAST, SOUTH_WEST);
    }
  }

  /** Across the edge between two corners, away from a third one. */
  private moveOut(vertex: number, from: number, to: number, inner: number): void {
    const { screenX, screenY } = this;
    const x = screenX[to] - screenX[from];
    const y = screenY[to] - screenY[from];
    const toInnerX = screenX[inner] - screenX[from];
    const toInnerY = screenY[inner] - screenY[from];
    const side = Math.sign(x * toInnerY - y * toInnerX);
    screenX[vertex] += side * Math.sign(y);
    screenY[vertex] -= side * Math.sign(x);
  }

  /** Answers false for a corner before the near plane, which leaves the tile undrawn. */
  private project(context: TileContext, corner: number, x: number, y: number, z: number): boolean {
    const { pitchSin, pitchCos, yawSin, yawCos, fieldOfView } = context;
    this.worldX[corner] = x;
    this.worldY[corner] = y;
    this.worldZ[corner] = z;
    const across = mulAddShift16(z, yawSin, x, yawCos);
    const ahead = mulSubShift16(z, yawCos, x, yawSin);
    const down = mulSubShift16(y, pitchCos, ahead, pitchSin);
    const depth = mulAddShift16(y, pitchSin, ahead, pitchCos);
    if (depth < NEAR_PLANE) return false;
    this.viewX[corner] = across;
    this.viewY[corner] = down;
    this.viewZ[corner] = depth;
    this.screenX[corner] = context.originViewX + onScreen(across, fieldOfView, depth);
    this.screenY[corner] = context.originViewY + onScreen(down, fieldOfView, depth);
    return true;
  }

  private drawTriangle(
    context: TileContext,
    x: number,
    y: number,
    a: number,
    b: number,
    c: number,
    colourA: number,
    colourB: number,
    colourC: number,
    texture: number,
    flat: boolean,
  ): void {
    const { screenX, screenY, raster } = this;
    const xA = screenX[a];
    const xB = screenX[b];
    const xC = screenX[c];
    const yA = screenY[a];
    const yB = screenY[b];
    const yC = screenY[c];
    if (!isFrontFace(xA, yA, xB, yB, xC, yC)) return;
    const { lastX } = context;
    raster.restrictEdges = xA < 0 || xB < 0 || xC < 0 || xA > lastX || xB > lastX || xC > lastX;
    this.pick(context, x, y, yA, yB, yC, xA, xB, xC);
    if (isBeside(xA, xB, xC, lastX) || isBeside(yA, yB, yC, raster.target.clipBottom)) return;

    // A texture lies on a flat tile as a whole, and on every triangle of a slope by itself.
    const p = flat ? SOUTH_WEST : a;
    const m = flat ? SOUTH_EAST : b;
    const n = flat ? NORTH_WEST : c;
    const { viewX, viewY, viewZ } = this;
    if (texture === NO_TEXTURE || texture > MAX_TILE_TEXTURE) {
      if (colourA === INVISIBLE) return;
    } else if (context.lowMem) {
      const average = averageTextureColour(texture);
      colourA = blendTextureColour(average, colourA);
      colourB = blendTextureColour(average, colourB);
      colourC = blendTextureColour(average, colourC);
    } else {
      if (!this.emitTriangle(a, b, c, colourA, colourB, colourC, texture, p, m, n)) return;
      // biome-ignore format: the triangle, then its texture
      raster.drawTexturedTriangle(
        yA, yB, yC, xA, xB, xC, colourA, colourB, colourC,
        viewX[p], viewX[m], viewX[n], viewY[p], viewY[m], viewY[n], viewZ[p], viewZ[m], viewZ[n],
        texture, viewZ[a], viewZ[b], viewZ[c],
      );
      return;
    }
    if (!this.emitTriangle(a, b, c, colourA, colourB, colourC, NO_TEXTURE, p, m, n)) return;
    // biome-ignore format: one line for each kind of argument
    raster.drawGouraudTriangle(
      yA, yB, yC, xA, xB, xC, colourA, colourB, colourC,
      viewZ[a], viewZ[b], viewZ[c],
    );
  }

  private pick(
    context: TileContext,
    x: number,
    y: number,
    yA: number,
    yB: number,
    yC: number,
    xA: number,
    xB: number,
    xC: number,
  ): void {
    const { clickScreenX, clickScreenY, mouseX, mouseY } = context;
    const hasClick = cursorInTriangle(clickScreenX, clickScreenY, yA, yB, yC, xA, xB, xC);
    const hasPointer = cursorInTriangle(mouseX, mouseY, yA, yB, yC, xA, xB, xC);
    this.pickTile(context, x, y, hasClick, hasPointer);
  }

  protected pickTile(
    { clicked, menuOpen }: TileContext,
    x: number,
    y: number,
    hasClick: boolean,
    hasPointer: boolean,
  ): void {
    if (clicked && hasClick) {
      this.clickedTileX = x;
      this.clickedTileY = y;
    }
    if (!menuOpen && hasPointer) {
      this.hoverX = x;
      this.hoverY = y;
    }
  }
}

/** Whether a triangle lies before 0 or beyond the limit as a whole, as every third one does. */
const isBeside = (a: number, b: number, c: number, limit: number): boolean =>
  (a < 0 && b < 0 && c < 0) || (a > limit && b > limit && c > limit);

/** Whether a point lies in a triangle or on its edge, so that no point between two tiles is lost. */
function cursorInTriangle(
  x: number,
  y: number,
  yA: number,
  yB: number,
  yC: number,
  xA: number,
  xB: number,
  xC: number,
): boolean {
  const ab = (xB - xA) * (y - yA) - (yB - yA) * (x - xA);
  const bc = (xC - xB) * (y - yB) - (yC - yB) * (x - xB);
  const ca = (xA - xC) * (y - yC) - (yA - yC) * (x - xC);
  return (ab >= 0 && bc >= 0 && ca >= 0) || (ab <= 0 && bc <= 0 && ca <= 0);
}

/** The colour of a texture seen from afar: the higher the shade, the darker. */
export function blendTextureColour(average: number, shade: number): number {
  const lightness = (((LIGHTNESS - shade) * (average & LIGHTNESS)) / 160) | 0;
  return (
    (average & HUE_AND_SATURATION) + Math.min(Math.max(lightness, MIN_LIGHTNESS), MAX_LIGHTNESS)
  );
}
