// The frame of the game's screen: the border of the view, the side panel with its two rows of tabs, and
// their counterparts in the resizable layout.
import { downwards, mix, Painting, rgb } from "../../paint/Painting";
import { box, circle } from "../../paint/shapes";
import {
  type Area,
  BRONZE,
  emboss,
  fillArea,
  GOLD,
  INK,
  inset,
  leather,
  OLD_BRONZE,
  raised,
  rim,
  sunk,
  walnut,
  woodenFrame,
} from "./materials";

import { tabIcons } from "./tabIcons";

const VIEW = { width: 520, height: 334 };
const PANEL = { width: 245, height: 335 };
const TAB = { width: 30, height: 36 };
const FIRST_TAB = 3;
const TABS_IN_ROW = 8;
const LOWER_ROW = 298;
/** Where the open tab's interface lies in the panel. */
const OPEN_TAB: Area = { x: 28, y: 37, width: 190, height: 261 };

/** One side of the view's border; each stripe is a colour, from the outside in. */
function border(width: number, height: number, colours: readonly number[]): Painting {
  const on = new Painting(width, height);
  colours.forEach((colour, at) => {
    on.fill(width < height ? box(at, 0, 1, height) : box(0, at, width, 1), rgb(colour));
  });
  return on;
}

/** Left, top and right; the chat box and the side panel close it below. */
export const viewBorder = (): Painting[] => [
  border(4, VIEW.height, [0x17100d, 0x8a6040, 0x5a3c28, 0x17100d]),
  border(VIEW.width, 4, [0x17100d, 0x8a6040, 0x5a3c28, 0x17100d]),
  border(3, VIEW.height, [0x5a3c28, 0x432b1d, 0x17100d]),
];

/** A tab's button: a small board with a hollow for its icon. */
function tabButton(on: Painting, area: Area): void {
  fillArea(on, area, walnut("down"));
  rim(on, area, INK);
  raised(on, inset(area, 1));
  const hollow = inset(area, 3);
  fillArea(on, hollow, (x, y) => mix(leather(x, y), INK, 0.25));
  sunk(on, hollow);
}

function sidePanel(): Painting {
  const on = new Painting(PANEL.width, PANEL.height);
  fillArea(on, { x: 0, y: 0, ...PANEL }, walnut("down"));
  for (const x of [0, PANEL.width - 1]) on.fill(box(x, 0, 1, PANEL.height), INK);
  const ground = inset(OPEN_TAB, -3);
  rim(on, ground, INK);
  rim(on, inset(ground, 1), OLD_BRONZE, BRONZE);
  rim(on, inset(ground, 2), INK);
  fillArea(on, OPEN_TAB, leather);
  for (const x of [12.5, PANEL.width - 13]) {
    for (const y of [52, 167, 283]) rivet(on, x, y);
  }
  for (let at = 0; at < TABS_IN_ROW; at++) {
    const x = FIRST_TAB + TAB.width * at;
    tabButton(on, { x, y: 0, ...TAB });
    tabButton(on, { x, y: LOWER_ROW, ...TAB, height: TAB.height + 1 });
  }
  return on;
}

const rivet = (on: Painting, x: number, y: number) => emboss(on, circle(x, y, 3), BRONZE, 3);

/** A light edge that leaves the button's middle free. */
function hoveredTab(): Painting {
  const on = new Painting(TAB.width, TAB.height);
  return rim(on, inset({ x: 0, y: 0, ...TAB }, 2), GOLD, BRONZE);
}

/** Lamplight in the hollow of the open tab's button, and a little of it on either side. */
function selectedTab(): Painting {
  const on = new Painting(TAB.width + 10, TAB.height + 1);
  const hollow = { x: 8, y: 3, width: TAB.width - 6, height: TAB.height - 6 };
  const light = box(hollow.x, hollow.y, hollow.width, hollow.height);
  on.fill(light, rgb(0xd07f3a, 0.5), 7).fill(
    light,
    downwards(3, rgb(0xffc878, 0.5), 33, rgb(0xb8603f, 0.35)),
  );
  return rim(on, hollow, GOLD, BRONZE);
}

/** The parts of the resizable layout, which has no wall to put them on. */
function freeTab(): Painting {
  const on = new Painting(TAB.width, TAB.height + 1);
  tabButton(on, { x: 0, y: 0, width: on.width, height: on.height });
  return on;
}

const freePanelGround = (): Painting => {
  const { width, height } = OPEN_TAB;
  return fillArea(new Painting(width, height), { x: 0, y: 0, width, height }, leather);
};

function freePanelFrame(): Painting {
  const [width, height] = [204, 274];
  const on = new Painting(width, height);
  woodenFrame(on, { x: 0, y: 0, width, height: height + 1 }, 7);
  return on;
}

const FIRST_ICON = 657;

/** By their numbers in the sprite store. */
export const frameArt = (): [number, Painting][] => [
  [13, sidePanel()],
  [15, freeTab()],
  [16, hoveredTab()],
  [17, selectedTab()],
  [18, freePanelGround()],
  [19, freePanelFrame()],
  ...tabIcons().map((icon, at): [number, Painting] => [FIRST_ICON + at, icon]),
];
