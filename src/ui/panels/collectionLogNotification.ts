// Tells the player of a new item in his collection log: a small box that slides in at the top of the
// screen, stays, and slides out again. Those that come together are shown one after the other.
import type { Raster2D } from "../../rendering/pixels/Raster2D";
import { drawSprite, type Sprite } from "../../rendering/sprites/sprite";
import { parseVmInt } from "../components/numberFormat";
import type { PanelStages } from "./panelStages";

interface CollectionLogUnlock {
  readonly itemId: number;
  /** As the server sent it, or else that of the item. */
  name: string | null;
  /** The item's icon, as far as it has arrived. */
  sprite: Sprite | null;
}

export interface CollectionLogNotificationState {
  /** Those that wait. */
  readonly queue: CollectionLogUnlock[];
  current: CollectionLogUnlock | null;
  /** When that was first shown, in milliseconds. */
  startTime: number;
}

type CollectionLogStages = Pick<PanelStages, "fonts" | "itemIcon" | "itemName">;

const CLOG_MAX_QUEUED = 25;
const UNKNOWN_ITEM = "Unknown item";

const SLIDE_MS = 600;
const HOLD_MS = 3600;
const TOTAL_MS = SLIDE_MS + HOLD_MS + SLIDE_MS;

const MIN_WIDTH = 190;
const CLOG_HEIGHT = 56;
const TOP_MARGIN = 4;
const ICON_AREA = 46;
const ICON_SIZE = 32;
const TEXT_PADDING = 10;

const TITLE = "Collection log";
const SUBTITLE = "New item:";
const TITLE_COLOR = 0xff981f;
const NAME_COLOR = 0xffffff;
const SHADOW = 0;
const BACKGROUND_COLOR = 0x3e3529;
const BACKGROUND_OPACITY = 235;
/** From the outermost one inwards. */
const BORDER_COLORS: readonly number[] = [0x0e0e0c, 0x5a5245, 0x2e2b23];
const BORDER_OPACITY = 255;

export const newCollectionLogNotificationState = (): CollectionLogNotificationState => ({
  queue: [],
  current: null,
  startTime: 0,
});

/** Takes "clogunlock##ITEM" with or without "##NAME"; what names no item is ignored. */
export function handleCollectionLogMessage(
  { queue }: CollectionLogNotificationState,
  message: string,
): void {
  const [, id = "", name = null] = message.split("##");
  const itemId = parseVmInt(id.trim());
  if (itemId === null || queue.length >= CLOG_MAX_QUEUED) return;
  queue.push({ itemId, name, sprite: null });
}

export function drawCollectionLogNotification(
  raster: Raster2D,
  state: CollectionLogNotificationState,
  centreX: number,
  now: number,
  stages: CollectionLogStages,
): void {
  if (!state.current) {
    state.current = state.queue.shift() ?? null;
    state.startTime = now;
  }
  if (!state.current) return;
  const elapsed = now - state.startTime;
  if (elapsed >= TOTAL_MS) state.current = null;
  else drawBox(raster, state.current, centreX, topAt(elapsed), stages);
}

function topAt(elapsed: number): number {
  const travel = TOP_MARGIN + CLOG_HEIGHT;
  if (elapsed < SLIDE_MS) return Math.trunc((travel * elapsed) / SLIDE_MS) - CLOG_HEIGHT;
  const leaving = Math.max(elapsed - SLIDE_MS - HOLD_MS, 0);
  return TOP_MARGIN - Math.trunc((travel * leaving) / SLIDE_MS);
}

function drawBox(
  raster: Raster2D,
  unlock: CollectionLogUnlock,
  centreX: number,
  y: number,
  stages: CollectionLogStages,
): void {
  const { bold, regular } = stages.fonts;
  unlock.name ||= stages.itemName(unlock.itemId) || UNKNOWN_ITEM;
  unlock.sprite = stages.itemIcon(unlock.itemId, 1);
  const { name, sprite } = unlock;
  const textWidth = Math.max(bold.measure(TITLE), regular.measure(SUBTITLE), regular.measure(name));
  const width = Math.max(MIN_WIDTH, ICON_AREA + TEXT_PADDING + textWidth);
  const x = centreX - Math.trunc(width / 2);

  const inset = BORDER_COLORS.length;
  raster.fillRect(
    x + inset,
    y + inset,
    width - 2 * inset,
    CLOG_HEIGHT - 2 * inset,
    BACKGROUND_COLOR,
    BACKGROUND_OPACITY,
  );
  for (let i = 0; i < inset; i++) {
    const colour = BORDER_COLORS[i];
    raster.drawRect(x + i, y + i, width - 2 * i, CLOG_HEIGHT - 2 * i, colour, BORDER_OPACITY);
  }

  if (sprite) drawSprite(raster, sprite, x + 9, y + (CLOG_HEIGHT - ICON_SIZE) / 2);
  const textX = x + ICON_AREA + Math.trunc((width - ICON_AREA - TEXT_PADDING) / 2);
  bold.drawEffectCentered(raster, TITLE, textX, y + 18, TITLE_COLOR, SHADOW);
  regular.drawEffectCentered(raster, SUBTITLE, textX, y + 33, TITLE_COLOR, SHADOW);
  regular.drawEffectCentered(raster, name, textX, y + 47, NAME_COLOR, SHADOW);
}
