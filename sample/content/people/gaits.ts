// How people stand, walk, run and turn. The client glides from each pose to the next.
import { type Bend, mirroredPose, type Pose } from "./rig";

/**
 * Describes how a whole body moves, as poses with a time for each. Every motion here is plain data
 * in which a pose names joints and their bends in degrees. Standing is written out pose by pose,
 * while walking, running and turning give one half of a cycle and let stride() add the mirror
 * image. Since these motions loop, the last pose must lead back smoothly into the first, and the
 * last of a half into the mirrored first.
 */
export interface Motion {
  readonly poses: readonly Pose[];
  /** How many client ticks each pose takes to become the next. */
  readonly ticks: number | readonly number[];
  /** Ends after the last pose; else it begins again. */
  readonly once?: boolean;
  /** Leaves the legs to walk meanwhile. */
  readonly walks?: boolean;
}

/**
 * The resting arms on which other poses build. A pose that spreads this and names a shoulder again
 * replaces that shoulder's whole bend, while the elbows stay at 12.
 */
const atEase: Pose = {
  leftShoulder: [2, 4],
  rightShoulder: [2, 4],
  leftElbow: [12],
  rightElbow: [12],
};

/**
 * Every second pose breathes in and lifts the shoulders a little, and the neck looks about in
 * between. Six poses of 45 ticks make a round of 270.
 */
export const stand: Motion = {
  poses: [
    atEase,
    { ...atEase, breath: 2, leftShoulder: [3, 6], rightShoulder: [3, 6], neck: [-2] },
    { ...atEase, neck: [0, 0, 14] },
    { ...atEase, breath: 2, leftShoulder: [3, 6], rightShoulder: [3, 6], neck: [-2, 0, 10] },
    { ...atEase, neck: [2, 0, -8] },
    { ...atEase, breath: 2, leftShoulder: [3, 6], rightShoulder: [3, 6], neck: [-2] },
  ],
  ticks: 45,
};

/** Half of a stride with the right foot first; the other half is the same with the left. */
const stride = (...half: readonly Pose[]): Pose[] => [...half, ...half.map(mirroredPose)];

/**
 * The one knee bend above zero in these gaits: the leg that carries the weight as the other swings
 * past.
 */
const straight: Bend = [4];

/**
 * Four poses become eight, so a full cycle lasts 40 ticks. The right hip goes 26, 17, 0, -13 and
 * then takes over the left's -24, -18, 8, 26, which meets the first pose again. Each shoulder
 * swings with the opposite hip, and the neck undoes the twist of the waist to keep the head facing
 * ahead.
 */
export const walk: Motion = {
  poses: stride(
    {
      rightHip: [26],
      rightKnee: [-4],
      rightAnkle: [10],
      leftHip: [-24],
      leftKnee: [-14],
      leftAnkle: [-14],
      leftShoulder: [24, 3],
      leftElbow: [22],
      rightShoulder: [-22, 4],
      rightElbow: [10],
      waist: [3, 0, 5],
      neck: [-2, 0, -5],
      cape: [-12],
      moved: [0, -4, 0],
    },
    {
      rightHip: [17],
      rightKnee: [-16],
      leftHip: [-18],
      leftKnee: [-38],
      leftAnkle: [-20],
      leftShoulder: [17, 3],
      leftElbow: [20],
      rightShoulder: [-15, 4],
      rightElbow: [12],
      waist: [4, 0, 3],
      neck: [-3, 0, -3],
      cape: [-15],
      moved: [0, -3, 0],
    },
    {
      rightHip: [0],
      rightKnee: straight,
      leftHip: [8],
      leftKnee: [-52],
      leftAnkle: [-6],
      leftShoulder: [2, 4],
      leftElbow: [15],
      rightShoulder: [1, 4],
      rightElbow: [15],
      waist: [3],
      neck: [-2],
      cape: [-17],
      moved: [0, 0, 0],
    },
    {
      rightHip: [-13],
      rightKnee: [-3],
      leftHip: [26],
      leftKnee: [-34],
      leftAnkle: [6],
      leftShoulder: [-12, 4],
      leftElbow: [12],
      rightShoulder: [14, 3],
      rightElbow: [19],
      waist: [3, 0, -3],
      neck: [-2, 0, 3],
      cape: [-14],
      moved: [0, -1, 0],
    },
  ),
  ticks: 5,
};

/**
 * Eight poses of 4 ticks make 32, with wider hips, elbows kept well bent and the cape further out
 * than in the walk. Change a hip in the fourth pose together with the other side's in the first,
 * or the seam jerks.
 */
export const run: Motion = {
  poses: stride(
    {
      rightHip: [42],
      rightKnee: [-24],
      rightAnkle: [8],
      leftHip: [-32],
      leftKnee: [-36],
      leftAnkle: [-28],
      leftShoulder: [42, 4],
      leftElbow: [74],
      rightShoulder: [-44, 8],
      rightElbow: [62],
      waist: [14, 0, 9],
      neck: [-10, 0, -8],
      cape: [-36],
      moved: [0, 2, 0],
    },
    {
      rightHip: [24],
      rightKnee: [-34],
      leftHip: [-16],
      leftKnee: [-82],
      leftAnkle: [-30],
      leftShoulder: [24, 5],
      leftElbow: [72],
      rightShoulder: [-24, 8],
      rightElbow: [66],
      waist: [15, 0, 4],
      neck: [-11, 0, -4],
      cape: [-42],
      moved: [0, -6, 0],
    },
    {
      rightHip: [-6],
      rightKnee: [-14],
      leftHip: [22],
      leftKnee: [-96],
      leftAnkle: [-10],
      leftShoulder: [-6, 6],
      leftElbow: [68],
      rightShoulder: [4, 6],
      rightElbow: [68],
      waist: [14, 0, -2],
      neck: [-10],
      cape: [-38],
      moved: [0, -2, 0],
    },
    {
      rightHip: [-30],
      rightKnee: [-10],
      rightAnkle: [-26],
      leftHip: [44],
      leftKnee: [-70],
      leftShoulder: [-32, 8],
      leftElbow: [64],
      rightShoulder: [30, 5],
      rightElbow: [73],
      waist: [13, 0, -7],
      neck: [-9, 0, 6],
      cape: [-34],
      moved: [0, 3, 0],
    },
  ),
  ticks: 4,
};

/** Small steps on the spot. */
export const turn: Motion = {
  poses: stride(
    { ...atEase, rightHip: [14, 4], rightKnee: [-28], moved: [0, -1, 0] },
    { ...atEase, rightHip: [2, 2], rightKnee: [-4] },
  ),
  ticks: 6,
};
