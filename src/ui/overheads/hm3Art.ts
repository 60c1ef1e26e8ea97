// The pictures that the newest look of hit marks is drawn with.
import type { DecodedImage } from "../../images/image";

/** In the order in which they are asked for: each is fetched once those before it are there. */
const HM3_HITSPLAT_IMAGES = [
  ...["icon_melee", "icon_ranged", "icon_magic", "icon_soak"],
  ...["icon_reflect", "icon_cannon", "icon_heal"],
  ...["red_left", "red_mid", "red_right"],
  ...["cyan_left", "cyan_mid", "cyan_right"],
  ...["purple_left", "purple_mid", "purple_right"],
  ...["yellowdim_left", "yellowdim_mid", "yellowdim_right"],
  ...["yellow_left", "yellow_mid", "yellow_right"],
  ...["font_23400", "font_23403", "font_23404", "font_23405"],
  ...["crit_melee", "crit_ranged", "crit_magic"],
] as const;

type ImageName = (typeof HM3_HITSPLAT_IMAGES)[number];
type BrushName = "red" | "cyan" | "purple" | "yellowdim" | "yellow";

/** In percent. */
const BRUSH_ALPHA_PERCENT = 170;
type Tint = readonly [red: number, green: number, blue: number];
const POISON_GREEN: Tint = [35, 125, 30];
const VENOM_TEAL: Tint = [15, 80, 70];

const DIGITS = 10;
/** Fainter pixels don't count as part of a digit. */
const INK_ALPHA = 16;

/** A stroke of colour that stretches: its middle is repeated. */
export interface Brush {
  readonly left: DecodedImage;
  readonly mid: DecodedImage;
  readonly right: DecodedImage;
  /** How far it lies below the top of its number. */
  readonly offsetY: number;
}

/** Ten equal cells, and where the ink is in each. */
export interface DigitStrip {
  readonly image: DecodedImage;
  readonly inkLeft: readonly number[];
  readonly inkWidth: readonly number[];
}

export interface Critical {
  readonly splash: DecodedImage;
  readonly digits: DigitStrip;
  readonly offsetX: number;
  readonly offsetY: number;
}

export type Hm3Art = ReturnType<typeof prepareArt>;

/** The prepared art; null while a picture is missing. */
export function loadHm3Art(source: (name: string) => DecodedImage | null): Hm3Art | null {
  const images = new Map<ImageName, DecodedImage>();
  for (const name of HM3_HITSPLAT_IMAGES) {
    const image = source(name);
    if (image === null) return null;
    images.set(name, image);
  }
  return prepareArt((name) => {
    const image = images.get(name);
    if (!image) throw new Error(`nobody has asked for the picture ${name}`);
    return image;
  });
}

function prepareArt(image: (name: ImageName) => DecodedImage) {
  const brush = (name: BrushName, offsetY: number, tint: Tint | null = null): Brush => {
    const part = (end: "left" | "mid" | "right") => paint(image(`${name}_${end}`), tint);
    return { left: part("left"), mid: part("mid"), right: part("right"), offsetY };
  };
  const critical = (
    splash: ImageName,
    digits: ImageName,
    offsetX: number,
    offsetY: number,
  ): Critical => ({ splash: image(splash), digits: digitStrip(image(digits)), offsetX, offsetY });
  return {
    /** By the icon that the server names. */
    combatIcons: [
      image("icon_melee"),
      image("icon_ranged"),
      image("icon_magic"),
      image("icon_reflect"),
      image("icon_cannon"),
      image("icon_soak"),
    ],
    soakIcon: image("icon_soak"),
    healIcon: image("icon_heal"),
    red: brush("red", 3),
    cyan: brush("cyan", 0),
    purple: brush("purple", 3),
    yellowDim: brush("yellowdim", -2),
    poison: brush("yellow", -2, POISON_GREEN),
    venom: brush("yellow", -2, VENOM_TEAL),
    digits: digitStrip(image("font_23400")),
    melee: critical("crit_melee", "font_23403", 11, -29),
    ranged: critical("crit_ranged", "font_23404", 0, -40),
    magic: critical("crit_magic", "font_23405", -11, -49),
  };
}

/** A brush part is stronger than its file, and may have another colour. */
function paint({ width, height, pixels }: DecodedImage, tint: Tint | null): DecodedImage {
  const painted = pixels.map((pixel) => {
    const alpha = Math.min(Math.trunc(((pixel >>> 24) * BRUSH_ALPHA_PERCENT) / 100), 255);
    return (alpha << 24) | (tint ? tinted(pixel, tint) : pixel & 0xffffff);
  });
  return { width, height, pixels: painted };
}

function tinted(pixel: number, [red, green, blue]: Tint): number {
  const light = Math.trunc(
    (3 * ((pixel >> 16) & 0xff) + 5 * ((pixel >> 8) & 0xff) + 2 * (pixel & 0xff)) / 10,
  );
  const channel = (percent: number) => Math.min(Math.trunc((light * percent) / 100), 255);
  return (channel(red) << 16) | (channel(green) << 8) | channel(blue);
}

function digitStrip(image: DecodedImage): DigitStrip {
  const cell = cellWidth(image);
  const inkLeft: number[] = [];
  const inkWidth: number[] = [];
  for (let digit = 0; digit < DIGITS; digit++) {
    let left = 0;
    while (left < cell && !hasInk(image, digit * cell + left)) left++;
    let right = cell - 1;
    while (right > left && !hasInk(image, digit * cell + right)) right--;
    const isEmpty = left === cell;
    inkLeft.push(isEmpty ? 0 : left);
    inkWidth.push(isEmpty ? Math.trunc(cell / 2) : right - left + 1);
  }
  return { image, inkLeft, inkWidth };
}

export const cellWidth = ({ width }: DecodedImage): number => Math.trunc(width / DIGITS);

function hasInk({ width, height, pixels }: DecodedImage, column: number): boolean {
  for (let row = 0; row < height; row++) {
    if (pixels[row * width + column] >>> 24 > INK_ALPHA) return true;
  }
  return false;
}
