// The frame of the game's screen: the border of the view, the side panel with its two rows of tabs, and
// their counterparts in the resizable layout.
import { downwards, mix, Painting, rgb } from "../../paint/Painting";
import { box, circle } from "../../paint/shapes";
import {
  type Area,
  areaOf,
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
const TABS: Row = [3, 33, 63, 93, 123, 153, 183, 213, 243];
/** An older look, which players may choose, has fewer and wider ones. */
const OLD_TABS = {
  upper: [2, 42, 73, 107, 141, 174, 207, 243],
  lower: [3, 41, 74, 107, 140, 173, 206, 243],
} as const;
const OLD_TAB = { width: 33, height: 36 };
const OLD_CORNER = { width: 38, height: 36 };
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

/** The left edges of the buttons in either row, and where the row ends. */
type Row = readonly number[];

function sidePanel(upper: Row, lower: Row = upper): Painting {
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
  for (const [row, y, height] of [
    [upper, 0, TAB.height],
    [lower, LOWER_ROW, TAB.height + 1],
  ] as const) {
    row.slice(1).forEach((end, at) => {
      tabButton(on, { x: row[at], y, width: end - row[at], height });
    });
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

/** In the older look the open tab has a button of its own. */
const litTab = (size: { readonly width: number; readonly height: number }): Painting => {
  const on = new Painting(size.width, size.height);
  const area = { x: 0, y: 0, ...size };
  tabButton(on, area);
  fillArea(on, inset(area, 3), downwards(3, rgb(0xb8743f), 33, rgb(0x71402e)));
  return rim(on, inset(area, 3), GOLD, BRONZE);
};

/** The parts of the resizable layout, which has no wall to put them on. */
const freeTab = (width: number, height: number): Painting => {
  const on = new Painting(width, height);
  tabButton(on, areaOf(width, height));
  return on;
};

const freePanelGround = (): Painting => {
  const { width, height } = OPEN_TAB;
  return fillArea(new Painting(width, height), areaOf(width, height), leather);
};

function freePanelFrame(): Painting {
  const [width, height] = [204, 274];
  const on = new Painting(width, height);
  woodenFrame(on, areaOf(width, height + 1), 7);
  return on;
}

const FIRST_ICON = 657;
const FIRST_OLD_ICON = 972;
const FIRST_FREE_OLD_ICON = 1190;
const ACHIEVEMENTS = 3;
/** By how much some of them stand lower there; the client has places for taller ones. */
const OLD_DROPS: Readonly<Record<number, number>> = { 4: 3, 5: 5, 6: 4 };
const FREE_OLD_DROPS: Readonly<Record<number, number>> = { 4: 4, 5: 2, 11: 2 };

/** By their numbers in the sprite store. */
export const frameArt = (): [number, Painting][] => [
  [13, sidePanel(TABS)],
  [15, freeTab(TAB.width, TAB.height + 1)],
  [16, hoveredTab()],
  [17, selectedTab()],
  [18, freePanelGround()],
  [19, freePanelFrame()],
  ...numbered(FIRST_ICON, tabIcons()),
  ...oldFrameArt(),
];

/** The sign of what players have achieved. */
export const STAR = FIRST_ICON + ACHIEVEMENTS;

const numbered = (first: number, paintings: readonly Painting[]) =>
  paintings.map((painting, at): [number, Painting] => [first + at, painting]);

const lowered = (icons: readonly Painting[], drops: Readonly<Record<number, number>>) =>
  icons.map((icon, at) => {
    const drop = drops[at] ?? 0;
    return new Painting(icon.width, icon.height + drop).draw(icon, 0, drop);
  });

function oldFrameArt(): [number, Painting][] {
  const icons = tabIcons();
  const panel = sidePanel(OLD_TABS.upper, OLD_TABS.lower);
  return [
    [621, panel],
    [1175, panel],
    ...numbered(612, Array(4).fill(litTab(OLD_CORNER))),
    [616, litTab(OLD_TAB)],
    [12, litTab(OLD_TAB)],
    [1189, freeTab(OLD_TAB.width, OLD_TAB.height)],
    ...numbered(FIRST_OLD_ICON, lowered([...icons, icons[ACHIEVEMENTS]], OLD_DROPS)),
    ...numbered(FIRST_FREE_OLD_ICON, lowered(icons, FREE_OLD_DROPS)),
  ];
}
