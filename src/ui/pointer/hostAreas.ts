// What another host than the page can have under the pointer: layers over the view, a toolbelt, and a
// button for the special attack.
import type { MouseSample } from "../../input/MouseState";
import type { Widget } from "../components/widget";
import { type Menu, replaceOptions } from "../menu/menu";
import type { FrameLayout } from "../state/frameLayout";
import { isInside } from "./canClick";
import { type InterfaceHitContext, processInterface } from "./interfaceHitTest";

export interface HostAreas {
  readonly parallelWidgets?: readonly (Widget | null)[];
  readonly drawToolbelt?: boolean;
  readonly specialAttackButton?: boolean;
}

interface HostAreaContext extends HostAreas, InterfaceHitContext {
  readonly layout: FrameLayout;
  readonly menu: Menu;
  readonly mouse: Readonly<MouseSample>;
}

const PARALLEL_LAYER_ID = 41_005;
/** Its size is that of the layer. */
const PARALLEL_GEOMETRY_ID = 41_006;
const PARALLEL_MARGIN = 4;

const TOOLBELT_ID = 18_820;
const TOOLBELT_WIDTH = 400;

const SPECIAL_ATTACK_TEXT = "<col=65280>Special Attack";
const SPECIAL_ATTACK_OPCODE = 10_398;
/** From this height on, the side panel leaves room for the button above it. */
const TALL_CANVAS = 566;

/** Answers whether a layer has the pointer, so that nothing of the view below has it. */
export function hitOverlayLayer(context: HostAreaContext): boolean {
  const { mouse, parallelWidgets } = context;
  const layer = parallelWidgets?.find((widget) => widget?.id === PARALLEL_LAYER_ID);
  const geometry = layer && context.widget(PARALLEL_GEOMETRY_ID);
  if (!geometry) return false;
  const { width, height } = geometry;
  const area = { x: 0, y: 0, width: width + 1, height: height + 1 };
  if (!isInside(area, mouse)) return false;
  processInterface(layer, context, PARALLEL_MARGIN, PARALLEL_MARGIN, mouse.x, mouse.y);
  return true;
}

/** The toolbelt lies above the chat box, or where that would be. */
export function hitToolbelt(context: HostAreaContext, showsChat: boolean): void {
  const { layout, mouse } = context;
  const { canvasHeight, resized } = layout;
  const isLow = resized && !showsChat;
  const top = canvasHeight - (isLow ? 127 : 264);
  const bottom = canvasHeight - (isLow ? 25 : 160);
  if (mouse.x <= 0 || mouse.x >= TOOLBELT_WIDTH || mouse.y <= top || mouse.y >= bottom) return;
  processInterface(context.widget(TOOLBELT_ID), context, 0, top, mouse.x, mouse.y);
}

/** Over the button, nothing else can be chosen. */
export function addSpecialAttack({ layout, menu, mouse }: HostAreaContext): void {
  if (!isInside(specialAttackArea(layout), mouse)) return;
  replaceOptions(menu, [[SPECIAL_ATTACK_TEXT, SPECIAL_ATTACK_OPCODE]]);
}

function specialAttackArea({ canvasHeight, canvasWidth, resized }: FrameLayout) {
  if (!resized) return { x: 473, y: 169, width: 38, height: 40 };
  return canvasHeight >= TALL_CANVAS
    ? { x: canvasWidth - 51, y: canvasHeight - 361, width: 39, height: 39 }
    : { x: canvasWidth - 250, y: canvasHeight - 311, width: 39, height: 38 };
}
