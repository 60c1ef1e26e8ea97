// One model as the client draws it, alone and as large as fits.
import { COSINE, SINE } from "../src/core/trig";
import { ModelProjector } from "../src/rendering/models/drawing/ModelProjector";
import { ModelRenderer } from "../src/rendering/models/drawing/ModelRenderer";
import {
  DISCARDING_PARTICLES,
  type ProjectionContext,
} from "../src/rendering/models/drawing/projection";
import type { Model } from "../src/rendering/models/model";
import { Raster2D } from "../src/rendering/pixels/Raster2D";
import { Raster3D } from "../src/rendering/triangles/Raster3D";

/**
 * Renders a model into a square picture of its own and joins such pictures into a sheet. pictureOf
 * measures the model, works out how far away it has to stand to fit, projects it and then draws
 * it. sheetOf copies the results into a grid and relies on each being CELL pixels wide and high.
 */
export const CELL = 320;
const BACKGROUND = 0x6f8a58;
const FIELD_OF_VIEW = 512;
const FROM_ABOVE = 180;
const NOT_PICKED = { keyLow: 0, keyHigh: 0 };

export function pictureOf(
  model: Model,
  textures: Raster3D["textureLoader"],
  orientation: number,
  pitch = FROM_ABOVE,
): Raster2D {
  const raster = new Raster3D(new Raster2D(CELL, CELL));
  raster.textureLoader = textures;
  raster.target.pixels.fill(BACKGROUND);
  raster.clearDepth();
  // The context below carries the same value; the distance is worked out from it too, so all three
  // have to agree.
  raster.fieldOfView = FIELD_OF_VIEW;
  const context: ProjectionContext = {
    fieldOfView: FIELD_OF_VIEW,
    originViewX: CELL / 2,
    originViewY: CELL / 2,
    viewportCenterX: CELL / 2,
    viewportCenterY: CELL / 2,
    lastX: CELL,
    cameraX: 0,
    cameraY: 0,
    cameraZ: 0,
    unitDrawDistance: 1 << 20,
    depthBuffer: true,
    cursorX: 0,
    cursorY: 0,
    renderObjects: false,
    particles: DISCARDING_PARTICLES,
    pitchCos: COSINE[pitch],
    pitchSin: SINE[pitch],
    yawCos: COSINE[0],
    yawSin: SINE[0],
  };
  // Far enough to see all of it, and with its middle in the middle of the picture.
  const heights = model.verticesY.subarray(0, model.verticesCount);
  // Y grows downwards, so the smallest value is the top. Only the first verticesCount entries
  // belong to the model, and there must be at least one, or the extremes are infinite.
  const [top, foot] = [Math.min(...heights), Math.max(...heights)];
  const radius = Math.hypot((foot - top) / 2, model.diagonal2DAboveOrigin);
  // At this distance a length of radius covers half the cell: a radius of 100 gives 320, and 100 *
  // 512 / 320 is 160.
  const distance = (radius * FIELD_OF_VIEW) / (CELL / 2);
  const projector = new ModelProjector();
  // The camera stays at the origin and the model is moved instead: down and away along the pitched
  // line of sight, less its own middle. The tables hold sines and cosines times 65536, hence the
  // division.
  projector.renderAtPoint(
    model,
    context,
    orientation,
    0,
    Math.round((distance * SINE[pitch]) / 65536 - (top + foot) / 2),
    Math.round((distance * COSINE[pitch]) / 65536),
    NOT_PICKED,
  );
  // Draws from the projector that renderAtPoint has just filled, so the two calls can't change
  // places.
  new ModelRenderer(projector, raster).drawModel(model, context, false);
  return raster.target;
}

/** Pictures of the same size, row by row. */
export function sheetOf(rows: readonly (readonly Raster2D[])[]): Raster2D {
  // The longest row sets the width; shorter ones leave their last cells unpainted.
  const columns = Math.max(...rows.map(({ length }) => length));
  const sheet = new Raster2D(columns * CELL, rows.length * CELL);
  rows.forEach((row, y) => {
    row.forEach(({ pixels }, x) => {
      for (let line = 0; line < CELL; line++) {
        const from = pixels.subarray(line * CELL, (line + 1) * CELL);
        sheet.pixels.set(from, (y * CELL + line) * sheet.width + x * CELL);
      }
    });
  });
  return sheet;
}
