// Figures for developers over the 3D view: how fast it is drawn, what it takes, and where the player is.
import { NO_SHADOW } from "../../rendering/text/BitmapFont";
import type { Draw3dScreenStages, Draw3dScreenState, HudText, MemoryReading } from "./hudState";

/** The most and the least memory that has been in use, in bytes. */
export interface MemoryHighWater {
  highest: number;
  lowest: number;
}

/**
 * Starts with the infinities reversed, so that the first reading, whatever it is, becomes both the
 * highest and the lowest.
 */
export const newMemoryHighWater = (): MemoryHighWater => ({
  highest: Number.NEGATIVE_INFINITY,
  lowest: Number.POSITIVE_INFINITY,
});

const YELLOW = 0xffff00;
const RED = 0xff0000;
const SLOW_FPS = 15;
const LEFT = 5;
const RIGHT = 507;

/**
 * Stands in when the host has no memory stage: the use then counts as 0 bytes, in the high-water
 * marks too.
 */
const NO_READING: MemoryReading = { total: 0, free: 0 };
const kilobytes = (bytes: number): number => Math.trunc(bytes / 1024);
/**
 * Whole megabytes, rounded towards zero: 1,572,864 bytes are 1536 kilobytes and show as 1.
 */
const megabytes = (bytes: number): number => kilobytes(kilobytes(bytes));

const mouseText = ({ mouse }: Draw3dScreenState): string =>
  `Mouse X: ${mouse.x} , Mouse Y: ${mouse.y}`;

export function drawFrameRate(
  state: Draw3dScreenState,
  stages: Draw3dScreenStages,
  memory: MemoryHighWater,
): void {
  const { total, free } = stages.memory?.() ?? NO_READING;
  const used = total - free;
  // Both marks take in this frame's reading before they are drawn, so neither is still infinite
  // when it becomes text. They move on even if the host can't draw the lines.
  memory.highest = Math.max(memory.highest, used);
  memory.lowest = Math.min(memory.lowest, used);

  const { fps } = state;
  const right = stages.drawSmallRight;
  // Exactly 15 frames a second is still yellow.
  right?.(`Fps:${fps}`, RIGHT, 20, fps < SLOW_FPS ? RED : YELLOW, NO_SHADOW);
  right?.(`Alloc. Memory:${megabytes(total)} MB`, RIGHT, 35, YELLOW, NO_SHADOW);
  right?.(`Used Memory:${megabytes(used)} MB`, RIGHT, 51, YELLOW, NO_SHADOW);
  right?.(`Lowest Memory:${megabytes(memory.lowest)} MB`, RIGHT, 67, YELLOW, NO_SHADOW);
  right?.(`Highest Memory:${megabytes(memory.highest)} MB`, RIGHT, 83, YELLOW, NO_SHADOW);
  stages.drawSmall?.(mouseText(state), LEFT, 314, YELLOW, NO_SHADOW);
}

export function drawClientData(state: Draw3dScreenState, stages: Draw3dScreenStages): void {
  const draw = stages.drawSmall;
  if (!draw) return;
  const { total, free } = stages.memory?.() ?? NO_READING;
  const { fps, layout, world } = state;
  const { baseX, baseY } = world;
  const { x: localX, y: localY } = world.localPlayer;
  // A tile is 128 units wide, and the first 6 of them count towards the tile before: with baseX
  // 3200, a localX of 133 gives 3200 and 134 gives 3201.
  const tileX = baseX + ((localX - 6) >> 7);
  const tileY = baseY + ((localY - 6) >> 7);
  drawLine(draw, 240, `Fps: ${fps}`);
  drawLine(draw, 254, `Mem: ${kilobytes(total - free)}k`);
  drawLine(draw, 269, mouseText(state));
  drawLine(draw, 284, `Coords: ${tileX}, ${tileY} ${localX} ${localY}`);
  drawLine(draw, 299, `Client resolution: ${layout.canvasWidth}x${layout.canvasHeight}`);
  // Shows 0 when the host has no stage for the region.
  drawLine(draw, 329, `Region id: ${stages.regionId?.() ?? 0}`);
}

const drawLine = (draw: HudText, y: number, text: string): void =>
  draw(text, LEFT, y, YELLOW, NO_SHADOW);
