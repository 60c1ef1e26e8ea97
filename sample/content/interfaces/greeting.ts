// What players see first: how things stand in the village. Any button leads there.
import { villageView } from "../art/scenery";
import { buttonPair, hollow } from "../art/windows";
import { ACTION, AMBER, button, CREAM, GOLD, link, picture, text } from "./parts";
import { WINDOW, windowOf } from "./window";

/**
 * The greeting sets a painted view of the village beside a column of text, with a wide button
 * beneath to close it. The line at the top of the column starts empty and has a number of its own,
 * while the news is fixed here. Positions derive from the boxes for view, text and button, so
 * these can be resized in one place.
 */
export const GREETING = 39_300;
export const GREETED = 39_301;
export const GUIDE = 39_302;
/** By which the client finds the greeting of members. */
const GREETS_MEMBERS = 655;

const VIEW = { x: 14, y: 54, width: 276, height: 196 } as const;
const TEXT = { x: 298, width: 200 } as const;
const PLAY = { width: 200, height: 32 } as const;

/**
 * Joined by a backslash and an n, two characters and not a real line break. The empty entry leaves
 * a blank line.
 */
const NEWS = [
  "The bread is fresh, the well",
  "is deep, and the notice board",
  "has no room left.",
  "",
  "Your journal has plenty.",
].join("\\n");

/**
 * Frames start 2 outside the view and are 4 larger, so that their edge shows around the picture.
 */
export const greetingWindow = windowOf(
  { id: GREETING, firstPart: GREETING + 11, title: "Welcome to Vestrel" },
  [
    [VIEW.x - 2, VIEW.y - 2, picture(hollow(VIEW.width + 4, VIEW.height + 4))],
    [VIEW.x, VIEW.y, picture(villageView(VIEW.width, VIEW.height))],
    [TEXT.x, VIEW.y - 2, picture(hollow(TEXT.width, VIEW.height + 4))],
    [
      TEXT.x,
      VIEW.y + 12,
      text("", { id: GREETED, font: "bold", colour: GOLD, centred: TEXT.width }),
    ],
    [TEXT.x, VIEW.y + 42, text(NEWS, { colour: CREAM, centred: TEXT.width })],
    [
      TEXT.x,
      VIEW.y + 170,
      link("New here? Read the guide.", "Open <col=ff9040>The traveller's guide", {
        id: GUIDE,
        colour: AMBER,
        centred: TEXT.width,
        width: TEXT.width,
      }),
    ],
    [
      (WINDOW.width - PLAY.width) / 2,
      VIEW.y + VIEW.height + 20,
      button(buttonPair(PLAY.width, PLAY.height), "Enter the village", {
        tooltip: "Enter the village",
        looks: { atActionType: ACTION.close, contentType: GREETS_MEMBERS },
      }),
    ],
  ],
);
