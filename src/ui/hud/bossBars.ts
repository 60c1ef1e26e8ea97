// The bars at the top of the view for a fight that many are in: the health of whom they fight, and the
// shield of a raid's enemy. The page raises neither.
import { idiv, toVmInt, vmDoubleString } from "../../core/vmMath";
import type { Raster2D } from "../../rendering/pixels/Raster2D";
import { NO_SHADOW } from "../../rendering/text/BitmapFont";
import type { Font } from "../../rendering/text/font";

const WHITE = 0xffffff;
const BLACK = 0;

const HP_BAR = { x: 10, y: 35, width: 117, height: 16, colour: 0x108a32 } as const;
const HP_BACKDROP_COLOUR = 0x631110;
const HP_BACKDROP_ALPHA = 50;
const HP_LABEL = { x: 68, y: 57 } as const;
const BELOW_SHIELD = 25;
/** Some have a longer name above their bar, and one shows its health otherwise. */
const HP_TALL_NAME = "Black Wyrm Queen";
const TALL_NAME_DROP = 40;
const HP_SKIPPED_NAME = "The Sleepless";

export interface BossBars {
  readonly hpOverlay: boolean;
  /** The place of the interface that frames the bar. */
  readonly hpWidgetX: number;
  readonly hpWidgetY: number;
  readonly hpWidgetText: string;
  readonly npcName: string | null;
  readonly currentHealth: number;
  readonly maximumHealth: number;
  readonly raidBar: boolean;
  readonly raidPhase: number;
  readonly raidPercentage: number;
}

export function drawHpBar(bars: Readonly<BossBars>, raster: Raster2D, smallFont: Font): void {
  const { hpOverlay, hpWidgetX, hpWidgetY, hpWidgetText, npcName, raidBar } = bars;
  if (!hpOverlay || npcName === HP_SKIPPED_NAME) return;
  const drop = npcName === HP_TALL_NAME ? TALL_NAME_DROP : raidBar ? BELOW_SHIELD : 0;
  const x = hpWidgetX + HP_BAR.x;
  const y = hpWidgetY + HP_BAR.y + drop;
  raster.fillRect(x, y, hpBarWidth(bars), HP_BAR.height, HP_BAR.colour);
  raster.alphaFillRect(x, y, HP_BAR.width, HP_BAR.height, HP_BACKDROP_COLOUR, HP_BACKDROP_ALPHA);
  smallFont.drawEffectCentered(raster, hpWidgetText, HP_LABEL.x, HP_LABEL.y + drop, WHITE, 1);
}

function hpBarWidth({ currentHealth, maximumHealth }: Readonly<BossBars>): number {
  const share = Math.fround(Math.fround(currentHealth) / Math.fround(maximumHealth));
  const percentage = toVmInt(Math.fround(share * 100));
  return Math.min(idiv(Math.imul(percentage, 7), 6), HP_BAR.width);
}

/** By the phase of the fight; the second has colours of its own. */
const SHIELD = { back: 0x0b0573, progress: 0x45eae4, text: 0xff0000 } as const;
const SHIELD_PHASE_TWO = 2;
const SECOND_SHIELD = { back: 0xb51102, progress: 0x017305, text: BLACK } as const;

export function raidShieldBar(
  { raidBar, raidPhase, raidPercentage }: Readonly<BossBars>,
  resized: boolean,
  raster: Raster2D,
  smallFont: Font,
): void {
  if (!raidBar) return;
  const { back, progress, text } = raidPhase === SHIELD_PHASE_TWO ? SECOND_SHIELD : SHIELD;
  const percentage = toVmInt(raidPercentage);
  const label = `${vmDoubleString(raidPercentage)}%`;
  if (resized) {
    raster.fillRect(5, 22, 400, 20, BLACK);
    raster.fillRect(7, 24, 396, 16, back);
    raster.fillRect(7, 24, 4 * percentage - 4, 16, progress);
    smallFont.drawEffectCentered(raster, label, 205, 37, text, NO_SHADOW);
  } else {
    raster.fillRect(105, 22, 300, 14, BLACK);
    raster.fillRect(106, 23, 298, 12, back);
    raster.fillRect(106, 23, 3 * percentage - 2, 12, progress);
    smallFont.drawEffectCentered(raster, label, 255, 33, text, NO_SHADOW);
  }
}
