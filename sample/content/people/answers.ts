// What the villagers say to those who speak near them, by their index in the world.
import type { Answers } from "../../server/play/talk/SmallTalk";

export const answers: Answers = new Map([
  [1, ["Good day! A bun for the road?", "You look hungry, dear.", "It's the butter that does it."]],
  [2, ["Mind the flowers, please.", "Rain tomorrow. My knee says so."]],
  [3, ["Can't hear you, I'm hammering!", "New horseshoes? Come back on Monday."]],
  [4, ["Hush, this is delicate.", "I meant to do that."]],
  [5, ["Please tell him to stop."]],
  [6, ["Care to cross blades?", "Keep your guard up."]],
  [8, ["Hello! This is my dog.", "He likes you."]],
]);
