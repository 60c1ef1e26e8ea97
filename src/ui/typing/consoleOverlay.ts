// The developers' console: a pane over the top of the picture with its last lines and the one being typed.

import type { Raster2D } from "../../rendering/pixels/Raster2D";
import { NO_SHADOW } from "../../rendering/text/BitmapFont";
import type { Fonts } from "../../rendering/text/fonts";
import type { World } from "../../world/World";
import { type ConsoleState, sendConsoleMessage } from "./console";

/**
 * Draws the console in two passes that share the colours and the left-to-right layout but not
 * their state. One fades in the pane and draws the prompt with the line being typed, the other
 * stacks the remembered messages above the rule. The second also writes: it puts the help into the
 * messages when they are nearly empty.
 */
const CONSOLE_HEIGHT = 334;
const CONSOLE_COLOUR = 0x513092;
const CONSOLE_ALPHA = 100;
const FADE_STEP = 10;
const RULE_Y = 315;
const INPUT_Y = 328;
const INPUT_X = 32;
const PROMPT = "-->";
const CARET = "|";
const BLINK_PERIOD = 20;
const BLINK_ON = 10;

const CONSOLE_LINES = 17;
/**
 * Baseline of the newest message; older ones go up by the pitch, so the seventeenth stands at 300
 * - 18 * 16 = 12.
 */
const FIRST_LINE_Y = 300;
const LINE_PITCH = 18;

const WHITE = 0xffffff;
const BLACK = 0;

const CONSOLE_HELP = [
  "Type 'commands' for a list of commands, 'cls' to clear the console, and 'info' for more",
  "information. Use the 'close'command or hit the '~' button to close the console.",
];

export interface ConsoleAssets {
  readonly raster: Raster2D;
  readonly fonts: Fonts;
  readonly world: Pick<World, "tick">;
}

/** Draws the pane and the line being typed. */
export function drawConsole(
  { consoleInput }: Readonly<ConsoleState>,
  pane: { consoleAlpha: number },
  { raster, fonts, world }: ConsoleAssets,
): void {
  // Each call adds one step, so from 0 the pane takes ten calls to reach 100. Nothing here lowers
  // it again.
  pane.consoleAlpha = Math.min(pane.consoleAlpha + FADE_STEP, CONSOLE_ALPHA);
  raster.alphaFillRect(0, 0, raster.width, CONSOLE_HEIGHT, CONSOLE_COLOUR, pane.consoleAlpha);
  raster.fillRect(0, RULE_Y, raster.width, 1, WHITE);
  // Ten ticks on, ten off: tick 25 leaves 5 and shows the caret, tick 35 leaves 15 and hides it.
  const caret = world.tick % BLINK_PERIOD < BLINK_ON ? CARET : "";
  fonts.bold.drawEffect(raster, PROMPT, 3, INPUT_Y, WHITE, BLACK);
  fonts.bold.drawEffect(raster, consoleInput + caret, INPUT_X, INPUT_Y, WHITE, BLACK);
}

/** Draws the last lines; an empty console tells how it is used. */
export function drawConsoleArea(state: ConsoleState, { raster, fonts }: ConsoleAssets): void {
  const { consoleMessages } = state;
  for (let i = 0; i < CONSOLE_LINES; i++) {
    const baseline = FIRST_LINE_Y - LINE_PITCH * i;
    fonts.small.drawEffect(raster, consoleMessages[i], 9, baseline, WHITE, NO_SHADOW);
  }
  // Runs after the drawing, so the help appears with the next call. Its two lines then fill slots
  // 0 and 1, which keeps it from being added again.
  if (consoleMessages[1] === "") {
    for (const line of CONSOLE_HELP) sendConsoleMessage(state, line, false);
  }
}
