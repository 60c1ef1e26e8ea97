// Whom one meets below the inn: somebody who went there for cheese, and somebody who was there before.
import type { World } from "../../server/world/World";
import { inRoom } from "../land/vaults";
import { wearing } from "./kits";
import { looking } from "./travellers";

export const OSBERT = "Osbert";

export const osbert: World["travellers"][number] = {
  arrival: {
    index: 60,
    news: {
      appearance: looking({
        name: OSBERT,
        combatLevel: 5,
        kits: wearing(
          "bald",
          "beard",
          "openShirt",
          "shortSleeves",
          "broadHands",
          "breeches",
          "boots",
        ),
        colours: [5, 20, 12, 0, 0],
        wears: { body: "apron" },
      }),
    },
  },
  round: [{ at: inRoom("stores", 4, 1) }],
};

/** Where the client keeps the kinds of the oldest edition. */
export const OLD_HEN = 20_001;

export const oldHen: World["villagers"][number] = {
  arrival: { index: 60, kind: OLD_HEN },
  round: [{ at: inRoom("nest", 3, 3), waits: 14, news: { says: "Cluck." } }],
};
