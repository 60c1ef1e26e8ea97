// Bars that fill up. The client keeps how far a bar has come and draws nothing of it, so the server makes
// the coloured part as wide as that.
import type { Part } from "../../encode/interfaces";
import { hollow } from "../art/windows";
import { picture, rectangle } from "./parts";

export interface Bar {
  readonly id: number;
  readonly width: number;
  readonly height: number;
}

const GREEN = 0x7d9a3c;
const FRAME = 2;

export const barParts = (x: number, y: number, { id, width, height }: Bar): readonly Part[] => [
  [x - FRAME, y - FRAME, picture(hollow(width + 2 * FRAME, height + 2 * FRAME))],
  [x, y, { ...rectangle(0, height, GREEN, { progressBarWidth: width }), id }],
];
