// What lies under the pointer. The page says where the pointer is and where the player has clicked, the
// next frame finds out what it draws there, and the ticks after that act on it.
import { PICK_CAPACITY } from "../../rendering/models/drawing/ModelProjector";

const NONE = -1;

/** Points are counted from the 3D view's corner, and tiles in the scene; -1 stands for none. */
export interface ScenePicking {
  /** A click waits for the next frame, which looks for its tile. */
  clicked: boolean;
  clickScreenX: number;
  clickScreenY: number;
  mouseX: number;
  mouseY: number;
  /** An open menu keeps the tile that it was opened on. */
  menuOpen: boolean;
  /** The world tile from which those below are counted. */
  baseX: number;
  baseY: number;
  clickedTileX: number;
  clickedTileY: number;
  hoverX: number;
  hoverY: number;
  /** The keys of the things under the pointer, in the order in which they were drawn. */
  readonly pickedLow: Int32Array;
  readonly pickedHigh: Int32Array;
  pickedCount: number;
}

/** Who looks for tiles while a frame is drawn. */
interface TilePicker {
  clickedTileX: number;
  clickedTileY: number;
  hoverX: number;
  hoverY: number;
}

/** Who looks for things while a frame is drawn. */
interface ThingPicker {
  readonly pickedLow: Int32Array;
  readonly pickedHigh: Int32Array;
  readonly pickedCount: number;
}

export const idlePicking = (): ScenePicking => ({
  clicked: false,
  clickScreenX: NONE,
  clickScreenY: NONE,
  mouseX: NONE,
  mouseY: NONE,
  menuOpen: false,
  baseX: 0,
  baseY: 0,
  clickedTileX: NONE,
  clickedTileY: NONE,
  hoverX: NONE,
  hoverY: NONE,
  pickedLow: new Int32Array(PICK_CAPACITY),
  pickedHigh: new Int32Array(PICK_CAPACITY),
  pickedCount: 0,
});

/** Whether the pointer is on the view, and so picks. */
export const collectingPointer = (
  { mouseX, mouseY }: ScenePicking,
  width: number,
  height: number,
): boolean => mouseX >= 0 && mouseX < width && mouseY >= 0 && mouseY < height;

/** Before a frame. The clicked tile goes in as well: no tick may have seen it since the last frame. */
export function seedTilePicking(tiles: TilePicker, picking: ScenePicking): void {
  tiles.clickedTileX = picking.clickedTileX;
  tiles.clickedTileY = picking.clickedTileY;
  tiles.hoverX = picking.menuOpen ? picking.hoverX : NONE;
  tiles.hoverY = picking.menuOpen ? picking.hoverY : NONE;
}

/** After a frame, which has tested its click once and for all. */
export function harvestScenePicking(
  picking: ScenePicking,
  tiles: TilePicker,
  things: ThingPicker,
): void {
  const count = Math.min(things.pickedCount, PICK_CAPACITY);
  for (let i = 0; i < count; i++) {
    picking.pickedLow[i] = things.pickedLow[i];
    picking.pickedHigh[i] = things.pickedHigh[i];
  }
  picking.pickedCount = count;
  picking.clickedTileX = tiles.clickedTileX;
  picking.clickedTileY = tiles.clickedTileY;
  picking.hoverX = tiles.hoverX;
  picking.hoverY = tiles.hoverY;
  picking.clicked = false;
}
