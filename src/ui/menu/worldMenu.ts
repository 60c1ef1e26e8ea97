// Menu rows of what the last frame has drawn under the pointer.
import { PickKind, pickDataType, pickKind, pickUid, pickX, pickY } from "../../core/pickKey";
import type { ItemDefinition } from "../../definitions/item";
import type { ObjectDefinition } from "../../definitions/object";
import type { MouseSample } from "../../input/MouseState";
import type { ScenePicking } from "../../scene/frame/scenePicking";
import type { World } from "../../world/World";
import { SpellTarget } from "../state/selection";
import { ContentAction } from "./contentActions";
import {
  addNpcOptions,
  addPlayerOptions,
  type EntityMenuContext,
  forEachOption,
} from "./entityMenu";
import { GroundAction, LocAction } from "./entityPackets";
import { WALK_HERE_OPCODE } from "./sceneAction";

/**
 * Turns the pick keys that the last frame left behind into rows of the menu. buildWorldMenu takes
 * over the base tile, offers walking when nothing is being aimed, then goes through the keys in
 * order and hands each to the adder for its kind. Locs and ground items get their rows here, npcs
 * and players in entityMenu. For locs and ground items the selection comes first: while an item or
 * a spell is selected, a target gets at most one row instead of its own options.
 */
export interface WorldMenuContext extends EntityMenuContext {
  readonly mouse: Pick<MouseSample, "x" | "y">;
  /**
   * pickedLow and pickedHigh are two halves of one key and share an index. Only the first
   * pickedCount entries are read.
   */
  readonly picked: Pick<
    ScenePicking,
    "baseX" | "baseY" | "pickedLow" | "pickedHigh" | "pickedCount"
  >;
  readonly world: EntityMenuContext["world"] & Pick<World, "groundItems" | "plane">;
  /** Whether a loc still stands where it was drawn. */
  sceneMatches(plane: number, x: number, y: number, keyLow: number, keyHigh: number): boolean;
  /** What the loc appears as now, null for nothing. */
  locDefinition(id: number, dataType: number): ObjectDefinition | null;
  /**
   * Null leaves that item without rows, while the rest of its pile still gets them.
   */
  itemDefinition(id: number): ItemDefinition | null;
}

/**
 * Indexed by the slot that forEachOption passes on, so the order must follow the definition's
 * options: slot 0 sends FIRST, slot 4 sends FIFTH.
 */
const LOC_OPTION_OPCODES = [
  LocAction.FIRST,
  LocAction.SECOND,
  LocAction.THIRD,
  LocAction.FOURTH,
  LocAction.FIFTH,
];
/**
 * Indexed by slot like the loc opcodes, but for the item's groundOptions.
 */
const GROUND_OPTION_OPCODES = [
  GroundAction.FIRST,
  GroundAction.SECOND,
  GroundAction.THIRD,
  GroundAction.FOURTH,
  GroundAction.FIFTH,
];
/**
 * With exactly these rights the Examine row of a loc also shows its file and its world tile.
 */
const ID_RIGHTS = 4;

/**
 * Compared with the definition's file, so this loc counts as a bank whatever its name is.
 */
const BANK_LOC_ID = 3194;
/**
 * These fill slots 0 to 3 and so send the first four loc opcodes. Slot 4 stays with the
 * definition.
 */
const BANK_OPTIONS: readonly string[] = ["Bank", "Collect", "Presets", "Load Last Preset"];

/** While it is 1, the player can't rebuild his house. */
const HOUSE_OPTIONS_VARP = 8000;
/**
 * Matched as whole texts with their case, so "Remove" doesn't cover "Remove-room", which needs its
 * own entry.
 */
const HOUSE_OPTIONS: readonly string[] = ["Remove", "Upgrade", "Remove-room"];

export function buildWorldMenu(context: WorldMenuContext): void {
  const { menu, mouse, picked, selection, world } = context;
  const { pickedLow, pickedHigh, pickedCount } = picked;
  const { itemSelected, spellSelected, familiarSelected } = selection;
  // The base has to be set before any loc row is made, because addLocOptions adds it to the scene
  // tile to show a world tile.
  menu.baseX = picked.baseX;
  menu.baseY = picked.baseY;
  if (itemSelected === 0 && spellSelected === 0 && familiarSelected === 0) {
    // The last two params are the pointer in screen pixels, not a tile. doSceneAction later
    // subtracts the corner of the view from them.
    menu.insert("Walk here", WALK_HERE_OPCODE, -1, mouse.x, mouse.y);
  }
  for (let i = 0; i < pickedCount; i++) {
    // A key is skipped only if both halves equal those of the entry just before it, so the parts
    // of one thing have to lie side by side.
    const low = pickedLow[i];
    const high = pickedHigh[i];
    // A thing may be drawn in several parts.
    if (i > 0 && low === pickedLow[i - 1] && high === pickedHigh[i - 1]) continue;
    const x = pickX(low);
    const y = pickY(low);
    switch (pickKind(low)) {
      case PickKind.LOC:
        // The key comes from a frame that is already drawn, and the loc may have changed since, so
        // it gets rows only if the scene still holds it.
        if (context.sceneMatches(world.plane, x, y, low, high)) {
          addLocOptions(context, pickUid(high), pickDataType(high), x, y);
        }
        break;
      case PickKind.NPC:
        addNpcOptions(context, pickUid(high));
        break;
      case PickKind.PLAYER:
        addPlayerOptions(context, pickUid(high));
        break;
      case PickKind.GROUND_ITEM:
        // The pick gives only the tile here: one key brings rows for the whole pile on it.
        addGroundItemOptions(context, x, y);
    }
  }
}

/**
 * Has three ways out: one row for a selected item, one or none for a selected spell, and otherwise
 * Examine with the loc's own options.
 */
function addLocOptions(
  context: WorldMenuContext,
  id: number,
  dataType: number,
  x: number,
  y: number,
): void {
  const { menu, selection, ui } = context;
  const loc = context.locDefinition(id, dataType);
  if (!loc) return;
  const name = `<col=65535>${loc.name}`;
  // Rows carry the picked id and the scene tile, not the file of the definition that the loc
  // appears as, nor the world tile that Examine may show.
  const add = (text: string, opcode: number) => menu.insert(text, opcode, id, x, y);

  if (selection.itemSelected === 1) {
    add(`Use ${selection.selectedItemName} with ${name}`, LocAction.USE_ITEM_ON);
    return;
  }
  if (selection.spellSelected === 1) {
    // spellUsableOn is a set of bits, one for each kind of target. A spell without the loc bit
    // leaves the loc with no row at all, since the return below comes either way.
    if (selection.spellUsableOn & SpellTarget.LOC) {
      add(`${selection.spellTooltip} ${name}`, LocAction.CAST_ON);
    }
    return;
  }
  // Scene tile plus base: x 12 with a base of 3200 shows as 3212.
  const place = `${x + menu.baseX},${y + menu.baseY}`;
  const details =
    ui.session.rights === ID_RIGHTS
      ? ` <col=65280>(<col=ffffff>${loc.file}<col=65280>) (<col=ffffff>${place}<col=65280>)`
      : "";
  add(`Examine ${name}${details}`, LocAction.EXAMINE);

  const isHouseFixed = ui.settings[HOUSE_OPTIONS_VARP] === 1;
  // A hidden house option only drops its own row. The others keep their slots, so an option in
  // slot 2 still sends THIRD when slot 1 is hidden.
  forEachOption(locOptions(loc), (option, slot) => {
    if (isHouseFixed && HOUSE_OPTIONS.includes(option)) return;
    add(`${option} ${name}`, LOC_OPTION_OPCODES[slot]);
  });
}

/** All banks offer the same, whatever their definitions say. */
function locOptions({
  file,
  interactive,
  name,
  options,
}: ObjectDefinition): readonly (string | null)[] | null {
  // Lower case makes "Bank booth" and "bank chest" alike. "Closed bank booth" and "Bank deposit
  // box" contain the word too, but are ruled out.
  const lowerName = name.toLowerCase();
  const isBank =
    file === BANK_LOC_ID ||
    (lowerName.includes("bank") && !lowerName.includes("closed") && !lowerName.includes("deposit"));
  // A bank without options, or one that isn't interactive, keeps what its definition says, and
  // null stays null.
  return options && interactive === 1 && isBank ? [...BANK_OPTIONS, options[4]] : options;
}

/** The pile's first item is its best one: it comes out on top. */
function addGroundItemOptions(context: WorldMenuContext, x: number, y: number): void {
  const { menu, selection, world } = context;
  // A tile without a pile gives an empty list and so no rows.
  const pile = world.groundItems.get(world.plane, x, y) ?? [];
  for (let i = pile.length - 1; i >= 0; i--) {
    const { id } = pile[i];
    const item = context.itemDefinition(id);
    if (!item) continue;
    const name = `<col=ff9040>${item.name}`;
    // Puts the name after the text itself, so the callers below pass only the verb.
    const add = (text: string, opcode: number) => menu.insert(`${text} ${name}`, opcode, id, x, y);

    if (selection.itemSelected === 1) {
      add(`Use ${selection.selectedItemName} with`, GroundAction.USE_ITEM_ON);
    } else if (selection.spellSelected === 1) {
      // Without the ground item bit this item gets no row, and the loop goes on to the next.
      if (selection.spellUsableOn & SpellTarget.GROUND_ITEM) {
        add(selection.spellTooltip, GroundAction.CAST_ON);
      }
    } else {
      forEachOption(item.groundOptions, (option, slot) => add(option, GROUND_OPTION_OPCODES[slot]));
      add("Examine", ContentAction.EXAMINE_GROUND_ITEM);
    }
  }
}
