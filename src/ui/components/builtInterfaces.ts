// The interfaces that ship beside the page as one data file of complete widget records. Their sprites
// are given by pixel checksums, which a second data file turns into sprite references.
import { FIELD_SEARCHES } from "./fieldSearches";
import type { SpriteRef } from "./spriteRef";
import { allocateSlots, newWidget, type Widget } from "./widget";

class BuiltInterfaceError extends Error {
  override readonly name = "BuiltInterfaceError";
}

/** Where the pixels behind a checksum come from. */
export type BuiltSpriteSource =
  | readonly ["store", store: number, id: number]
  | readonly ["media", name: string, index: number]
  | readonly ["composite", width: number, height: number, divider: boolean]
  | readonly ["resized", store: number, id: number, width: number, height: number];

export interface BuiltSpriteRefsDump {
  /** Sources by checksum, written in decimal. */
  readonly refs: Readonly<Record<string, BuiltSpriteSource>>;
  /** Checksums that are known to have no sprite. */
  readonly unresolved: readonly { readonly crc: number }[];
}

/** The sprite references of the built interfaces, by the checksum of their pixels. */
export class BuiltSpriteRefs {
  private readonly refs = new Map<number, SpriteRef>();
  private readonly unresolved: ReadonlySet<number>;

  constructor(dump: BuiltSpriteRefsDump) {
    for (const [crc, source] of Object.entries(dump.refs)) {
      const ref = toSpriteRef(source);
      if (ref) this.refs.set(Number(crc), ref);
    }
    this.unresolved = new Set(dump.unresolved.map(({ crc }) => crc >>> 0));
  }

  /** The sprite behind an unsigned checksum; null when it is known to have none. */
  get(crc: number): SpriteRef | null {
    const ref = this.refs.get(crc);
    if (ref) return ref;
    if (this.unresolved.has(crc)) return null;
    throw new BuiltInterfaceError(
      `no sprite is recorded for CRC ${crc}: the widget dump and the sprite index disagree`,
    );
  }

  get size(): { resolved: number; unresolved: number } {
    return { resolved: this.refs.size, unresolved: this.unresolved.size };
  }
}

/** Null for a kind of source that this client doesn't know. */
function toSpriteRef(source: BuiltSpriteSource): SpriteRef | null {
  switch (source[0]) {
    case "store":
      return { kind: "store", store: source[1], id: source[2] };
    case "media":
      return { kind: "archive", name: source[1], index: source[2] };
    case "composite":
      return { kind: "composed", width: source[1], height: source[2], divider: source[3] };
    case "resized": {
      const [, store, id, width, height] = source;
      return { kind: "resized", store, id, width, height };
    }
    default:
      return null;
  }
}

/** A sprite as the data files describe it; only its size and its checksum are read. */
export type SpriteShape = readonly [
  width: number,
  height: number,
  canvasWidth: number,
  canvasHeight: number,
  offsetX: number,
  offsetY: number,
  crc: number | null,
];

export type SpriteResolver = (shape: SpriteShape | null) => SpriteRef | null;

/** Turns shapes into references; without a checksum table every shape stands for no sprite. */
export const builtSpriteResolver =
  (refs: BuiltSpriteRefs | undefined): SpriteResolver =>
  (shape) => {
    if (!refs || !shape) return null;
    const [width, height, , , , , crc] = shape;
    return crc === null || width < 0 || height < 0 ? null : refs.get(crc >>> 0);
  };

/** Keys whose value goes into the widget's field of the same name as it is. */
const DIRECT = [
  "type",
  "atActionType",
  "contentType",
  "width",
  "height",
  "trans",
  "hoverType",
  "valueCompareType",
  "requiredValues",
  "valueIndexArray",
  "scrollHeight",
  "hide",
  "children",
  "childX",
  "childY",
  "deleteOnDrag2",
  "isInventoryInterface",
  "usableItemInterface",
  "dragDeletes",
  "invSpritePadX",
  "invSpritePadY",
  "spritesX",
  "spritesY",
  "actions",
  "selectedActionName",
  "spellName",
  "spellUsableOn",
  "fill",
  "centerText",
  "font",
  "textShadow",
  "text",
  "enabledMessage",
  "disabledColor",
  "enabledColor",
  "disabledMouseOverColor",
  "enabledMouseOverColor",
  "disabledMediaType",
  "disabledMedia",
  "enabledMediaType",
  "enabledMedia",
  "disabledAnimation",
  "enabledAnimation",
  "zoom",
  "rotationX",
  "rotationY",
  "tooltip",
  "drawsTransparent",
  "customOpacity",
  "enabledSpriteId",
  "disabledSpriteId",
  "messageOffsetX",
  "messageOffsetY",
  "layoutX",
  "layoutY",
  "layoutWidth",
  "layoutHeight",
  "xMode",
  "yMode",
  "widthMode",
  "heightMode",
  "gender",
  "headKit",
  "headColors",
  "fullScreenWidth",
  "fullScreenHeight",
  "fullscreen",
  "colourCompCape",
  "toggled",
  "secondaryText",
  "msgX",
  "msgY",
  "hasInputField",
  "realHide",
  "tempHide",
  "itemIdx",
  "npcDisplay",
  "varnModel",
  "autoFitModel",
  "modelOffsetY",
  "progressBarWidth",
  "progressBarHeight",
  "progressBarDisabledColour",
  "progressBarCompleteColour",
  "progressBarTextColour",
  "progressBarVertical",
  "progressBarTransparent",
  "progressBarOpacity",
  "progressBarText",
  "dropDown",
] as const satisfies readonly (keyof Widget)[];

const SPRITES = [
  "disabledSprite",
  "enabledSprite",
  "sprite1",
  "sprite2",
  "displayedSprite",
] as const satisfies readonly (keyof Widget)[];

type DirectKey = (typeof DIRECT)[number];
type SpriteKey = (typeof SPRITES)[number];

type DirectFields = { readonly [Key in DirectKey]?: Widget[Key] };

/** One widget of the data file; what it leaves out keeps its default. */
export type BuiltWidget = DirectFields & {
  readonly [Key in SpriteKey]?: SpriteShape | null;
} & {
  readonly id: number;
  readonly parentID?: number;
  /** The number of item slots, or -1 for a widget without any. */
  readonly invLength?: number;
  readonly sprites?: readonly (SpriteShape | null)[] | null;
  readonly hasTextInput?: boolean;
};

export interface BuiltInterfacesDump {
  readonly widgets: readonly BuiltWidget[];
}

const DIRECT_KEYS: ReadonlySet<string> = new Set(DIRECT);
const TRANSLATED_KEYS: ReadonlySet<string> = new Set([
  ...SPRITES,
  ...["id", "parentID", "invLength", "sprites", "hasTextInput"],
]);
const isDirect = (key: string): key is DirectKey => DIRECT_KEYS.has(key);

export function loadBuiltInterface(record: BuiltWidget, refs?: BuiltSpriteRefs): Widget {
  const widget = newWidget(record.id, record.parentID ?? 0);
  for (const key of Object.keys(record)) {
    if (isDirect(key)) copyField(record, widget, key);
    else if (!TRANSLATED_KEYS.has(key)) {
      throw new BuiltInterfaceError(`the dump carries a field this loader does not model: ${key}`);
    }
  }
  if (record.hasTextInput) {
    if (!FIELD_SEARCHES.has(record.id)) {
      throw new BuiltInterfaceError(`interface ${record.id} has a text input without a body`);
    }
    widget.textInputId = record.id;
  }
  const slots = record.invLength ?? -1;
  if (slots !== -1) allocateSlots(widget, slots);
  if (refs) {
    const resolve = builtSpriteResolver(refs);
    for (const key of SPRITES) widget[key] = resolve(record[key] ?? null);
    widget.sprites = record.sprites?.map(resolve) ?? null;
  }
  return widget;
}

/**
 * Lists and the menus of dropdowns are copied: the game writes into those of its widgets, and the next one
 * loads the same record.
 */
function copyField<Key extends DirectKey>(record: DirectFields, widget: Widget, key: Key): void {
  const value: Widget[Key] | undefined = record[key];
  if (value === undefined) return;
  widget[key] =
    typeof value === "object" && value !== null
      ? Object.assign(Array.isArray(value) ? [] : {}, value)
      : value;
}

export function loadBuiltInterfaces(
  dump: BuiltInterfacesDump,
  refs?: BuiltSpriteRefs,
): Map<number, Widget> {
  return new Map(dump.widgets.map((record) => [record.id, loadBuiltInterface(record, refs)]));
}
