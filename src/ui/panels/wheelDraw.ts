// Draws a wheel of fortune. Each frame is also a step of its spin: one that isn't drawn waits.
import { fillPieSector, type PieSector, strokePieSector } from "../../rendering/pixels/pieArc";
import type { Raster2D } from "../../rendering/pixels/Raster2D";
import { drawSprite, drawSpriteBlended } from "../../rendering/sprites/sprite";
import type { Wheel } from "../components/widget";
import type { PanelStages } from "./panelStages";
import { ARC_LENGTH, updateWheel, WHEEL_SEGMENTS } from "./wheelOfFortune";

/**
 * Draws the wheel in layers: the coloured segments, the items' icons over them and the marker on
 * top. renderWheel first moves the spin on by one step, so that segments and items share one
 * angle, and calls reportStop in the frame in which the spin ends. Of the panel's stages it needs
 * just the two sources of pictures.
 */
type WheelStages = Pick<PanelStages, "itemIcon" | "storeSprite">;

const MARKER_SPRITE = 1679;
const DIAMETER = 210;
const RADIUS = DIAMETER / 2;
const STROKE = 2;
const OPAQUE = 255;
const ICON_DISTANCE = DIAMETER / 3;
const MARKER_RISE = 17;
const OUTLINE_COLOUR = 0x2c261e;

const BROWN = 0x3f372c;
const GOLD = 0xbda020;
const TURQUOISE = 0x69e1d2;
const PURPLE = 0x622f80;
/** Clockwise; the first item lies on the second segment. Whatever the items are, the colours stay. */
const SEGMENT_COLOURS: readonly number[] = [
  ...[BROWN, GOLD, TURQUOISE, BROWN, BROWN],
  ...[BROWN, PURPLE, BROWN, BROWN, BROWN],
];

export function renderWheel(
  raster: Raster2D,
  wheel: Wheel,
  x: number,
  y: number,
  stages: WheelStages,
  reportStop: () => void,
): void {
  // updateWheel answers true once for each spin, as it makes the wheel inactive at the same time.
  if (updateWheel(wheel)) reportStop();
  drawSegments(raster, wheel, x, y);
  drawItems(raster, wheel, x, y, stages);
  const marker = stages.storeSprite(MARKER_SPRITE);
  if (marker) {
    drawSpriteBlended(raster, marker, x + RADIUS - (marker.width >> 1), y - MARKER_RISE);
  }
}

/** One record for all, as each frame has ten of them. */
const sector: PieSector = {
  x: 0,
  y: 0,
  width: DIAMETER,
  height: DIAMETER,
  startDeg: 0,
  sweepDeg: ARC_LENGTH,
};

function drawSegments(raster: Raster2D, { angle }: Wheel, x: number, y: number): void {
  // Moved by the stroke's width to leave room for the outline; drawItems adds the same to its
  // centre.
  sector.x = x + STROKE;
  sector.y = y + STROKE;
  for (let segment = 0; segment < WHEEL_SEGMENTS; segment++) {
    // Sectors count against the clock, the wheel's angle with it, hence the minus. At angle 0,
    // segment 1 starts at -36 and sweeps back to 0, which is where the first item lies.
    sector.startDeg = -(angle + segment * ARC_LENGTH);
    fillPieSector(raster, sector, SEGMENT_COLOURS[segment], OPAQUE);
    strokePieSector(raster, sector, STROKE, OUTLINE_COLOUR);
  }
}

function drawItems(
  raster: Raster2D,
  { angle, items }: Wheel,
  x: number,
  y: number,
  stages: WheelStages,
): void {
  const centreX = x + RADIUS + STROKE;
  const centreY = y + RADIUS + STROKE;
  for (let i = 0; i < items.length; i++) {
    const icon = stages.itemIcon(items[i], 1);
    if (!icon) return;
    // The half puts an item in the middle of its arc. With y growing downwards the angle runs
    // clockwise: at angle 0 the first item is at 18 degrees, around x + 173 and y + 128.
    const turn = ((angle + (i + 0.5) * ARC_LENGTH) * Math.PI) / 180;
    const middleX = Math.trunc(centreX + ICON_DISTANCE * Math.cos(turn));
    const middleY = Math.trunc(centreY + ICON_DISTANCE * Math.sin(turn));
    drawSprite(raster, icon, middleX - (icon.width >> 1), middleY - (icon.height >> 1));
  }
}
