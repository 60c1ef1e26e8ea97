// The fair beside the road, east of the market place.
import { put } from "./layout";
import type { Place } from "./Place";

export const fair: Place = {
  things: [
    put("taskBoard", 107, 98),
    put("ballotBox", 108, 98),
    put("fortuneWheel", 109, 98),
    put("slotMachine", 111, 98),
  ],
};
