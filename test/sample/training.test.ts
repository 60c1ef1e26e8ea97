/*
 * Leads a player through a training from the first arrow to the end of the fight. The state is in
 * the Training: a tick near the trainer moves the arrow on to the target, attack starts the blows,
 * and walkAway ends them.
 */
import { expect, test } from "vitest";
import { arrowAtTile, noArrow } from "../../sample/server/packets/guidance";
import { SKILL } from "../../sample/server/packets/status";
import type { Arms } from "../../sample/server/play/fighting/Practice";
import { ABOVE_NAMES, Training } from "../../sample/server/play/fighting/Training";
import { Skills } from "../../sample/server/play/self/Skills";

const TRAINER = { index: 13, at: { x: 10, y: 10 }, says: "Go on!" };
const TARGET = { index: 14, at: { x: 20, y: 10 }, blow: 830 };

/**
 * The blow asked for is passed on as the animation.
 */
const fists: Arms = ({ blow }) => ({ animation: blow, teaches: [SKILL.attack] });

test("an arrow leads to the trainer, on to the target, and is gone with the first blow", () => {
  const training = new Training({ trainer: TRAINER, target: TARGET }, new Skills(), fists);
  expect(training.arrow()).toEqual(arrowAtTile(TRAINER.at, ABOVE_NAMES));
  const met = training.tick({ x: 12, y: 9 });
  expect([...met.told]).toEqual([[TRAINER.index, { says: "Go on!" }]]);
  expect(met.shows).toEqual([arrowAtTile(TARGET.at, ABOVE_NAMES)]);

  // The trainer can't be fought, so there is no tile to go to.
  expect(training.attack(TRAINER.index, { x: 12, y: 9 })).toBeUndefined();
  const side = training.attack(TARGET.index, { x: 12, y: 9 });
  // The player comes from the west and is sent to the tile just west of the target.
  expect(side).toEqual({ x: 19, y: 10 });
  const lessons = Array.from({ length: 6 }, () => training.tick({ x: 19, y: 10 }));
  const struck = lessons.map(({ told }) => told.get(TARGET.index)?.hit?.health);
  // Blows land on the second and sixth tick, four apart.
  expect(struck).toEqual([undefined, 18, undefined, undefined, undefined, 18]);
  expect(lessons[1].shows[0]).toEqual(noArrow());
  expect(lessons[1].self).toMatchObject({ turnsTo: { npc: TARGET.index } });

  training.walkAway();
  // Turning away is told once; the tick after it has nothing to say.
  expect(training.tick({ x: 19, y: 10 }).self).toEqual({ turnsTo: "nobody" });
  expect(training.tick({ x: 19, y: 10 }).self).toBeUndefined();
});
