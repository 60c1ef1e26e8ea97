// Joins what the players and the NPCs of this page are drawn with, and counts what can't be shown.
import { type EntityScene, entityScene } from "../../src/app/entitySceneRoot";
import type { NpcModelPorts } from "../../src/definitions/models/npcModel";
import type { NpcDefinition } from "../../src/definitions/npc";
import type { NpcPoseContext } from "../../src/entities/npcPose";
import type { PlayerModelPorts } from "../../src/entities/playerModel";
import { sceneHeightAt } from "../../src/map/groundHeight";
import type { Complete } from "../complete";
import type { Host } from "../host";

type EntitiesHost = Pick<
  Host,
  "definitions" | "maps" | "models" | "reportFrameError" | "settings" | "ui" | "world"
>;

/** For the diagnostics: what was left undone in this game. */
interface EntityCounters {
  /** By reason, the first NPCs that had no model. */
  readonly npcMissIds: Record<string, number[]>;
  readonly unsupportedNpcSteps: Record<"mix-threw" | "blend-threw", number>;
  readonly unsupportedPlayerSteps: Record<
    "nullPalette" | "shortPalette" | "mix-threw" | "blend-threw",
    number
  >;
  /** How often NPCs were posed that are dressed like players, and which ones. */
  readonly equipmentNpcs: { draws: number; readonly ids: Set<number> };
}

/** The scene's players and NPCs, and what interfaces build them with in the same way. */
export interface Entities extends EntityScene {
  readonly counters: EntityCounters;
  readonly npcPorts: NpcModelPorts;
  readonly npcPose: NpcPoseContext;
  readonly playerPorts: PlayerModelPorts;
}

const MAX_MISSED_IDS = 20;
const HUE_MASK = 63;

export function wireEntities(host: EntitiesHost): Entities {
  const { definitions, maps, models, reportFrameError, settings, world } = host;
  const { sequence } = definitions;
  const counters: EntityCounters = {
    npcMissIds: {},
    unsupportedNpcSteps: { "mix-threw": 0, "blend-threw": 0 },
    unsupportedPlayerSteps: { nullPalette: 0, shortPalette: 0, "mix-threw": 0, "blend-threw": 0 },
    equipmentNpcs: { draws: 0, ids: new Set() },
  };
  const npcPorts = newNpcPorts(host, counters);
  const tweening = () => settings.flags.TWEENING;
  const npcPose = { ...newNpcPose(host, counters), tweening };
  const playerPorts = newPlayerPorts(host, counters);

  const scene = entityScene({
    world,
    scene: () => maps.graph,
    tileHeight: (plane, x, y) => (maps.ready ? sceneHeightAt(maps.scene, plane, x, y) : 0),
    model: npcPorts,
    pose: npcPose,
    playerModel: playerPorts,
    playerPose: { sequence, tweening },
    renderPlayers: () => settings.flags.RENDER_PLAYERS,
    spot: models.spots,
    drawable: npcShapes(host),
    loopCycle: () => world.tick,
    onDamaged: (subject, error) => reportFrameError(`${subject} can't be drawn`, error),
  });
  return { ...scene, counters, npcPorts, npcPose, playerPorts };
}

/** Tells whether an NPC is to be seen in the shape that the variables pick. */
export const npcShapes =
  ({ definitions, ui }: Pick<Host, "definitions" | "ui">) =>
  (npc: NpcDefinition): boolean =>
    npc.hasRenderableChild(ui.settings, definitions.varbit);

function newNpcPorts(
  { definitions, models, settings, ui }: EntitiesHost,
  { npcMissIds, unsupportedNpcSteps }: EntityCounters,
): NpcModelPorts {
  /** The varbit or, without one, the varp that picks the NPC's shape. */
  const childSlot = ({ bit, setting, varnic }: NpcDefinition): number | null => {
    if (bit !== -1) return definitions.varbit(bit, varnic)?.read(ui.settings) ?? null;
    return setting === -1 ? -1 : (ui.settings[setting] ?? 0);
  };
  return {
    fetch: models.fetch,
    cached: models.files.cached,
    definition: definitions.npcDefinition,
    childSlot,
    frame: models.frame,
    skeletalFrames: models.skeletalFrames,
    idleAnimations: () => settings.flags.IDLE_NPC_ANIMATIONS,
    onUnsupported: (step) => {
      unsupportedNpcSteps[step]++;
    },
    onMiss(reason, { id }) {
      npcMissIds[reason] ??= [];
      const ids = npcMissIds[reason];
      if (ids.length < MAX_MISSED_IDS && !ids.includes(id)) ids.push(id);
    },
  } satisfies Complete<NpcModelPorts>;
}

const newNpcPose = (
  { definitions }: EntitiesHost,
  { equipmentNpcs }: EntityCounters,
): NpcPoseContext => ({
  sequence: definitions.sequence,
  hasEquipmentNpc: ({ equipmentNpc }) => equipmentNpc !== null,
  onEquipment({ id }) {
    equipmentNpcs.draws++;
    equipmentNpcs.ids.add(id);
  },
});

const newPlayerPorts = (
  { definitions, models, settings, world }: EntitiesHost,
  { unsupportedPlayerSteps }: EntityCounters,
): PlayerModelPorts => ({
  fetch: models.fetch,
  cached: models.files.cached,
  item: definitions.itemDefinition,
  identityKit: definitions.identityKit,
  frame: models.frame,
  idleAnimations: () => settings.flags.IDLE_PLAYER_ANIMATIONS,
  masks: (id, varn) => definitions.sequence(id, varn)?.masks ?? null,
  animatedHueShift: () => (world.tick >> 1) & HUE_MASK,
  onUnsupported: (step) => {
    unsupportedPlayerSteps[step]++;
  },
});
