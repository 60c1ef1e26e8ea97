// Dynamic buttons: widgets that draw an ordered list of backgrounds, boxes, lines, sprites and texts.
// No widget field can hold that, so the lists ship as a data file of their own.
import type { SpriteResolver, SpriteShape } from "./builtInterfaces";
import { type SpriteRef, storeSprite } from "./spriteRef";

export interface ButtonBox {
  readonly width: number;
  readonly height: number;
  readonly offsetX: number;
  readonly offsetY: number;
  readonly color: number;
  readonly opacity: number;
  readonly filled: boolean;
}

/**
 * Nothing here writes to these lists, so a resolved component goes on sharing them with the dump
 * it came from.
 */
type Boxes = readonly ButtonBox[] | null;

/** A background; `Picture` is a sprite shape in the data file and a reference in memory. */
interface Background<Picture> {
  readonly kind: "background";
  readonly backgroundType: "SPRITE" | "SPRITE_TOGGLE" | "RECTANGLE" | "RECTANGLE_TOGGLE";
  /**
   * An adjustment of kind 4 replaces this picture and the hovered one; the toggled pair keeps what
   * the constructor resolved.
   */
  sprite: Picture | null;
  spriteHovered: Picture | null;
  toggledSprite: Picture | null;
  toggledSpriteHovered: Picture | null;
  readonly boxes: Boxes;
  readonly boxesHovered: Boxes;
  readonly toggledBoxes: Boxes;
  readonly toggledBoxesHovered: Boxes;
}

interface ButtonSprite<Picture> {
  readonly kind: "sprite";
  sprite: Picture | null;
  toggledSprite: Picture | null;
  readonly offsetX: number;
  readonly offsetY: number;
}

interface Boxed {
  readonly kind: "box";
  readonly boxes: Boxes;
  readonly offsetX: number;
  readonly offsetY: number;
}

interface Line {
  readonly kind: "line";
  readonly width: number;
  readonly height: number;
  readonly offsetX: number;
  readonly offsetY: number;
  readonly color: number;
  readonly opacity: number;
}

interface Text {
  readonly kind: "text";
  /**
   * Writable, as is the colour, because adjustments change both in place.
   */
  text: string;
  readonly centered: boolean;
  readonly shadow: boolean;
  color: number;
  /** -1 for none. */
  readonly toggledColor: number;
  readonly offsetX: number;
  readonly offsetY: number;
  /** Font index. */
  readonly textStyle: number;
}

/**
 * `kind` tells the members apart, and both `resolveComponent` and `applyAdjustment` narrow on it
 * before touching fields.
 */
type Component<Picture> = Background<Picture> | ButtonSprite<Picture> | Boxed | Line | Text;

export type RawButtonComponent = Component<SpriteShape>;
export type ButtonComponent = Component<SpriteRef>;

export interface DynamicButtonsDump {
  readonly buttons: readonly {
    readonly id: number;
    readonly components: readonly RawButtonComponent[] | null;
  }[];
}

/**
 * Each of these codes fits a single kind of component: 1 and 3 a text, 2 a sprite, 4 a background.
 * Any other pairing changes nothing.
 */
export const ADJUST_TEXT = 1;
export const ADJUST_SPRITES = 2;
export const ADJUST_TEXT_AND_COLOUR = 3;
export const ADJUST_BACKGROUND_SPRITES = 4;

/**
 * Has to keep step with the `Component` union by hand: as a set of plain strings it compiles even
 * when a kind is missing, and loading then throws.
 */
const KINDS: ReadonlySet<string> = new Set(["background", "box", "line", "sprite", "text"]);

class DynamicButtonError extends Error {
  override readonly name = "DynamicButtonError";

  constructor(detail: string) {
    super(`dynamic buttons: ${detail}`);
  }
}

export class DynamicButtons {
  /**
   * Keyed by widget id. A button with an empty list has an entry, one whose list is null has none.
   */
  private readonly buttons = new Map<number, ButtonComponent[]>();

  constructor(dump: DynamicButtonsDump, resolve: SpriteResolver) {
    for (const { id, components } of dump.buttons) {
      if (!components) continue;
      // The dump's types prove nothing about the data at run time, so every kind is checked before
      // any component of the button is resolved.
      for (const { kind } of components) {
        if (!KINDS.has(kind)) {
          throw new DynamicButtonError(`widget ${id} carries an unmodelled kind: ${kind}`);
        }
      }
      // An id that occurs twice in the dump keeps its later list.
      this.buttons.set(
        id,
        components.map((component) => resolveComponent(component, resolve)),
      );
    }
  }

  get size(): number {
    return this.buttons.size;
  }

  /**
   * Hands out the stored list itself, so whoever holds it sees later adjustments.
   */
  components(id: number): ButtonComponent[] | null {
    return this.buttons.get(id) ?? null;
  }

  /** Changes one component in place, as far as the adjustment fits its kind. */
  applyAdjustment(
    id: number,
    componentIndex: number,
    adjustmentType: number,
    text: string,
    disabledSprite: number,
    enabledSprite: number,
    textColor: number,
  ): void {
    // An unknown id or an index past the end gives undefined, which passes every branch below
    // without effect.
    const component = this.buttons.get(id)?.[componentIndex];
    if (component?.kind === "text") {
      if (adjustmentType === ADJUST_TEXT || adjustmentType === ADJUST_TEXT_AND_COLOUR) {
        component.text = text;
      }
      // Code 3 sets text and colour, code 1 leaves the colour alone; `toggledColor` stays in both
      // cases.
      if (adjustmentType === ADJUST_TEXT_AND_COLOUR) component.color = textColor;
    } else if (component?.kind === "sprite" && adjustmentType === ADJUST_SPRITES) {
      component.sprite = storeSprite(disabledSprite);
      component.toggledSprite = storeSprite(enabledSprite);
    } else if (component?.kind === "background" && adjustmentType === ADJUST_BACKGROUND_SPRITES) {
      // Here the enabled sprite becomes the hovered picture, whereas for a sprite component it
      // becomes the toggled one.
      component.sprite = storeSprite(disabledSprite);
      component.spriteHovered = storeSprite(enabledSprite);
    }
  }
}

/** A component of its own, with the sprite shapes turned into references. */
function resolveComponent(raw: RawButtonComponent, resolve: SpriteResolver): ButtonComponent {
  // The copies are shallow, and the resolver is called for null pictures too.
  switch (raw.kind) {
    case "background":
      return {
        ...raw,
        sprite: resolve(raw.sprite),
        spriteHovered: resolve(raw.spriteHovered),
        toggledSprite: resolve(raw.toggledSprite),
        toggledSpriteHovered: resolve(raw.toggledSpriteHovered),
      };
    case "sprite":
      return {
        ...raw,
        sprite: resolve(raw.sprite),
        toggledSprite: resolve(raw.toggledSprite),
      };
    // Boxes, lines and texts hold no sprites, but are still copied so that a changed text doesn't
    // write into the dump.
    default:
      return { ...raw };
  }
}
