// The colours of the two capes that players dye. Each cape has an interface whose boxes hold its colours; the
// worn cape and the model in the interface follow the boxes.
import { rgbToModelColour } from "../../definitions/models/itemColour";
import type { Model } from "../../rendering/models/model";
import { recolourPairs } from "../../rendering/models/modelTransform";
import type { SpriteRef } from "../components/spriteRef";
import type { Widget } from "../components/widget";

/** The completion cape and the max cape. */
export type CapeKind = "comp" | "max";

/** The max cape has its own copy of every component. */
export const capeOffset = (kind: CapeKind): number => (kind === "max" ? 80000 : 0);

export const CAPE_ROOT = 19109;
/** Where the root holds the panel of the open tab. */
export const CAPE_PANEL_SLOT = 6;
export const CAPE_TAB_BUTTONS: readonly number[] = [19128, 19129, 19130];
export const FIRST_CAPE_PANEL = 19134;
export const CAPE_MODEL = 19113;
export const CAPE_BOXES: readonly number[] = [19149, 19150, 19151, 19152];

const FIRST_CELL = 19232;
const CELLS_PER_ROW = 8;
const PRESET_ROWS = 3;

const CAPE_ITEMS: Readonly<Record<CapeKind, number>> = { comp: 20769, max: 20767 };
/** What the colours of the boxes replace in the model of either cape. */
const CAPE_DEFAULT_COLOURS: readonly number[] = [65214, 65200, 65186, 62995];

/** The first tab is selected. */
const TAB_SPRITES: Readonly<Record<CapeKind, readonly number[]>> = {
  comp: [1300, 1301, 1301],
  max: [1007, 1008, 1008],
};

type WidgetLookup = (id: number) => Widget | null;

export interface CapeColourContext {
  readonly widget: WidgetLookup;
  capeSprite(id: number): SpriteRef;
  playerColour(kind: CapeKind, slot: number): number;
  setPlayerColour(kind: CapeKind, slot: number, colour: number): void;
  /** The cape as it is worn, for this caller alone; null while its model is missing. */
  buildCapeModel(itemId: number): Model | null;
  /** Players are composed anew, with the colours that they have now. */
  clearPlayerModels(): void;
}

/** The cells in which a row of presets keeps its colours. */
export const capePresetCells = (row: number, kind: CapeKind): readonly number[] =>
  CAPE_BOXES.map((_, column) => FIRST_CELL + row * CELLS_PER_ROW + column + capeOffset(kind));

/** Puts the colours that the server sends into the boxes. */
export function setCapeRecolours(
  widget: WidgetLookup,
  kind: CapeKind,
  recolours: ArrayLike<number>,
): void {
  setColours(widget, capeBoxes(kind), recolours, 0);
}

/** Puts the colours that the server sends into the cells of the presets, row by row. */
export function setCapePresets(
  widget: WidgetLookup,
  kind: CapeKind,
  presets: ArrayLike<number>,
): void {
  for (let row = 0; row < PRESET_ROWS; row++) {
    setColours(widget, capePresetCells(row, kind), presets, row * CAPE_BOXES.length);
  }
}

const capeBoxes = (kind: CapeKind): readonly number[] =>
  CAPE_BOXES.map((id) => id + capeOffset(kind));

function setColours(
  widget: WidgetLookup,
  ids: readonly number[],
  colours: ArrayLike<number>,
  first: number,
): void {
  ids.forEach((id, i) => {
    const box = widget(id);
    if (box) box.colourCompCape = colours[first + i];
  });
}

/** Dyes the worn cape, and the model in the interface, with the colours of the boxes. */
export function updateCapeColours(context: CapeColourContext, kind: CapeKind): void {
  const { playerColour, setPlayerColour, widget } = context;
  capeBoxes(kind).forEach((id, slot) => {
    const box = widget(id);
    if (box) setPlayerColour(kind, slot, rgbToModelColour(box.colourCompCape));
  });
  const holder = widget(CAPE_MODEL + capeOffset(kind));
  const colours = CAPE_BOXES.map((_, slot) => playerColour(kind, slot));
  if (holder) dyeCapeModel(context, kind, holder, colours);
  context.clearPlayerModels();
}

function dyeCapeModel(
  { buildCapeModel }: CapeColourContext,
  kind: CapeKind,
  holder: Widget,
  newColours: readonly number[],
): void {
  // In a dyed one, parts of the same colour couldn't be told from each other any more.
  const undyed = buildCapeModel(CAPE_ITEMS[kind]);
  if (!undyed) return;
  recolourPairs(undyed, CAPE_DEFAULT_COLOURS, newColours);
  holder.displayModel = undyed;
}

/** The interface of a cape opens at its first tab. */
export function applyCapeTab(context: CapeColourContext, kind: CapeKind): void {
  const { capeSprite, widget } = context;
  // Both capes reset the tabs of the completion cape: those of the max cape stay where they were.
  const root = widget(CAPE_ROOT);
  if (root?.children) root.children[CAPE_PANEL_SLOT] = FIRST_CAPE_PANEL;
  CAPE_TAB_BUTTONS.forEach((id, tab) => {
    const button = widget(id);
    if (button) button.sprite1 = capeSprite(TAB_SPRITES[kind][tab]);
  });
  updateCapeColours(context, kind);
}
