// The colours that players choose for their items, as models have them.
import { type Hsb, packHsb } from "../rendering/modelLight";

const single = Math.fround;

/**
 * Players' colours have always been rounded like this: it gives other hues than the lighting's conversion,
 * and the server knows capes by them.
 */
function rgbToHsb2(red: number, green: number, blue: number): Hsb {
  const greatest = Math.max(red, green, blue);
  const span = greatest - Math.min(red, green, blue);
  const brightness = single(greatest / 255);
  if (span === 0) return { hue: 0, saturation: 0, brightness };
  const fromRed = single((greatest - red) / span);
  const fromGreen = single((greatest - green) / span);
  const fromBlue = single((greatest - blue) / span);
  let sector: number;
  if (red === greatest) sector = single(fromBlue - fromGreen);
  else if (green === greatest) sector = single(2 + fromRed - fromBlue);
  else sector = single(4 + fromGreen - fromRed);
  const hue = single(sector / 6);
  return { hue: hue < 0 ? single(hue + 1) : hue, saturation: single(span / greatest), brightness };
}

/** The model colour of an RGB colour, whose alpha doesn't count. */
export const rgbToHsl2 = (rgb: number): number =>
  packHsb(rgbToHsb2((rgb >> 16) & 0xff, (rgb >> 8) & 0xff, rgb & 0xff));
