// Two machines whose parts the client moves: three reels that run upwards, and a wheel that is seen from its
// edge, so that it runs to the left. What a spin stops at depends on how far it always goes.
import type { Component, Part } from "../../../encode/interfaces";
import { hands, prizeFrame, prizePlates, reel } from "../../art/fair";
import { board, buttonPair, hollow } from "../../art/windows";
import { AMBER, button, CREAM, grid, layer, picture, rectangle, text } from "../parts";
import { WINDOW, windowOf } from "../window";

// ── The slot machine. ──

export const SLOT_MACHINE = 47_000;
export const PULL = 47_001;
export const MACHINE_SAYS = 47_002;
export const PRICE_OF_PULL = 5;

/** A symbol with what lies between it and the next. */
const STEP = 45;
/** As many as fit between two plates after a reset: a reel may go round twice before it is put back. */
export const SYMBOLS = 64;
const BOXES = 28;
export const ROWS = 3;

/** Each reel with its layers, and how many symbols it moves on. */
export const REELS = [
  { items: 47_100, boxes: 47_200, moves: 25 },
  { items: 87_100, boxes: 87_200, moves: 28 },
  { items: 87_300, boxes: 87_400, moves: 30 },
] as const;
export const symbolsOf = (at: number): number => REELS[at].items + 1;

const REEL = { width: 60, height: ROWS * STEP } as const;
const plates = reel(REEL.width, SYMBOLS, STEP);
const [REELS_LEFT, REELS_TOP, REEL_GAP] = [148, 82, 78];

const reels = REELS.flatMap(({ items, boxes }, at): Part[] => {
  const x = REELS_LEFT + at * REEL_GAP;
  const symbols = grid({ id: items + 1, columns: 1, rows: SYMBOLS, gap: [0, STEP - 32] });
  return [
    [x - 4, REELS_TOP - 4, picture(hollow(REEL.width + 8, REEL.height + 8))],
    [
      x,
      REELS_TOP,
      layer(
        REEL.width,
        REEL.height,
        Array.from({ length: BOXES }, (_, box): Part => [0, box * SYMBOLS * STEP, picture(plates)]),
        { id: boxes },
      ),
    ],
    [x + 14, REELS_TOP + 6, layer(34, REEL.height - 6, [[0, 0, symbols]], { id: items })],
  ];
});

const MIDDLE_ROW = REELS_TOP + STEP;
const narrow = buttonPair(150, 24);

export const slotMachine = windowOf(
  { id: SLOT_MACHINE, firstPart: 47_010, title: "Three of a Kind" },
  [
    [REELS_LEFT - 30, REELS_TOP - 22, picture(board(2 * REEL_GAP + REEL.width + 60, 179))],
    ...reels,
    [REELS_LEFT - 20, MIDDLE_ROW + 15, picture(hands.right)],
    [REELS_LEFT + 2 * REEL_GAP + REEL.width + 8, MIDDLE_ROW + 15, picture(hands.left)],
    [0, 250, text("", { id: MACHINE_SAYS, font: "bold", colour: AMBER, centred: WINDOW.width })],
    [
      0,
      267,
      text("Three alike in the middle, and all three are yours.", {
        font: "small",
        colour: CREAM,
        centred: WINDOW.width,
      }),
    ],
    [
      (WINDOW.width - 150) / 2,
      292,
      button(narrow, `Pull: ${PRICE_OF_PULL} coins`, { id: PULL, tooltip: "Pull" }),
    ],
  ],
);

// ── Kesh's wheel. ──

export const KESH_WHEEL = 143_000;
export const PUSH = 143_001;
export const KESH_SAYS = 143_002;
export const PRICE_OF_PUSH = 20;
const WHEEL_RIM = 143_100;
export const RIM_PRIZES = 143_300;
export const PRIZES_ON_RIM = 50;
/** How many places the wheel moves on, and which of those in view is the marked one. */
export const RIM = { moves: 14, marked: 3, inView: 7 } as const;
const PITCH = 63;

const rim: readonly Part[] = [
  ...Array.from({ length: PRIZES_ON_RIM }, (_, at): readonly Part[] => [
    [5 + at * PITCH, 4, picture(prizeFrame)],
    [8 + at * PITCH, 7, picture(prizePlates[at % 2])],
  ]).flat(),
  [17, 16, grid({ id: RIM_PRIZES, columns: PRIZES_ON_RIM, rows: 1, gap: [PITCH - 32, 0] })],
];

const RIM_VIEW = { width: RIM.inView * PITCH + 3, height: 64 } as const;
const RIM_LEFT = (WINDOW.width - RIM_VIEW.width) / 2;
const RIM_TOP = 110;

/** The rim bends away from the eye on both sides. */
const BANDS = 6;
const shadows = Array.from({ length: BANDS }, (_, at): readonly Part[] => {
  const width = 8 * (BANDS - at);
  const shade = (): Component => rectangle(width, RIM_VIEW.height, 0x17100d, { trans: 190 });
  return [
    [RIM_LEFT, RIM_TOP, shade()],
    [RIM_LEFT + RIM_VIEW.width - width, RIM_TOP, shade()],
  ];
}).flat();

export const keshWheel = windowOf({ id: KESH_WHEEL, firstPart: 143_400, title: "Kesh's wheel" }, [
  [RIM_LEFT - 6, RIM_TOP - 6, picture(hollow(RIM_VIEW.width + 12, RIM_VIEW.height + 12))],
  [RIM_LEFT, RIM_TOP, layer(RIM_VIEW.width, RIM_VIEW.height, rim, { id: WHEEL_RIM })],
  ...shadows,
  [RIM_LEFT + 5 + RIM.marked * PITCH + 21, RIM_TOP - 12, picture(hands.down)],
  [0, 205, text("", { id: KESH_SAYS, font: "bold", colour: AMBER, centred: WINDOW.width })],
  [
    0,
    224,
    text("It always stops. Kesh is proud of that.", {
      font: "small",
      colour: CREAM,
      centred: WINDOW.width,
    }),
  ],
  [
    (WINDOW.width - 150) / 2,
    262,
    button(narrow, `Push it: ${PRICE_OF_PUSH} coins`, { id: PUSH, tooltip: "Push" }),
  ],
]);
