// The scrollbar that scripts put beside a component. The mouse wheel moves it.
import type { Widget } from "../components/widget";
import { type Cs2Runtime, rescale } from "./Cs2Runtime";
import {
  IF_TYPE_GRAPHIC,
  SETPOS_ABS_BOTTOM,
  SETPOS_ABS_LEFT,
  SETPOS_ABS_TOP,
  SETSIZE_ABS,
  SETSIZE_MINUS,
} from "./cs2Constants";

/** What the bar is made of, by sprite group or by name. */
type Art<Graphic> = readonly [
  trough: Graphic,
  capTop: Graphic,
  thumb: Graphic,
  capBottom: Graphic,
  up: Graphic,
  down: Graphic,
];

/** Places among the components that the bar creates. */
const Piece = { Trough: 0, Thumb: 1, CapTop: 2, CapBottom: 3, Up: 4, Down: 5 } as const;

const WIDTH = 16;
const ARROW = 16;
const CAP = 5;
const SHORTEST_THUMB = 10;
export const PIXELS_PER_NOTCH = 45;

/** Builds the bar of a component, with sprites by name. */
export function scrollbarVertical(
  runtime: Cs2Runtime,
  bar: Widget,
  content: Widget,
  ...art: Art<string>
): void {
  build(runtime, bar, [content], art, (name) => runtime.ccSetGraphicByName(name));
}

/** Builds the bar of a component and of one that scrolls with it, with sprites by group. */
export function scrollbarVerticalGraphics2(
  runtime: Cs2Runtime,
  bar: Widget,
  content: Widget,
  sibling: Widget,
  ...art: Art<number>
): void {
  build(runtime, bar, [content, sibling], art, (group) => runtime.ccSetGraphic(group));
}

/** The first component of the content says how far there is to scroll; the others go with it. */
type Content = readonly [Widget, ...Widget[]];

function build<Graphic>(
  runtime: Cs2Runtime,
  bar: Widget,
  content: Content,
  [trough, capTop, thumb, capBottom, up, down]: Art<Graphic>,
  setGraphic: (graphic: Graphic) => void,
): void {
  const create = (
    index: number,
    graphic: Graphic,
    y: number,
    height: number,
    yMode: number = SETPOS_ABS_TOP,
    heightMode: number = SETSIZE_ABS,
  ) => {
    runtime.ccCreate(bar, IF_TYPE_GRAPHIC, index);
    runtime.ccSetPosition(0, y, SETPOS_ABS_LEFT, yMode);
    runtime.ccSetSize(WIDTH, height, SETSIZE_ABS, heightMode);
    setGraphic(graphic);
  };
  const length = thumbLength(runtime, bar, content[0]);
  const top = ARROW + thumbOffset(runtime, bar, content, length);

  create(Piece.Trough, trough, ARROW, 2 * ARROW, SETPOS_ABS_TOP, SETSIZE_MINUS);
  runtime.ccSetTiling(true);
  create(Piece.Thumb, thumb, top, length);
  runtime.ccSetTiling(true);
  create(Piece.CapTop, capTop, top, CAP);
  create(Piece.CapBottom, capBottom, top + length - CAP, CAP);
  create(Piece.Up, up, 0, ARROW);
  create(Piece.Down, down, 0, ARROW, SETPOS_ABS_BOTTOM);

  for (const component of [bar, ...content]) {
    // What covers the content hears each turn as well, which must not count twice.
    if (component !== content[0] && covers(component, content[0])) continue;
    runtime.ifSetOnScrollWheel(component, ({ mouseY }) =>
      scrollbarVerticalWheel(runtime, bar, content, mouseY),
    );
  }
}

const covers = (component: Widget, other: Widget): boolean =>
  component.parentID === other.parentID &&
  component.aspectX === other.aspectX &&
  component.aspectY === other.aspectY &&
  component.width === other.width &&
  component.height === other.height;

const trackLength = (runtime: Cs2Runtime, bar: Widget): number =>
  runtime.ifGetHeight(bar) - 2 * ARROW;

function thumbLength(runtime: Cs2Runtime, bar: Widget, content: Widget): number {
  const track = trackLength(runtime, bar);
  const scrollHeight = runtime.ifGetScrollHeight(content);
  const length = scrollHeight > 0 ? rescale(runtime.ifGetHeight(bar), scrollHeight, track) : track;
  return Math.max(length, SHORTEST_THUMB);
}

/** Scrolls content that is past its end back to it. */
function thumbOffset(runtime: Cs2Runtime, bar: Widget, content: Content, length: number): number {
  const scrolled = runtime.ifGetScrollY(content[0]);
  if (scrolled <= 0) return 0;
  const range = scrollRange(runtime, content[0]);
  if (scrolled > range) scrollTo(runtime, content, range);
  const room = trackLength(runtime, bar) - length;
  return Math.min(Math.max(rescale(Math.min(scrolled, range), range, room), 0), room);
}

/** Never 0, as places are worked out in parts of it. */
const scrollRange = (runtime: Cs2Runtime, content: Widget): number =>
  runtime.ifGetScrollHeight(content) - runtime.ifGetHeight(content) || 1;

function scrollTo(runtime: Cs2Runtime, content: Content, y: number): void {
  for (const component of content) runtime.ifSetScrollPos(component, 0, y);
}

function scrollbarVerticalWheel(
  runtime: Cs2Runtime,
  bar: Widget,
  content: Content,
  notches: number,
): void {
  // A finger moves it by parts of notches.
  const target = runtime.ifGetScrollY(content[0]) + Math.round(notches * PIXELS_PER_NOTCH);
  if (runtime.ccFind(bar, Piece.Thumb)) scrollbarVerticalDoScroll(runtime, bar, content, target);
}

/** Scrolls as far as there is content. The thumb, which is the current component, and its caps follow. */
function scrollbarVerticalDoScroll(
  runtime: Cs2Runtime,
  bar: Widget,
  content: Content,
  to: number,
): void {
  const range = scrollRange(runtime, content[0]);
  const target = Math.min(Math.max(to, 0), range);
  scrollTo(runtime, content, target);
  const length = runtime.ccGetHeight();
  const room = trackLength(runtime, bar) - length;
  const top = ARROW + rescale(target, range, room);
  runtime.ccSetPosition(0, top, SETPOS_ABS_LEFT, SETPOS_ABS_TOP);
  moveCap(runtime, bar, Piece.CapTop, top);
  moveCap(runtime, bar, Piece.CapBottom, top + length - CAP);
}

function moveCap(runtime: Cs2Runtime, bar: Widget, cap: number, y: number): void {
  if (!runtime.ccFindSecondary(bar, cap)) return;
  runtime.ccSetPositionSecondary(0, y, SETPOS_ABS_LEFT, SETPOS_ABS_TOP);
}
