// The scripts of the screen at a floor's end, by the numbers that the game has for them.
export * from "./floorEnd/partyTransmits";
export { skipTally as script3276 } from "./floorEnd/skip";
export { playTally as script3267 } from "./floorEnd/tally";
