// What this page's touches mean to the game that is played.
import type { Games } from "../games";
import { gestures } from "./gestures";
import { pressKeypadAt } from "./keypad";
import { softKeyTargetAt } from "./textFields";

export function answerTouches(games: Games): void {
  const { touched } = games.page.input;
  Object.assign(touched, gestures(games));
  touched.pressKeypadAt = (x, y) => pressKeypadAt(games.host, x, y);
  touched.softKeyTargetAt = (x, y) => softKeyTargetAt(games.host, x, y);
}
