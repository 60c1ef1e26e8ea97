// Signs that lie over the 3D view.
import { type Painting, rgb } from "../../paint/Painting";
import { box, line } from "../../paint/shapes";
import { letterArt } from "./letter";
import { BRONZE, crisp, emboss, GOLD, INK, OLD_BRONZE, picture } from "./materials";
import { STEEL, WOOD } from "./signColours";
import { skillIcons } from "./skillIcons";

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
        emboss(on, line(2.4, [hilt - side, 23.5], [hilt + side, 21.5]), WOOD, 2);
      }
    }),
  );

/** Behind a number: the pouch's amount, or all experience. */
const plate = (width: number, height: number, top = 0) =>
  crisp(
    picture(width, height, (on) => {
      const deep = height - 2 * top;
      on.fill(box(0, top, width, deep, 4), INK).fill(
        box(1, top + 1, width - 2, deep - 2, 3),
        BRONZE,
      );
      on.fill(box(2, top + 2, width - 4, deep - 4, 2), OLD_BRONZE);
      on.fill(box(3, top + 3, width - 6, deep - 6, 2), rgb(0x1d1618));
    }),
  );

/** Beside what has been learnt; the last skills came later than the others. */
const FIRST_SKILL = 41;
const LATE_SKILLS = [95, 760, 1657];
const learntSkills = (): [number, Painting][] =>
  skillIcons.map((icon, skill) => {
    const late = skill - (skillIcons.length - LATE_SKILLS.length);
    return [LATE_SKILLS[late] ?? FIRST_SKILL + skill, icon];
  });

/** By their numbers in the sprite store. */
export const hudArt = (): [number, Painting][] => [
  [652, crossedSwords()],
  [647, plate(67, 30, 4)],
  [40, plate(92, 24)],
  ...learntSkills(),
  ...letterArt(),
];
