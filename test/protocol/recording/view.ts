// The client's world in the words of the session's writer, to compare the two.
import type { Entity } from "../../../src/entities/Entity";
import type { Npc } from "../../../src/entities/Npc";
import type { Player } from "../../../src/entities/Player";
import type { AreaGraphic, Projectile } from "../../../src/world/effects";
import type { World } from "../../../src/world/World";

/**
 * Turns a live world into nested objects and lists that can be compared field by field. Players
 * and npcs are listed in the order of the world's index lists, and both their views build on
 * personView. Locs are looked up only at the slots the caller names. The helpers are constants
 * declared further down, so worldView can run only once this module has finished loading.
 */
export const worldView = (world: World, slots: readonly string[]) => ({
  centre: { x: world.regionX, y: world.regionY },
  distanceBits: world.npcViewBits,
  destination: world.destination,
  plane: world.plane,
  corner: { x: world.zoneX, y: world.zoneY },
  self: playerView(world.localPlayer),
  players: listed(world.playerIndices, world.players, playerView),
  npcs: listed(world.npcIndices, world.npcs, npcView),
  items: itemsOf(world),
  locs: Object.fromEntries(slots.map((slot) => [slot, locAt(world, slot)])),
  graphics: world.effects.areaGraphics.map(graphicView),
  projectiles: world.effects.projectiles.map(projectileView),
});

/**
 * Pairs each index with its entity's view and keeps the order of the index list, so a changed
 * order shows up too. A null entry gives [index, null] instead of failing.
 */
const listed = <E, V>(
  indices: readonly number[],
  table: readonly (E | null)[],
  view: (entity: E) => V,
) =>
  indices.map((index) => {
    const entity = table[index];
    return [index, entity && view(entity)];
  });

/**
 * The tile comes from entry 0 of the path and stands from the entity's own x and y, so a
 * difference between the two stays visible. Of the hits, slots 0 and 1 alone are read.
 */
const personView = (entity: Entity) => ({
  tile: { x: entity.pathX[0], y: entity.pathY[0] },
  stands: { x: entity.x, y: entity.y },
  size: entity.size,
  steps: entity.pathLength,
  animation: {
    id: entity.primarySeqId,
    delay: entity.primarySeqDelay,
    vintage: entity.varnSeq,
  },
  graphic: {
    id: entity.graphicId,
    height: entity.graphicHeight,
    starts: entity.graphicCycle,
    waits: entity.graphicFrame === -1,
    vintage: entity.varnGraphic,
  },
  push: {
    from: { x: entity.forcedStartX, y: entity.forcedStartY },
    to: { x: entity.forcedEndX, y: entity.forcedEndY },
    starts: entity.forcedStartTick,
    ends: entity.forcedEndTick,
    direction: entity.forcedDirection,
  },
  speech: {
    text: entity.chatText,
    colour: entity.chatColour,
    effect: entity.chatEffect,
    ticks: entity.chatTicks,
  },
  turnsTo: entity.interactingEntity,
  looksAt: { x: entity.faceX, y: entity.faceY },
  hits: [0, 1].map((slot) => ({
    type: entity.hitType[slot],
    damage: entity.hitDamage[slot],
    icon: entity.hitIcon[slot],
    soaked: entity.hitSoak[slot],
  })),
  health: { now: entity.currentHealth, full: entity.maxHealth, shownUntil: entity.healthBarUntil },
  seen: entity.lastSeen,
});

/**
 * Arrays are copied, so later changes to the player's own arrays don't reach a view already taken.
 * The cape colours join two lists: with four in each, entries 0 to 3 are from componentColours and
 * 4 to 7 from maxColours.
 */
const playerView = (player: Player) => ({
  ...personView(player),
  rights: player.rights,
  looks: {
    name: player.name,
    title: player.title,
    combatLevel: player.combatLevel,
    female: player.gender === 1,
    colours: [...player.colours],
    movements: [
      ...[player.seqStand, player.seqTurn, player.seqWalk, player.seqTurnAround],
      ...[player.seqTurnLeft, player.seqTurnRight, player.seqRun],
    ],
    vintageMovements: player.varnMovementAnims,
    tint: player.modelColourOverride,
    skull: player.skulled,
    prayerIcon: player.headIcon,
    bountyIcon: player.bountyIcon,
    capeColours: [...player.componentColours.slice(0, 4), ...player.maxColours.slice(0, 4)],
    disguise: player.npcId,
  },
  worn: [...player.realEquipment],
  shown: [...player.equipment],
});

/**
 * An npc without a list of bars gets null while an empty list stays [], so the two don't compare
 * as equal.
 */
const npcView = (npc: Npc) => ({
  ...personView(npc),
  kind: npc.id,
  name: npc.name,
  combatLevel: npc.combatLevel,
  prayer: npc.overheadPrayer,
  bars:
    npc.overheadProgressBars?.map((bar) => ({
      back: bar.backColour,
      progress: bar.progressColour,
      border: bar.borderColour,
      width: bar.width,
      height: bar.height,
      filled: bar.currentWidth,
      shown: bar.render,
    })) ?? null,
  copy: npc.miniMe && {
    gender: npc.miniMe.gender,
    equipment: [...npc.miniMe.equipment],
    colours: [...npc.miniMe.colours],
    stands: npc.miniMe.standAnimation,
    walks: npc.miniMe.walkAnimation,
    runs: npc.miniMe.runAnimation,
    isOwn: npc.miniMe.localOwner,
  },
});

function itemsOf(world: World): Record<string, unknown> {
  const piles: Record<string, unknown> = {};
  for (const plane of [0, 1, 2, 3]) {
    // A pile on plane 1 at 5, 7 goes under "1,5,7", so the order of visiting doesn't matter when
    // comparing by key. The pile itself is stored, not a copy.
    world.groundItems.forEachNonEmpty(plane, (x, y, pile) => {
      piles[`${plane},${x},${y}`] = pile;
    });
  }
  return piles;
}

function locAt(world: World, slot: string): unknown {
  // The slot "0,2,10,20" means plane 0, layer 2, x 10, y 20. The lookup below takes the layer
  // before the plane, so the first two swap places.
  const [plane, layer, x, y] = slot.split(",").map(Number);
  const loc = world.locs.get(layer, plane, x, y);
  // Where there is no loc, the lookup's empty result is passed on, and the slot keeps its key in
  // the view.
  return loc && { id: loc.id, type: loc.type, quarterTurns: loc.rotation, edition: loc.dataType };
}

const graphicView = (graphic: AreaGraphic) => ({
  id: graphic.spotAnimId,
  plane: graphic.plane,
  at: { x: graphic.x, y: graphic.y },
  height: graphic.height,
  starts: graphic.startTick,
  vintage: graphic.varn,
  scale: graphic.scale,
  turned: graphic.rotation,
  firstFrame: graphic.startFrame,
});

const projectileView = (flying: Projectile) => ({
  id: flying.spotAnimId,
  item: flying.itemId,
  plane: flying.plane,
  from: { x: flying.x, y: flying.y },
  to: { x: flying.targetX, y: flying.targetY },
  height: flying.height,
  endHeight: flying.targetHeight,
  follows: flying.lockOn,
  starts: flying.startTick,
  arrives: flying.arriveTick,
  slope: flying.slopeHeight,
  distance: flying.radius,
  vintage: flying.varn,
  colour: flying.recolour,
  scale: flying.scale,
  spin: [flying.rotationSpeedX, flying.rotationSpeedY, flying.rotationSpeedZ],
});
