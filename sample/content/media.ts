// The small pictures of the game screen, by the names under which the client asks for them. It finds each
// by its place in the list.
import { encodePictures, type Picture } from "../encode/pictures";
import { picture } from "../paint/files";
import { Painting } from "../paint/Painting";
import { box, circle } from "../paint/shapes";
import { archivedPictures } from "./archivedInterfaces";
import { viewBorder } from "./art/frame";
import {
  clickCross,
  flag,
  hintArrow,
  mapDot,
  mapEdge,
  prayerSign,
  skull,
  target,
} from "./art/marks";
import { INK } from "./art/materials";
import { compass } from "./art/minimap";
import { orbs } from "./art/orbs";
import { ARROW_COUNT, PIECE_COUNT, scrollArrow, scrollPiece } from "./art/scrollbars";

const each = (count: number, draw: (at: number) => Painting): Picture =>
  picture(...Array.from({ length: count }, (_, at) => draw(at)));

/**
 * The map's window and, in the upper left corner, the compass's: the client reads off the holes where to
 * draw them. Every row of a hole has to end before the picture does.
 */
function mapBack(): Painting {
  const [width, height] = [172, 160];
  const on = new Painting(width, height).fill(box(0, 0, width, height), INK);
  const map = circle(98, 81, 73.4);
  const dial = circle(16.5, 16.5, 16.6);
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      const inDial = x < 33 && dial.distance(x + 0.5, y + 0.5) < 0;
      const inMap = (x > 34 || y > 34) && map.distance(x + 0.5, y + 0.5) < 0;
      if (inDial || inMap) on.pixels[(y * width + x) * 4 + 3] = 0;
    }
  }
  return on;
}

export const media = () =>
  encodePictures({
    compass: picture(compass(), compass()),
    scrollpart: each(PIECE_COUNT, scrollPiece),
    scrollbar: each(ARROW_COUNT, scrollArrow),
    orbs: picture(...orbs()),
    headicons_hint: each(6, hintArrow),
    headicons_prayer: each(18, prayerSign),
    headicons_pk: each(3, skull),
    mapedge: picture(mapEdge()),
    mapmarker: picture(flag(), target()),
    cross: each(8, clickCross),
    mapdots: each(6, mapDot),
    screenframe: picture(...viewBorder()),
    mapback: picture(mapBack()),
    ...archivedPictures(),
  });
