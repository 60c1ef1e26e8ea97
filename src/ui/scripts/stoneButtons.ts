// The stone border around a button, which goes in while the pointer is over it. Its pieces are made anew for
// each look.
import type { Widget } from "../components/widget";
import type { Cs2Runtime } from "./Cs2Runtime";
import {
  IF_TYPE_GRAPHIC,
  IF_TYPE_RECTANGLE,
  SETPOS_ABS_LEFT,
  SETPOS_ABS_TOP,
  SETSIZE_ABS,
} from "./cs2Constants";

/**
 * Side of the square corners and thickness of the edges. A button less than 18 wide or high would
 * give its edges a negative length.
 */
const BORDER = 9;
const PRESSED_COLOUR = 0x30201c;
const PRESSED_TRANSPARENCY = 200;

/** The button at rest. */
export function v2StoneButton(runtime: Cs2Runtime, button: Widget): void {
  // Takes away the pieces of either look. The pressed one has nine and this one eight, so its last
  // would otherwise be left over.
  runtime.ccDeleteAll(button);
  createFrame(runtime, button, "v2_stone_button", 0);
}

/** The button pressed in. */
export function v2StoneButtonIn(runtime: Cs2Runtime, button: Widget): void {
  runtime.ccDeleteAll(button);
  const width = runtime.ifGetWidth(button);
  const height = runtime.ifGetHeight(button);
  // The fill takes child 0, which is why the frame of this look starts at 1.
  runtime.ccCreate(button, IF_TYPE_RECTANGLE, 0);
  runtime.ccSetPosition(0, 0, SETPOS_ABS_LEFT, SETPOS_ABS_TOP);
  runtime.ccSetSize(width, height, SETSIZE_ABS, SETSIZE_ABS);
  runtime.ccSetFill(true);
  runtime.ccSetColour(PRESSED_COLOUR);
  runtime.ccSetTrans(PRESSED_TRANSPARENCY);
  createFrame(runtime, button, "v2_stone_button_in", 1);
}

/** Four corners and four edges, tiled; the sprites are numbered in their order. */
function createFrame(runtime: Cs2Runtime, button: Widget, art: string, firstIndex: number): void {
  const width = runtime.ifGetWidth(button);
  const height = runtime.ifGetHeight(button);
  // A button of 100 by 40 gives right 91, bottom 31, across 82 and down 22.
  const right = width - BORDER;
  const bottom = height - BORDER;
  const across = width - 2 * BORDER;
  const down = height - 2 * BORDER;
  // Counts both the sprites and the children, so the order of the create calls below decides which
  // picture lands where. In the pressed look the fourth call uses sprite 3 and child 4.
  let piece = 0;
  const create = (x: number, y: number, pieceWidth: number, pieceHeight: number) => {
    const sprite = `${art},${piece}`;
    createGraphic(runtime, button, firstIndex + piece, sprite, x, y, pieceWidth, pieceHeight);
    piece++;
  };
  // Corners come first, the upper two and then the lower two; the edges follow as left, top, right
  // and bottom.
  create(0, 0, BORDER, BORDER);
  create(right, 0, BORDER, BORDER);
  create(0, bottom, BORDER, BORDER);
  create(right, bottom, BORDER, BORDER);
  create(0, BORDER, BORDER, down);
  create(BORDER, 0, across, BORDER);
  create(right, BORDER, BORDER, down);
  create(BORDER, bottom, across, BORDER);
}

/**
 * The setters act on the component that ccCreate has just made, so creation has to come first.
 * Tiling is set on corners too, though only the edges vary in length with the button.
 */
function createGraphic(
  runtime: Cs2Runtime,
  component: Widget,
  index: number,
  sprite: string,
  x: number,
  y: number,
  width: number,
  height: number,
): void {
  runtime.ccCreate(component, IF_TYPE_GRAPHIC, index);
  runtime.ccSetPosition(x, y, SETPOS_ABS_LEFT, SETPOS_ABS_TOP);
  runtime.ccSetSize(width, height, SETSIZE_ABS, SETSIZE_ABS);
  runtime.ccSetGraphicByName(sprite);
  runtime.ccSetTiling(true);
}
