// What interfaces are drawn with in this page, whatever they are drawn into. All of it is read at each
// draw, so that one set serves the login screen and the game.
import { UNPACK_FONTS } from "../../src/app/clientLoad";
import { spriteKey } from "../../src/app/clientLoadStages";
import type { WidgetDrawConfig } from "../../src/app/widgetDrawRoot";
import type { Font } from "../../src/rendering/text/font";
import { SPELL_BY_WIDGET } from "../../src/ui/components/generated/spellDefinitions";
import type { AnimationContext } from "../../src/ui/components/interfaceAnimation";
import { evaluateScript, isSelected } from "../../src/ui/components/valueScripts";
import { isSpellCastable, type SpellContext } from "../../src/ui/drawing/spellRunes";
import { dragOffset, isDragged, type WidgetPointer } from "../../src/ui/drawing/widgetPointer";
import type { Host } from "../host";
import { dealCreditPainter, voteStreakPainter } from "./canvasPanels";
import { dropdownPainter } from "./dropdowns";
import { keshPainter, wheelPainter } from "./prizes";
import { scrollbarSprites } from "./scrollbars";
import { townhallPainter } from "./townhallBoard";
import { widgetLookup } from "./widgetLookup";

/**
 * Supplies the part of the widget drawing configuration that doesn't depend on the raster, along
 * with the contexts for spells, value scripts and animations. Most entries are small functions
 * over the host's live state, so they can be made before the assets are loaded and still answer
 * correctly afterwards. The scripts' context is made first and passed to widgetInputs, which
 * evaluates widgets with it.
 */
export interface WidgetsHost
  extends Pick<
    Host,
    | "archiveSprite"
    | "boot"
    | "definitions"
    | "entities"
    | "fonts"
    | "game"
    | "icons"
    | "input"
    | "menu"
    | "models"
    | "reportFrameError"
    | "screen"
    | "settings"
    | "storeSprite"
    | "ui"
    | "world"
  > {
  readonly pointer: WidgetPointer;
  /**
   * A function, because the login can be replaced or absent after the inputs were made.
   */
  login(): Host["login"];
}

/** The sprite store that holds the spells' icons. */
const SPELL_STORE = 4;
/**
 * The index of the magic level in the skills' currentLevels.
 */
const MAGIC = 6;

/** The components that were looked up as dynamic buttons, and were or weren't any, for the diagnostics. */
export const buttonStats = { resolved: 0, missed: 0 };

/** The fonts of interfaces, by their numbers there. */
export function fontLookup({ boot }: Pick<Host, "boot">): (index: number) => Font | null {
  return (index) => {
    // The number leads to a name and the name to a loaded font. A number outside the list and a
    // font that hasn't loaded both give null.
    const field = UNPACK_FONTS[index];
    return (field && boot.assets.fonts.get(field)) ?? null;
  };
}

/**
 * The fields left out belong to one raster; whoever draws adds them for each raster.
 */
type Inputs = Omit<WidgetDrawConfig, "raster" | "models" | "aspect" | "processContentType">;

export function widgetInputs(host: WidgetsHost, scripts: AnimationContext): Inputs {
  const { boot, icons, input, pointer, reportFrameError, storeSprite, ui } = host;
  // One context serves all spells: its level is a getter, so it doesn't go stale.
  const spells = spellContext(host);
  return {
    widget: widgetLookup(host),
    font: fontLookup(host),
    // One that can't be drawn stays so in every frame: each is told of now and then.
    report: ({ id }, error) => reportFrameError(`component ${id} can't be drawn`, error),

    sprites: {
      archive: (name, index) => boot.assets.sprites.get(spriteKey(name, index)) ?? null,
      store: storeSprite,
      backgroundPieces: () => boot.assets.backgroundSprites,
      itemIcon: icons.icon,
    },
    spriteById: host.archiveSprite,
    spellSprite: (id) => storeSprite(SPELL_STORE, id),
    // Only references into a sprite store are resolved here; other kinds, or none, give null.
    displayedSprite: ({ displayedSprite: ref }) =>
      ref?.kind === "store" ? storeSprite(ref.store, ref.id) : null,
    scrollbarSprites: scrollbarSprites(host),
    item: icons.item,
    itemIcon: icons.icon,
    dynamicButton(id) {
      // Lookups are counted, not distinct components: asking ten times for the same button adds
      // ten.
      const button = boot.assets.interfaces?.dynamicButton(id) ?? null;
      if (button) buttonStats.resolved++;
      else buttonStats.missed++;
      return button;
    },

    isSelected: (widget) => isSelected(widget, scripts),
    evaluate: (widget, index) => evaluateScript(widget, index, scripts),
    canCastSpell({ id }) {
      // A widget that is no spell has no entry and counts as not castable.
      const spell = SPELL_BY_WIDGET[id];
      return spell !== undefined && isSpellCastable(spell, spells);
    },
    autocastId: () => pointer.actions.autocastId,
    // The spell's id counts only while spellSelected is 1; otherwise the answer is 0, whatever id
    // is still stored.
    aimedSpellId: () => (pointer.selection.spellSelected === 1 ? pointer.actions.spellId : 0),
    loggingIn() {
      const login = host.login();
      // Compared with false on purpose: without a login the left side is undefined, and the answer
      // is false.
      return login?.loggedIn === false && login.state.loggingIn;
    },
    backDialogId: () => ui.stack.backDialogId,
    awaitingServer: () => ui.stack.awaitingServer,
    dropdown: dropdownPainter(host),
    kesh: keshPainter(host),
    townhall: townhallPainter(host),
    wheel: wheelPainter(host),
    dealCredit: dealCreditPainter(host),
    voteStreak: voteStreakPainter(host),

    // A negative x means that the pointer is nowhere on the canvas, so nothing can be hovered.
    pointer: () => (input.mouse.sampled.x < 0 ? null : input.mouse.sampled),
    hovered({ id }) {
      // Each area remembers its own hovered component; a match in one of the three is enough.
      const { worldHover, tabHoverInterface, chatHover } = pointer.areas;
      return id === worldHover || id === tabHoverInterface || id === chatHover;
    },
    spriteHovered: ({ id }) => id === pointer.hover.hoverSpriteId,
    // With nothing hovered the answer is -1.
    hoveredWidgetId: () => pointer.hover.hoveredWidget?.id ?? -1,
    selectedSlot({ id }, slot) {
      // The slot alone isn't enough, since other containers have the same slot numbers: the
      // interface must match too, and an item must be selected at all.
      const { itemSelected, lastItemSelectedInterface, lastItemSelectedSlot } = pointer.selection;
      return (
        itemSelected === 1 && lastItemSelectedInterface === id && lastItemSelectedSlot === slot
      );
    },
    draggingSlot: (widget, slot) => isDragged(pointer.drag, widget, slot),
    // Measured against the pointer as sampled, the same position that pointer() gives out.
    dragOffset: () => dragOffset(pointer.drag, input.mouse.sampled),
  };
}

/** What the runes of spells are counted in. */
export function spellContext(host: Pick<Host, "boot" | "ui">): SpellContext {
  return {
    container: widgetLookup(host),
    // Read at each check, so a boosted or drained level changes at once what can be cast.
    get magicLevel() {
      return host.ui.skills.currentLevels[MAGIC];
    },
  };
}

/** What value scripts and animations read. */
export function scriptContext({ boot, definitions, ui, world }: WidgetsHost): AnimationContext {
  return {
    ui,
    world,
    widget: widgetLookup({ boot }),
    varbit: (id) => definitions.varbit(id, true),
    sequence: definitions.sequence,
  };
}
