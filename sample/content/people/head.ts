// Heads, as bodies carry them and, larger and finer, as they look out of the chat box. Both are cut
// from one shape: points at some heights and angles, with the hair grown out of the same surface.
import { packColour } from "../../encode/colour";
import type { Mesh, Vertex } from "../../encode/model";
import { join } from "../models/mesh";
import { surface, tube } from "../models/surface";
import { DYE } from "./body";
import { BONE, FACE, jointed } from "./rig";

/**
 * Builds heads and beards as meshes from one table of outlines, at two levels of detail. A ring of
 * points is laid at each height and pushed outwards where hair grows, and each cell between the
 * rings is coloured by what lies at its centre. Ears, buns and long tresses are joined on as
 * separate tubes. Heads on bodies hang on a single bone, while those in the chat box keep groups
 * for jaw, lids and brows so that they can be animated. Heights and angles are shared by shape,
 * hair, features and groups, so a change to one usually touches the others.
 */
export type HairStyle = "short" | "bald" | "parted" | "long" | "bob" | "bun";

/** Each row of the shape: how wide it is, how far it goes to the front and to the back. */
const SHAPE: readonly (readonly [up: number, side: number, front: number, back: number])[] = [
  [148, 7, 6, 8],
  [155, 7, 7, 8.5],
  [158, 9.5, 12.5, 10],
  [163, 12.5, 14, 12.5],
  [170, 14.5, 14, 15],
  [178, 15.5, 14, 16.5],
  [186, 15, 13, 16],
  [192, 11, 9, 11.5],
  [196, 5, 4, 5],
  [197, 0, 0, 0],
];
/**
 * Has to equal the height of the last row of SHAPE, where the surface closes in a point.
 */
const CROWN = 197;

interface Detail {
  readonly heights: readonly number[];
  /** Degrees from the front, on either side. */
  readonly angles: readonly number[];
  /**
   * Also tells the two kinds of head apart: anything above 1 counts as the finer one in the chat
   * box.
   */
  readonly scale: number;
  /** Where its origin lies. */
  readonly base: number;
}

const ON_BODY: Detail = {
  heights: [148, 155, 158, 165, 172.5, 177, 184, 191, 196, 197],
  angles: [0, 18, 38, 75, 110, 145, 180],
  scale: 1,
  base: 0,
};
/**
 * The rows lie close together at the mouth and brows because a feature can be no finer than a
 * cell. With this base and scale, height 197 comes out at y = -12 * (197 - 167) = -360.
 */
export const IN_CHAT: Detail = {
  heights: [
    148, 155, 158, 161.4, 162.2, 163, 164, 168, 172.5, 177, 179.5, 181.5, 184, 188, 192, 196, 197,
  ],
  angles: [0, 9, 16, 23, 33, 40, 60, 75, 95, 110, 145, 180],
  scale: 12,
  base: 167,
};

const EYE_WHITE = packColour(0xe7e7e7);
const IRIS = packColour(0x12283a);
const LIPS = packColour(0x8c4a33);
const MOUTH = packColour(0x22110c);

/**
 * Both ends are excluded, so a row exactly on a limit lies outside.
 */
const between = (value: number, from: number, to: number) => value > from && value < to;

/** Whether hair grows at a height and angle. */
const GROWS: Readonly<Record<HairStyle, (up: number, angle: number) => boolean>> = {
  // The hairline drops towards the back: above 184 in front, 174 beyond 72 degrees, 160 beyond
  // 108.
  short: (up, angle) => up > 184 || (angle > 72 && up > 174) || (angle > 108 && up > 160),
  bald: (up, angle) => angle > 85 && between(up, 164, 179),
  parted: (up, angle) => up > 186 || (angle > 38 && up > 184) || (angle > 72 && up > 163),
  long: (up, angle) => up > 184 || (angle > 58 && up > 157) || angle > 108,
  bob: (up, angle) => up > 182 || (angle > 60 && up > 158),
  bun: (up, angle) => up > 186 || (angle > 72 && up > 172) || (angle > 108 && up > 162),
};
/**
 * In the units of SHAPE, before scaling: a bob's 3 becomes 36 in the chat box.
 */
const THICKNESS: Readonly<Record<HairStyle, number>> = {
  short: 1.5,
  bald: 0.5,
  parted: 2,
  long: 2.5,
  bob: 3,
  bun: 1,
};

/**
 * Overwrites the groups of the face, since a body moves its head as one piece.
 */
export const headOnBody = (style: HairStyle): Mesh => {
  const { vertices, faces } = head(ON_BODY, style);
  return jointed({ vertices, faces, groups: vertices.map(() => BONE.head) }, "neck");
};
export const headInChat = (style: HairStyle): Mesh => head(IN_CHAT, style);

function head(detail: Detail, style: HairStyle): Mesh {
  const { heights } = detail;
  const angles = around(detail.angles);
  const grows = GROWS[style];
  const skin = surface({
    rows: heights.map((up) =>
      angles.map((angle) => {
        // The nudge of 0.1 takes in points right on a hairline: short hair starts above 184, and
        // the row at 184 must rise with the cells it borders. The crown is left out because a lift
        // would open its point into a ring.
        const isHair = up < CROWN && grows(up + 0.1, Math.abs(angle) + 0.1);
        const lift = isHair ? THICKNESS[style] : 0;
        return point(detail, up, angle, lift);
      }),
    ),
    groups: heights.map((up) => expressive(up)),
    colour(row, column) {
      const up = (heights[row] + heights[row + 1]) / 2;
      // The last column wraps round to the first angle, closing the ring.
      const angle = Math.abs(middle(angles[column], angles[(column + 1) % angles.length]));
      return grows(up, angle) ? DYE.hair : featureAt(detail, up, angle);
    },
  });
  return join(skin, ...extras(detail, style));
}

/** From the front all the way round to the front again. */
const around = (angles: readonly number[]) => [
  ...angles,
  ...angles
    .slice(1, -1)
    .reverse()
    .map((angle) => -angle),
];

/**
 * After 180 the angles turn negative, so a plain mean would land in front: 180 and -145 would give
 * 17.5, where this gives 162.5.
 */
const middle = (a: number, b: number) => (a === 180 ? (180 - b) / 2 : (a + b) / 2);

function featureAt({ scale }: Detail, up: number, angle: number): number {
  const isFine = scale > 1;
  // On a body the cell from 18 to 38 degrees is all iris. In the chat box the centres 19.5, 28 and
  // 36.5 give white, iris, white.
  if (between(up, 172, 177) && between(angle, 16, 40)) {
    return isFine && !between(angle, 23, 33) ? EYE_WHITE : IRIS;
  }
  if (!isFine) return DYE.skin;
  if (between(up, 179.5, 181.5) && between(angle, 14, 42)) return DYE.hair;
  if (between(up, 163, 164) && angle < 16) return LIPS;
  // Must come before the lower lip, whose range overlaps it. The cells centred at 163.5, 162.6 and
  // 161.8 become lip, mouth and lip.
  if (between(up, 162.1, 163) && angle < 16) return MOUTH;
  if (between(up, 161.3, 162.3) && angle < 16) return LIPS;
  return DYE.skin;
}

const expressive = (up: number): number => {
  // Takes in the row at 162.2 but not the one at 163, so a falling jaw stretches the dark cell
  // between them.
  if (between(up, 149, 162.5)) return FACE.jaw;
  // An exact match: the upper edge of the eyes has to stay a row at 177, or the lids have nothing
  // to move.
  if (up === 177) return FACE.lids;
  return between(up, 179, 182) ? FACE.brows : FACE.rest;
};

function point({ scale, base }: Detail, up: number, angle: number, lift: number): Vertex {
  // Heights above the last row find nothing and throw; those at or below the first use it
  // unchanged.
  const above = SHAPE.findIndex(([height]) => height >= up);
  const [upper, lower] = [SHAPE[above], SHAPE[Math.max(above - 1, 0)]];
  // For 184, between 178 and 186, the share is 0.75, which makes the side 15.125 and the front
  // 13.25.
  const share = upper === lower ? 0 : (up - lower[0]) / (upper[0] - lower[0]);
  const [, side, front, back] = upper.map((reach, at) => lower[at] + (reach - lower[at]) * share);
  const turn = (angle / 180) * Math.PI;
  const nose = angle === 0 && between(up, 164, 173) ? 3 : 0;
  // Front and back may differ without a step, as the cosine is zero at 90 degrees where they
  // change over.
  const depth = (Math.abs(angle) < 90 ? front : back) + lift + nose;
  return [
    Math.round(scale * (side + lift) * Math.sin(turn)),
    Math.round(-scale * (up - base + (up > 190 ? lift : 0))),
    Math.round(-scale * depth * Math.cos(turn)),
  ];
}

/** What doesn't grow out of the head's own surface: ears, a bun, hair down to the shoulders. */
function extras({ scale, base }: Detail, style: HairStyle): Mesh[] {
  type Row = readonly [up: number, x: number, z: number, reachX: number, reachZ: number];
  const part = (colour: number, sides: number, ...rows: readonly Row[]) =>
    tube(
      colour,
      sides,
      ...rows.map(([up, x, z, reachX, reachZ]) => ({
        up: scale * (up - base),
        at: [scale * x, scale * z] as const,
        reach: [scale * reachX, scale * reachZ] as const,
        group: FACE.rest,
      })),
    );
  const ears = [-1, 1].map((side) =>
    part(
      DYE.skin,
      5,
      [168, side * 15, 1, 1, 1.5],
      [172, side * 16, 1, 1.5, 3],
      [176, side * 16, 2, 1, 2],
    ),
  );
  if (style === "bun") {
    const bun = [
      [178, 0, 18, 3, 3],
      [183, 0, 19, 6, 6],
      [189, 0, 18, 6, 6],
      [193, 0, 17, 3, 3],
    ] as const;
    return [...ears, part(DYE.hair, 7, ...bun)];
  }
  if (style === "long") {
    const tresses = [
      [126, 0, 15, 10, 3],
      [134, 0, 15, 14, 4],
      [148, 0, 13, 15, 5],
      [166, 0, 11, 15, 6],
    ] as const;
    // The chat box has no room for what hangs down to the shoulders.
    return scale > 1 ? [] : [part(DYE.hair, 8, ...tresses)];
  }
  // A bob covers the ears, as long hair does.
  return style === "bob" ? [] : ears;
}

/** Grows out of the chin of either kind of head. */
export function beard(inChat: boolean): Mesh {
  const detail = inChat ? IN_CHAT : ON_BODY;
  const angles = around(detail.angles);
  const heights = [150, ...detail.heights.filter((up) => between(up, 154, 173))];
  const mesh = surface({
    rows: heights.map((up) =>
      angles.map((angle) => point(detail, up, angle, up < 168 && Math.abs(angle) < 80 ? 2 : -0.5)),
    ),
    groups: heights.map((up) => (inChat ? expressive(up) : BONE.head)),
    colour(row, column) {
      const up = (heights[row] + heights[row + 1]) / 2;
      const angle = Math.abs(middle(angles[column], angles[(column + 1) % angles.length]));
      // Leaves the lips free in the chat box, where they can be seen to move.
      const isMouth = between(up, 161.3, 164) && angle < 16 && inChat;
      const reaches = angle < 45 ? 166 : 171;
      return angle < 78 && up < reaches && !isMouth ? DYE.hair : undefined;
    },
  });
  return inChat ? mesh : jointed(mesh, "neck");
}
