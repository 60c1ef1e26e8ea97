// The shop for those who bring tokens from below. The client puts what it sells into its grid, and tells of
// what the player has chosen.
import { delvingBack, flourish, lock, tokens } from "../../art/delving";
import { slotPlate } from "../../art/slots";
import { hollow } from "../../art/windows";
import { arranged, at, drawn, group, hidden } from "../arranged";
import { WINDOW, WINDOW_TOP } from "../window";
import { area, centredWords, cross, delvingWindow, graphic, stoneButton, words } from "./stone";

export const REWARDS_SHOP = 79_800;
/** Each reward takes five of its children. */
export const REWARD_CELLS = 79_834;
/**
 * The children belong to REWARD_CELLS, which is built without any. Whoever fills the layer and
 * whoever reads a click in it have to count with the same five.
 */
export const PARTS_OF_REWARD = 5;
export const BUY = 79_854;
export const TOKENS_LEFT = 79_870;

/**
 * The hollow around it begins 2 further left and higher. Its width of 322 holds the grid's 300, a
 * gap of 2, the 16 of the scrollbar, and the border of 2 on both sides.
 */
const GRID = { x: 14, y: 52, width: 300, height: 268 } as const;
const PAGE = { x: 344, y: 48, width: 156, height: 276 } as const;

const back = delvingBack(WINDOW.width, WINDOW.height - WINDOW_TOP, "What the hen has put by", [
  { ...PAGE, y: PAGE.y - WINDOW_TOP },
]);

/**
 * Measured from the corner of the page. These share one layer, 190 high, and are hidden and shown
 * with it.
 */
const details = [
  drawn(10, 10, slotPlate),
  at(12, 12, graphic(79_868, 32, 32)),
  at(54, 14, words("", { id: 79_867, font: "bold", colour: 0x7a2f1c, width: 98, height: 40 })),
  drawn(4, 52, flourish(PAGE.width - 8)),
  at(10, 66, words("", { id: 79_840, width: PAGE.width - 20, height: 110 })),
];

/**
 * Lies below the 190 of the details and so isn't hidden along with them: its parts are hidden one
 * by one.
 */
const price = [
  at(12, 196, words("Price", { id: 79_853, font: "bold" })),
  drawn(54, 191, tokens[0], 79_856),
  at(76, 196, words("", { id: 79_852, font: "bold", width: 76 })),
];

/**
 * Takes the same place as the Buy button, which covers 28 to 128 across and 214 to 242 down. Shown
 * together, the two would overlap.
 */
const requirement = [
  drawn(12, 214, lock, 79_857),
  at(34, 219, words("", { id: 79_858, width: 120 })),
];

/**
 * It opens with nothing chosen: on the page, the request to choose something and the count of
 * tokens are in sight, while details, price, button and requirement start hidden. Each of those
 * has numbers by which it can be shown later. Numbers given here are used from outside this code,
 * so a part can move on the page freely, but not change its number.
 */
export const rewardsShop = delvingWindow(
  REWARDS_SHOP,
  [
    arranged(
      group(
        [
          drawn(0, WINDOW_TOP, back),
          drawn(GRID.x - 2, GRID.y - 2, hollow(GRID.width + 22, GRID.height + 4)),
          area(
            GRID.x,
            GRID.y,
            GRID.width + 18,
            GRID.height,
            [
              area(0, 0, GRID.width, GRID.height, [arranged(group([], { id: REWARD_CELLS }))], {
                id: 79_833,
              }),
              area(GRID.width + 2, 0, 16, GRID.height, [], { id: 79_869 }),
            ],
            { id: 79_832 },
          ),
          area(PAGE.x, PAGE.y, PAGE.width, PAGE.height, [
            centredWords(0, 100, PAGE.width, "Choose something.", { id: 79_859 }),
            hidden(area(0, 0, PAGE.width, 190, details, { id: 79_841 })),
            ...price.map(hidden),
            hidden(
              stoneButton(28, 214, {
                id: BUY,
                width: 100,
                height: 28,
                label: "Buy",
                option: "Buy",
              }),
            ),
            ...requirement.map(hidden),
            at(12, 255, words("Tokens", { id: 79_831, font: "bold" })),
            at(66, 255, words("", { id: TOKENS_LEFT, font: "bold", width: 84 })),
          ]),
          ...cross(79_819),
        ],
        { id: 79_829 },
      ),
    ),
  ],
  79_880,
);
