// What players do with each other: they follow, trade and throw dice; and a traveller fights for a cape.
import { expect, test } from "vitest";
import { hintArrow } from "../../sample/content/art/marks";
import { ACCEPT_BARTER, BARTER_INVENTORY } from "../../sample/content/interfaces/together/barter";
import { THEIR_STAKE } from "../../sample/content/interfaces/together/duel";
import { COINS } from "../../sample/content/items/items";
import { inWorld } from "../../sample/content/land/squares";
import { duelWait } from "../../sample/server/packets/duel";
import { arrowAtNpc, noArrow } from "../../sample/server/packets/guidance";
import { duelRequest, dungeonInvitation } from "../../sample/server/packets/requests";
import { Traveller } from "../sample/client";
import { showsPicture } from "./pictureOnScreen";
import { inTheWorld, PATIENTLY, type Visit } from "./play";
import { click, clickOn, offers, reads } from "./pointer";
import { BOLD, REGULAR, SMALL, showsText } from "./textOnScreen";

/**
 * showsText compares these with a pixel's red, green and blue and shifts the alpha away, so a
 * colour that is off by one finds nothing.
 */
const MENU = 0xc6b895;
const CREAM = 0xf3e5c6;
const UNDER_POINTER = 0xfefefe;
const YELLOW = 0xffff00;
const WHITE = 0xffffff;
const GOLD = 0xffd98c;
const AMBER = 0xe9a857;
const AGREE = 0x33cc00;
/**
 * Black can be looked for as well: placeOfText wants this colour in the ink and any other in the
 * gaps between, so a plain black area is no match.
 */
const CHAT = 0x000000;
const REQUEST = 0x7e3200;
const TRADE = 0x800080;
const QUESTION = 0x7a2f1c;

/** Whoever arrives second stands to the west. */
const OTHER_PLAYER = { x: 203, y: 180 };
const FIRST_THING = { x: 590, y: 245 };
const CAPE = { x: 715, y: 290 };
const FENCER = 6;

/** The first player's number in the world. */
const TRAVELLER = 1;

/** What the other one's client sends. */
const [TRADE_WITH, ROLL_DICE_WITH, INVITE, MOVE_ALL, PRESS] = [139, 73, 39, 129, 185];

const at = (x: number, y: number) => ({ arrival: { ...inWorld({ x, y }), plane: 0 } });

const showsArrow = ({ page }: Visit, shown: boolean) =>
  expect.poll(() => showsPicture(page, hintArrow()), PATIENTLY).toBe(shown);

/**
 * Buffer.alloc fills the body with zeros, so whatever `write` leaves out stays 0.
 */
const bytes = (size: number, write: (body: Buffer) => void): Buffer => {
  const body = Buffer.alloc(size);
  write(body);
  return body;
};

test("a player follows another, trades and throws dice with him, and is invited", async () => {
  const player = await inTheWorld(at(100, 96));
  // Ben has to enter after the player: TRAVELLER is the number of whoever came first, and
  // OTHER_PLAYER is where the second one stands.
  const ben = await Traveller.enter(player.world, "Ben");
  // Two bytes, the low one first: 1 becomes 01 00. The trade, the dice and the invitation all name
  // the player with them.
  const who = bytes(2, (body) => body.writeUInt16LE(TRAVELLER));

  // His name shows before his body has been downloaded.
  await offers(player, OTHER_PLAYER, "Ben", WHITE);
  await click(player, OTHER_PLAYER, "right");
  await clickOn(player, "Follow", MENU, BOLD);
  ben.runTo(inWorld({ x: 96, y: 96 }));
  await showsArrow(player, true);

  ben.send(TRADE_WITH, who);
  await clickOn(player, "Ben wishes to trade with you.", TRADE);
  await reads(player, "Ben gives", GOLD, BOLD);
  await click(player, FIRST_THING);
  await reads(player, "Worth 5 coins at the stalls", AMBER, SMALL);
  await clickOn(player, "Accept", CREAM);
  await reads(player, "thinking it over.", CREAM);
  // What changes has to be accepted anew.
  const coins = bytes(10, (body) => {
    // Bytes 0 and 1 stay zero; the inventory fills 2 to 5 and the item 6 to 9.
    body.writeInt32BE(BARTER_INVENTORY, 2);
    body.writeInt32BE(COINS, 6);
  });
  ben.send(MOVE_ALL, coins);
  await reads(player, "Worth 250 coins at the stalls", AMBER, SMALL);
  // Ben, too, has to look for a while before he can accept.
  const accept = bytes(8, (body) => body.writeInt32BE(ACCEPT_BARTER, 4));
  // Sends the press again with each poll, as one that comes too early doesn't count. The picture
  // is looked at right after the sending, so a press that counts may only be noticed a poll later.
  const hasAccepted = () => {
    ben.send(PRESS, accept);
    return showsText(player.page, "accepted.", CREAM, REGULAR);
  };
  await expect.poll(hasAccepted, PATIENTLY).toBe(true);
  await clickOn(player, "Accept", CREAM);
  await reads(player, "You have traded.", CHAT);
  await reads(player, "500", YELLOW, SMALL);

  // The answer to this depends on the trade above, in which Ben has given his coins away.
  ben.send(ROLL_DICE_WITH, who);
  await clickOn(player, "Ben wishes to gamble with you.", REQUEST);
  await reads(player, "Ben doesn't have 5 coins.", CHAT);
  ben.send(INVITE, who);
  await clickOn(player, "Ben has invited you to a picnic party.", REQUEST);
  await reads(player, "Will you go along with Ben?", QUESTION, BOLD);
});

test("a traveller teases, and fights a duel with something at stake", async () => {
  const player = await inTheWorld(at(108, 97));
  const { page, world } = player;

  // In this test the world sends the packets itself; no second client enters as Rowena.
  world.send(arrowAtNpc(FENCER));
  await showsArrow(player, true);
  world.send(noArrow());
  await reads(player, "Rowena says you stand like a heron.", REQUEST);
  world.send(dungeonInvitation("Rowena"));
  await clickOn(player, "Rowena has invited you to a dungeon party.", REQUEST);
  await reads(player, "Rowena has other plans by now.", CHAT);

  world.send(duelRequest("Rowena"));
  await clickOn(player, "Rowena wishes to duel with you.", REQUEST);
  await reads(player, "You and Rowena", CREAM, BOLD);
  await reads(player, "For the honour", GOLD, BOLD);
  // Looked at once, without polling: the lines read before show that the window is drawn, while
  // without a window the text would be missing anyway.
  expect(await showsText(page, "You put in", GOLD)).toBe(false);
  await clickOn(player, "Something is at stake", CREAM);
  await reads(player, "You put in", GOLD, BOLD);
  await reads(player, "Put in", GOLD, BOLD);
  await clickOn(player, "Mind my own things", CREAM);
  await reads(player, "comes with this:", AMBER, SMALL);
  // The pointer still rests on the button from the click before, so its text is looked for in the
  // colour for that. The second click brings "Put in" back.
  await clickOn(player, "Mind my own things", UNDER_POINTER);
  await reads(player, "Put in", GOLD, BOLD);
  await click(player, CAPE);
  await reads(player, "30", YELLOW, SMALL);
  await reads(player, "Rowena has accepted.", CREAM);
  // By itself this lasts for a moment only.
  world.send(duelWait(THEIR_STAKE));
  await clickOn(player, "Wait...", AGREE);
  // Either end will do, since the test doesn't settle who wins. Both lines are looked for at once
  // and one of them is enough.
  const outcomes = ["You have won against Rowena.", "Rowena has won. There will be other days."];
  const isDecided = async () =>
    (await Promise.all(outcomes.map((line) => showsText(page, line, CHAT, REGULAR)))).some(Boolean);
  await expect.poll(isDecided, PATIENTLY).toBe(true);
});
