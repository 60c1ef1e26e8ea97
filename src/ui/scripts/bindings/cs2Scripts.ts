// The scripts written by hand, for the table that binds them to components.
export { script3284 } from "../floorEnd/floorList";
export { partySlot, script3272, TITLES_PER_MEMBER } from "../floorEnd/partySlots";
export { script2275, script4224 } from "../floorEnd/setUp";
export { randRewardsPopulate } from "../rewardsShop";
export { scrollbarVerticalGraphics2 } from "../scriptScrollbar";
export { v2StoneButton, v2StoneButtonIn } from "../stoneButtons";
export { graphicSwapper, graphicSwapperByName, textColourSwapper } from "../swappers";
