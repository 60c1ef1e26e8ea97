// The villagers of the sample world as the client builds them: from all sides at what they do when they
// stand still, walking, and as a head in the chat box.
import { villagerKinds } from "../sample/content/people/villagers";
import {
  buildNpcHeadModel,
  buildNpcModel,
  NpcModelCache,
  type NpcModelPorts,
  REST_POSE,
} from "../src/definitions/models/npcModel";
import { light } from "../src/rendering/models/modelLight";
import type { Raster2D } from "../src/rendering/pixels/Raster2D";
import { pictureOf, sheetOf } from "./modelPicture";
import type { SampleClient } from "./sampleClient";
import { sampleModels } from "./sampleModels";

/**
 * Draws a row for each kind of villager: four views standing, two walking and, where there are
 * head models, the head. The inner function drawn turns an animation, a step and an orientation
 * into a picture, and the row awaits its pictures one after another, which keeps them in order.
 * One model cache serves all villagers.
 */
const SIDES = [200, 712, 1224, 1736];
const FROM_THE_SIDE = 400;
const FACING = 100;
const EYE_LEVEL = 20;

export async function drawPeopleSheet(client: SampleClient): Promise<Raster2D> {
  const { whenThere } = client;
  const { definitions, models } = sampleModels(client);
  const { fetch, frame } = models;
  const ports: NpcModelPorts = {
    fetch,
    frame,
    definition: definitions.npcDefinition,
    childSlot: () => 0,
  };
  const cache = new NpcModelCache();

  const rows: Raster2D[][] = [];
  for (const [id, { name }] of villagerKinds) {
    const npc = definitions.npcDefinition(id);
    const drawn = async (animation: number, step: number, orientation: number) => {
      const ids = animation < 0 ? null : definitions.sequence(animation, false)?.primaryFrameIds;
      // Steps wrap around, so an idle animation of 2 frames shows 0, 1, 0, 1. With no animation or
      // no frame list it is -1: nothing is awaited and the rest pose's primary frame is -1.
      const primaryFrame = ids ? ids[step % ids.length] : -1;
      if (primaryFrame !== -1) await whenThere(() => frame(primaryFrame, false));
      const pose = { ...REST_POSE, primaryFrame };
      const model = await whenThere(() => buildNpcModel(npc, ports, cache, pose));
      return pictureOf(model, null, orientation);
    };
    const row: Raster2D[] = [];
    // Each side also takes the next step, so the four views show the turn and the movement at
    // once.
    for (const [step, side] of SIDES.entries()) row.push(await drawn(npc.idle, step, side));
    for (const step of [0, 2]) row.push(await drawn(npc.walk, step, FROM_THE_SIDE));
    if (npc.headModels) {
      const head = await whenThere(() => buildNpcHeadModel(npc, ports));
      // The head is lit here before it is drawn, whereas the bodies go to pictureOf just as
      // buildNpcModel returns them.
      light(head, 64, 850, -30, -50, -30);
      // Seen almost level, with a pitch of 20 in place of the usual 180.
      row.push(pictureOf(head, null, FACING, EYE_LEVEL));
    }
    rows.push(row);
    console.log(`row ${rows.length}: ${name}`);
  }
  return sheetOf(rows);
}
