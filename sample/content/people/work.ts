// What people do beside walking.
import type { Motion } from "./gaits";
import type { Pose } from "./rig";

/** Beats iron on an anvil that stands before the smith: three blows, then a look at the work. */
const raised: Pose = {
  rightShoulder: [62, 8],
  rightElbow: [88],
  leftShoulder: [26, -4],
  leftElbow: [46],
  waist: [4, 0, -8],
  neck: [16],
  leftHip: [14],
  leftKnee: [-8],
  rightHip: [-10],
};
/**
 * The left arm and the legs stay as they were in raised; only the blow itself and the upper body
 * change.
 */
const struck: Pose = {
  ...raised,
  rightShoulder: [30, 2],
  rightElbow: [12],
  rightWrist: [-26],
  waist: [20, 0, 4],
  neck: [10],
};
/**
 * One number of ticks for each pose, 103 in all, so both lists have to grow together. Raised and
 * struck are the same objects each time, which leaves three frames to encode. Without once it goes
 * on for ever.
 */
export const hammering: Motion = {
  poses: [
    raised,
    struck,
    raised,
    struck,
    raised,
    struck,
    { ...raised, rightShoulder: [30], neck: [22, 0, 12] },
  ],
  ticks: [7, 13, 7, 13, 7, 16, 40],
};

const reaching: Pose = {
  waist: [26],
  neck: [-6],
  rightShoulder: [38, 2],
  rightElbow: [8],
  leftShoulder: [44, -12],
  leftElbow: [24],
  leftHip: [22],
  leftKnee: [-18],
  rightHip: [-16],
};
/**
 * The last pose doesn't name the left shoulder, which therefore returns to where reaching has it.
 */
export const raking: Motion = {
  poses: [
    reaching,
    {
      ...reaching,
      waist: [14],
      rightShoulder: [2, 4],
      rightElbow: [34],
      leftShoulder: [14, -8],
      leftElbow: [56],
    },
    { ...reaching, waist: [10], rightShoulder: [16, 4], rightElbow: [52], leftElbow: [60] },
  ],
  ticks: [26, 10, 16],
};

/**
 * The bent knees would lift the feet off the ground if the body weren't lowered by 5 with them.
 */
const guard: Pose = {
  rightShoulder: [34, 10],
  rightElbow: [48],
  leftShoulder: [20, 6],
  leftElbow: [70],
  waist: [6, 0, 14],
  neck: [0, 0, -12],
  rightHip: [20, 4],
  rightKnee: [-24],
  leftHip: [-12, 6],
  leftKnee: [-14],
  moved: [0, -5, 0],
};
/**
 * Breathing in straightens him a little: he rises by 2, from -5 to -3.
 */
export const onGuard: Motion = {
  poses: [guard, { ...guard, breath: 1, rightElbow: [58], moved: [0, -3, 0] }],
  ticks: 18,
};
const thrust: Pose = {
  ...guard,
  rightShoulder: [84],
  rightElbow: [4],
  rightWrist: [-56],
  leftShoulder: [-40, 20],
  leftElbow: [10],
  waist: [24, 0, 20],
  rightHip: [58],
  rightKnee: [-50],
  leftHip: [-42],
  leftKnee: [-6],
  moved: [0, -20, 0],
};
/** The client moves whoever is pushed only when a frame ends, so that each lasts no longer than a tick. */
const held = (pose: Pose, ticks: number): Motion => ({
  poses: Array(ticks).fill(pose),
  ticks: 1,
  once: true,
});
/**
 * Filled with one and the same pose, so its 28 places need a single frame. The push in the
 * fencer's round ends at 12, and he stays stretched out after it.
 */
export const lunge = held(thrust, 28);
/**
 * As many frames as the push back is long, 18.
 */
export const retreat = held(guard, 18);

/**
 * The legs are left to the walk, so no pose bends a hip, knee or ankle.
 */
export const casting: Motion = {
  poses: [
    { rightShoulder: [40, 10], rightElbow: [70], rightWrist: [-100], waist: [-4] },
    {
      rightShoulder: [128, 14],
      rightElbow: [20],
      rightWrist: [-136],
      leftShoulder: [50, 30],
      waist: [-10],
      neck: [-12],
    },
    {
      rightShoulder: [86],
      rightElbow: [4],
      rightWrist: [-146],
      leftShoulder: [-20, 20],
      waist: [16],
      neck: [-6],
    },
    { rightShoulder: [60], rightElbow: [16], rightWrist: [-92], waist: [8] },
  ],
  ticks: [10, 12, 14, 12],
  once: true,
  walks: true,
};

/**
 * The arm is lifted sideways by 130 degrees; the poses below then swing only the forearm.
 */
const waved: Pose = { rightShoulder: [20, 130], rightElbow: [10], neck: [0, 0, 4] };
/**
 * A bend replaces the whole of the earlier one, which is why the forward 10 of the elbow is
 * repeated each time.
 */
export const waving: Motion = {
  poses: [
    waved,
    { ...waved, rightElbow: [10, 34] },
    { ...waved, rightElbow: [10, -14] },
    { ...waved, rightElbow: [10, 34] },
    { ...waved, rightElbow: [10, -14] },
    waved,
  ],
  ticks: 9,
  once: true,
  walks: true,
};

/** A blow with the right fist; the left one guards. */
const fists: Pose = {
  rightShoulder: [40, 6],
  rightElbow: [96],
  leftShoulder: [46, -4],
  leftElbow: [92],
  waist: [6, 0, 10],
  rightHip: [-14],
  rightKnee: [-12],
  leftHip: [18],
  leftKnee: [-16],
  moved: [0, -4, 0],
};
/**
 * The waist first winds up to 24 and then swings to -26, 50 degrees that carry the fist forwards.
 * It begins and ends in the same pose, so that blows can follow each other without a jump.
 */
export const punch: Motion = {
  poses: [
    fists,
    { ...fists, rightShoulder: [20, 10], rightElbow: [120], waist: [2, 0, 24] },
    { ...fists, rightShoulder: [84, -6], rightElbow: [6], waist: [14, 0, -26], neck: [0, 0, 14] },
    fists,
  ],
  ticks: [7, 6, 10, 8],
  once: true,
};
