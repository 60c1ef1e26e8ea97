// Joins what the host can draw interfaces with; without the rest, they are drawn as far as that goes.
import { type SpriteSources, spriteResolver } from "../ui/components/spriteResolver";
import type { WidgetDrawContext } from "../ui/drawing/widgetDrawContext";

type Required = "raster" | "widget" | "font" | "report";

export type WidgetDrawConfig = Pick<WidgetDrawContext, Required> &
  Partial<Omit<WidgetDrawContext, Required | "sprite">> & { readonly sprites: SpriteSources };

const nothing = () => null;
const no = () => false;
const none = () => -1;

/**
 * Each context that doesn't pass its own `forceVisible` shares this one set, so an id added to it
 * would show up in all of them. `satisfies` checks the entries but keeps their exact keys, which
 * lets the compiler prove that the context below is complete.
 */
const DEFAULTS = {
  forceVisible: new Set<number>(),
  spriteById: nothing,
  spellSprite: nothing,
  displayedSprite: nothing,
  scrollbarSprites: nothing,
  item: nothing,
  itemIcon: nothing,
  dynamicButton: nothing,
  models: null,
  aspect: null,
  isSelected: no,
  evaluate: () => 0,
  canCastSpell: no,
  autocastId: none,
  aimedSpellId: () => 0,
  loggingIn: no,
  backDialogId: none,
  awaitingServer: no,
  processContentType: () => {},
  pointer: nothing,
  hovered: no,
  spriteHovered: no,
  hoveredWidgetId: none,
  selectedSlot: no,
  draggingSlot: no,
  dragOffset: () => ({ x: 0, y: 0 }),
  dropdown: null,
  wheel: null,
  townhall: null,
  voteStreak: null,
  dealCredit: null,
  kesh: null,
} satisfies Partial<WidgetDrawContext>;

export function widgetDrawContext({ sprites, ...inputs }: WidgetDrawConfig): WidgetDrawContext {
  // `inputs` comes last so that what the host gives wins over the defaults. A key that is present
  // but undefined also wins, and leaves no default behind.
  return { ...DEFAULTS, sprite: spriteResolver(sprites), ...inputs };
}

/** What the host can draw, for the diagnostics. */
export function widgetDrawCoverage(config: WidgetDrawConfig) {
  // The answer holds only for the moment of the call: a font that is null now counts as lacking.
  const hasSmallFont = config.font(0) !== null;
  return {
    sprites: true,
    fonts: hasSmallFont,
    items: config.item !== undefined && config.itemIcon !== undefined,
    models: Boolean(config.models),
    scrollbars: Boolean(config.scrollbarSprites?.()),
    dropdowns: Boolean(config.dropdown) && hasSmallFont && config.font(1) !== null,
  };
}
