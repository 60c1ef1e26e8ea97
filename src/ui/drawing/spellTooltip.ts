// The box beside the spellbook that says what the spell under the pointer does and needs.

import type { Raster2D } from "../../rendering/pixels/Raster2D";
import { drawSprite, type Sprite } from "../../rendering/sprites/sprite";
import type { Font } from "../../rendering/text/font";
import type { SpellDefinition } from "../components/spellTable";

export interface SpellTooltip {
  readonly raster: Raster2D;
  readonly spell: SpellDefinition;
  readonly anchorX: number;
  readonly anchorY: number;
  /** The pointer is low, so the box keeps to the top. */
  readonly highLevelSpell: boolean;
  readonly smallFont: Font;
  /** The width of a text in the regular font. */
  measureRegular(text: string): number;
  runeIcon(id: number, amount: number): Sprite | null;
  runesHeld(id: number): string;
}

const BOX_WIDTH = 182;
const BOX_CENTRE = BOX_WIDTH / 2;
/** From the anchor down to the foot of a box that keeps to the bottom. */
const BOX_FOOT = 233;
const BOX_OUTER = 0x726451;
const BOX_INNER = 0x2e2b23;
const BOX_FILL = 0x000000;
const BOX_FILL_ALPHA = 225;
const NAME_COLOUR = 0xff981f;
const DESCRIPTION_COLOUR = 0xaf6a1a;
const COUNT_COLOUR = 0xff0000;
/** A rune whose icon sits low in its picture. */
const TALL_RUNE_ID = 22208;

export function drawSpellTooltip(input: SpellTooltip): void {
  const { raster, spell, smallFont, measureRegular } = input;
  const wraps = spellNameWraps(spell, measureRegular);
  const height = spellTooltipHeight(spell, wraps);
  const left = input.anchorX;
  const top = input.anchorY + (input.highLevelSpell ? 0 : BOX_FOOT - height);
  raster.outlineRect(left, top, BOX_WIDTH, height, BOX_OUTER);
  raster.outlineRect(left + 1, top + 1, BOX_WIDTH - 2, height - 2, BOX_INNER);
  raster.alphaFillRect(left + 2, top + 2, BOX_WIDTH - 3, height - 3, BOX_FILL, BOX_FILL_ALPHA);

  let baseline = top + 15;
  const write = (text: string, colour: number) =>
    smallFont.drawEffectCentered(raster, text, left + BOX_CENTRE, baseline, colour);
  const name = levelPrefix(spell) + spell.displayName;
  const lastSpace = name.lastIndexOf(" ");
  if (wraps) {
    write(name.slice(0, lastSpace), NAME_COLOUR);
    baseline += 12;
    write(name.slice(lastSpace + 1), NAME_COLOUR);
    baseline += 4;
  } else {
    write(name, NAME_COLOUR);
  }
  baseline += 15;
  for (const line of spell.description.split("\n")) {
    write(line, DESCRIPTION_COLOUR);
    baseline += 10;
  }
  drawRunes(input, left, baseline - 4);
}

function drawRunes(input: SpellTooltip, left: number, baseline: number): void {
  const { raster, smallFont } = input;
  const { runes } = input.spell;
  const part = Math.trunc(BOX_WIDTH / runes.length);
  for (const [i, { id, amount }] of runes.entries()) {
    const centre = left + 1 + part * i + Math.trunc(part / 2);
    const icon = input.runeIcon(id, amount);
    if (icon) drawSprite(raster, icon, centre - 14, baseline - (id === TALL_RUNE_ID ? 6 : 4));
    const count = `${input.runesHeld(id)}/${amount}`;
    smallFont.drawEffectCentered(raster, count, centre, baseline + 40, COUNT_COLOUR);
  }
}

const levelPrefix = ({ magicLevel }: SpellDefinition): string => `Level ${magicLevel}: `;

/** Whether the name takes two lines; the level counts twice, which leaves some room beside it. */
function spellNameWraps(spell: SpellDefinition, measureRegular: (text: string) => number): boolean {
  return measureRegular(levelPrefix(spell) + spell.magicLevel + spell.displayName) > BOX_WIDTH;
}

export function spellTooltipHeight(spell: SpellDefinition, multiLineName: boolean): number {
  const lines = spell.description.split("\n").length;
  return 25 + (multiLineName ? 18 : 0) + 10 * lines + (spell.runes.length > 0 ? 45 : 0);
}
