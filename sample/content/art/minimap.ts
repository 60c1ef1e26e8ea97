// What lies around the minimap: in the fixed layout a panel of wood, in the resizable one a ring with
// nothing behind it; the compass, and the round buttons. The map shows through the holes, so these have to
// be just where the client draws it.
import { type Colour, downwards, mix, Painting, rgb } from "../../paint/Painting";
import {
  box,
  circle,
  ellipse,
  grown,
  line,
  type Point,
  polygon,
  type Shape,
  union,
  without,
} from "../../paint/shapes";
import {
  areaOf,
  BRONZE,
  CREAM,
  crisp,
  emboss,
  fillArea,
  GOLD,
  INK,
  inset,
  litFrom,
  OLD_BRONZE,
  picture,
  raised,
  rim,
  shade,
  walnut,
} from "./materials";

/**
 * Radii of the two holes. The rings and the cutting both take them from here, so that hole and
 * bronze edge stay together.
 */
const MAP_RADIUS = 73.4;
const DIAL_RADIUS = 16.6;

const mapAt = (x: number, y: number): Shape => circle(x, y, MAP_RADIUS);
const dialAt = (x: number, y: number): Shape => circle(x, y, DIAL_RADIUS);

/** Takes away every pixel whose middle lies in the hole. */
function cutOut(on: Painting, hole: Shape): Painting {
  for (let y = 0; y < on.height; y++) {
    for (let x = 0; x < on.width; x++) {
      // Distance is negative inside a shape. Four bytes make a pixel, so on a painting 245 wide
      // the one at x 2, y 1 is number 247 and takes bytes 988 to 991. Zeros in all four leave it
      // fully transparent.
      if (hole.distance(x + 0.5, y + 0.5) < 0)
        on.pixels.fill(0, (y * on.width + x) * 4, (y * on.width + x + 1) * 4);
    }
  }
  // The same painting comes back, so that calls can be nested.
  return on;
}

/** A wooden ring with bronze on its inner edge. */
function ringAround(on: Painting, hole: Shape, width: number): void {
  // Reaches 2 pixels into the hole, so the wood has no inner edge where the bronze will lie.
  const ring = without(grown(hole, width), grown(hole, -2));
  // This fills the whole disc and not just a ring, so callers have to cut the hole out afterwards.
  on.fill(grown(hole, width + 1), INK);
  const lit = litFrom(ring, rgb(0x6e4a30), width / 2);
  // Mostly the lit colour, with 35 percent of the wood's grain mixed in.
  on.fill(ring, (x, y) => mix(lit(x, y), walnut("across")(x, y), 0.35));
  // Three discs, each smaller than the last, leave a dark line, a bronze band 1.2 wide and another
  // dark line at the hole.
  on.fill(grown(hole, 3), INK)
    .fill(grown(hole, 2), litFrom(grown(hole, 2), BRONZE, 2))
    .fill(grown(hole, 0.8), INK);
}

/** Bronze studs on a ring, at the quarters between north, east, south and west. */
function studs(
  on: Painting,
  { x, y }: { readonly x: number; readonly y: number },
  radius: number,
): void {
  // Each pair is a diagonal direction. The factor of about 0.707 puts the stud at `radius` from
  // the middle: 78.9 becomes 55.8 sideways and 55.8 up or down.
  for (const [dx, dy] of [
    [-1, -1],
    [1, -1],
    [1, 1],
    [-1, 1],
  ]) {
    emboss(
      on,
      circle(x + dx * radius * Math.SQRT1_2, y + dy * radius * Math.SQRT1_2, 2.4),
      BRONZE,
      3,
    );
  }
}

function globe(on: Painting, x: number, y: number, radius: number): void {
  const sea = circle(x, y, radius);
  // With the radius as depth, the shading fades out only at the middle, which makes a ball of the
  // disc.
  emboss(on, sea, rgb(0x4d7fb5), radius);
  const land = rgb(0x76a04c);
  on.fill(ellipse(x - radius * 0.3, y - radius * 0.3, radius * 0.4, radius * 0.35), land);
  on.fill(ellipse(x + radius * 0.35, y + radius * 0.3, radius * 0.35, radius * 0.45), land);
}

/**
 * Takes the middles of both holes, then as many globes as are wanted, even none.
 */
function panel(map: Point, dial: Point, ...globes: readonly Point[]): Painting {
  const on = new Painting(245, 168);
  const all = areaOf(on.width, on.height);
  fillArea(on, all, walnut("across"));
  rim(on, all, INK);
  raised(on, inset(all, 1));
  ringAround(on, mapAt(...map), 8);
  ringAround(on, dialAt(...dial), 5);
  for (const [x, y] of globes) globe(on, x, y, 9);
  // Cutting comes after all painting, since the rings fill their holes with ink.
  return crisp(cutOut(cutOut(on, mapAt(...map)), dialAt(...dial)));
}

/**
 * Here the dial's ring lies partly over the map's hole: in sprite 37 the middles are about 90
 * apart, while 73.4 and 21.6 add up to 95. So both holes are cut only after both rings are
 * painted, or the dial's ring would cover part of the map.
 */
function ring(width: number, height: number, map: Point, dial: Point): Painting {
  const on = new Painting(width, height);
  ringAround(on, mapAt(...map), 8);
  // The studs come before the dial. In sprite 37 the upper left one falls within the dial's hole
  // and is cut away with it.
  studs(on, { x: map[0], y: map[1] }, MAP_RADIUS + 5.5);
  ringAround(on, dialAt(...dial), 4);
  cutOut(on, mapAt(...map));
  return crisp(cutOut(on, dialAt(...dial)));
}

function dialRim(): Painting {
  const on = new Painting(34, 38);
  // The hole is nearly as wide as the picture, so most of the ring falls outside it, and what is
  // left shows chiefly at the top and in the corners.
  const hole = dialAt(16.5, 21.5);
  ringAround(on, hole, 4);
  return crisp(cutOut(on, hole));
}

/**
 * Gets half the button's size and places everything from there, which lets one sign serve buttons
 * of several sizes.
 */
type Sign = (on: Painting, middle: number) => void;

/** A round button with a sign; the light under the pointer falls on its rim. */
const roundButton = (size: number, sign: Sign, hovered = false): Painting =>
  crisp(
    picture(size, size, (on) => {
      const middle = size / 2;
      const plate = circle(middle, middle, middle - 0.5);
      // From outside in: one pixel of ink, two of metal, one of ink, then the ground. The sign has
      // to come last to lie on top.
      on.fill(plate, INK).fill(
        grown(plate, -1),
        litFrom(grown(plate, -1), hovered ? GOLD : BRONZE, 2),
      );
      on.fill(grown(plate, -3), INK);
      on.fill(
        grown(plate, -4),
        downwards(3, rgb(hovered ? 0x6a5260 : 0x4b3b48), size - 3, rgb(0x261e27)),
      );
      sign(on, middle);
    }),
  );

const experience: Sign = (on, middle) => {
  const bars = [5, 8, 11];
  bars.forEach((height, at) => {
    // The bars share a foot at middle + 5.5, so a taller one starts higher. Steps of 4.6 with a
    // width of 3.2 leave 1.4 between them.
    emboss(
      on,
      box(middle - 6.5 + at * 4.6, middle + 5.5 - height, 3.2, height),
      [rgb(0xb8473a), rgb(0x6f9c4a), GOLD][at],
      2,
    );
  });
};

/** There is little room for it between the compass and the orbs of the newer look. */
const smallExperience = (hovered = false): Painting =>
  crisp(
    picture(18, 17, (on) => {
      const plate = box(0, 0, 18, 17, 3);
      on.fill(plate, INK).fill(grown(plate, -1), hovered ? GOLD : BRONZE);
      on.fill(grown(plate, -2), rgb(hovered ? 0x6a5260 : 0x332832));
      // Half the height of 17, not of the width; the bars then stand on y 14.
      experience(on, 8.5);
    }),
  );

const purse: Sign = (on, middle) => {
  emboss(on, ellipse(middle, middle + 2, 7, 6), rgb(0xa5683c), 4);
  emboss(
    on,
    polygon(
      [middle - 4, middle - 8],
      [middle + 4, middle - 8],
      [middle + 2, middle - 4],
      [middle - 2, middle - 4],
    ),
    rgb(0xa5683c),
    2,
  );
  // The coin goes on last, over the belly of the purse.
  emboss(on, circle(middle, middle + 2, 2.6), GOLD, 2);
};

/**
 * The globe's radius follows the button: 8.5 on one of 34 pixels, 7.5 on one of 30.
 */
const map: Sign = (on, middle) => globe(on, middle, middle, middle * 0.5);

const teleport: Sign = (on, middle) => {
  emboss(on, without(circle(middle, middle, 6.5), circle(middle, middle, 4)), rgb(0x9a7bd0), 2);
  emboss(on, circle(middle, middle, 2), CREAM, 2);
};

/**
 * Ink covers the whole square first, so the cross has an opaque ground under its soft edges and
 * the picture needs no crisp.
 */
const squareButton = (colour: Colour, edge: Colour): Painting =>
  picture(21, 21, (on) => {
    const all = areaOf(21, 21);
    fillArea(on, all, INK);
    const plate = inset(all, 1);
    fillArea(on, plate, downwards(1, shade(colour, 0.1), 20, shade(colour, -0.3)));
    rim(on, plate, edge, OLD_BRONZE);
    const cross = union(line(2.4, [7, 7], [14, 14]), line(2.4, [14, 7], [7, 14]));
    emboss(on, cross, CREAM, 2);
  });

/**
 * Functions and not finished paintings, so each sprite number that uses a state gets a painting of
 * its own.
 */
const logout = {
  plain: () => squareButton(rgb(0x5c3024), BRONZE),
  hovered: () => squareButton(rgb(0x8a4f30), GOLD),
  open: () => squareButton(rgb(0xb8603f), GOLD),
};

/**
 * Not made crisp, unlike the rings and round buttons, so its soft edges stay.
 */
export const compass = (): Painting =>
  picture(51, 51, (on) => {
    const middle = 25;
    on.fill(circle(middle, middle, 25), rgb(0xdccaa0));
    on.fill(circle(middle, middle, 15), downwards(10, rgb(0xf0e3c0), 40, rgb(0xd2bd8d)));
    for (let mark = 0; mark < 8; mark++) {
      const angle = (mark * Math.PI) / 4;
      // Sine and negated cosine make mark 0 point up and mark 2 to the right, since y grows
      // downwards.
      const [dx, dy] = [Math.sin(angle), -Math.cos(angle)];
      on.fill(
        line(
          1.2,
          [middle + dx * 12.5, middle + dy * 12.5],
          [middle + dx * 14.5, middle + dy * 14.5],
        ),
        rgb(0x8a6a3c),
      );
    }
    // One half of the needle, split along its length into two colours. The tip is a height in the
    // picture: 11 and 39 both lie 14 from the middle.
    const needle = (tip: number, left: Colour, right: Colour) => {
      on.fill(polygon([middle, tip], [middle - 4, middle], [middle, middle]), left);
      on.fill(polygon([middle, tip], [middle + 4, middle], [middle, middle]), right);
    };
    needle(11, rgb(0xd2543f), rgb(0x9c3527));
    needle(39, rgb(0x6b7685), rgb(0x47505d));
    // Painted last, to hide where the four triangles meet.
    on.fill(circle(middle, middle, 2), INK).fill(circle(middle, middle, 1.1), GOLD);
  });

/**
 * Its radius of 77 is larger than the map hole's 73.4.
 */
const emptyMap = () => crisp(picture(156, 156, (on) => on.fill(circle(78, 78, 77), INK)));

/** By their numbers in the sprite store. */
export const minimapArt = (): [number, Painting][] => [
  // The client draws no button for the world's map there.
  [6, panel([110, 86], [24.5, 24.5], [20.5, 139])],
  [36, dialRim()],
  [37, ring(172, 165, [88, 82], [21.5, 21.5])],
  [38, roundButton(34, experience)],
  [39, roundButton(34, experience, true)],
  [30, logout.plain()],
  [34, logout.hovered()],
  [35, logout.open()],
  [592, roundButton(34, purse)],
  [630, roundButton(34, purse, true)],
  [1204, roundButton(34, map)],
  [1205, roundButton(34, map, true)],
  [971, roundButton(28, teleport)],
  [67, emptyMap()],
  // The newer look, which players may choose.
  [1176, panel([130, 86], [45.5, 20.5])],
  [1188, ring(185, 170, [101, 84], [21.5, 21.5])],
  [1179, smallExperience()],
  [1180, smallExperience(true)],
  [1206, logout.plain()],
  [1207, logout.hovered()],
  [1182, roundButton(30, map)],
  [1181, roundButton(30, map, true)],
  [1183, roundButton(34, purse)],
  [1184, roundButton(34, purse, true)],
];
