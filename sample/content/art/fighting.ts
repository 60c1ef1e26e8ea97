// What fights show above heads: health bars, and the marks of hits, which the client puts together from
// pieces as long as their number needs.
import { type Painting, rgb } from "../../paint/Painting";
import { box, circle, type Point, polygon, type Shape } from "../../paint/shapes";
import { SIGNS } from "./hitSplats";
import { CREAM, crisp, emboss, fillArea, INK, litFrom, picture, shade } from "./materials";

const BAR = { x: 0, y: 0, width: 56, height: 5 };
const bar = (colour: number): Painting =>
  picture(BAR.width, BAR.height, (on) => {
    fillArea(on, BAR, rgb(colour));
    fillArea(on, { ...BAR, height: 1 }, shade(rgb(colour), 0.35));
    fillArea(on, { ...BAR, y: BAR.height - 1, height: 1 }, shade(rgb(colour), -0.35));
  });

/** By the type of the hit: a common one, the best, poison, disease, healing, and some without a meaning. */
const HITS = [
  ...[0x9c2a20, 0xd8542c, 0x3f8a34, 0xa8842c, 0x7a4aa0],
  ...[0x4a6a9c, 0x6a5a4c, 0x2f7f7a, 0x8a3a6a, 0x50505c],
];
const ARMOUR = 0x5f7f96;

const END = 4;
const PLATE_HEIGHT = 18;

/** A plate's left end, what is repeated behind it, and its right end. */
function plate(colour: number): Painting[] {
  const width = 4 * END;
  const whole = picture(width, PLATE_HEIGHT, (on) => {
    const inner = box(1, 1, width - 2, PLATE_HEIGHT - 2, 3);
    on.fill(box(0, 0, width, PLATE_HEIGHT, 4), INK);
    on.fill(inner, litFrom(inner, rgb(colour), 4));
  });
  return [0, END, width - END].map((x) => whole.cut({ x, y: 0, width: END, height: PLATE_HEIGHT }));
}

const shield = (width: number, height: number, colour: number): Painting => {
  const [right, bottom] = [width - 2, height - 2];
  const shape = polygon(
    [2, 3],
    [width / 2, 1.5],
    [right, 3],
    [right - 1, height * 0.6],
    [width / 2, bottom],
    [3, height * 0.6],
  );
  return picture(width, height, (on) => {
    emboss(on, shape, rgb(colour), 4);
    emboss(on, circle(width / 2, height * 0.42, 2.4), CREAM, 2);
  });
};

/** The pictures of the sprite archive, by their groups. */
export function fightPieces(): Map<number, Painting> {
  const [left, middle, right] = plate(ARMOUR);
  // Its right end stands two rows lower.
  const low = right.cut({ x: 0, y: 2, width: END, height: PLATE_HEIGHT - 4 });
  const pieces = [bar(0x3fa53a), bar(0xb03024)].map((one, at) => [33 + at, one] as const);
  return new Map([
    ...pieces,
    ...HITS.flatMap(plate).map((piece, at) => [81 + at, piece] as const),
    [111, left],
    [112, middle],
    [113, low],
    [119, shield(20, PLATE_HEIGHT, ARMOUR)],
  ]);
}

const SIGN_SIZE = 22;
const sign = (shape: Shape): Painting =>
  crisp(picture(SIGN_SIZE, SIGN_SIZE, (on) => emboss(on, shape, CREAM, 3)));

const { melee, ranged, magic, reflect, cannon, soak } = SIGNS;

/** Behind the number in the older looks: a splash of red for a hit, of blue where nothing came through. */
function splash(width: number, height: number, colour: number, points: number): Painting {
  const [x, y] = [width / 2, height / 2];
  const star = Array.from({ length: 2 * points }, (_, at): Point => {
    const reach = at % 2 === 0 ? 0.96 : 0.7;
    const angle = (at / points) * Math.PI;
    return [x + Math.sin(angle) * reach * (x - 1), y - Math.cos(angle) * reach * (y - 1)];
  });
  return crisp(picture(width, height, (on) => emboss(on, polygon(...star), rgb(colour), 4)));
}

/** The pictures of the first sprite store. */
export const fightArt = (): Map<number, Painting> =>
  new Map([
    ...[melee, ranged, magic, reflect, cannon, soak].map(
      (one, at) => [69 + at, sign(one)] as const,
    ),
    [656, shield(24, 22, 0x3f6fb0)],
    [654, splash(23, 23, 0xb5281e, 8)],
    [655, splash(24, 25, 0x3f6fb0, 8)],
    [1130, splash(23, 23, 0x9c2a20, 5)],
    [1131, splash(24, 25, 0x35597f, 5)],
  ]);
