// Only another host than the page asks what lies under a wheel's marker: the server names the prize.
import type { Wheel } from "../components/widget";
import { ARC_LENGTH } from "./wheelOfFortune";

/** The marker's place on a wheel at rest, in degrees. */
const MARKER_ANGLE = 270;

/** The index of the item. */
export function currentSegment({ angle }: Pick<Wheel, "angle">): number {
  const turned = Math.trunc(MARKER_ANGLE - angle) % 360;
  return Math.trunc(((turned + 360) % 360) / ARC_LENGTH);
}
