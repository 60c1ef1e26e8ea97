// Who follows the player: an animal.
import { skillIcons } from "../../art/skillIcons";
import { buttonPair, hollow } from "../../art/windows";
import { button, CREAM, DIM, GOLD, layer, model, picture, text } from "../parts";
import { sidePanel } from "../window";

/** Shown in a tab that the fixed layout has no button for. */
export const COMPANION_TAB = 54_017;
/**
 * Its parts follow directly, from 38_441 to 38_447, and firstPart for this tab is 38_450.
 */
export const COMPANION_TAB_OF_FRAME = 38_440;

interface Companion {
  /** Stands for nobody. */
  readonly sign: number;
  readonly portrait: number;
  readonly name: number;
  readonly mood: number;
  /**
   * The layer around both buttons, which gives the pair one number beside those of call and
   * sendHome.
   */
  readonly orders: number;
  readonly call: number;
  readonly sendHome: number;
}

/**
 * Seven numbers in a row, so a block needs that much room: the one from 38_461 ends at 38_467,
 * short of its tab's firstPart, 38_470.
 */
const partsFrom = (first: number): Companion => ({
  sign: first,
  portrait: first + 1,
  name: first + 2,
  mood: first + 3,
  orders: first + 4,
  call: first + 5,
  sendHome: first + 6,
});

/** The same parts in both tabs. */
export const COMPANIONS: readonly Companion[] = [COMPANION_TAB_OF_FRAME + 1, 38_461].map(partsFrom);

const SUMMONING = 23;
/** A kind of NPC that the server names. */
const SHOWS_NPC = 3291;
/**
 * What the portrait shows until it is given an NPC.
 */
const NOBODY = -1;

const FRAME = { x: 35, y: 36, width: 120, height: 92 } as const;
const half = buttonPair(80, 26);

/**
 * Builds one tab from its own set of numbers, so that both look alike. The sign and the portrait
 * share the frame: the sign lies in its middle, and the portrait covers the whole of it. The frame
 * is centred in the 190 of the panel, 35 + 120 + 35, as are the orders, 10 + 170 + 10.
 */
const companion = (id: number, firstPart: number, parts: Companion) =>
  sidePanel(id, firstPart, [
    [0, 8, text("Companion", { font: "fancy", colour: GOLD, centred: 190 })],
    [FRAME.x, FRAME.y, picture(hollow(FRAME.width, FRAME.height))],
    [86, FRAME.y + 37, picture(skillIcons[SUMMONING], { id: parts.sign })],
    [
      FRAME.x,
      FRAME.y,
      model(parts.portrait, FRAME.width, FRAME.height, {
        contentType: SHOWS_NPC,
        npcDisplay: NOBODY,
        modelOffsetY: 34,
      }),
    ],
    [0, 142, text("", { id: parts.name, font: "bold", colour: CREAM, centred: 190 })],
    [0, 162, text("", { id: parts.mood, font: "small", colour: DIM, centred: 190 })],
    [
      10,
      206,
      layer(
        170,
        26,
        [
          [0, 0, button(half, "Call", { id: parts.call, tooltip: "Call your companion" })],
          [
            90,
            0,
            button(half, "Send home", { id: parts.sendHome, tooltip: "Send your companion home" }),
          ],
        ],
        { id: parts.orders },
      ),
    ],
  ]);

/**
 * COMPANIONS has the frame's tab first, so this one takes index 1. Swapping the two would give
 * each tab the numbers meant for the other.
 */
export const companionTab = companion(COMPANION_TAB, 38_470, COMPANIONS[1]);
export const companionTabOfFrame = companion(COMPANION_TAB_OF_FRAME, 38_450, COMPANIONS[0]);
