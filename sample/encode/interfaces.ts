// The data files of the interfaces: their components, what dynamic buttons are drawn from, and which
// pictures both mean. They name a picture by a sum, which any number can be that no other picture has; here
// it is the picture's number in the sprite store.
import type { Painting } from "../paint/Painting";
import { type ButtonPart, buttonPart } from "./dynamicButtons";

/** Width and height of the picture and of its canvas, two offsets, and the sum. */
type Picture = readonly [number, number, number, number, 0, 0, number];

/** A check whether a component shows its other look: what to read, how to compare it, and with what. */
export interface Condition {
  readonly reads: readonly number[];
  readonly is: "equal" | "below" | "above" | "other" | "at least";
  readonly value: number;
}

/** What a component may carry, under the names that the client has for it. */
export interface Looks {
  readonly atActionType?: number;
  readonly contentType?: number;
  readonly width?: number;
  readonly height?: number;
  readonly scrollHeight?: number;
  readonly trans?: number;
  readonly tempHide?: boolean;
  readonly realHide?: boolean;
  readonly hoverType?: number;
  readonly tooltip?: string;
  readonly actions?: readonly (string | null)[];
  readonly text?: string;
  readonly enabledMessage?: string;
  readonly font?: number;
  readonly centerText?: boolean;
  readonly textShadow?: boolean;
  readonly disabledColor?: number;
  readonly enabledColor?: number;
  readonly disabledMouseOverColor?: number;
  readonly enabledMouseOverColor?: number;
  readonly messageOffsetX?: number;
  readonly messageOffsetY?: number;
  readonly fill?: boolean;
  readonly invLength?: number;
  readonly invSpritePadX?: number;
  readonly invSpritePadY?: number;
  readonly spritesX?: readonly number[];
  readonly spritesY?: readonly number[];
  /** Something in it can be typed into. */
  readonly hasInputField?: boolean;
  readonly hasTextInput?: boolean;
  readonly isInventoryInterface?: boolean;
  readonly usableItemInterface?: boolean;
  readonly deleteOnDrag2?: boolean;
  readonly dragDeletes?: boolean;
  readonly spellName?: string;
  readonly selectedActionName?: string;
  readonly spellUsableOn?: number;
  readonly disabledSpriteId?: number;
  readonly enabledSpriteId?: number;
  readonly disabledMediaType?: number;
  readonly disabledMedia?: number;
  readonly disabledAnimation?: number;
  readonly enabledAnimation?: number;
  readonly modelOffsetY?: number;
  readonly progressBarWidth?: number;
  readonly zoom?: number;
  readonly npcDisplay?: number;
  readonly rotationX?: number;
  readonly rotationY?: number;
  readonly dropDown?: DropDown;
  readonly xMode?: number;
  readonly yMode?: number;
  readonly widthMode?: number;
  readonly heightMode?: number;
  readonly layoutX?: number;
  readonly layoutY?: number;
  readonly layoutWidth?: number;
  readonly layoutHeight?: number;
}

interface DropDown {
  readonly open: boolean;
  readonly splits: boolean;
  readonly width: number;
  readonly height: number;
  readonly options: readonly string[];
  readonly selected: string;
  readonly kind: string | null;
}

type PictureName = "disabledSprite" | "enabledSprite" | "sprite1" | "sprite2";

/** A component as the interfaces of this world are written; all but the type has a default. */
export interface Component {
  readonly type: number;
  /** Only where the client or the server asks for this very number. */
  readonly id?: number;
  /** How far above its place it begins; text has room over its letters. */
  readonly rise?: number;
  readonly parts?: readonly Part[];
  /** For those that arrange themselves. No file has room for it: the server has to send it. */
  readonly colour?: number;
  readonly pictures?: Readonly<Partial<Record<PictureName, Painting>>>;
  /** One for each of the first twenty slots of a grid. */
  readonly slotPictures?: readonly (Painting | null)[];
  readonly conditions?: readonly Condition[];
  /** What stands for %1, %2 and so on in a text. */
  readonly values?: readonly (readonly number[])[];
  /** Of a dynamic button. */
  readonly drawnFrom?: readonly ButtonPart[];
  /** Pictures that it has only once the server says so. */
  readonly spares?: readonly Painting[];
  /** Stands in the text, before its words. The client sets it like a letter. */
  readonly inText?: Painting;
  readonly looks?: Looks;
}

/** A component at its place in the layer around it. */
export type Part = readonly [x: number, y: number, component: Component];

export interface Interface extends Component {
  readonly id: number;
  /** Components without a number of their own are counted from here. */
  readonly firstPart?: number;
}

export const COMPARISONS = { equal: 1, below: 2, above: 3, other: 4, "at least": 10 } as const;
const NO_TARGET = -1;
const END = 0;
/** The picture that texts call 0. */
const FIRST_IN_TEXT = 679;

/** A component with its number, and those of what lies in it. */
export interface Numbered {
  readonly id: number;
  /** The interface, and the layer around it. */
  readonly root: number;
  readonly layer: number;
  readonly component: Component;
  readonly children: readonly { readonly id: number; readonly x: number; readonly y: number }[];
}

/** An interface and all that it consists of. */
export function numbered(root: Interface): readonly Numbered[] {
  const taken = new Set<number>();
  const collect = ({ id, parts = [] }: Component): void => {
    if (id !== undefined) taken.add(id);
    for (const [, , part] of parts) collect(part);
  };
  collect(root);
  let next = root.firstPart ?? root.id + 1;
  const numberOf = ({ id }: Component): number => {
    if (id !== undefined) return id;
    while (taken.has(next)) next++;
    return next++;
  };
  const list: Numbered[] = [];
  const add = (component: Component, id: number, layer: number): void => {
    const parts = (component.parts ?? []).map(([x, y, part]) => ({
      part,
      place: { id: numberOf(part), x, y: y - (part.rise ?? 0) },
    }));
    const children = parts.map(({ place }) => place);
    list.push({ id, root: root.id, layer, component, children });
    for (const { part, place } of parts) add(part, place.id, id);
  };
  add(root, root.id, root.id);
  return list;
}

/** What a component reads: first for its conditions, then for its text. */
export const scriptsOf = ({ conditions = [], values = [] }: Component): readonly number[][] =>
  [...conditions.map(({ reads }) => reads), ...values].map((script) => [...script, END]);

type JsonRecord = Readonly<Record<string, unknown>>;

export class InterfaceFiles {
  readonly art = new Map<number, Painting>();
  private readonly numbers = new Map<Painting, number>();
  private readonly records = new Map<number, JsonRecord>();
  private readonly buttons: { readonly id: number; readonly components: readonly object[] }[] = [];
  private readonly colours = new Map<number, readonly (readonly [id: number, colour: number])[]>();
  private readonly firstPicture: number;

  constructor(firstPicture: number, interfaces: readonly Interface[]) {
    this.firstPicture = firstPicture;
    for (const one of interfaces) this.add(one);
  }

  widgets(): { readonly widgets: readonly JsonRecord[] } {
    return { widgets: [...this.records.values()] };
  }

  dynamicButtons() {
    return { buttons: this.buttons };
  }

  spriteReferences() {
    const refs = Object.fromEntries([...this.art.keys()].map((id) => [id, ["store", 1, id]]));
    return { refs, unresolved: [] };
  }

  /** Under which number the store has a picture. */
  numberOf(painting: Painting): number {
    const number = this.numbers.get(painting);
    if (number === undefined) throw new Error("no interface has this picture");
    return number;
  }

  /** What the server has to colour in an interface. */
  coloursOf(root: number): readonly (readonly [id: number, colour: number])[] {
    return this.colours.get(root) ?? [];
  }

  private add(root: Interface): void {
    const colours: (readonly [id: number, colour: number])[] = [];
    this.colours.set(root.id, colours);
    for (const { id, layer, component, children } of numbered(root)) {
      if (this.records.has(id)) throw new Error(`two components have the number ${id}`);
      this.records.set(id, {
        id,
        // Those that arrange themselves do so within the layer around them.
        parentID: component.looks?.xMode === undefined ? root.id : layer,
        hoverType: NO_TARGET,
        ...this.translated(component),
        ...(component.parts && {
          children: children.map((child) => child.id),
          childX: children.map(({ x }) => x),
          childY: children.map(({ y }) => y),
        }),
      });
      if (component.colour !== undefined) colours.push([id, component.colour]);
      const shapeOf = (painting: Painting) => this.picture(painting);
      component.spares?.forEach(shapeOf);
      if (component.drawnFrom) {
        const components = component.drawnFrom.map((part) => buttonPart(part, shapeOf));
        this.buttons.push({ id, components });
      }
    }
  }

  private translated(component: Component) {
    const { type, pictures = {}, slotPictures, conditions, inText, looks } = component;
    const scripts = scriptsOf(component);
    return {
      type,
      ...looks,
      ...(inText && { text: `${this.tag(inText)}${looks?.text ?? ""}` }),
      ...Object.fromEntries(
        Object.entries(pictures).map(([name, painting]) => [name, this.picture(painting)]),
      ),
      ...(slotPictures && {
        sprites: slotPictures.map((painting) => painting && this.picture(painting)),
      }),
      ...(scripts.length > 0 && { valueIndexArray: scripts }),
      ...(conditions && {
        valueCompareType: conditions.map(({ is }) => COMPARISONS[is]),
        requiredValues: conditions.map(({ value }) => value),
      }),
    };
  }

  private tag(painting: Painting): string {
    const [, , , , , , id] = this.picture(painting);
    return `<img=${id - FIRST_IN_TEXT}>`;
  }

  private picture(painting: Painting): Picture {
    const { width, height } = painting;
    const id = this.numbers.get(painting) ?? this.firstPicture + this.numbers.size;
    this.numbers.set(painting, id);
    this.art.set(id, painting);
    return [width, height, width, height, 0, 0, id];
  }
}
