// The newest look of hit marks: strokes of a brush with an icon and a number, and large splashes for the
// best hits. A block shows nothing.

import type { Entity } from "../../entities/Entity";
import type { DecodedImage } from "../../images/image";
import type { Raster2D } from "../../rendering/pixels/Raster2D";
import type { ScreenPoint } from "../../scene/frame/scenePoint";
import { blitImage, blitRegion, OPAQUE } from "./fadedBlit";
import {
  type Brush,
  type Critical,
  cellWidth,
  type DigitStrip,
  type Hm3Art,
  loadHm3Art,
} from "./hm3Art";

/** For how many ticks a mark is shown, when it begins to fade, and how long its slot is taken. */
const HIT_DURATION = 50;
const FADE_START = 40;
const SLOT_LIFETIME = 70;

/** Where the marks of the four slots are, from the middle of the one who was hit. */
const STACK_Y: readonly number[] = [0, -28, 28, -56];

/** What the types of hits mean here. */
const Mask = {
  CRITICAL: 1,
  POISON: 2,
  LIGHT_YELLOW: 3,
  HEAL: 4,
  DARK_CRITICAL: 6,
  VENOM: 7,
} as const;

const Icon = { RANGED: 1, MAGIC: 2, BLUE_SHIELD: 5 } as const;

/** How much of an icon lies on its brush. */
const ICON_OVERLAP = 8;
/** The number of a critical hit is in the middle of a box of this width, so far into its splash. */
const CRITICAL_BOX = 40;
const CODE_0 = 48;

export class Hm3Hitsplats {
  private art: Hm3Art | null = null;
  private readonly source: (name: string) => DecodedImage | null;

  /** The source answers null for a picture that is still on its way. */
  constructor(source: (name: string) => DecodedImage | null) {
    this.source = source;
  }

  /** Fetches the pictures that are still missing, so that they are there when somebody is hit. */
  prepare(): void {
    this.art ??= loadHm3Art(this.source);
  }

  /** Draws a mark of somebody whose middle is at that point. */
  draw(
    raster: Raster2D,
    entity: Entity,
    slot: number,
    middle: Readonly<ScreenPoint>,
    loopCycle: number,
    tenfoldHits: boolean,
  ): void {
    const age = SLOT_LIFETIME - (entity.hitExpiry[slot] - loopCycle);
    if (this.art === null || age < 0 || age >= HIT_DURATION) return;
    const damage = entity.hitDamage[slot];
    if (damage <= 0) return;
    const fade = (HIT_DURATION - age) / (HIT_DURATION - FADE_START);
    const scale = tenfoldHits ? 10 : 1;
    drawSplat(
      raster,
      this.art,
      middle.x,
      middle.y + STACK_Y[slot],
      entity.hitType[slot],
      entity.hitIcon[slot],
      String(damage * scale),
      Math.max(entity.hitSoak[slot] * scale, 0),
      age < FADE_START ? OPAQUE : Math.trunc(fade * OPAQUE),
    );
  }
}

function drawSplat(
  raster: Raster2D,
  art: Hm3Art,
  x: number,
  y: number,
  mask: number,
  icon: number,
  damage: string,
  soak: number,
  opacity: number,
): void {
  let soakX = x + CRITICAL_BOX;
  if (mask === Mask.CRITICAL || mask === Mask.DARK_CRITICAL) {
    drawCritical(raster, criticalOf(art, icon), damage, x, y, opacity);
  } else {
    const [brush, sign] = brushOf(art, mask, icon);
    const width = brushWidth(art, brush, sign, damage);
    const left = x - Math.trunc(width / 2);
    drawBrushSplat(raster, art, brush, sign, damage, left, y, opacity);
    soakX = x + Math.trunc(width / 2) + 2;
  }
  if (soak > 0) {
    drawBrushSplat(raster, art, art.cyan, art.soakIcon, String(soak), soakX, y, opacity);
  }
}

function criticalOf({ melee, ranged, magic }: Hm3Art, icon: number): Critical {
  if (icon === Icon.RANGED) return ranged;
  return icon === Icon.MAGIC ? magic : melee;
}

function brushOf(
  art: Hm3Art,
  mask: number,
  icon: number,
): readonly [brush: Brush, sign: DecodedImage | null] {
  switch (mask) {
    case Mask.POISON:
      return [art.poison, null];
    case Mask.VENOM:
      return [art.venom, null];
    case Mask.LIGHT_YELLOW:
      return [art.yellowDim, null];
    case Mask.HEAL:
      return [art.purple, art.healIcon];
    default: {
      const brush = icon === Icon.BLUE_SHIELD ? art.cyan : art.red;
      return [brush, art.combatIcons[icon] ?? null];
    }
  }
}

function drawCritical(
  raster: Raster2D,
  { splash, digits, offsetX, offsetY }: Critical,
  damage: string,
  x: number,
  y: number,
  opacity: number,
): void {
  const left = x - Math.trunc(splash.width / 2);
  const top = y - Math.trunc(digits.image.height / 2);
  blitImage(raster, splash, left + offsetX, top + offsetY, opacity);
  const margin = Math.trunc((CRITICAL_BOX - digitsWidth(digits, damage)) / 2);
  drawDigits(raster, digits, damage, left + CRITICAL_BOX + margin, top, opacity);
}

const signWidth = (sign: DecodedImage | null): number => (sign ? sign.width - ICON_OVERLAP : 0);

/** The width of as many middle pieces as the number needs. */
const midWidth = ({ digits }: Hm3Art, { mid }: Brush, text: string): number =>
  Math.max(Math.ceil(digitsWidth(digits, text) / mid.width), 1) * mid.width;

const brushWidth = (art: Hm3Art, brush: Brush, sign: DecodedImage | null, text: string): number =>
  signWidth(sign) + brush.left.width + midWidth(art, brush, text) + brush.right.width;

function drawBrushSplat(
  raster: Raster2D,
  art: Hm3Art,
  brush: Brush,
  sign: DecodedImage | null,
  text: string,
  x: number,
  y: number,
  opacity: number,
): void {
  const { left, mid, right, offsetY } = brush;
  const top = y - Math.trunc(art.digits.image.height / 2);
  const brushTop = top + offsetY;
  const brushLeft = x + signWidth(sign);
  const start = brushLeft + left.width;
  const width = midWidth(art, brush, text);
  blitImage(raster, left, brushLeft, brushTop, opacity);
  for (let across = 0; across < width; across += mid.width) {
    blitImage(raster, mid, start + across, brushTop, opacity);
  }
  blitImage(raster, right, start + width, brushTop, opacity);
  if (sign) {
    const signTop = brushTop + Math.trunc(mid.height / 2) - Math.trunc(sign.height / 2);
    blitImage(raster, sign, x, signTop, opacity);
  }
  const margin = Math.trunc((width - digitsWidth(art.digits, text)) / 2);
  drawDigits(raster, art.digits, text, start + margin, top, opacity);
}

function digitsWidth({ inkWidth }: DigitStrip, text: string): number {
  let width = 0;
  for (let i = 0; i < text.length; i++) width += inkWidth[text.charCodeAt(i) - CODE_0];
  return width;
}

function drawDigits(
  raster: Raster2D,
  { image, inkLeft, inkWidth }: DigitStrip,
  text: string,
  x: number,
  y: number,
  opacity: number,
): void {
  const cell = cellWidth(image);
  let pen = x;
  for (let i = 0; i < text.length; i++) {
    const digit = text.charCodeAt(i) - CODE_0;
    const width = inkWidth[digit];
    const left = digit * cell + inkLeft[digit];
    blitRegion(raster, image, left, 0, width, image.height, pen, y, opacity);
    pen += width;
  }
}
