// Menu rows of what the player sees in the world: locs, NPCs, other players and items on the ground.
import type { MouseSample } from "../../input/MouseState";
import type { OutboundWriter } from "../../protocol/OutboundWriter";
import type { World } from "../../world/World";
import { type ClickCross, CrossType, startCross } from "../state/clickCross";
import type { InterfaceActionState, Selection } from "../state/selection";
import type { UiState } from "../state/uiState";
import { sendAction } from "./actionPacket";
import { type AntiBotState, countAction } from "./antiBot";
import {
  type EntityTarget,
  GROUND_ITEM_PACKETS,
  LOC_PACKETS,
  LocAction,
  NPC_PACKETS,
  NpcAction,
  PLAYER_PACKETS,
  PlayerAction,
} from "./entityPackets";
import type { Menu } from "./menu";

/**
 * These two parts are all that marking a click takes, so the cross helpers accept this narrower
 * type instead of the full action context.
 */
interface CrossContext {
  readonly cross: ClickCross;
  readonly mouse: Pick<MouseSample, "clickX" | "clickY">;
}

export interface EntityActionContext extends CrossContext {
  readonly out: OutboundWriter;
  readonly world: Pick<World, "npcs" | "players">;
  readonly menu: Pick<Menu, "baseX" | "baseY">;
  readonly selection: Selection;
  /**
   * Read when the row is run, not when it was added: the packet carries the spell, item, slot and
   * component that are in force at that moment.
   */
  readonly spells: InterfaceActionState;
  readonly antiBot: AntiBotState;
  readonly ui: UiState;
  /** What the loc is called, and the varp and the varbit that pick its shape. */
  examineLoc(
    id: number,
  ): { readonly name: string; readonly setting: number; readonly bit: number } | null;
  pushMessage(text: string): void;
}

/** The rights of those who see ids. */
const ID_RIGHTS = 4;

/** `id` is a loc's or an item's own, and an NPC's or a player's index; the params are its scene tile. */
export function doEntityAction(
  context: EntityActionContext,
  opcode: number,
  param0: number,
  param1: number,
  id: number,
): boolean {
  // The handlers run in turn until one answers true. True means that the opcode is theirs, not
  // that a packet went out: an NPC that is gone also gives true, which keeps the later handlers
  // from trying the opcode.
  const { menu, selection, spells } = context;
  // The params count from the corner of the loaded scene, so the base turns them into world tiles:
  // param0 21 with baseX 3200 gives x 3221.
  const target: EntityTarget = {
    id,
    x: param0 + menu.baseX,
    y: param1 + menu.baseY,
    spell: spells.spellId,
    item: selection.selectedItemId,
    slot: selection.lastItemSelectedSlot,
    component: selection.lastItemSelectedInterface,
  };
  return (
    doLocAction(context, opcode, target) ||
    doNpcAction(context, opcode, target) ||
    doPlayerAction(context, opcode, target) ||
    doGroundItemAction(context, opcode, target)
  );
}

function doLocAction(context: EntityActionContext, opcode: number, target: EntityTarget): boolean {
  // Has to come before the table lookup, since the answer is a local message with neither a packet
  // nor a cross.
  if (opcode === LocAction.EXAMINE) {
    examineLoc(context, target.id);
    return true;
  }
  const packet = LOC_PACKETS[opcode];
  if (!packet) return false;
  const needsLoc = opcode === LocAction.USE_ITEM_ON || opcode === LocAction.CAST_ON;
  // The cross helper stands first because it must run for each loc packet; behind `!needsLoc` it
  // would be skipped for ordinary options. With id 0 an ordinary option is still sent, just
  // without a cross, while using an item or casting sends nothing.
  if (setInteractionCross(context, target.id) || !needsLoc) sendAction(context.out, packet, target);
  return true;
}

function doNpcAction(context: EntityActionContext, opcode: number, target: EntityTarget): boolean {
  const { out, antiBot, world } = context;
  const { id } = target;
  const packet = NPC_PACKETS[opcode];
  if (!packet) return false;
  const npc = world.npcs[id];
  // The row may outlive its NPC. The opcode is still claimed, but nothing is marked, counted or
  // sent.
  if (!npc) return true;
  if (opcode !== NpcAction.EXAMINE) placeCross(context);
  // The count goes up by a value taken from the lowest two bits of the index: index 8 passes 1,
  // index 9 passes 0.
  if (opcode === NpcAction.ATTACK) countAction(out, antiBot, "npcAttack", (id & 3) === 0 ? 1 : 0);
  // Works on a copy, in which `id` remains the index and `type` adds the NPC's own id.
  sendAction(out, packet, { ...target, type: npc.id });
  return true;
}

function doPlayerAction(
  context: EntityActionContext,
  opcode: number,
  target: EntityTarget,
): boolean {
  const { out, antiBot } = context;
  const { id } = target;
  const packet = PLAYER_PACKETS[opcode];
  if (!packet) return false;
  // Tested before the cross is placed, so that a player who has left gets no mark on the screen.
  if (!context.world.players[id]) return true;
  placeCross(context);
  if (opcode === PlayerAction.ATTACK) countAction(out, antiBot, "playerAttack", id);
  if (opcode === PlayerAction.FIRST) countAction(out, antiBot, "playerAction", id);
  sendAction(context.out, packet, target);
  return true;
}

function doGroundItemAction(
  context: EntityActionContext,
  opcode: number,
  target: EntityTarget,
): boolean {
  const packet = GROUND_ITEM_PACKETS[opcode];
  if (!packet) return false;
  // Nothing is looked up here: item id and tile go out as the row gave them.
  placeCross(context);
  sendAction(context.out, packet, target);
  return true;
}

/** Locs have no texts of their own. */
function examineLoc(context: EntityActionContext, id: number): void {
  const loc = context.examineLoc(id);
  if (!loc) return;
  const { name, setting, bit } = loc;
  context.pushMessage(
    context.ui.session.rights === ID_RIGHTS
      ? `Id: ${id}, Name: ${name}, Var: ${setting}, Varbit: ${bit}`
      : `You don't find anything interesting about the ${name}.`,
  );
}

/**
 * The mark belongs to the point on the screen that was clicked, not to the target's tile.
 */
const placeCross = ({ cross, mouse }: CrossContext): void =>
  startCross(cross, CrossType.ACTION, mouse.clickX, mouse.clickY);

/** Answers whether there is a loc to mark: its id isn't 0. */
function setInteractionCross(context: CrossContext, id: number): boolean {
  if (id === 0) return false;
  placeCross(context);
  return true;
}
