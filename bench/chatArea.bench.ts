// The chat box at its fullest: 500 lines of all kinds, two hundred friends, and modes that ask of each
// line whether a friend says it. A frame draws the box; a tick looks up the line under the pointer too.
import { nameToLong } from "../src/io/base37";
import { Raster2D } from "../src/rendering/pixels/Raster2D";
import { imageSprite, type Sprite } from "../src/rendering/sprites/sprite";
import { Font } from "../src/rendering/text/font";
import { type ChatAreaAssets, drawChatArea } from "../src/ui/chat/chatArea";
import { buildChatAreaMenu } from "../src/ui/chat/chatMenu";
import { chatRanksFor } from "../src/ui/chat/chatRank";
import { CHAT_HISTORY, ChatType } from "../src/ui/chat/chatScrollback";
import {
  applyFriendUpdate,
  isFriendOrSelf,
  MAX_FRIENDS,
  newSocialState,
} from "../src/ui/chat/socialLists";
import { Menu } from "../src/ui/menu/menu";
import { World } from "../src/world/World";
import { fontFiles, randomGlyphs } from "../test/rendering/plainFont";
import { seededRandom } from "../test/rendering/random";
import { chatBox, pushLine } from "../test/ui/chatBox";
import { fontsOf } from "../test/ui/widgetDrawing";
import { check, checkHeap, nameOf, time } from "./drawing";

/**
 * Used for the heap check only; the timing doesn't depend on it.
 */
const FRAMES = 1000;
const BUDGET_MS = 0.5;

const random = seededRandom(23);
const picture = (width: number, height: number): Sprite =>
  imageSprite({
    width,
    height,
    pixels: Int32Array.from({ length: width * height }, () => random.word() | 0xff000000),
  });

const social = newSocialState();
// Fills the friend list to its limit, so a name that isn't on it is looked up against a full list.
for (let i = 0; i < MAX_FRIENDS; i++) {
  applyFriendUpdate(social, { pushMessage: () => {} }, nameToLong(`friend${i}`), i % 12);
}

const state = {
  ...chatBox({ modes: { publicChatMode: 1, privateChatMode: 1, tradeMode: 1, duelMode: 1 } }),
  // Stands after the spread so that it replaces any function of that name from chatBox() and asks
  // the list filled above.
  isFriendOrSelf: (name: string) => isFriendOrSelf(social, name, "Me"),
};
const TYPES = [ChatType.PUBLIC, ChatType.PRIVATE, ChatType.GAME, ChatType.CLAN, ChatType.TRADE];
for (let i = 0; i < CHAT_HISTORY; i++) {
  // About a quarter of the lines come from strangers, whose numbers never repeat; the others go
  // round the friends.
  const name = random.oneIn(4) ? `Stranger${i}` : `Friend${i % MAX_FRIENDS}`;
  // The text holds an emoji mark and an item tag, for which the font below is given its two icon
  // functions.
  pushLine(state, TYPES[i % TYPES.length], name, "well met :fire: have you <itm=4151> for me?");
  // The newest line is at index 0, so the ranks must be set right after the push, before another
  // line takes that place.
  state.ui.chat.ranks[0] = chatRanksFor(i % 12, i % 5);
}

const icon = picture(13, 13);
const glyphs = fontFiles(randomGlyphs(random));
const font = new Font("chat", ...glyphs, { emoji: () => icon, chatItem: () => icon });
const sprites = new Map([
  [0, picture(519, 142)],
  [5, picture(510, 23)],
  [2, picture(57, 23)],
]);
const assets: ChatAreaAssets = {
  // An id outside these three has no picture and answers null.
  sprite: (id) => sprites.get(id) ?? null,
  fonts: fontsOf(() => font),
  rankSprites: { forRights: () => icon, fromStore: () => icon },
  scrollbar: { part: new Array(16).fill(picture(16, 5)), bar: new Array(8).fill(picture(16, 16)) },
};
const raster = new Raster2D(765, 503);
const menu = new Menu();
/**
 * The menu gets the same function as the drawing, so both judge alike whether a line comes from a
 * friend.
 */
const { isFriendOrSelf: isFriend } = state;
const owner = { menu, ui: state.ui, world: new World(), isFriendOrSelf: isFriend };

const drawFrame = () => {
  drawChatArea(raster, assets, {}, state);
  // Without the reset, entries from earlier frames would pile up, and each frame would cost more
  // than the one before.
  menu.reset();
  buildChatAreaMenu(owner, state, 20);
};
// One frame runs ahead of the timing, to fill the menu for the check and the raster for the
// picture's name.
drawFrame();
// A menu with one entry or none would mean that no line offered anything, and the time would then
// say little.
check(menu.count > 1, "the menu knows nobody");
console.log(`${CHAT_HISTORY} lines: picture ${nameOf(raster.pixels)}`);
const frame = await time("chat box and menu", drawFrame);
check(frame < BUDGET_MS, `over the budget of ${BUDGET_MS} ms`);
checkHeap(FRAMES, drawFrame);
