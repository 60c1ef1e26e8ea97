// The orbs beside the minimap: a plate with a field for the number, a face of coloured glass, and a sign
// upon it. Their places in the list are the client's.
import { type Colour, mix, Painting, rgb } from "../../paint/Painting";
import { box, circle, grown, line, polygon, type Shape, shifted, union } from "../../paint/shapes";
import { BRONZE, CREAM, crisp, GOLD, INK, litFrom, OLD_BRONZE, picture, shade } from "./materials";

const FACE = 27;

const HEALTH = rgb(0xb8392b);
const PRAYER = rgb(0x4682b8);
const RUN = rgb(0xb08c3e);
const COMPANION = rgb(0x5f9a3c);

/** A ball of glass: bright where the light comes in, and a little where it goes out. */
const face = (colour: Colour): Painting =>
  crisp(
    picture(FACE, FACE, (on) => {
      const middle = FACE / 2;
      on.fill(circle(middle, middle, middle), (x, y) => {
        const away = Math.hypot(x - 9, y - 8) / FACE;
        const glow = Math.max(0, 1 - Math.hypot(x - 18, y - 20) / 9) * 0.3;
        return shade(mix(shade(colour, 0.25), shade(colour, -0.55), away * 1.25), glow);
      });
      on.fill(circle(8.5, 7, 2.4), rgb(0xfef6e6, 0.75), 3);
    }),
  );

const plate = (lit: boolean): Painting =>
  crisp(
    picture(57, 34, (on) => {
      const shape = union(circle(16.5, 16.5, 16), box(20, 11, 36.5, 22, 4));
      on.fill(shape, INK);
      const metal = grown(shape, -1);
      on.fill(metal, litFrom(metal, lit ? GOLD : BRONZE, 2.5));
      on.fill(circle(16.5, 16.5, 13.8), INK);
      on.fill(box(30, 14, 24, 16, 2), OLD_BRONZE).fill(box(31, 15, 22, 14, 1.5), rgb(0x1d1618));
    }),
  );

/** Where the client puts each sign, counted from the plate's corner; it belongs in the face's middle. */
const PLACES = { heart: [9, 11], cross: [7, 7], boot: [10, 7], paw: [9, 9] } as const;
const FACE_MIDDLE = 16.5;

/** Small enough to need no edge but a thin dark one. The shape is drawn around its own middle. */
function sign(name: keyof typeof PLACES, shape: Shape, colour: Colour = CREAM): Painting {
  const [x, y] = PLACES[name];
  const placed = shifted(shape, FACE_MIDDLE - x, FACE_MIDDLE - y);
  return crisp(picture(20, 20, (on) => on.fill(grown(placed, 0.9), INK).fill(placed, colour)));
}

const heart = union(
  circle(-2, -1.8, 2.3),
  circle(2, -1.8, 2.3),
  polygon([-4.2, -0.8], [4.2, -0.8], [0, 4.2]),
);
const cross = union(line(2.4, [0, -4.5], [0, 4.5]), line(2.4, [-3.5, -1.5], [3.5, -1.5]));
const boot = union(box(-4, -4.5, 4, 8), box(-4, 0.5, 8, 3.5, 1.5));
const paw = union(
  circle(0, 2, 2.6),
  circle(-3.6, -1, 1.2),
  circle(-1.3, -3.4, 1.2),
  circle(1.7, -3.4, 1.2),
  circle(3.8, -1, 1.2),
);

const ORBS: Readonly<Record<number, () => Painting>> = {
  0: () => plate(false),
  1: () => crisp(picture(FACE, FACE, (on) => on.fill(circle(13.5, 13.5, 13.5), rgb(0x1d1618)))),
  2: () => face(HEALTH),
  3: () => sign("heart", heart),
  4: () => face(PRAYER),
  5: () => sign("cross", cross),
  6: () => face(RUN),
  7: () => sign("boot", boot),
  8: () => face(rgb(0xe8b545)),
  9: () => sign("boot", boot, rgb(0xfff3b0)),
  10: () => face(rgb(0x8ec4f0)),
  12: () => plate(true),
  14: () => face(COMPANION),
  15: () => sign("paw", paw),
  16: () => face(rgb(0x9ed46a)),
};
const LIST_LENGTH = 17;

export const orbs = (): Painting[] =>
  Array.from({ length: LIST_LENGTH }, (_, at) => (ORBS[at] ?? (() => new Painting(1, 1)))());

/** The face of the hitpoints orb with poison, and with venom, in the blood. */
export const poisonedFaces = (): [number, Painting][] => [
  [1029, face(rgb(0x4f9a3c))],
  [1030, face(rgb(0x2f6f4f))],
];
