// Draws things of the sample world as the client does, to see whether a change to models still looks
// right: `npm run draw-model -- windmill stall`. Each gets a row with its four sides, and moves on from
// one to the next if it is animated. In place of things, "icons" shows those of all items, "people" the
// villagers, and "effects" what plays on them and flies between them.
import { mkdir, writeFile } from "node:fs/promises";
import { fileURLToPath } from "node:url";
import { PNG } from "pngjs";
import { thingId, thingNames } from "../sample/content/models/things";
import { buildObjectModel } from "../src/definitions/models/objectModel";
import { ObjectModelCache } from "../src/definitions/models/objectParts";
import { SeqFrameStore } from "../src/definitions/seqFrameStore";
import { decodeModel } from "../src/rendering/models/files/modelDecode";
import type { Model } from "../src/rendering/models/model";
import { filter } from "../src/rendering/models/modelTransform";
import { FRAME_FORMAT_VARN } from "../src/rendering/models/poses/seqFrame";
import type { Raster2D } from "../src/rendering/pixels/Raster2D";
import { wireDefinitions } from "../web/wiring/definitions";
import { drawEffectSheet } from "./effectSheet";
import { drawItemSheet } from "./itemSheet";
import { pictureOf, sheetOf } from "./modelPicture";
import { drawPeopleSheet } from "./peopleSheet";
import { startSampleClient } from "./sampleClient";

const FOLDER = new URL("../.local/", import.meta.url);
const SHEETS = new Map([
  ["icons", drawItemSheet],
  ["people", drawPeopleSheet],
  ["effects", drawEffectSheet],
]);
const SIDES = 4;

const wanted = new Set(process.argv.slice(2));
const sheets = [...SHEETS].filter(([name]) => wanted.has(name));
/**
 * Rows follow the order of `thingNames`, not that of the command line.
 */
const names = thingNames.filter((name) => wanted.has(name));
// A name that is neither a sheet nor a thing leaves the two lists shorter together than the set of
// wanted names. This ends the run before a client is started.
if (wanted.size === 0 || sheets.length + names.length < wanted.size) {
  console.error(`Name any of these: ${[...SHEETS.keys(), ...thingNames].join(", ")}`);
  process.exit(1);
}

const client = await startSampleClient();
const { boot, whenThere } = client;
for (const [name, draw] of sheets) await save(`${name}.png`, await draw(client));
if (names.length > 0) {
  const rows: Raster2D[][] = [];
  for (const name of names) rows.push(await drawSides(thingId(name)));
  await save("models.png", sheetOf(rows));
}
await client.close();

async function drawSides(id: number): Promise<Raster2D[]> {
  const { archives, assets } = boot;
  if (!archives || !assets.textures) throw new Error("the client has loaded no archives");
  const definitions = wireDefinitions(boot);
  // Frames come from the `vn_` archives alone: `groupFile` has nothing to offer, and `ports.frame`
  // asks for that format.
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
  // The first of the listed shapes is drawn, or shape 0 if the definition lists none.
  const shape = definition.modelsType?.[0] ?? 0;
  const pictures: Raster2D[] = [];
  for (let side = 0; side < SIDES; side++) {
    // Spreads the four pictures over the animation: eight frames give 0, 2, 4 and 6, and three
    // give 0, 0, 1 and 2.
    const shown = sequence ? Math.floor((side * sequence.frameCount) / SIDES) : 0;
    const frameId = sequence?.primaryFrameIds?.[shown] ?? -1;
    // The frame is waited for before the model, which is built in the pose of that frame. An id of
    // -1 means there is no pose to wait for.
    if (frameId !== -1) await whenThere(() => ports.frame(frameId));
    const model = await whenThere(() =>
      buildObjectModel(definition, shape, 0, ports, cache, frameId, sequence),
    );
    // A full turn is 2048, so the sides lie 512 apart, at 200, 712, 1224 and 1736. The 200 turns
    // each side a little away from the viewer, and the mask keeps the angle within a turn.
    pictures.push(pictureOf(model, assets.textures, (side * 512 + 200) & 2047));
  }
  return pictures;
}

async function save(name: string, { width, height, pixels }: Raster2D): Promise<void> {
  const png = new PNG({ width, height });
  pixels.forEach((pixel, at) => {
    // Moves red, green and blue up one byte and sets the alpha below them to 255, so even a pixel
    // of 0 comes out as opaque black. The shift can give a negative number, which `writeUInt32BE`
    // refuses; `>>> 0` makes it unsigned.
    png.data.writeUInt32BE(((pixel << 8) | 255) >>> 0, 4 * at);
  });
  const path = fileURLToPath(new URL(name, FOLDER));
  await mkdir(FOLDER, { recursive: true });
  await writeFile(path, PNG.sync.write(png));
  console.log(path);
}
