// The list of the dungeon's floors, which tells of the one under the pointer.
import type { Widget } from "../../components/widget";
import type { Cs2Runtime } from "../Cs2Runtime";
import { SETPOS_ABS_LEFT, SETPOS_ABS_TOP } from "../cs2Constants";
import { FLOOR_THEME_NAMES, FLOOR_THEMES } from "../generated/cs2Enums";

const LIST_TOP = 61;
const FLOOR_HEIGHT = 10;

/** Lights up a floor's row, and names the floor. */
export function script3284(
  runtime: Cs2Runtime,
  floor: number,
  row: Widget,
  number: Widget,
  theme: Widget,
): void {
  const y = LIST_TOP + FLOOR_HEIGHT * (floor - 1);
  runtime.ifSetPosition(row, 0, y, SETPOS_ABS_LEFT, SETPOS_ABS_TOP);
  runtime.ifSetText(number, String(floor));
  runtime.ifSetText(theme, FLOOR_THEME_NAMES[FLOOR_THEMES[floor]] ?? "Dungeon");
}
