// What belongs above the heads of players and NPCs, drawn over the finished picture of the scene: names,
// icons, bars, the marks of hits, and over them all what they say.
import type { NpcDefinition } from "../../definitions/npc";
import type { Entity } from "../../entities/Entity";
import type { Npc } from "../../entities/Npc";
import type { Player } from "../../entities/Player";
import { drawSprite, type Sprite } from "../../rendering/sprites/sprite";
import type { Fonts } from "../../rendering/text/fonts";
import {
  entityScreenPos,
  newScreenPoint,
  type OverheadProjection,
  type ScreenPoint,
} from "../../scene/frame/scenePoint";
import type { CameraControl } from "../../world/cameraControl";
import { HINT_NPC, HINT_PLAYER, type HintTarget } from "../../world/hintTarget";
import type { World } from "../../world/World";
import type { UiState } from "../state/uiState";
import { drawHitMarks, type HitMarkContext, hasHitMarks } from "./hitMarks";
import { isNamed } from "./names";
import { drawHealthBar, drawProgressBars, type OverheadBarContext } from "./overheadBars";
import {
  type ChatBalloonContext,
  type ChatTable,
  collectChatBalloon,
  isChatShown,
  layoutChatBalloons,
} from "./overheadChat";
import { overheadStats } from "./overheadStats";

const PLAYER_NAME_COLOUR = 0xffffff;
const NPC_NAME_COLOUR = 0xffff00;
/** Not quite black, but not "none" either. */
const NAME_SHADOW = 1;
/**
 * Rises are screen pixels taken from the head's y, so a greater one puts a thing higher up;
 * HEAD_ROOM is added in the scene, before the projection.
 */
const PLAYER_NAME_RISE = 6;
const NPC_NAME_RISE = 7;

/** How far above the model its name and icons are, in the scene. */
const HEAD_ROOM = 15;

/** Icons are centred, and those of players stacked upwards from here. */
const ICON_X_OFFSET = 12;
const ICON_STACK_START = 30;
const SKULL_GAP = 2;
const SKULL_HEIGHT = 19;
const PRAYER_HEIGHT = 28;
/** A greater number is no prayer. */
const PRAYER_ICONS = 20;

/**
 * Unlike a player's icons, these rises are fixed, so an NPC's icons share one place and a later
 * one is drawn over an earlier one.
 */
const NPC_ICON_RISE = 30;
const NPC_HINT_RISE = 28;
/** The arrow above an NPC comes and goes, that above a player stays. */
const HINT_BLINK_PERIOD = 20;
const HINT_BLINK_ON = 10;

type HeadIconGroup = "headicons_hint" | "headicons_prayer" | "headicons_pk";

export interface OverheadContext extends ChatBalloonContext, OverheadBarContext, HitMarkContext {
  readonly world: Pick<
    World,
    "localPlayer" | "npcIndices" | "npcs" | "playerIndices" | "players" | "tick"
  >;
  readonly projection: OverheadProjection;
  /**
   * Filled during the walk and laid out at its end; only the first `count` rows belong to the
   * current frame.
   */
  readonly balloons: ChatTable;
  readonly fonts: Fonts;
  readonly ui: UiState & {
    readonly camera: Pick<CameraControl, "hidingEntities">;
    readonly hintTarget: HintTarget;
  };
  headIcon(group: HeadIconGroup, index: number): Sprite | null;
  /** The icon of an NPC's prayer, null for none. */
  npcPrayerIcon(prayer: number): Sprite | null;
  /** Whether an NPC is to be seen in the shape that the variables pick. */
  hasShape(definition: NpcDefinition): boolean;
}

/** The point above the head of whoever is at hand, and another of the same. */
const head = newScreenPoint();
/**
 * Chat and hit marks project into this one, so that `head` still holds for the health bar, which
 * is drawn after the chat is collected.
 */
const point = newScreenPoint();

/**
 * Draws names, icons, bars and hit marks entity by entity, but only collects the chat on the way.
 * The balloons are laid out after the last entity, which puts them over everything else and lets
 * each one be raised clear of those collected before it.
 */
export function overheadWalk(context: OverheadContext): void {
  overheadStats.frames++;
  // Only these start anew here; the frames, the chat effects and the errors add up over the whole
  // run.
  overheadStats.visited = overheadStats.names = overheadStats.icons = 0;
  context.balloons.count = 0;
  try {
    if (context.settings.flags.HM3_HITSPLATS) context.hm3Hitsplats.prepare();
    visitAll(context);
    layoutChatBalloons(context.balloons, context);
  } catch (error) {
    // The error is noted for the diagnostics and still reaches the caller; the balloons collected
    // up to then are counted as well.
    overheadStats.threw++;
    overheadStats.lastError = String(error);
    throw error;
  } finally {
    overheadStats.balloons = context.balloons.count;
  }
}

/**
 * The order matters twice: later entities are painted over earlier ones, and earlier speakers keep
 * their place while later balloons move up. Once the table is full, later speakers get no balloon,
 * so the local player comes first.
 */
function visitAll(context: OverheadContext): void {
  const { localPlayer, npcIndices, npcs, playerIndices, players } = context.world;
  // The camera may follow somebody else, with the player out of the game.
  if (!context.ui.camera.hidingEntities || localPlayer.name === null)
    drawPlayer(localPlayer, -1, context);
  for (const index of playerIndices) {
    const player = players[index];
    if (player) drawPlayer(player, index, context);
  }
  for (const index of npcIndices) {
    const npc = npcs[index];
    if (npc) drawNpc(npc, index, context);
  }
}

/**
 * The head's point decides on name, icons and health bar. Chat and hit marks find points of their
 * own lower down, so they are tried even where the head has none.
 */
function drawPlayer(player: Player, index: number, context: OverheadContext): void {
  if (!player.visible) return;
  overheadStats.visited++;
  const { name } = player;
  const hasHead = findPoint(player, player.height + HEAD_ROOM, head, context);
  if (hasHead) {
    if (isNamed(name)) drawName(name, PLAYER_NAME_RISE, PLAYER_NAME_COLOUR, context);
    if (isOnScreen(head)) drawPlayerIcons(player, index, context);
  }
  if (player.chatText !== null && isChatShown(name, context)) collectChat(player, context);
  if (hasHead && isOnScreen(head)) drawHealthBar(player, head, context);
  drawHits(player, -1, context);
}

function drawNpc(npc: Npc, index: number, context: OverheadContext): void {
  const { definition, name, combatLevel } = npc;
  // An NPC without a definition or a shape gets nothing at all, and isn't counted as visited.
  if (definition === null || !context.hasShape(definition)) return;
  overheadStats.visited++;
  const hasHead = findPoint(npc, npc.height + HEAD_ROOM, head, context);
  if (hasHead) {
    if (isNamed(name)) {
      // A level of 83 gives " (Level-83)" in red behind the name, and a level of 0 gives nothing.
      // It is joined to the name before drawing, so both are centred as one text.
      const level = combatLevel > 0 ? `<col=ff0000> (Level-${combatLevel})` : "";
      drawName(name, NPC_NAME_RISE, NPC_NAME_COLOUR, context, level);
    }
    if (isOnScreen(head)) drawNpcIcons(npc, index, definition, context);
  }
  if (npc.chatText !== null) collectChat(npc, context);
  if (hasHead && isOnScreen(head)) {
    // This is 20 if a health bar was drawn and 0 if not. With the head at y 100, the first
    // progress bar has its top at 80 or at 100.
    const taken = drawHealthBar(npc, head, context);
    drawProgressBars(npc.overheadProgressBars, head, taken, context);
  }
  drawHits(npc, definition.id, context);
}

const findPoint = (
  { x, y }: Entity,
  height: number,
  into: ScreenPoint,
  { projection }: OverheadContext,
): boolean => entityScreenPos(x, height, y, projection, into);

/** Names reach in from the left, all else stays away with its point. */
const isOnScreen = ({ x }: ScreenPoint): boolean => x > -1;

function drawName(
  name: string,
  rise: number,
  colour: number,
  { raster, fonts }: OverheadContext,
  suffix = "",
): void {
  overheadStats.names++;
  const y = head.y - rise;
  fonts.regular.drawEffectCentered(raster, name + suffix, head.x, y, colour, NAME_SHADOW);
}

function collectChat(speaker: Entity, context: OverheadContext): void {
  // No HEAD_ROOM is added here, so speech starts from the top of the model, lower than the name.
  if (findPoint(speaker, speaker.height, point, context) && isOnScreen(point)) {
    collectChatBalloon(speaker, point, context.balloons, context);
  }
}

function drawHits(entity: Entity, npcId: number, context: OverheadContext): void {
  // Asked first, so that entities without marks cost no projection.
  if (!hasHitMarks(entity, context.world.tick)) return;
  const middle = Math.trunc(entity.height / 2);
  if (findPoint(entity, middle, point, context) && isOnScreen(point)) {
    drawHitMarks(entity, npcId, point, context);
  }
}

/**
 * `rise` grows with each icon. With an ascent of 12 it starts at 42: the skull is drawn at 44, the
 * prayer at 63 and the hint arrow at 91. Without a skull, the prayer is at 42 and the arrow at 70.
 * The room is taken even if a picture is null.
 */
function drawPlayerIcons(player: Player, index: number, context: OverheadContext): void {
  let rise = ICON_STACK_START + context.fonts.fancy.ascent;
  if (player.skulled) {
    rise += SKULL_GAP;
    drawIcon(context.headIcon("headicons_pk", 0), rise, context);
    rise += SKULL_HEIGHT;
  }
  if (player.headIcon < PRAYER_ICONS) {
    drawIcon(context.headIcon("headicons_prayer", player.headIcon), rise, context);
    rise += PRAYER_HEIGHT;
  }
  const { type, player: target } = context.ui.hintTarget;
  // The local player comes with an index of -1, other players with their place in the world's
  // list.
  if (type === HINT_PLAYER && target === index) {
    drawIcon(context.headIcon("headicons_hint", 0), rise, context);
  }
}

function drawNpcIcons(
  { overheadPrayer }: Npc,
  index: number,
  { headIcon }: NpcDefinition,
  context: OverheadContext,
): void {
  if (headIcon >= 0) {
    drawIcon(context.headIcon("headicons_prayer", headIcon), NPC_ICON_RISE, context);
  }
  drawIcon(context.npcPrayerIcon(overheadPrayer), NPC_ICON_RISE, context);
  const { type, npc: target } = context.ui.hintTarget;
  // Lit in ticks 0 to 9 of every 20: tick 27 leaves 7 and shows the arrow, tick 35 leaves 15 and
  // hides it.
  const isLit = context.world.tick % HINT_BLINK_PERIOD < HINT_BLINK_ON;
  if (type === HINT_NPC && target === index && isLit) {
    drawIcon(context.headIcon("headicons_hint", 0), NPC_HINT_RISE, context);
  }
}

/**
 * Places the icon by the shared `head`, so it must run before the next entity's point is found. A
 * null picture is neither drawn nor counted.
 */
function drawIcon(icon: Sprite | null, rise: number, { raster }: OverheadContext): void {
  if (icon === null) return;
  overheadStats.icons++;
  drawSprite(raster, icon, head.x - ICON_X_OFFSET, head.y - rise);
}
