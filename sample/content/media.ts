// The small pictures of the game screen, by the names and numbers under which the client asks for
// them: compass, scrollbars, status orbs, head icons, map marks, click crosses.
import { encodePictures, type Picture } from "../encode/pictures";
import { picture } from "../paint/files";
import { type Colour, downwards, mix, Painting, rgb } from "../paint/Painting";
import { box, circle, grown, line, type Point, polygon, type Shape, union } from "../paint/shapes";
import { viewBorder } from "./art/frame";

const EDGE = rgb(0x241a12);
const STONE = downwards(0, rgb(0x8a7a62), 16, rgb(0x5d5040));
const PALE = rgb(0xf2e6c8);
const RED = rgb(0xb8392b);
const GOLD = rgb(0xe8b545);
const GREEN = rgb(0x5f9a3c);
const BLUE = rgb(0x4d7fb5);

const paint = (width: number, height: number, draw: (painting: Painting) => void) => {
  const painting = new Painting(width, height);
  draw(painting);
  return painting;
};

const each = (count: number, draw: (at: number) => Painting): Picture =>
  picture(...Array.from({ length: count }, (_, at) => draw(at)));

const blank = () => new Painting(1, 1);

/** A shape with a dark edge around it. */
const outlined = (on: Painting, shape: Shape, fill: Colour) =>
  on.fill(grown(shape, 1), EDGE).fill(shape, fill);

/** A ball with light from the upper left. */
const ball = (size: number, colour: Colour) =>
  paint(size, size, (on) => {
    const middle = size / 2;
    on.fill(circle(middle, middle, middle), EDGE);
    on.fill(circle(middle, middle, middle - 1.5), (x, y) => {
      const light = 1 - Math.hypot(x - size * 0.35, y - size * 0.3) / size;
      return mix(mix(colour, EDGE, 0.5), mix(colour, PALE, 0.45), light);
    });
  });

/** A picture of 27 x 27 pixels at most, drawn for its place on a status orb. */
const icon = (size: number, colour: Colour, ...shapes: readonly Shape[]) =>
  paint(size, size, (on) => outlined(on, union(...shapes), colour));

function compass(): Painting {
  return paint(50, 50, (on) => {
    on.fill(circle(25, 25, 25), EDGE).fill(circle(25, 25, 23.5), rgb(0x4a3d2e));
    on.fill(circle(25, 25, 17), downwards(8, rgb(0xe9dcbd), 42, rgb(0xcbb88f)));
    const needle = (tip: Point, colour: Colour) =>
      on.fill(polygon(tip, [28.5, 25], [21.5, 25]), colour);
    on.fill(line(1.5, [11, 25], [39, 25]), rgb(0x9a8660));
    needle([25, 9], RED);
    needle([25, 41], rgb(0x55606e));
    on.fill(circle(25, 25, 2), EDGE);
  });
}

/** Grip and trough of a scrollbar: bottom end, trough, top end, middle piece of each variant. */
function scrollPart(at: number): Painting {
  const trough = rgb(0x2f261c);
  const grip = [rgb(0x8a7a62), rgb(0x7d8a62), rgb(0xa39a88)][at >> 2];
  return paint(16, 5, (on) => {
    on.fill(box(0, 0, 16, 5), trough);
    if (at % 4 === 1) return;
    on.fill(box(1, 0, 14, 5), grip);
    on.fill(box(1, 0, 1, 5), mix(grip, PALE, 0.5)).fill(box(14, 0, 1, 5), mix(grip, EDGE, 0.6));
    if (at % 4 === 0) on.fill(box(1, 4, 14, 1), mix(grip, EDGE, 0.6));
    if (at % 4 === 2) on.fill(box(1, 0, 14, 1), mix(grip, PALE, 0.5));
  });
}

/** An arrow cap: up and down, once for each variant. */
const scrollCap = (at: number) =>
  paint(16, 16, (on) => {
    on.fill(box(0, 0, 16, 16), EDGE).fill(box(1, 1, 14, 14, 2), STONE);
    const [tip, foot] = at % 2 === 0 ? [5, 10] : [11, 6];
    on.fill(polygon([8, tip], [12, foot], [4, foot]), PALE);
  });

const orbPlate = (lit: boolean) =>
  paint(57, 34, (on) => {
    const plate = union(circle(16.5, 16.5, 16.5), box(16, 8, 41, 20, 5));
    on.fill(plate, EDGE);
    on.fill(grown(plate, -1.5), downwards(0, rgb(lit ? 0xa99b80 : 0x8a7a62), 34, rgb(0x4b3f31)));
    on.fill(box(29, 12, 25, 13, 3), rgb(0x1d1712));
  });

const heart = (size: number) => {
  const [third, half] = [size / 3, size / 2];
  return union(
    circle(third, third, size / 5),
    circle(size - third, third, size / 5),
    polygon([size * 0.15, size * 0.42], [size * 0.85, size * 0.42], [half, size * 0.88]),
  );
};
const cross = union(line(3, [7, 2], [7, 12]), line(3, [3, 5.5], [11, 5.5]));
const boot = union(line(4, [5, 2], [5, 8]), line(4, [5, 9], [10, 9]));
const paw = union(
  circle(6, 8, 2.8),
  circle(2.5, 4.5, 1.3),
  circle(6, 2.7, 1.4),
  circle(9.5, 4.5, 1.3),
);

const ORBS: Readonly<Record<number, () => Painting>> = {
  0: () => orbPlate(false),
  1: () => paint(27, 27, (on) => on.fill(circle(13.5, 13.5, 13), rgb(0x1d1712))),
  2: () => ball(27, RED),
  3: () => icon(12, rgb(0xf0b8a8), heart(12)),
  4: () => ball(27, BLUE),
  5: () => icon(14, PALE, cross),
  6: () => ball(27, rgb(0xa98a4a)),
  7: () => icon(13, PALE, boot),
  8: () => ball(27, GOLD),
  9: () => icon(13, rgb(0xfff3b0), boot),
  10: () => ball(27, rgb(0x9cc9f0)),
  12: () => orbPlate(true),
  14: () => ball(27, GREEN),
  15: () => icon(12, PALE, paw),
  16: () => ball(27, rgb(0x9ed46a)),
};

/** What floats over heads: a disc whose colour and sign tell one from the other. */
const headIcon = (at: number, colour: Colour) =>
  paint(25, 25, (on) => {
    outlined(on, circle(12.5, 12.5, 10.5), colour);
    const spokes = 2 + (at % 5);
    for (let spoke = 0; spoke < spokes; spoke++) {
      const angle = (spoke / spokes) * 2 * Math.PI - Math.PI / 2;
      on.fill(
        line(2, [12.5, 12.5], [12.5 + 7 * Math.cos(angle), 12.5 + 7 * Math.sin(angle)]),
        PALE,
      );
    }
  });

const hintArrow = () =>
  paint(20, 24, (on) => {
    outlined(on, union(box(7, 2, 6, 11), polygon([2, 12], [18, 12], [10, 22])), GOLD);
  });

export const prayerIcon = (at: number) => headIcon(at, mix(BLUE, GOLD, at / 18));

/** A cross that shrinks: four frames in yellow for a walk, then four in red for an action. */
const clickCross = (at: number) =>
  paint(16, 16, (on) => {
    const reach = 6 - (at % 4);
    const arms = [-1, 1].map((side) =>
      line(2.2, [8 - reach, 8 - side * reach], [8 + reach, 8 + side * reach]),
    );
    outlined(on, union(...arms), at < 4 ? rgb(0xffe14d) : RED);
  });

const MAP_DOTS = [RED, rgb(0xf5e34a), PALE, GREEN, BLUE, GOLD];
const mapDot = (at: number) =>
  paint(5, 5, (on) => outlined(on, circle(2.5, 2.5, 1.4), MAP_DOTS[at]));

const flag = () =>
  paint(12, 16, (on) => {
    outlined(on, line(1.2, [3, 2], [3, 14]), PALE);
    on.fill(polygon([4, 1], [11, 4], [4, 7]), RED);
  });
const target = () =>
  paint(15, 15, (on) => {
    outlined(on, circle(7.5, 7.5, 6), RED);
    on.fill(circle(7.5, 7.5, 3.5), PALE).fill(circle(7.5, 7.5, 1.5), RED);
  });
const mapEdge = () =>
  paint(33, 33, (on) => outlined(on, polygon([16.5, 3], [23, 14], [10, 14]), GOLD));

/**
 * The minimap's stone ring, whose holes show the client where to draw the map and, in the upper left
 * corner, the compass. Every row of a hole has to end before the ring does.
 */
function mapBack(): Painting {
  const [width, height] = [172, 160];
  const painting = new Painting(width, height);
  const map = circle(98, 81, 73.4);
  const dial = circle(16.5, 16.5, 16.6);
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      const inDial = x < 33 && dial.distance(x + 0.5, y + 0.5) < 0;
      const inMap = (x > 34 || y > 34) && map.distance(x + 0.5, y + 0.5) < 0;
      if (!inDial && !inMap) painting.fill(box(x, y, 1, 1), STONE);
    }
  }
  return painting;
}

export const media = () =>
  encodePictures({
    compass: picture(compass(), compass()),
    scrollpart: each(12, scrollPart),
    scrollbar: each(6, scrollCap),
    orbs: each(17, (at) => (ORBS[at] ?? blank)()),
    headicons_hint: each(6, hintArrow),
    headicons_prayer: each(18, prayerIcon),
    headicons_pk: each(3, (at) => headIcon(at, RED)),
    mapedge: picture(mapEdge()),
    mapmarker: picture(flag(), target()),
    cross: each(8, clickCross),
    mapdots: each(6, mapDot),
    screenframe: picture(...viewBorder()),
    mapback: picture(mapBack()),
  });
