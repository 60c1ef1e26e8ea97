import type { Model } from "../../rendering/models/model";
import type { SpriteRef } from "./spriteRef";

/** The menu of a dropdown component, as the interface data stores it. */
export interface Dropdown {
  /** The list is shown. */
  open: boolean;
  /** The list has two columns. */
  splits: boolean;
  /** Width of the closed box and of the open list. */
  width: number;
  /** Height of the open list. */
  height: number;
  options: string[];
  /** The caption of the closed box, where no setting gives it. */
  selected: string;
  /** Which effect a choice has; null for none. */
  kind: string | null;
}

/** What a component shows. Those of classic interfaces know more types than script-driven ones. */
export const WidgetType = {
  Layer: 0,
  Inventory: 2,
  Rectangle: 3,
  Text: 4,
  Sprite: 5,
  Model: 6,
  ItemText: 7,
  HoverBox: 8,
  Line: 9,
  ColourBox: 19,
  HoverButton: 42,
  Dropdown: 69,
  DynamicButton: 79,
  Spell: 100,
  Wheel: 150,
  AlphaRectangle: 831,
} as const;

/** What a click on a component does. */
export const ActionType = {
  Button: 1,
  Spell: 2,
  Close: 3,
  Toggle: 4,
  Select: 5,
  Continue: 6,
  Dropdown: 69,
  SpellBookEntry: 100,
} as const;

/** Where a wheel of fortune stands, and how it turns. */
export interface Wheel {
  /** Clockwise, from right of the centre on while the angle is 0. */
  items: readonly number[];
  /** In degrees, clockwise. */
  angle: number;
  /** Degrees for each step, and what that is multiplied with in each. */
  angleVel: number;
  drag: number;
  active: boolean;
}

/** What a widget's hook is told: which component, and where the pointer was. */
export interface HookEvent {
  readonly component: Widget;
  readonly mouseX: number;
  readonly mouseY: number;
}

export type HookHandler = (event: HookEvent) => void;

/**
 * One interface component: a plain record that decoders fill and that packets, scripts, layout,
 * hit-testing and the drawers read and write in place. Its fields start as a component has them
 * that says nothing of itself.
 *
 * Two layout systems share the record. The classic one places a layer's children at fixed offsets.
 * In the aspect one a component works out its place and size from modes relative to its parent; a
 * widget takes part in it when its `xMode` isn't -1.
 */
export class Widget {
  id: number;
  /** The interface (its root layer) that the widget belongs to. */
  parentID: number;
  /** The interface that a press of this button is reported under; -1 for none. */
  rootInterfaceId = -1;
  type: number = WidgetType.Layer;
  atActionType = 0;
  contentType = 0;
  width = 0;
  height = 0;

  // What an aspect component asks for, how that is read, and the place the layout gave it.
  layoutX = 0;
  layoutY = 0;
  layoutWidth = 0;
  layoutHeight = 0;
  xMode = -1;
  yMode = -1;
  widthMode = -1;
  heightMode = -1;
  aspectX = 0;
  aspectY = 0;

  /** Ids of the components that scripts created under this one, by index; 0 for an unused index. */
  cc: number[] | null = null;
  ccParentId = -1;
  ccChildId = -1;

  /** Colour of an aspect component. */
  colour = 0;
  /** Hidden by the server or a script: neither drawn nor hit. */
  realHide = false;
  /** Hidden for the moment by a search of its list. */
  tempHide = false;
  /** Transparency as a signed byte; 0 is opaque. */
  trans = 0;
  /** The widget that lights up while the pointer is over this one; -1 for none. */
  hoverType = 0;

  // Value scripts: each one's code, how its result is compared, and with what.
  valueCompareType: number[] | null = null;
  requiredValues: number[] | null = null;
  valueIndexArray: number[][] | null = null;

  scrollHeight = 0;
  scrollWidth = 0;
  scrollX = 0;
  scrollY = 0;
  greyScroll = false;
  /** A hidden root isn't drawn, a hidden layer isn't hit. */
  hide = false;

  /** Child ids of a layer in drawing order, with each child's offset inside it. */
  children: number[] | null = null;
  childX: number[] | null = null;
  childY: number[] | null = null;

  // An inventory grid: what its items offer, the gaps between slots, the sprites behind them.
  deleteOnDrag2 = false;
  isInventoryInterface = false;
  usableItemInterface = false;
  /** A dragged item moves straight to the slot it is dropped on. */
  dragDeletes = false;
  drawStackAmount = true;
  invSpritePadX = 0;
  invSpritePadY = 0;
  spritesX: number[] | null = null;
  spritesY: number[] | null = null;
  sprites: (SpriteRef | null)[] | null = null;

  /** Menu options; null where there is none. */
  actions: (string | null)[] | null = null;
  /** The verb shown while this spell looks for its target. */
  selectedActionName: string | null = null;
  spellName: string | null = null;
  /** Bits: 1 ground items, 2 NPCs, 4 locs, 8 players, 16 inventory items. */
  spellUsableOn = 0;

  fill = false;
  centerText = false;
  rightText = false;
  /** 0 small, 1 regular, 2 bold, 3 fancy; -1 for none. */
  font = -1;
  textShadow = false;
  text: string | null = null;

  // A widget is "enabled" while its value scripts say that it is selected.
  enabledMessage: string | null = null;
  disabledColor = 0;
  enabledColor = 0;
  disabledMouseOverColor = 0;
  enabledMouseOverColor = 0;
  disabledSprite: SpriteRef | null = null;
  enabledSprite: SpriteRef | null = null;

  // A hover button: its caption's offset, its sprite, its sprite under the pointer.
  messageOffsetX = 0;
  messageOffsetY = 0;
  sprite1: SpriteRef | null = null;
  sprite2: SpriteRef | null = null;
  /** Sprite that the server set; drawn before all others. */
  displayedSprite: SpriteRef | null = null;

  gender = 0;
  headKit: number[] | null = null;
  headColors: number[] | null = null;

  /** 1 model, 2 NPC head, 3 the player's own head, 4 item, 5 none, 10 head of a saved account. */
  disabledMediaType = 0;
  disabledMedia = 0;
  enabledMediaType = 0;
  enabledMedia = 0;
  /** Sequence that animates the model; -1 for none. */
  disabledAnimation = 0;
  enabledAnimation = 0;
  npcDisplay = 0;
  headZoom = 0;
  /** Model scale in 128ths. */
  spriteScaleX = 128;
  spriteScaleY = 128;
  spriteScaleZ = 128;
  zoom = 0;
  rotationX = 0;
  rotationY = 0;

  tooltip: string | null = null;
  /** Sprite of the sprite archive, drawn in place of `disabledSprite`; -1 for none. */
  disabledSpriteId = -1;
  enabledSpriteId = -1;

  // What an aspect component shows: an item, a graphic or text.
  objectId = -1;
  objectCount = 0;
  spriteGroup = -1;
  tiling = false;
  flipHorizontally = false;
  flipVertically = false;
  angle = 0;
  textAlignH = 0;
  textAlignV = 0;
  maxLines = 0;
  lineHeight = 0;

  onOpHook: HookHandler | null = null;
  onMouseOverHook: HookHandler | null = null;
  onMouseLeaveHook: HookHandler | null = null;
  onMouseRepeatHook: HookHandler | null = null;
  onMouseWheelHook: HookHandler | null = null;
  onResizeHook: HookHandler | null = null;
  onClickHook: HookHandler | null = null;
  onClickRepeatHook: HookHandler | null = null;
  onReleaseHook: HookHandler | null = null;
  onHoldHook: HookHandler | null = null;
  onTimerHook: HookHandler | null = null;
  onLoadHook: HookHandler | null = null;
  onVarcTransmitHook: HookHandler | null = null;
  onVarcstrTransmitHook: HookHandler | null = null;

  mouseOver = false;
  mouseHeld = false;
  noClickThrough = false;
  /** Cycles spent in the current animation frame. */
  frameTimer = 0;
  currentFrame = 0;

  blinking = false;
  blinkingTransparency = 0;
  colourCompCape = 0;

  progress = -1;
  /** -1 for a widget without a progress bar; 0 is a bar of no width. */
  progressBarWidth = -1;
  progressBarHeight = -1;
  progressBarDisabledColour = 0;
  progressBarCompleteColour = 0;
  progressBarTextColour = 0;
  progressBarVertical = false;
  progressBarTransparent = false;
  progressBarOpacity = 0;
  progressBarText = false;

  dropDown: Dropdown | null = null;
  /** On a layer: the child whose dropdown is open. */
  dropDownOpen: Widget | null = null;
  /** Made when it is first needed. */
  wheel: Wheel | null = null;
  /** The recoloured cape that a preview shows. */
  displayModel: Model | null = null;
  hovered = false;
  dropDownHover = -1;

  fullScreenWidth = 0;
  fullScreenHeight = 0;
  toggled = false;
  /** What the player typed into a text field; null for a widget that has none. */
  secondaryText: string | null = null;
  msgX = 0;
  msgY = 0;
  hasInputField = false;
  /** The slot that a row of search results stands for. */
  itemIdx = 0;
  /** The search that runs when this text field changes; -1 for none. */
  textInputId = -1;
  fullscreen = false;

  /** Models, sequences and frames come from the vintage edition. */
  varnModel = false;
  autoFitModel = false;
  modelOffsetY = 0;
  fittedNpc = -1;

  examine = true;
  // Options that replace the items' own while the interface is open.
  inventoryItemActions: (string | null)[] | null = null;
  inventoryItemActionIDs: number[] | null = null;
  inventoryItemActionAmounts: number[] | null = null;

  // Script variables that the widget listens to, and how far it has read their changes.
  varcTransmitList: number[] | null = null;
  varcstrTransmitList: number[] | null = null;
  varcTransmitTriggerIndex = 0;
  varcstrTransmitTriggerIndex = 0;

  /** Moves the widget from the place that its layer gives it. */
  xOffset = 0;
  yOffset = 0;
  buttonHovered = false;
  drawsTransparent = false;
  customOpacity = 0;

  /** Per slot the item id plus 1; 0 is an empty slot. */
  inv: Int32Array | null = null;
  invStackSizes: Int32Array | null = null;
  /** Per slot its opacity; 0 means opaque. */
  transparencyItems: Int32Array | null = null;

  constructor(id: number, parentID: number) {
    this.id = id;
    this.parentID = parentID;
  }
}

/** A widget with every field at its default. */
export const newWidget = (id: number, parentID: number): Widget => new Widget(id, parentID);

/** Gives an item grid its empty slots. */
export function allocateSlots(widget: Widget, slots: number): void {
  widget.inv = new Int32Array(slots);
  widget.invStackSizes = new Int32Array(slots);
  widget.transparencyItems = new Int32Array(slots);
}
