// Menu rows of NPCs and players.
import type { NpcDefinition } from "../../definitions/npc";
import type { Entity } from "../../entities/Entity";
import type { Npc } from "../../entities/Npc";
import type { Player } from "../../entities/Player";
import { TILE_CENTRE } from "../../map/sceneSize";
import type { World } from "../../world/World";
import { AIMED_AT_SOMEBODY, type Selection, SpellTarget } from "../state/selection";
import type { UiState } from "../state/uiState";
import { NpcAction, PlayerAction } from "./entityPackets";
import { SUMMONING_FAMILIAR_IDS } from "./generated/familiars";
import type { Menu } from "./menu";
import { WALK_HERE_OPCODE } from "./sceneAction";

/** When a plain click attacks. */
export const AttackOrder = {
  /** Only somebody of no higher level than the player's. */
  BY_LEVEL: 0,
  ALWAYS_RIGHT_CLICK: 1,
  ALWAYS_LEFT_CLICK: 2,
  HIDDEN: 3,
} as const;

export interface EntityMenuContext {
  readonly menu: Menu;
  readonly selection: Selection;
  readonly ui: UiState;
  readonly world: Pick<World, "localPlayer" | "npcs" | "npcIndices" | "players" | "playerIndices">;
  readonly npcOptionsOrder: number;
  /**
   * Holds an AttackOrder value like its NPC counterpart, but only HIDDEN is looked at for players;
   * which options need a right click comes from `ui.playerOptions.rightClickOnly`.
   */
  readonly playerOptionsOrder: number;
  /** Familiars show all of their options. */
  readonly summonNpcOption: boolean;
}

/** Keeps room for what else is under the pointer. */
const ENTITY_MENU_LIMIT = 400;
/** Added to the opcodes of rows that no plain click runs. */
const RIGHT_CLICK_OFFSET = 2000;
/**
 * Changes the verb of the examine row only; the opcode stays the same.
 */
const EQUIPMENT_NPC_ID = 7875;
const ID_RIGHTS = 4;
const OPTION_COUNT = 5;
/** A title that ends with it follows the name. */
const TITLE_AFTER_NAME = "##";
/**
 * The low seven bits are the position within a tile of 128 units: 6464 & 127 is 64, in tile 50.
 */
const TILE_MASK = 127;

/**
 * Indexed by option slot, so the order matters. The slot picks the opcode, not the text: "Attack"
 * in slot 1 gets SECOND.
 */
const NPC_OPTION_OPCODES = [
  NpcAction.FIRST,
  NpcAction.SECOND,
  NpcAction.THIRD,
  NpcAction.FOURTH,
  NpcAction.ATTACK,
];
/**
 * Here the attack opcode belongs to slot 2, not to the last slot as with NPCs.
 */
const PLAYER_OPTION_OPCODES = [
  PlayerAction.FIRST,
  PlayerAction.SECOND,
  PlayerAction.ATTACK,
  PlayerAction.FOURTH,
  PlayerAction.FIFTH,
];

/** From levels far above the player's own to those far below, in steps of three. */
const LEVEL_COLOURS = [
  ...["ff0000", "ff3000", "ff7000", "ffb000", "ffff00"],
  ...["c0ff00", "80ff00", "40ff00", "65280"],
];
/**
 * Both the index of the middle colour and the largest number of steps to either side, so it has to
 * change together with the list.
 */
const EQUAL_LEVEL = 4;

export function addNpcOptions(context: EntityMenuContext, index: number): void {
  const npc = context.world.npcs[index];
  if (!npc) return;
  // Larger NPCs are left out of the search. The others on the tile go in first, so that the rows
  // of the one under the pointer follow theirs.
  if (npc.definition?.size === 1) addStacked(context, npc);
  buildNpcMenu(context, npc, index);
}

export function addPlayerOptions(context: EntityMenuContext, index: number): void {
  const player = context.world.players[index];
  if (!player) return;
  addStacked(context, player);
  buildPlayerMenu(context, player, index);
}

/** Of those who stand in the middle of one tile the scene shows a single one: finds the others. */
function addStacked(context: EntityMenuContext, shown: Entity): void {
  const { x, y } = shown;
  // Somebody between two tiles shares his place with no one who stands still, so there is nothing
  // to search for.
  if ((x & TILE_MASK) !== TILE_CENTRE || (y & TILE_MASK) !== TILE_CENTRE) return;
  const { npcs, npcIndices, players, playerIndices } = context.world;
  for (const index of npcIndices) {
    const npc = npcs[index];
    // The shown one is skipped by identity, as the caller adds its rows itself and they would
    // otherwise appear twice.
    if (npc === null || npc.x !== x || npc.y !== y || npc === shown) continue;
    if (npc.definition?.size === 1) buildNpcMenu(context, npc, index);
  }
  for (const index of playerIndices) {
    const player = players[index];
    if (player === null || player.x !== x || player.y !== y || player === shown) continue;
    buildPlayerMenu(context, player, index);
  }
}

// ── NPCs. ──

function buildNpcMenu(context: EntityMenuContext, npc: Npc, index: number): void {
  const { menu, selection, ui } = context;
  const { definition } = npc;
  // The limit is tested once per NPC, not per row: at 399 rows one more NPC may still add its five
  // options and the examine row.
  if (menu.count >= ENTITY_MENU_LIMIT || !definition?.interactable) return;
  const name = npcDisplayName(context, npc);
  const add = (text: string, opcode: number) => menu.insert(text, opcode, index, 0, 0);

  // A selection replaces the ordinary rows, "Examine" included, and an item goes before a spell
  // and a spell before a familiar.
  if (selection.itemSelected === 1) {
    add(`Use ${selection.selectedItemName} with ${name}`, NpcAction.USE_ITEM_ON);
  } else if (selection.spellSelected === 1) {
    // The targets are bits of one number. A spell that can't be cast on NPCs leaves this one
    // without any row.
    if (selection.spellUsableOn & SpellTarget.NPC) {
      add(`${selection.spellTooltip} ${name}`, NpcAction.CAST_ON);
    }
  } else if (selection.familiarSelected === AIMED_AT_SOMEBODY) {
    add(`<col=ffffff>Attack -> ${name}`, NpcAction.FAMILIAR_ATTACK);
  } else {
    addNpcRows(context, npc, definition, (option, opcode) => add(`${option} ${name}`, opcode));
    const verb = definition.id === EQUIPMENT_NPC_ID ? "Equipment" : "Examine";
    const id = ui.session.rights === ID_RIGHTS ? ` (${definition.id})` : "";
    add(`${verb} ${name}${id}`, NpcAction.EXAMINE);
  }
}

/** Attacks come last, and so on top. */
function addNpcRows(
  context: EntityMenuContext,
  { combatLevel }: Npc,
  { id, options }: NpcDefinition,
  add: (option: string, opcode: number) => void,
): void {
  const { npcOptionsOrder, summonNpcOption, world } = context;
  // Hides only the options other than attacking; the attack pass below and the caller's examine
  // row are not affected. "Pick-up" counts in the first and third slots alone.
  const isHidden =
    !summonNpcOption &&
    (SUMMONING_FAMILIAR_IDS.has(id) || isPickUp(options?.[0]) || isPickUp(options?.[2]));
  if (!isHidden) {
    forEachOption(options, (option, slot) => {
      if (!isAttack(option)) add(option, NPC_OPTION_OPCODES[slot]);
    });
  }
  if (npcOptionsOrder === AttackOrder.HIDDEN) return;
  // By level, a player of level 50 gets a plain click on an NPC of level 50 but not on one of 51.
  // ALWAYS_LEFT_CLICK needs no case, since it matches neither test.
  const isRightClickOnly =
    npcOptionsOrder === AttackOrder.ALWAYS_RIGHT_CLICK ||
    (npcOptionsOrder === AttackOrder.BY_LEVEL && combatLevel > world.localPlayer.combatLevel);
  forEachOption(options, (option, slot) => {
    if (!isAttack(option)) return;
    add(option, NPC_OPTION_OPCODES[slot] + (isRightClickOnly ? RIGHT_CLICK_OFFSET : 0));
  });
}

function npcDisplayName({ world }: EntityMenuContext, { combatLevel, name }: Npc): string {
  // A name that closes a colour tag brings its own colours, so it gets no yellow in front.
  const colour = name?.includes("</col>") ? "" : "<col=ffff00>";
  if (combatLevel <= 0) return `${colour}${name}`;
  const levelColour = combatDiffColour(world.localPlayer.combatLevel, combatLevel);
  return `${colour}${name}${levelColour} (level: ${combatLevel})`;
}

// ── Players. ──

function buildPlayerMenu(context: EntityMenuContext, player: Player, index: number): void {
  const { menu, playerOptionsOrder, selection, ui, world } = context;
  const { playerOptions } = ui;
  // Leaving here for the player himself also keeps his own name off the walk row.
  if (player === world.localPlayer || menu.count >= ENTITY_MENU_LIMIT) return;
  const name = playerDisplayName(context, player);
  const add = (text: string, opcode: number, colour = "ffffff") =>
    menu.insert(`${text} <col=${colour}>${name}`, opcode, index, 0, 0);

  if (selection.itemSelected === 1) {
    add(`Use ${selection.selectedItemName} with`, PlayerAction.USE_ITEM_ON);
  } else if (selection.spellSelected === 1) {
    if (selection.spellUsableOn & SpellTarget.PLAYER) {
      add(selection.spellTooltip, PlayerAction.CAST_ON);
    }
  } else if (selection.familiarSelected === AIMED_AT_SOMEBODY) {
    add("<col=ffffff>Attack ->", PlayerAction.FAMILIAR_ATTACK, "ff9040");
  } else {
    forEachOption(playerOptions.actions, (option, slot) => {
      if (playerOptionsOrder === AttackOrder.HIDDEN && isAttack(option)) return;
      const offset = playerOptions.rightClickOnly[slot] ? RIGHT_CLICK_OFFSET : 0;
      add(option, PLAYER_OPTION_OPCODES[slot] + offset);
    });
  }
  // Runs whichever branch was taken, even if a spell that doesn't suit players added no row.
  nameWalkRow(menu, name);
}

/** Of several players on a tile, the last one stays named. */
function nameWalkRow(menu: Menu, name: string): void {
  // Overwrites the whole text of the first walk row, so each call replaces the name set before. As
  // stacked players are built first, the name of the one under the pointer is what remains.
  for (let row = 0; row < menu.count; row++) {
    if (menu.opcodes[row] !== WALK_HERE_OPCODE) continue;
    menu.actions[row] = `Walk here <col=ffffff>${name}`;
    return;
  }
}

function playerDisplayName({ world }: EntityMenuContext, player: Player): string {
  const { combatLevel, name, title } = player;
  const colour = combatDiffColour(world.localPlayer.combatLevel, combatLevel);
  const level = `${colour} (level-${combatLevel})`;
  if (!title) return `${name}${level}`;
  const mark = title.indexOf(TITLE_AFTER_NAME);
  // "Sir" gives "Sir Name", whereas "the Brave##" gives "Name the Brave": the mark and whatever
  // follows it are cut off.
  return mark === -1
    ? `${title}<col=ffffff> ${name}${level}`
    : `<col=ffffff>${name} ${title.slice(0, mark)}${level}`;
}

// ── Both. ──

/** From the last option to the first, which comes out on top. */
export function forEachOption(
  options: readonly (string | null)[] | null,
  visit: (option: string, slot: number) => void,
): void {
  // Visits keep the original slot number although empty options are skipped, which the opcode
  // tables rely on. With null options nothing is visited, and entries past the fifth are ignored.
  for (let slot = OPTION_COUNT - 1; slot >= 0; slot--) {
    const option = options?.[slot];
    if (option) visit(option, slot);
  }
}

/**
 * Compares the whole text, whatever its case: "ATTACK" matches, "Attack all" doesn't.
 */
const isAttack = (option: string): boolean => option.toLowerCase() === "attack";

const isPickUp = (option: string | null | undefined): boolean =>
  option?.toLowerCase() === "pick-up";

/** How dangerous somebody is, from red to green. */
function combatDiffColour(mine: number, theirs: number): string {
  const difference = mine - theirs;
  // Rounding up the absolute difference makes a single level count as a step in both directions.
  // Level 50 against 57 gives -7, three steps down and index 1, "ff3000"; against 45 it gives two
  // steps up and index 6, "80ff00". From ten levels on the cap of four holds the index between 0
  // and 8.
  const steps = Math.sign(difference) * Math.min(Math.ceil(Math.abs(difference) / 3), EQUAL_LEVEL);
  return `<col=${LEVEL_COLOURS[EQUAL_LEVEL + steps]}>`;
}
