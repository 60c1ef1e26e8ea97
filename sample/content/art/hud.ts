// Signs that lie over the 3D view.
import { type Painting, rgb } from "../../paint/Painting";
import { box, line } from "../../paint/shapes";
import { BRONZE, crisp, emboss, GOLD, INK, OLD_BRONZE, picture } from "./materials";

const STEEL = rgb(0xc3c8cc);

/** Many may fight here. */
const crossedSwords = () =>
  crisp(
    picture(28, 26, (on) => {
      for (const [hilt, tip] of [
        [5, 23],
        [23, 5],
      ]) {
        const side = Math.sign(tip - hilt);
        emboss(on, line(3, [hilt + 3 * side, 19], [tip, 3]), STEEL, 2);
        emboss(on, line(2.4, [hilt, 15], [hilt + 7 * side, 22]), GOLD, 2);
        emboss(on, line(2.4, [hilt - side, 23.5], [hilt + side, 21.5]), rgb(0xa5683c), 2);
      }
    }),
  );

/** Behind the pouch's amount. */
const amountPlate = () =>
  picture(67, 30, (on) => {
    on.fill(box(0, 4, 67, 22, 4), INK).fill(box(1, 5, 65, 20, 3), BRONZE);
    on.fill(box(2, 6, 63, 18, 2), OLD_BRONZE).fill(box(3, 7, 61, 16, 2), rgb(0x1d1618));
  });

/** By their numbers in the sprite store. */
export const hudArt = (): [number, Painting][] => [
  [652, crossedSwords()],
  [647, crisp(amountPlate())],
];
