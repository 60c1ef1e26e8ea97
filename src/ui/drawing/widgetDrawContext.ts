// What the drawing of classic interfaces needs from outside the widgets.

import type { Point } from "../../core/geometry";
import type { ModelRenderer } from "../../rendering/models/drawing/ModelRenderer";
import type { ProjectionContext } from "../../rendering/models/drawing/projection";
import type { Model } from "../../rendering/models/model";
import type { Raster2D } from "../../rendering/pixels/Raster2D";
import type { Sprite } from "../../rendering/sprites/sprite";
import type { Font } from "../../rendering/text/font";
import type { ButtonComponent } from "../components/DynamicButtons";
import type { ScrollbarSprites } from "../components/scrollbar";
import type { SpriteRef } from "../components/spriteRef";
import type { Widget } from "../components/widget";
import type { AspectDrawContext } from "./aspectDraw";

/** Draws a widget whose picture is made elsewhere, with its top left corner at (x, y). */
export type WidgetPainter = (
  widget: Widget,
  context: WidgetDrawContext,
  x: number,
  y: number,
) => void;

/** What models are drawn with; it must draw into the context's own raster. */
export interface WidgetModels {
  /** The model posed as the widget shows it this time, or null. */
  mediaModel(widget: Widget, selected: boolean): Model | null;
  /** The view's origin is moved to each widget in turn. */
  readonly projection: ProjectionContext;
  readonly modelRenderer: ModelRenderer;
}

/** Draws the interfaces that scripts lay out. */
interface AspectFork {
  readonly context: AspectDrawContext;
  /** The game's view, as it is now. */
  readonly viewport: { readonly width: number; readonly height: number };
}

/** All of it is read when something is drawn, so one record serves a whole game. */
export interface WidgetDrawContext {
  readonly raster: Raster2D;
  widget(id: number): Widget | null;
  /** Layers that are drawn though they are hidden. */
  readonly forceVisible: ReadonlySet<number>;
  /** 0 small, 1 regular, 2 bold, 3 fancy. */
  font(index: number): Font | null;
  /** Hears of every component that can't be drawn, in each frame anew. */
  report(widget: Widget, error: unknown): void;

  // Pictures.
  sprite(ref: SpriteRef | null): Sprite | null;
  /** A sprite of the cache's sprite archive. */
  spriteById(id: number): Sprite | null;
  spellSprite(id: number): Sprite | null;
  /** The picture that the server put in place of the widget's own. */
  displayedSprite(widget: Widget): Sprite | null;
  scrollbarSprites(): ScrollbarSprites | null;
  item(id: number): { readonly name: string | null; readonly stackable: boolean } | null;
  itemIcon(id: number, amount: number, outline: number): Sprite | null;
  dynamicButton(id: number): readonly ButtonComponent[] | null;
  readonly models: WidgetModels | null;
  readonly aspect: AspectFork | null;

  // The player's state.
  isSelected(widget: Widget): boolean;
  evaluate(widget: Widget, index: number): number;
  canCastSpell(widget: Widget): boolean;
  /** The widget of the spell that the player casts by himself when he fights; -1 for none. */
  autocastId(): number;
  /** The widget of the spell that looks for its target; 0 for none. */
  aimedSpellId(): number;
  /** A login is under way. */
  loggingIn(): boolean;
  /** The interface in the chat box, -1 for none. */
  backDialogId(): number;
  /** The player has gone on in a dialogue, and the server hasn't answered. */
  awaitingServer(): boolean;
  /** Fills a component whose content is the client's own, before it is drawn. */
  processContentType(widget: Widget, x: number, y: number): void;

  // The pointer.
  /** Where it is in the raster; null while it is outside. */
  pointer(): Point | null;
  /** For whatever but sprites and dynamic buttons: the pointer may be on another component that names it. */
  hovered(widget: Widget): boolean;
  /** For sprites. */
  spriteHovered(widget: Widget): boolean;
  /** For dynamic buttons; -1 for none. */
  hoveredWidgetId(): number;
  selectedSlot(widget: Widget, slot: number): boolean;
  draggingSlot(widget: Widget, slot: number): boolean;
  dragOffset(widget: Widget, slot: number): { readonly x: number; readonly y: number };

  // Pictures that have modules of their own; null for what isn't drawn.
  readonly dropdown: WidgetPainter | null;
  readonly wheel: WidgetPainter | null;
  readonly townhall: WidgetPainter | null;
  readonly voteStreak: WidgetPainter | null;
  readonly dealCredit: WidgetPainter | null;
  readonly kesh: WidgetPainter | null;
}
