import { expect, test } from "vitest";
import { itemNumber } from "../../sample/content/items/items";
import { villagerKind } from "../../sample/content/people/villagers";
import { Play } from "../../sample/server/play/Play";
import { askForLesson, askToTidyUp } from "../../sample/server/play/talk/favours";
import type { Script } from "../../sample/server/play/talk/Talk";
import type { Looks } from "../../sample/server/world/World";
import { standIn } from "./standIn";

/** Always takes the first answer. */
function talk(script: Script): void {
  // Each pass answers 0 to the script's question until it reports that it is done; a script that
  // kept asking would never return.
  while (!script.next(0).done);
}

test("the wizard's lesson makes a bush of the player, and ends", () => {
  let looks: Looks = {};
  const play = new Play(
    standIn({
      looks(shown) {
        looks = shown;
        return new Uint8Array();
      },
    }),
  );
  talk(askForLesson(play.player));
  expect(looks.disguise).toBe(villagerKind("bush"));
  // The disguise wears off through ticks of play, within 20 of them.
  for (let tick = 0; tick < 20; tick++) play.tick();
  expect(looks.disguise).toBeUndefined();
});

test("what the gardener finds goes to the bank of whoever had left it", () => {
  const bread = itemNumber("bread");
  const { player } = new Play(standIn({ tidy: () => [{ item: bread, amount: 2 }] }));
  const before = player.bank.count(bread);
  talk(askToTidyUp(player));
  expect(player.bank.count(bread)).toBe(before + 2);
});
