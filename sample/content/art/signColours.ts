// The colours of the small signs: icons, emoji and marks.
import { rgb } from "../../paint/Painting";

export const RED = rgb(0xd84a35);
export const GREEN = rgb(0x6fae45);
export const BLUE = rgb(0x5b9bd5);
export const VIOLET = rgb(0xa07ac8);
export const SKIN = rgb(0xe2b08a);
export const STEEL = rgb(0xc3c8cc);
export const STONE = rgb(0x9a9188);
export const WOOD = rgb(0xa5683c);
