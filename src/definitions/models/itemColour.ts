// The colours that players choose for their items, as models have them.
import { packHsb, rgbToHsb } from "../../rendering/models/modelLight";

const unrounded = (sum: number): number => sum;

/**
 * The model colour of an RGB colour, whose alpha doesn't count. Players' colours have always been rounded
 * less often than those of the lighting: it gives other hues, and the server knows capes by them.
 */
export const rgbToModelColour = (rgb: number): number =>
  packHsb(rgbToHsb((rgb >> 16) & 0xff, (rgb >> 8) & 0xff, rgb & 0xff, unrounded));
