// Draws things of the sample world as the client does, to see whether a change to models still looks
// right: `npm run draw-model -- windmill stall`. Each gets a row with its four sides, and moves on from
// one to the next if it is animated. `npm run draw-model -- icons` shows the icons of all items.
import { mkdir, writeFile } from "node:fs/promises";
import { fileURLToPath } from "node:url";
import { PNG } from "pngjs";
import { thingId, thingNames } from "../sample/content/models/things";
import { COSINE, SINE } from "../src/core/trig";
import { FRAME_FORMAT_VARN } from "../src/definitions/seqFrame";
import { SeqFrameStore } from "../src/definitions/seqFrameStore";
import {
  DISCARDING_PARTICLES,
  ModelProjector,
  type ProjectionContext,
} from "../src/rendering/ModelProjector";
import { ModelRenderer } from "../src/rendering/ModelRenderer";
import type { Model } from "../src/rendering/model";
import { decodeModel } from "../src/rendering/modelDecode";
import { filter } from "../src/rendering/modelTransform";
import { buildObjectModel } from "../src/rendering/objectModel";
import { ObjectModelCache } from "../src/rendering/objectParts";
import { Raster2D } from "../src/rendering/Raster2D";
import { Raster3D } from "../src/rendering/Raster3D";
import { wireDefinitions } from "../web/wiring/definitions";
import { drawItemSheet } from "./itemSheet";
import { startSampleClient } from "./sampleClient";

const FOLDER = new URL("../.local/", import.meta.url);
const ICONS = "icons";
const CELL = 320;
const SIDES = 4;
const BACKGROUND = 0x6f8a58;
const PITCH = 180;
const FIELD_OF_VIEW = 512;

const wanted = new Set(process.argv.slice(2));
const showsIcons = wanted.delete(ICONS);
const names = thingNames.filter((name) => wanted.has(name));
if (names.length < wanted.size || (names.length === 0 && !showsIcons)) {
  console.error(`Name any of these: ${[ICONS, ...thingNames].join(", ")}`);
  process.exit(1);
}

const client = await startSampleClient();
const { boot, whenThere } = client;
if (showsIcons) await save("icons.png", await drawItemSheet(client));
if (names.length > 0) {
  const sheet = new Raster2D(SIDES * CELL, names.length * CELL);
  for (const [row, name] of names.entries()) {
    const sides = await drawSides(thingId(name));
    sides.forEach((side, column) => {
      copy(side, sheet, column * CELL, row * CELL);
    });
  }
  await save("models.png", sheet);
}
await client.close();

async function drawSides(id: number): Promise<Raster2D[]> {
  const { archives, assets } = boot;
  if (!archives || !assets.textures) throw new Error("the client has loaded no archives");
  const definitions = wireDefinitions(boot);
  const frames = new SeqFrameStore({
    groupFile: () => null,
    vnFrame: (group, file) => archives.vn_frames.getFile(group, file),
    vnBase: (base) => archives.vn_bases.getFileAmbiguous(base),
  });
  const cache = new ObjectModelCache();
  const ports = {
    fetch(modelId: number): Model | null {
      const file = archives.models_vn.getFile(modelId, 0);
      if (file === null) return null;
      const model = decodeModel(file, { varn: true });
      filter(model);
      return model;
    },
    frame: (frameId: number) => frames.get(frameId, FRAME_FORMAT_VARN),
  };

  const definition = definitions.objectDefinition(id, 0);
  const sequence = definition.sequence < 0 ? null : definitions.sequence(definition.sequence, true);
  const shape = definition.modelsType?.[0] ?? 0;
  const pictures: Raster2D[] = [];
  for (let side = 0; side < SIDES; side++) {
    const shown = sequence ? Math.floor((side * sequence.frameCount) / SIDES) : 0;
    const frameId = sequence?.primaryFrameIds?.[shown] ?? -1;
    if (frameId !== -1) await whenThere(() => ports.frame(frameId));
    const model = await whenThere(() =>
      buildObjectModel(definition, shape, 0, ports, cache, frameId, sequence),
    );
    const raster = new Raster3D(new Raster2D(CELL, CELL));
    raster.textureLoader = assets.textures;
    draw(model, raster, (side * 512 + 200) & 2047);
    pictures.push(raster.target);
  }
  return pictures;
}

function draw(model: Model, raster: Raster3D, orientation: number): void {
  raster.target.pixels.fill(BACKGROUND);
  raster.clearDepth();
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
    camUpDownX: COSINE[PITCH],
    camUpDownY: SINE[PITCH],
    camLeftRightX: COSINE[0],
    camLeftRightY: SINE[0],
  };
  // Far enough to see all of it, and with its middle in the middle of the picture.
  const { modelHeight, diagonal2DAboveOrigin } = model;
  const radius = Math.hypot(modelHeight / 2, diagonal2DAboveOrigin);
  const distance = (radius * FIELD_OF_VIEW) / (CELL / 2);
  const projector = new ModelProjector();
  projector.renderAtPoint(
    model,
    context,
    orientation,
    context.camUpDownY,
    context.camUpDownX,
    context.camLeftRightY,
    context.camLeftRightX,
    0,
    Math.round((distance * SINE[PITCH]) / 65536 + modelHeight / 2),
    Math.round((distance * COSINE[PITCH]) / 65536),
    0,
    0,
  );
  new ModelRenderer(projector, raster).drawModel(model, context, false);
}

function copy({ width, height, pixels }: Raster2D, sheet: Raster2D, x: number, y: number): void {
  for (let row = 0; row < height; row++) {
    const from = pixels.subarray(row * width, (row + 1) * width);
    sheet.pixels.set(from, (y + row) * sheet.width + x);
  }
}

async function save(name: string, { width, height, pixels }: Raster2D): Promise<void> {
  const png = new PNG({ width, height });
  pixels.forEach((pixel, at) => {
    png.data.writeUInt32BE(((pixel << 8) | 255) >>> 0, 4 * at);
  });
  const path = fileURLToPath(new URL(name, FOLDER));
  await mkdir(FOLDER, { recursive: true });
  await writeFile(path, PNG.sync.write(png));
  console.log(path);
}
