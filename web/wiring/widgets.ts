// Draws the interfaces of this page: those of the game, and the heads on the login screen.
import { type Ev5Sprites, ev5Sprites } from "../../src/app/ev5SpriteRoot";
import {
  type WidgetDrawConfig,
  widgetDrawContext,
  widgetDrawCoverage,
} from "../../src/app/widgetDrawRoot";
import type { Point } from "../../src/core/geometry";
import { Raster2D } from "../../src/rendering/pixels/Raster2D";
import { SPELL_BY_WIDGET } from "../../src/ui/components/generated/spellDefinitions";
import {
  processInterfaceAnimation,
  resetInterfaceAnimation,
} from "../../src/ui/components/interfaceAnimation";
import type { Widget } from "../../src/ui/components/widget";
import { aspectDrawContext } from "../../src/ui/drawing/aspectDraw";
import {
  CENTRAL_INTERFACE_HEIGHT,
  CENTRAL_INTERFACE_WIDTH,
  drawScaled,
  placeInPicture,
  SCALED_INTERFACE_SENTINEL,
} from "../../src/ui/drawing/scaledInterface";
import { getRunes } from "../../src/ui/drawing/spellRunes";
import { drawSpellTooltip } from "../../src/ui/drawing/spellTooltip";
import { drawInterface } from "../../src/ui/drawing/widgetDraw";
import type { WidgetDrawContext } from "../../src/ui/drawing/widgetDrawContext";
import { widgetStats } from "../storeSprites";
import { contentFiller } from "./contents";
import { scriptContext, spellContext, type WidgetsHost, widgetInputs } from "./widgetInputs";
import { type WidgetModelRoot, wireWidgetModels } from "./widgetModels";

interface AnimationStats {
  calls: number;
  moved: number;
  lastElapsed: number;
  /** The interfaces that were moved on. */
  readonly roots: number[];
  /** Frames of the HUD, and what was open in the last one. */
  passes: number;
  lastOpenInterface: number;
  lastWalkable: number;
}

const NEVER_OPEN = -2;
const newAnimationStats = (): AnimationStats => ({
  calls: 0,
  moved: 0,
  lastElapsed: -1,
  roots: [],
  passes: 0,
  lastOpenInterface: NEVER_OPEN,
  lastWalkable: NEVER_OPEN,
});

export interface Widgets {
  readonly models: WidgetModelRoot;
  /** For the diagnostics: how the models of interfaces moved, and what scripts got for sprites. */
  readonly animation: AnimationStats;
  readonly scriptSprites: Ev5Sprites["stats"];
  /** What can be drawn by now, for the diagnostics. */
  coverage(): ReturnType<typeof widgetDrawCoverage>;
  /** With `confineClip`, nothing is drawn outside the raster's own clip. */
  drawWidgets(root: Widget, x: number, y: number, confineClip?: boolean): void;
  /** Draws a root of the main interface's size smaller, for narrow phones. */
  drawScaledCentralInterface(root: Widget, originX: number, originY: number, scale: number): void;
  /** Says what the spell under the pointer needs; (panelX, panelY) is where the spellbook stands. */
  drawSpellTooltipIfHovered(panelX: number, panelY: number): void;
  /** Moves the models under an interface on by some ticks; answers whether any moved. */
  advanceAnimation(elapsed: number, interfaceId: number): boolean;
  resetAnimation(interfaceId: number): void;
}

/** The box about a spell lies in the half of the spellbook where the pointer isn't. */
const HALF_SPELLBOOK = 135;

export function wireWidgets(host: WidgetsHost): Widgets {
  const { boot, icons, input, pointer, screen } = host;
  const scripts = scriptContext(host);
  const inputs = widgetInputs(host, scripts);
  const models = wireWidgetModels(host);
  const scriptSprites = ev5Sprites(() => boot.archives?.sprites_hm2 ?? null, icons.icon);

  const configFor = (raster: Raster2D): WidgetDrawConfig => ({
    ...inputs,
    processContentType: contentFiller(host, models.cache, raster),
    raster,
    models: models.over(raster),
    aspect: {
      viewport: screen.layout.viewport,
      context: aspectDrawContext(raster, {
        widget: inputs.widget,
        font: inputs.font,
        report: inputs.report,
        item: icons.item,
        itemSprite: scriptSprites.itemSprite,
        groupSprite: scriptSprites.groupSprite,
      }),
    },
  });
  const config = configFor(screen.raster);
  const drawing = widgetDrawContext(config);
  const animation = newAnimationStats();
  let scaled: WidgetDrawContext | null = null;
  let scaledPointer: Point | null = null;
  let shownScale = 1;

  return {
    models,
    animation,
    scriptSprites: scriptSprites.stats,
    coverage: () => widgetDrawCoverage(config),
    drawWidgets(root, x, y, confineClip) {
      widgetStats.trees++;
      drawInterface(root, drawing, x, y, 0, 0, confineClip);
    },
    drawScaledCentralInterface(root, originX, originY, scale) {
      scaled ??= widgetDrawContext({
        ...configFor(new Raster2D(CENTRAL_INTERFACE_WIDTH, CENTRAL_INTERFACE_HEIGHT)),
        pointer: () => scaledPointer,
        // What a finger drags stays under it.
        dragOffset(widget, slot) {
          const { x, y } = drawing.dragOffset(widget, slot);
          return { x: Math.trunc(x / shownScale), y: Math.trunc(y / shownScale) };
        },
      });
      shownScale = scale;
      const pointer = drawing.pointer();
      scaledPointer = pointer && placeInPicture(pointer, originX, originY, scale);
      scaled.raster.clear(SCALED_INTERFACE_SENTINEL);
      scaled.raster.resetClip();
      drawInterface(root, scaled, 0, 0);
      drawScaled(screen.raster, scaled.raster, originX, originY, scale);
    },
    drawSpellTooltipIfHovered(panelX, panelY) {
      const spell = SPELL_BY_WIDGET[pointer.areas.tabHoverInterface];
      if (!spell) return;
      const regular = host.fonts.regular;
      const spells = spellContext(host);
      drawSpellTooltip({
        raster: screen.raster,
        spell,
        anchorX: panelX + 4,
        anchorY: panelY + 15,
        highLevelSpell: input.mouse.sampled.y > panelY + HALF_SPELLBOOK,
        smallFont: host.fonts.small,
        measureRegular: (text) => regular.measure(text),
        runeIcon: (id, amount) => icons.icon(id, amount, 0),
        runesHeld(id) {
          const held = getRunes(spells, id);
          return Number.isFinite(held) ? String(held) : "*";
        },
      });
    },
    advanceAnimation(elapsed, interfaceId) {
      animation.calls++;
      animation.lastElapsed = elapsed;
      if (!animation.roots.includes(interfaceId)) animation.roots.push(interfaceId);
      try {
        const hasMoved = processInterfaceAnimation(elapsed, interfaceId, scripts);
        if (hasMoved) animation.moved++;
        return hasMoved;
      } catch (error) {
        host.reportFrameError(`interface ${interfaceId} can't move`, error);
        return false;
      }
    },
    resetAnimation: (interfaceId) => resetInterfaceAnimation(interfaceId, scripts),
  };
}
