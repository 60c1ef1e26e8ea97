// What the screen at the end of a dungeon floor looks like when it opens, whatever the last opening left.
// Its tally starts from there.
import type { Widget } from "../../components/widget";
import type { Cs2Runtime } from "../Cs2Runtime";
import { SETPOS_ABS_LEFT, SETPOS_ABS_TOP, SETSIZE_2, SETSIZE_ABS } from "../cs2Constants";
import type { Cs2State } from "../cs2State";
import type { ComponentLookup } from "../scriptContext";
import { COVERS, c, Part, SKIP_BUTTON, TIER_MARKERS } from "./components";
import { IF_933 } from "./generated/if933";
import { PARTY } from "./party";
import { partySlot } from "./partySlots";
import { Varc } from "./variables";

const INVISIBLE = 255;
const OPAQUE = 0;
/** The whole of a parent's size, in its parts. */
const WHOLE = 16384;

const SETPOS_CENTRED = 1;
const SETPOS_FROM_END = 2;
/** What the screen keeps free beside itself in a large view. */
const LEAST_RIGHT = 223;
const LEAST_BOTTOM = 165;

const [ROOT, SCREEN] = [0, 1];
const [IMAGE, HOVERED_IMAGE] = [330, 329];

/** All that the tally and the party's panel show later. */
const HIDDEN = [
  ...[19, 18, 17, 187, 240, 241, 190, 188, 227, 228, 191, 189, 214, 215],
  ...[54, 68, 69, 70, 71, 72, 73, 82, 74],
  ...[55, 64, 75, 56, 57, 78, 80, 59, 61, 76, 62, 58, 79, 81, 60, 63, 77, 66, 65, 67],
  ...[146, 147, 148, 149, 150, 151, 152, 153, 154, 155, 156, 157, 158, 159, 160],
  ...[84, 192, 83, 20, 21, 22],
  ...[322, 323, 321, 324, 320, 325, 319, 326, 318, 327],
];

const HIGHLIGHTS = [Part.AmountsHighlight, Part.ModifiersHighlight, Part.ResultHighlight];
const BURSTS = [Part.BaseLight, Part.PrestigeLight, Part.FloorLight];
const STATUS_TEXT = 331;
const SHOWN = [Part.ResultPanel, ...SKIP_BUTTON, ...HIGHLIGHTS, IMAGE];

/** The load script. */
export function script2275(
  runtime: Cs2Runtime,
  state: Cs2State,
  widget: ComponentLookup,
  resized: boolean,
): void {
  state.setInt(Varc.OpenSlot, 0);
  state.setInt(Varc.Fade, 255);
  state.setInt(Varc.Clock, 0);
  state.setInt(Varc.PulseStep, 5);
  for (const { statusVarc } of PARTY) state.setInt(statusVarc, 0);
  for (const number of HIDDEN) runtime.ifSetHide(c(widget, number), true);
  for (const number of SHOWN) runtime.ifSetHide(c(widget, number), false);
  for (const number of TIER_MARKERS) runtime.ifSetTrans(c(widget, number), 200);
  for (const number of COVERS) runtime.ifSetTrans(c(widget, number), OPAQUE);
  for (const number of HIGHLIGHTS) runtime.ifSetTrans(c(widget, number), INVISIBLE);
  for (const number of BURSTS) {
    runtime.ifSetSize(c(widget, number), 90, 45, SETSIZE_ABS, SETSIZE_ABS);
    runtime.ifSetTrans(c(widget, number), OPAQUE);
  }

  runtime.ifSetSize(c(widget, Part.TotalBar), WHOLE / 2, WHOLE, SETSIZE_2, SETSIZE_2);
  runtime.ifSetText(c(widget, Part.TotalText), "100%");
  runtime.ifSetText(c(widget, STATUS_TEXT), "-Calculating-");
  runtime.ifSetSize(c(widget, Part.ResultPanel), 183, 1, SETSIZE_ABS, SETSIZE_ABS);
  const box = c(widget, Part.UnbalancedBox);
  runtime.ifSetPosition(box, runtime.ifGetX(box), 118, SETPOS_ABS_LEFT, SETPOS_ABS_TOP);
  for (const slot of PARTY) partySlot(runtime, state, widget, slot);

  centre(runtime, widget, resized);
  runtime.ifSetOnResize(c(widget, ROOT), () => centre(runtime, widget, resized));
}

/** Puts the screen into the middle of the view, as far as what lies beside it allows. */
function centre(runtime: Cs2Runtime, widget: ComponentLookup, resized: boolean): void {
  const root = c(widget, ROOT);
  const screen = c(widget, SCREEN);
  if (!resized) {
    runtime.ifSetPosition(screen, 0, 0, SETPOS_CENTRED, SETPOS_CENTRED);
    return;
  }
  const x = Math.trunc((runtime.ifGetWidth(root) - runtime.ifGetWidth(screen)) / 2);
  const y = Math.trunc((runtime.ifGetHeight(root) - runtime.ifGetHeight(screen)) / 2);
  runtime.ifSetPosition(
    screen,
    Math.max(x, LEAST_RIGHT),
    Math.max(y, LEAST_BOTTOM),
    SETPOS_FROM_END,
    SETPOS_FROM_END,
  );
}

/** Shows another image while the pointer is over one. */
export function script4224(runtime: Cs2Runtime, component: Widget, widget: ComponentLookup): void {
  const image = widget(IF_933[IMAGE]);
  const hovered = widget(IF_933[HOVERED_IMAGE]);
  if (!image || !hovered) return;
  const leaves = component === hovered;
  runtime.ifSetHide(hovered, leaves);
  runtime.ifSetHide(image, !leaves);
}
