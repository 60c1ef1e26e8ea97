// Value scripts: what the texts and the looks of classic components make of the player's state. A
// script is a list of opcodes, each followed by its operands; their values are combined from left to
// right.
import type { VarbitDefinition } from "../../definitions/varbit";
import { TILE_SHIFT } from "../../map/sceneSize";
import type { World } from "../../world/World";
import { LEVEL_XP } from "./levels";
import type { Widget } from "./widget";

/** What scripts read, as it is when they run. */
export interface ScriptContext {
  readonly ui: {
    readonly skills: {
      readonly currentLevels: Int32Array;
      readonly maximumLevels: Int32Array;
      readonly currentExp: Int32Array;
    };
    readonly status: { readonly energy: number; readonly weight: number };
    /** The varps. */
    readonly settings: Int32Array;
  };
  readonly world: Pick<World, "baseX" | "baseY" | "localPlayer">;
  widget(id: number): Pick<Widget, "inv" | "invStackSizes"> | null;
  varbit(id: number): VarbitDefinition | null;
}

/** What a component without such a script has for a value. */
const NO_SCRIPT = -2;
const FAILED = -1;
const ITEM_FOUND = 999_999_999;
const TOTAL_LEVEL_STUB = 34;
/** Turns a varp of the old quest display into percent. */
const FULL_SHARE = 46_875;

const Opcode = {
  End: 0,
  CurrentLevel: 1,
  MaximumLevel: 2,
  Experience: 3,
  ItemAmount: 4,
  Varp: 5,
  NextLevelExperience: 6,
  VarpPercent: 7,
  CombatLevel: 8,
  TotalLevel: 9,
  HoldsItem: 10,
  Energy: 11,
  Weight: 12,
  VarpBit: 13,
  Varbit: 14,
  Subtract: 15,
  Divide: 16,
  Multiply: 17,
  TileX: 18,
  TileY: 19,
  Constant: 20,
} as const;

/** By opcode; those that aren't listed have none. */
const OPERAND_COUNTS = [0, 1, 1, 1, 2, 1, 1, 1, 0, 0, 2, 0, 0, 2, 1, 0, 0, 0, 0, 0, 1];

/** The value of a component's script; -2 when it has no such script, -1 when that fails. */
export function evaluateScript(
  { valueIndexArray }: Pick<Widget, "valueIndexArray">,
  index: number,
  context: ScriptContext,
): number {
  const script = valueIndexArray?.[index];
  if (!script) return NO_SCRIPT;
  let total = 0;
  let operator = 0;
  for (let at = 0; at < script.length; ) {
    const opcode = script[at];
    if (opcode === Opcode.End) return total;
    const operands = OPERAND_COUNTS[opcode] ?? 0;
    const value = at + operands < script.length ? valueAt(script, at, context) : Number.NaN;
    if (Number.isNaN(value)) return FAILED;
    at += 1 + operands;
    if (opcode >= Opcode.Subtract && opcode <= Opcode.Multiply) {
      operator = opcode;
    } else {
      total = combine(total, operator, value);
      operator = 0;
    }
  }
  return FAILED;
}

function combine(total: number, operator: number, value: number): number {
  if (operator === Opcode.Subtract) return (total - value) | 0;
  if (operator === Opcode.Divide) return value === 0 ? total : (total / value) | 0;
  if (operator === Opcode.Multiply) return Math.imul(total, value);
  return (total + value) | 0;
}

/** NaN when there is nothing to read. */
function valueAt(script: readonly number[], at: number, context: ScriptContext): number {
  const first = script[at + 1];
  const second = script[at + 2];
  const { ui, world } = context;
  switch (script[at]) {
    case Opcode.CurrentLevel:
      return entry(ui.skills.currentLevels, first);
    case Opcode.MaximumLevel:
      return entry(ui.skills.maximumLevels, first);
    case Opcode.Experience:
      return entry(ui.skills.currentExp, first);
    case Opcode.ItemAmount:
      return itemAmount(context, first, second);
    case Opcode.Varp:
      return entry(ui.settings, first);
    case Opcode.NextLevelExperience:
      return entry(LEVEL_XP, entry(ui.skills.maximumLevels, first) - 1);
    case Opcode.VarpPercent: {
      const varp = entry(ui.settings, first);
      return Number.isNaN(varp) ? varp : (Math.imul(varp, 100) / FULL_SHARE) | 0;
    }
    case Opcode.CombatLevel:
      return world.localPlayer.combatLevel;
    case Opcode.TotalLevel:
      return TOTAL_LEVEL_STUB;
    case Opcode.HoldsItem: {
      const slots = context.widget(first)?.inv;
      if (!slots) return Number.NaN;
      return slots.includes(second + 1) ? ITEM_FOUND : 0;
    }
    case Opcode.Energy:
      return ui.status.energy;
    case Opcode.Weight:
      return ui.status.weight;
    case Opcode.VarpBit: {
      const varp = entry(ui.settings, first);
      return Number.isNaN(varp) ? varp : (varp >> second) & 1;
    }
    case Opcode.Varbit:
      return context.varbit(first)?.read(ui.settings) ?? Number.NaN;
    case Opcode.TileX:
      return (world.localPlayer.x >> TILE_SHIFT) + world.baseX;
    case Opcode.TileY:
      return (world.localPlayer.y >> TILE_SHIFT) + world.baseY;
    case Opcode.Constant:
      return first;
    default:
      return 0;
  }
}

const entry = (values: ArrayLike<number>, index: number): number => values[index] ?? Number.NaN;

/** How many of an item all slots of a container hold together. */
function itemAmount(context: ScriptContext, container: number, item: number): number {
  const { inv, invStackSizes } = context.widget(container) ?? {};
  if (!inv || !invStackSizes) return Number.NaN;
  let amount = 0;
  for (let slot = 0; slot < inv.length; slot++) {
    if (inv[slot] === item + 1) amount = (amount + invStackSizes[slot]) | 0;
  }
  return amount;
}

const Compare = { Below: 2, Above: 3, Different: 4, AtLeast: 10 } as const;

/** Whether all comparisons of a component hold, so that it shows its enabled look. */
export function isSelected(
  widget: Pick<Widget, "valueIndexArray" | "valueCompareType" | "requiredValues">,
  context: ScriptContext,
): boolean {
  const { valueCompareType: comparisons, requiredValues } = widget;
  if (!comparisons) return false;
  for (let i = 0; i < comparisons.length; i++) {
    const required = requiredValues?.[i];
    if (required === undefined) return false;
    if (!holds(comparisons[i], evaluateScript(widget, i, context), required)) return false;
  }
  return true;
}

function holds(comparison: number, value: number, required: number): boolean {
  switch (comparison) {
    case Compare.Below:
      return value < required;
    case Compare.Above:
      return value > required;
    case Compare.Different:
      return value !== required;
    case Compare.AtLeast:
      return value >= required;
    default:
      return value === required;
  }
}
