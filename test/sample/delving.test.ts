// The old hen's shop as its server keeps it, whatever the client shows.
import { expect, test } from "vitest";
import { BUY, REWARD_CELLS } from "../../sample/content/interfaces/delving/rewards";
import { message } from "../../sample/server/packets/chat";
import type { GamePacket } from "../../sample/server/packets/packet";
import { Play } from "../../sample/server/play/Play";
import { standIn } from "./standIn";

const PEBBLES = 18_338;
const LEVEL_25 = 8000;
const DELVING = 24;

test("the hen sells to those who have the level and the tokens, and keeps count", () => {
  const sent: GamePacket[] = [];
  const { delving, player } = new Play(standIn({ send: (packet) => sent.push(packet) }));
  // Presses the buy button, expects the message among all those sent so far, and returns the
  // pebbles carried and the tokens left.
  const buys = (says: string) => {
    delving.press(BUY, 0);
    expect(sent).toContainEqual(message(says));
    return [player.carried.count(PEBBLES), delving.rewards.tokens];
  };
  delving.rewards.tokens = 30_000;
  expect(buys("The hen waits for you to choose something.")).toEqual([0, 30_000]);
  // The choice outlasts the refusal: the purchase below succeeds without choosing again.
  delving.press(REWARD_CELLS, 10);
  expect(buys("The hen looks you up and down.")).toEqual([0, 30_000]);
  player.skills.learn(DELVING, LEVEL_25);
  // The price is 30,000 - 10,000 = 20,000 tokens.
  expect(buys("The hen pushes it over: Lucky pebbles.")).toEqual([1, 10_000]);
  delving.rewards.open();
  // The 10,000 left are less than that price, so neither count may change.
  expect(buys("You don't have enough tokens.")).toEqual([1, 10_000]);
});
