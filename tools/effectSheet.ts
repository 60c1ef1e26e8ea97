// The effects of the sample world, each in a few moments of its animation.
import { effects } from "../sample/content/people/effects";
import type { Raster2D } from "../src/rendering/pixels/Raster2D";
import { buildAreaGraphicModel } from "../src/scene/graph/effectModel";
import { pictureOf, sheetOf } from "./modelPicture";
import type { SampleClient } from "./sampleClient";
import { sampleModels } from "./sampleModels";

/**
 * Draws a row of four pictures for each effect, spread over its animation. The definition is
 * awaited first because it goes into all four models; each moment then gets its frame, its model
 * and its picture in turn, and sheetOf joins the finished rows.
 */
const MOMENTS = 4;
const FROM_THE_SIDE = 200;
const AS_IT_IS = { expired: false, scale: 128, rotation: 0 };

export async function drawEffectSheet(client: SampleClient): Promise<Raster2D> {
  const { boot, whenThere } = client;
  const { definitions, models } = sampleModels(client);
  const { effectPorts, frame, spots } = models;
  const rows: Raster2D[][] = [];
  for (const id of effects.keys()) {
    const effect = await whenThere(() => definitions.spotAnimationDefinition(id, true));
    const frames = definitions.graphicSequence(id, false)?.primaryFrameIds ?? [-1];
    const row: Raster2D[] = [];
    for (let moment = 0; moment < MOMENTS; moment++) {
      // Spaces the moments evenly from the first frame: 10 frames give 0, 2, 5 and 7, and 3 frames
      // give 0, 0, 1 and 2. Without a sequence the list is [-1], so flow stays 0 and no frame is
      // awaited.
      const flow = Math.floor((moment * frames.length) / MOMENTS);
      if (frames[flow] !== -1) await whenThere(() => frame(frames[flow], false));
      const model = await whenThere(() =>
        buildAreaGraphicModel({ ...AS_IT_IS, flow }, effect, effectPorts, spots.cache),
      );
      row.push(pictureOf(model, boot.assets.textures, FROM_THE_SIDE));
    }
    rows.push(row);
  }
  return sheetOf(rows);
}
