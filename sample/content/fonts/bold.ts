// The face of labels and of what players type: the regular one with thicker strokes. Glyphs whose
// gaps the thicker strokes would close are drawn anew.
import { type Face, face, thickened } from "./face";
import { regular } from "./regular";

const redrawn = face(9, [
  `M         N       W         w         ä      ë      ï    ö      ü
   ##.....## ##...## ##.....## ......... ...... ...... .... ...... ......
   ###...### ###..## ##.....## ......... ##..## ##..## #..# ##..## ##..##
   ###...### ###..## ##.....## ......... ...... ...... .... ...... ......
   ####.#### ####.## ##..#..## ##.....## .####. .####. .##. .####. ##..##
   ##.###.## ##.#.## ##..#..## ##..#..## ....## ##..## .##. ##..## ##..##
   ##.###.## ##.#### ##.###.## ##..#..## .##### ###### .##. ##..## ##..##
   ##..#..## ##..### ####.#### ##.###.## ##..## ##.... .##. ##..## ##..##
   ##.....## ##..### ###...### ####.#### ##.### ##..## .##. ##..## ##.###
   ##.....## ##...## .#.....#. .##...##. .###.# .####. .##. .####. .###.#`,
]);

export const bold: Face = {
  above: regular.above,
  glyphs: new Map([...thickened(regular).glyphs, ...redrawn.glyphs]),
};
