// What the world holds, and what of it got into the scene.

import { WIRED_CONTENT } from "../../src/client/clientContent";
import { NO_MAP_FILE } from "../../src/map/mapIndex";
import { SCENE_SIZE } from "../../src/map/sceneSize";
import { HITPOINTS, PRAYER, SUMMONING } from "../../src/ui/components/skillSlots";
import { worldOverlayHostCoverage } from "../../src/ui/hud/worldOverlay";
import { overheadStats } from "../../src/ui/overheads/overheadStats";
import { archiveSpriteStats } from "../archiveSprites";
import type { Host } from "../host";
import { ORBS } from "../wiring/neverChanges";
import { sceneWalkStats } from "../worldView";

/**
 * The walk's counters are one object that outlives this call, so they are spread into a new one: a
 * reading already handed out keeps its numbers. The overheads take no host, since their counters
 * belong to modules.
 */
export const worldReaders = (host: Host) => ({
  content: content(host),
  world: worldTables(host),
  sceneWalk: { ...sceneWalkStats },
  entities: entities(host),
  overheads: overheads(),
  scene: scene(host),
  overlay: worldOverlayHostCoverage(host.worldDraw.overlays),
});

/**
 * Before there is a client the hooks count as empty, so nothing is filled and every wired name is
 * absent. With hooks b and a, and a and c wired, filled is a, b and absent is c. A hook whose key
 * exists counts as filled, even if its value is undefined.
 */
function content({ game }: Host) {
  const hooks = game.client?.contentHooks ?? {};
  return {
    filled: Object.keys(hooks).sort(),
    absent: WIRED_CONTENT.filter((name) => !(name in hooks)),
  };
}

/**
 * The player's plane is the world's own, as none is read from the player. His equipment is copied,
 * so that a later change of clothes doesn't alter the reading.
 */
function worldTables({ world }: Host) {
  const { equipment, modelUid, visible, x, y } = world.localPlayer;
  return {
    players: world.playerIndices.length,
    npcs: world.npcIndices.length,
    plane: world.plane,
    localPlayer: {
      visible,
      x,
      y,
      plane: world.plane,
      equipment: [...equipment],
      // Numbers of that size can't be written as JSON.
      modelUid: String(modelUid),
    },
  };
}

/** Poses by bones, and those of pets in the shape of people, are shown like all others. */
const NO_SKELETAL = { skeletal: 0 };

/**
 * The order of the spreads decides which value wins: a field named here replaces one of the same
 * name in the stats, and a counted customTexture replaces the 0 before it, while skeletal comes
 * last and stays 0. The ids are sorted with a comparer because the default order is that of text,
 * which would put 100 before 20.
 */
function entities({ entities, models }: Host) {
  const { counters } = entities;
  const { draws, ids } = counters.equipmentNpcs;
  return {
    ...entities.stats,
    statics: entities.models.size,
    bodies: entities.playerModels.size,
    unsupportedModel: counters.unsupportedNpcSteps,
    unsupportedPose: { humanPet: 0, miniMePet: 0, ...NO_SKELETAL },
    equipmentNpcs: { draws, npcs: ids.size, ids: [...ids].sort((a, b) => a - b) },
    unsupportedPlayerModel: {
      customTexture: 0,
      ...counters.unsupportedPlayerSteps,
      ...NO_SKELETAL,
    },
    unsupportedPlayerPose: NO_SKELETAL,
    spotStatics: models.spots.cache.size,
    unsupportedSpot: models.unsupportedSpotSteps,
    npcMissIds: counters.npcMissIds,
  };
}

/**
 * Both sources are objects of their modules, not of a host, so these figures are not tied to the
 * host that the other readers are given.
 */
function overheads() {
  const { balloons, chatEffects, frames, icons, lastError, names, threw, visited } = overheadStats;
  return {
    visited,
    names,
    icons,
    balloons,
    frames,
    threw,
    lastError,
    // Everybody is drawn as he is, without a record made for it.
    adapters: 0,
    archiveFound: archiveSpriteStats.found,
    archiveMissing: archiveSpriteStats.missing,
    chatEffects,
  };
}

/**
 * A square counts as placed when the map index has a file for it; whether that file has arrived is
 * not asked. Of 9 squares with 2 lacking a file, 7 are placed and 2 absent, so both always add up
 * to the whole list. The levels and the animation's roots are copied, but the samples are handed
 * on as they are. The zero heights are counted over a whole plane at each call.
 */
function scene(host: Host) {
  const { maps, ui, widgets } = host;
  const { stats } = maps;
  const withMap = maps.squares.filter(({ mapFileId }) => mapFileId !== NO_MAP_FILE).length;
  return {
    locsPlaced: maps.locsPlaced,
    tilesBuilt: maps.tilesBuilt,
    locModelMisses: stats.locModelMisses,
    locMissSamples: stats.locMissSamples,
    orbs: orbs(host),
    skills: {
      current: [...ui.skills.currentLevels],
      maximum: [...ui.skills.maximumLevels],
    },
    locsWalked: stats.locsWalked,
    interfaceAnimation: { ...widgets.animation, roots: [...widgets.animation.roots] },
    locCategories: stats.locCategories,
    locAnimated: stats.locAnimated,
    locMorphing: stats.locMorphing,
    locAnimatedNull: stats.locAnimatedNull,
    locAnimatedNullSamples: stats.locAnimatedNullSamples,
    squaresPlaced: withMap,
    squaresAbsent: maps.squares.length - withMap,
    zeroHeights: zeroHeights(host),
  };
}

/**
 * Current and maximum levels are read at the same skill slot, so each pair belongs together. ORBS
 * is spread in the middle: it would replace a field of the same name above it, and gives way to
 * those below.
 */
function orbs({ minimap, ui }: Host) {
  const { chrome, hover } = minimap;
  const { message, session, skills, status } = ui;
  const { currentLevels: current, maximumLevels: maximum } = skills;
  return {
    resized: chrome.resized,
    gameFrameRevision: chrome.frameRevision,
    canvasWidth: chrome.canvasWidth,
    mobileCluster: chrome.mobileCluster,
    hoverPos: hover.hoverPos,
    hitpoints: current[HITPOINTS],
    maxHitpoints: maximum[HITPOINTS],
    ...ORBS,
    poisoned: status.poisoned,
    venom: status.venom,
    prayer: current[PRAYER],
    maxPrayer: maximum[PRAYER],
    quickPrayersActive: message.quickPrsActive,
    energy: status.energy,
    running: session.running,
    summoning: current[SUMMONING],
    maxSummoning: maximum[SUMMONING],
    hasFamiliar: message.hasFamiliar,
  };
}

/** Corners of the lowest plane, which comes first. */
const zeroHeights = ({ maps }: Host): number =>
  maps.scene.heights
    .subarray(0, SCENE_SIZE * SCENE_SIZE)
    .reduce((count, height) => count + (height === 0 ? 1 : 0), 0);
