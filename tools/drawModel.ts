// Draws things of the sample world as the client does, to see whether a change to models still looks
// right: `npm run draw-model -- windmill stall`. Each gets a row with its four sides, and moves on from
// one to the next if it is animated.
import { mkdir, writeFile } from "node:fs/promises";
import { setTimeout as pause } from "node:timers/promises";
import { fileURLToPath } from "node:url";
import { PNG } from "pngjs";
import { WebSocket } from "ws";
import { thingId, thingNames } from "../sample/content/models/things";
import { startSampleWorld } from "../sample/SampleWorld";
import { VestrelBoot } from "../src/app/VestrelBoot";
import { memoryCacheFiles } from "../src/cache/persistence";
import { COSINE, SINE } from "../src/core/trig";
import { FRAME_FORMAT_VARN } from "../src/definitions/seqFrame";
import { SeqFrameStore } from "../src/definitions/seqFrameStore";
import { WebSocketTransport } from "../src/platform/browser/WebSocketTransport";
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

const PICTURE = fileURLToPath(new URL("../.local/models.png", import.meta.url));
const CELL = 320;
const SIDES = 4;
const BACKGROUND = 0x6f8a58;
const PITCH = 180;
const FIELD_OF_VIEW = 512;
const LOADING_TIMEOUT = 20_000;

const wanted = process.argv.slice(2);
const names = thingNames.filter((name) => wanted.includes(name));
if (names.length === 0 || names.length < new Set(wanted).size) {
  console.error(`Name any of these: ${thingNames.join(", ")}`);
  process.exit(1);
}

Object.assign(globalThis, { WebSocket });
const world = await startSampleWorld();
const boot = await load();
const rows: Raster2D[][] = [];
for (const name of names) rows.push(await drawSides(thingId(name)));
boot.close();
await world.close();
await save(rows);
console.log(PICTURE);

/** Starts the client up to the point where it would show its login screen. */
async function load(): Promise<VestrelBoot> {
  const [host, port] = ["127.0.0.1", world.port];
  const client: VestrelBoot = await VestrelBoot.start({
    host,
    port,
    files: memoryCacheFiles(),
    transport: new WebSocketTransport({
      url: `ws://${host}:${port}/bridge`,
      upstream: { host, port },
    }),
    load: {
      cacheTextures: {
        groupCapacity: () => client.archives?.textures.groupCapacity() ?? -1,
        fileExists: (group, file) => client.archives?.textures.fileExists(group, file) ?? false,
        file: (group, file) => client.archives?.textures.getFile(group, file) ?? null,
      },
    },
  });
  await whenThere(client, () => client.finished || null);
  return client;
}

/** What the cache hands out is on its way for a while after it has been asked for. */
async function whenThere<T>(client: VestrelBoot, find: () => T | null): Promise<T> {
  const end = Date.now() + LOADING_TIMEOUT;
  while (Date.now() < end) {
    const found = find();
    if (found !== null) return found;
    client.tick();
    await pause(1);
  }
  throw new Error("the sample world's cache doesn't have it");
}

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
    if (frameId !== -1) await whenThere(boot, () => ports.frame(frameId));
    const model = await whenThere(boot, () =>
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

async function save(pictures: readonly (readonly Raster2D[])[]): Promise<void> {
  const png = new PNG({ width: SIDES * CELL, height: pictures.length * CELL });
  pictures.forEach((row, down) => {
    row.forEach(({ pixels }, across) => {
      for (let at = 0; at < CELL * CELL; at++) {
        const y = down * CELL + Math.floor(at / CELL);
        const x = across * CELL + (at % CELL);
        png.data.writeUInt32BE(((pixels[at] << 8) | 255) >>> 0, 4 * (y * png.width + x));
      }
    });
  });
  await mkdir(new URL(".", `file://${PICTURE}`), { recursive: true });
  await writeFile(PICTURE, PNG.sync.write(png));
}
