// Animations that move bones, and these all that lies around them: a skeleton as it stands at rest, and curves
// along which it turns, moves and fades. Only the vintage edition has them.
import { ByteWriter } from "./ByteWriter";

/** East, up and north. */
type Place = readonly [x: number, up: number, z: number];

export interface Bone {
  /** Its joint with the bone that it hangs on, which comes before it. */
  readonly at: Place;
  readonly on?: number;
}

/** What a curve changes: turns about an axis in degrees, or a way from the place at rest. */
const CHANGES = {
  tips: { component: 1, axis: 0 },
  turns: { component: 2, axis: 1 },
  rolls: { component: 3, axis: 2 },
  east: { component: 4, axis: 0 },
  up: { component: 5, axis: 1 },
  north: { component: 6, axis: 2 },
} as const;
const FIRST_MOVE = CHANGES.east.component;

/** Values at some ticks. */
export type Keys = readonly (readonly [tick: number, value: number])[];

export interface Curve {
  readonly bone: number;
  readonly changes: keyof typeof CHANGES;
  readonly keys: Keys;
}

export interface Movement {
  readonly curves: readonly Curve[];
  /** How much of it can be seen through, from 0 to 1; rests at each key. */
  readonly fades?: Keys;
}

const NO_PARENT = -1;
const MOVES_BONES = 1;
const FADES = 4;
const OPACITY = 16;
const FADING_FACES = 5;

/** `fading` is the group of the faces that can fade. */
export function encodeSkeleton(bones: readonly Bone[], fading: number): Uint8Array {
  const file = new ByteWriter().bytes([1, FADING_FACES, 1, fading]);
  file.short(bones.length).byte(1); // one way to rest
  for (const bone of bones) {
    file.short(bone.on ?? NO_PARENT);
    const [x, up, z] = fromParent(bones, bone);
    const turnedNoWay = [1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0];
    for (const part of [...turnedNoWay, x, up, z, 1]) file.float(part);
    for (let unread = 0; unread < 3; unread++) file.float(0);
  }
  return file.toBytes();
}

/** Bones count towards the south. */
function fromParent(bones: readonly Bone[], { at, on }: Bone): Place {
  const from = on === undefined ? [0, 0, 0] : bones[on].at;
  return [at[0] - from[0], at[1] - from[1], from[2] - at[2]];
}

/** `skeleton` is the number of the file with the bones. */
export function encodeMovement(
  skeleton: number,
  bones: readonly Bone[],
  { curves, fades }: Movement,
): Uint8Array {
  const file = new ByteWriter().byte(0).short(skeleton).short(0).short(0).byte(0);
  file.short(curves.length + (fades ? 1 : 0));
  for (const { bone, changes, keys } of curves) {
    const { component, axis } = CHANGES[changes];
    const isMove = component >= FIRST_MOVE;
    const rest = isMove ? fromParent(bones, bones[bone])[axis] : 0;
    const scale = isMove ? (changes === "north" ? -1 : 1) : Math.PI / 180;
    file.byte(MOVES_BONES).signedSmart(bone).byte(component);
    smooth(
      file,
      keys.map(([tick, value]) => [tick, rest + value * scale]),
    );
  }
  if (fades) {
    file.byte(FADES).signedSmart(0).byte(OPACITY);
    eased(file, fades);
  }
  return file.toBytes();
}

/** Goes through all keys without a stop; the last is the first of the next round. */
function smooth(file: ByteWriter, keys: Keys): void {
  const last = keys.length - 1;
  const [begin, end] = [keys[0][0], keys[last][0]];
  header(file, keys, false);
  keys.forEach(([tick, value], at) => {
    const [before, valueBefore] = at > 0 ? keys[at - 1] : keys[Math.max(last - 1, 0)];
    const [after, valueAfter] = at < last ? keys[at + 1] : keys[Math.min(1, last)];
    const since = at > 0 ? tick - before : end - before;
    const until = at < last ? after - tick : after - begin;
    const slope = since + until > 0 ? (valueAfter - valueBefore) / (since + until) : 0;
    key(file, tick, value, [since, slope * since], [until, slope * until]);
  });
}

/** Sets off slowly from each key, and comes slowly to the next. */
function eased(file: ByteWriter, keys: Keys): void {
  header(file, keys, true);
  keys.forEach(([tick, value], at) => {
    // Tangents are three times as long as the way to their handle, which is half of that to the next key.
    const reach = (other: number) => (Math.abs((keys[other] ?? keys[at])[0] - tick) / 2) * 3;
    key(file, tick, value, [reach(at - 1), 0], [reach(at + 1), 0]);
  });
}

const header = (file: ByteWriter, keys: Keys, hasHandles: boolean) =>
  file.short(keys.length).bytes([0, 0, 0]).flag(hasHandles);

type Tangent = readonly [run: number, rise: number];

function key(file: ByteWriter, tick: number, value: number, into: Tangent, out: Tangent): void {
  file.short(tick);
  for (const part of [value, ...into, ...out]) file.float(part);
}
