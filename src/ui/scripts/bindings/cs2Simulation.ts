// The scripts of the screen at a floor's end. Those with a number have it from the game.
export * from "../floorEnd/partyTransmits";
export { skipTally as script3276 } from "../floorEnd/skip";
export { playTally as script3267 } from "../floorEnd/tally";
