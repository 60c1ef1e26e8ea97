// Where the components of the sample world's interfaces lie as the client arranges them, and which of them
// answer clicks.

import { small } from "../../sample/content/fonts/small";
import { interfaces } from "../../sample/content/interfaces";
import { hasAspect } from "../../src/ui/components/aspectLayout";
import { type Widget, WidgetType } from "../../src/ui/components/widget";
import { sampleInterfaces } from "../ui/scripts/sampleInterfaces";

export interface Box {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

export interface Placed {
  readonly component: Widget;
  /** What is seen of it. */
  readonly box: Box;
  /**
   * False for inventory grids, even when they have actions of their own.
   */
  readonly answers: boolean;
  /** It may be larger than the component. */
  readonly picture: Box | undefined;
}

const { widgets: records } = interfaces.widgets();
/**
 * Keyed by widget id, with the disabled sprite preferred to the first sprite. A widget with
 * neither still gets an entry, whose value is undefined in spite of the cast.
 */
const pictures = new Map(
  records.map(({ id, disabledSprite, sprite1 }) => [id, (disabledSprite ?? sprite1) as number[]]),
);
/** The picture that texts call 0, and how far below their line pictures reach. */
const FIRST_IN_TEXT = 679;
const BELOW_LINE = 3;

/**
 * Spans from 0 to 10 and from 6 to 16 share x 6 and width 4. Boxes that don't meet get a size of 0
 * instead of a negative one.
 */
export const common = (a: Box, b: Box): Box => {
  const [x, y] = [Math.max(a.x, b.x), Math.max(a.y, b.y)];
  const right = Math.min(a.x + a.width, b.x + b.width);
  const bottom = Math.min(a.y + a.height, b.y + b.height);
  return { x, y, width: Math.max(right - x, 0), height: Math.max(bottom - y, 0) };
};
export const area = ({ width, height }: Box): number => width * height;

/**
 * A sprite's size comes first. Failing that, an image tag at the very start of the text is looked
 * up, so tag 2 asks for picture 681. Without a tag the number is NaN and the result is undefined.
 */
function pictureOf({ id, text }: Widget, x: number, y: number): Box | undefined {
  const [width, height] = pictures.get(id) ?? [];
  if (width !== undefined) return { x, y, width, height };
  const [, number] = /^<img=(\d+)>/.exec(text ?? "") ?? [];
  const painting = interfaces.art.get(Number(number) + FIRST_IN_TEXT);
  return painting && { x, y: y - painting.height + BELOW_LINE + small.above, ...sizeOf(painting) };
}
const sizeOf = ({ width, height }: { width: number; height: number }) => ({ width, height });

/** All that an interface consists of, by its number. */
export function placesIn(root: number): Placed[] {
  const { open, tick, widget } = sample;
  const top = widget(root);
  if (!top) throw new Error(`there is no interface ${root}`);
  if (hasAspect(top)) {
    open(root);
    tick();
  }
  const placed: Placed[] = [];
  // Children are placed from the unclipped x and y but cut to the clipped box, so what is seen of
  // them stays within every layer around them.
  const place = (component: Widget, x: number, y: number, around: Box) => {
    const { type, atActionType, actions, children, cc, childX, childY } = component;
    const isGrid = type === WidgetType.Inventory;
    const answers = !isGrid && (atActionType > 0 || (actions ?? []).some(Boolean));
    const box = common({ x, y, ...sizeOf(component) }, around);
    const picture = pictureOf(component, x, y);
    placed.push({ component, box, answers, picture: picture && common(picture, around) });
    if (type !== WidgetType.Layer) return;
    // The index runs on from children into cc, so both share one list of offsets; a missing offset
    // counts as 0.
    [...(children ?? []), ...(cc ?? [])].forEach((id, at) => {
      const child = widget(id);
      if (!child) return;
      if (hasAspect(top)) place(child, x + child.aspectX, y + child.aspectY, box);
      else place(child, x + (childX?.[at] ?? 0), y + (childY?.[at] ?? 0), box);
    });
  };
  place(top, 0, 0, { x: 0, y: 0, ...sizeOf(top) });
  return placed;
}
/**
 * One instance serves every call of placesIn, so what open and tick change carries over to later
 * calls.
 */
const sample = sampleInterfaces();

const inside = new Set(records.flatMap(({ children }) => (children ?? []) as number[]));
export const ROOTS = records.map(({ id }) => id as number).filter((id) => !inside.has(id));
