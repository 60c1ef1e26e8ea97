// The apprentice's slate.
import { mix, type Painting, rgb } from "../../paint/Painting";
import { noise } from "../land/noise";
import { areaOf, fillArea, inset, picture, sunk, woodenFrame } from "./materials";

/**
 * Two noise fields, a coarse streaked one and a fine one, weigh the two greys into stone; wooden
 * frame and sunk edge share one width, so the hollow begins where the frame ends.
 */
const STONE = [rgb(0x262b30), rgb(0x3a4147)] as const;
const FRAME = 7;

/** Never wiped quite clean. */
export const slate = (width: number, height: number): Painting =>
  picture(width, height, (on) => {
    const all = areaOf(width, height);
    fillArea(on, all, (x, y) => mix(...STONE, noise(x * 0.4, y, 30) * 0.7 + noise(x, y, 3) * 0.3));
    woodenFrame(on, all, FRAME);
    sunk(on, inset(all, FRAME));
  });
