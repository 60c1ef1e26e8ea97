// What is said in the chat box. The client goes on at a key press for the numbers that it knows, and picks
// an answer by its digit.
import type { Component, Interface, Part } from "../../../encode/interfaces";
import { skillIcons } from "../../art/skillIcons";
import { slotPlate } from "../../art/slots";
import { ACTION, model, picture, written } from "../parts";

const BOX = { width: 480, height: 100 } as const;
const HEAD = { width: 96, height: 90 } as const;
const CONTINUE = 0x2c4a8c;
const CONTINUE_HOVERED = 0xb0502c;

export const LINES = 4;
const LINE = 15;

const continues = (id: number, x: number, width: number): Part => [
  x,
  84,
  written("Click here to continue", width, {
    id,
    colour: CONTINUE,
    looks: {
      height: 15,
      atActionType: ACTION.continue,
      tooltip: "Continue",
      disabledMouseOverColor: CONTINUE_HOVERED,
    },
  }),
];

export interface Speech {
  readonly root: number;
  readonly head: number;
  readonly name: number;
  readonly firstLine: number;
  readonly next: number;
}

const speechOf = (root: number): Speech => ({
  root,
  head: root + 1,
  name: root + 2,
  firstLine: root + 3,
  next: root + 3 + LINES,
});

export const VILLAGER_SPEAKS = speechOf(4900);
export const PLAYER_SPEAKS = speechOf(986);

/**
 * Heads are made for the login screen, which shows them from farther away. The server has to move them back
 * by so much; the client then lowers them, too.
 */
export const HEAD_DISTANCE = 2100;
const RAISED = 110 - (HEAD_DISTANCE / 10) * 7;

/** A head that moves, and what it says. */
function speech({ root, head, name, firstLine, next }: Speech, side: "left" | "right"): Interface {
  const [headX, x] = side === "left" ? [0, HEAD.width] : [BOX.width - HEAD.width, 0];
  const width = BOX.width - HEAD.width;
  return {
    type: 0,
    id: root,
    looks: BOX,
    parts: [
      [
        headX,
        2,
        model(head, HEAD.width, HEAD.height, {
          modelOffsetY: RAISED,
          rotationY: side === "left" ? 1920 : 128,
        }),
      ],
      [x, 0, written("", width, { id: name, font: "bold" })],
      ...Array.from(
        { length: LINES },
        (_, line): Part => [x, 20 + line * LINE, written("", width, { id: firstLine + line })],
      ),
      continues(next, x, width),
    ],
  };
}

export const villagerSpeaks = speech(VILLAGER_SPEAKS, "left");
export const playerSpeaks = speech(PLAYER_SPEAKS, "right");

/** By the number of answers; each is numbered on from the question. */
export const QUESTIONS: ReadonlyMap<number, number> = new Map([
  [2, 2459],
  [3, 2469],
  [4, 2480],
  [5, 2492],
]);
export const questionOf = (root: number): number => root + 1;
export const answerOf = (root: number, at: number): number => root + 2 + at;

const answer = (id: number): Component =>
  written("", BOX.width, {
    id,
    looks: {
      height: 16,
      atActionType: ACTION.button,
      tooltip: "Choose",
      disabledMouseOverColor: CONTINUE_HOVERED,
    },
  });

export const questions: readonly Interface[] = [...QUESTIONS].map(([count, root]) => {
  const pitch = count < 4 ? 20 : 16;
  return {
    type: 0,
    id: root,
    looks: BOX,
    parts: [
      [0, 0, written("", BOX.width, { id: questionOf(root), font: "bold" })],
      ...Array.from(
        { length: count },
        (_, at): Part => [0, 24 + at * pitch, answer(answerOf(root, at))],
      ),
    ],
  };
});

/** Tells of a new level. */
export const LEVEL_UP = { root: 6179, firstLine: 6180, icon: 6182, next: 6183 } as const;

export const levelUp: Interface = {
  type: 0,
  id: LEVEL_UP.root,
  firstPart: 6190,
  looks: BOX,
  parts: [
    [40, 28, picture(slotPlate)],
    [49, 37, picture(skillIcons[5], { id: LEVEL_UP.icon })],
    [90, 18, written("", 370, { id: LEVEL_UP.firstLine, font: "bold" })],
    [90, 42, written("", 370, { id: LEVEL_UP.firstLine + 1 })],
    continues(LEVEL_UP.next, 90, 370),
  ],
};
