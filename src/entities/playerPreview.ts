// The player's own body as interfaces show it, also with clothes to try on.
import type { Model } from "../rendering/models/model";
import { buildSharedSequenceModel, entityModel } from "../rendering/models/modelCopy";
import { calculateDiagonals, rotateAnimatedHue } from "../rendering/models/modelTransform";
import { applyFrame } from "../rendering/models/poses/modelAnimate";
import { COMPOSED_SLOTS } from "./appearance";
import type { SequenceLookup } from "./Entity";
import type { Player } from "./Player";
import {
  type ComposedBody,
  composeBody,
  type DressedPlayer,
  type HandItems,
  isBodyMissing,
  isSameLook,
  lookOf,
} from "./playerBody";
import type { PlayerModelPorts } from "./playerModel";

const PREVIEW_POSE: HandItems = { leftHandItem: -1, rightHandItem: -1 };
/** In an outfit to try on: nothing in this slot. 0 leaves what the player wears there. */
const TAKEN_OFF = -1;

interface PreviewBody {
  readonly body: ComposedBody;
  /** Without all of its files a body is a makeshift. */
  readonly isWhole: boolean;
}

/** What each player's preview showed last: it is drawn on every frame, and seldom changes. */
const lastBodies = new WeakMap<Player, PreviewBody>();

/** The first frame of how the player stands, in the edition of their movements; -1 for none. */
export const standFrame = (
  { seqStand, varnMovementAnims }: Pick<Player, "seqStand" | "varnMovementAnims">,
  sequence: SequenceLookup,
): number => sequence(seqStand, varnMovementAnims)?.primaryFrameIds?.[0] ?? -1;

/**
 * The player in one pose. It is the one model that all entities share, so use it before the next one is
 * built; its colours are its own and may be changed.
 */
export function buildPlayerPreviewModel(
  player: Player,
  ports: PlayerModelPorts,
  standFrame: number,
  varnSeq: boolean,
  useTempOutfit: boolean,
): Model {
  const shown = useTempOutfit ? { ...player, equipment: outfitOf(player) } : player;
  const { model: body, skeleton, animatedHue } = previewBody(player, shown, ports);
  if (animatedHue) rotateAnimatedHue(body, animatedHue, ports.animatedHueShift?.() ?? 0);
  const model = entityModel;
  buildSharedSequenceModel(model, body, false);
  model.colours = body.colours?.slice() ?? null;
  const frame = standFrame === -1 ? null : ports.frame?.(standFrame, varnSeq);
  if (frame) applyFrame(model, skeleton, frame);
  calculateDiagonals(model);
  return model;
}

function outfitOf({ realEquipment, tempOutfit }: Player): Player["equipment"] {
  const equipment = realEquipment.slice();
  for (let slot = 0; slot < COMPOSED_SLOTS; slot++) {
    if (tempOutfit[slot] === TAKEN_OFF) equipment[slot] = 0;
    else if (tempOutfit[slot] > 0) equipment[slot] = tempOutfit[slot];
  }
  return equipment;
}

function previewBody(player: Player, shown: DressedPlayer, ports: PlayerModelPorts): ComposedBody {
  const last = lastBodies.get(player);
  const isSame = last && isSameLook(last.body.look, lookOf(shown, PREVIEW_POSE));
  if (isSame && last.isWhole) return last.body;
  const isWhole = !isBodyMissing(shown, PREVIEW_POSE, ports);
  if (isSame && !isWhole) return last.body;
  const body = composeBody(shown, PREVIEW_POSE, ports);
  lastBodies.set(player, { body, isWhole });
  return body;
}
