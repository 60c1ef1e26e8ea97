// What this page's touches mean to the game that is played.
import type { Games } from "../games";
import { gestures } from "./gestures";
import { softKeyTargetAt } from "./textFields";

export function answerTouches(games: Games): void {
  const { touched } = games.page.input;
  Object.assign(touched, gestures(games));
  touched.softKeyTargetAt = (x, y) => softKeyTargetAt(games.host, x, y);
}
