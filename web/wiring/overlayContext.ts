// What the overlays of this page read and draw with.
import { spriteKey } from "../../src/app/clientLoadStages";
import { sceneHeightAt } from "../../src/map/groundHeight";
import type { Sprite } from "../../src/rendering/sprites/sprite";
import type { OverheadProjection } from "../../src/scene/frame/scenePoint";
import { isFriendOrSelf } from "../../src/ui/chat/socialLists";
import type { HintArrowContext } from "../../src/ui/hud/hintArrow";
import type { ItemOverlayContext } from "../../src/ui/hud/itemOverlay";
import type { HeadIconContext } from "../../src/ui/hud/tileArrow";
import type { XpCounterAssets } from "../../src/ui/hud/xpCounter";
import { Hm3Hitsplats } from "../../src/ui/overheads/hm3Hitsplats";
import { newChatTable } from "../../src/ui/overheads/overheadChat";
import type { OverheadContext } from "../../src/ui/overheads/overheadWalk";
import type { ConsoleAssets } from "../../src/ui/typing/consoleOverlay";
import type { Host } from "../host";
import { resourceImages } from "../resourceSprites";
import { MAIN_STORE } from "../storeSprites";
import { npcShapes } from "./entities";

/** The icons of the prayers that NPCs say, in the first sprite store. */
const NPC_PRAYERS = 1630;
/**
 * Bounds the prayers accepted below to 0 through 6, which are the sprites 1630 through 1636.
 */
const NPC_PRAYER_COUNT = 7;

type OverlayHost = Pick<
  Host,
  | "archiveSprite"
  | "boot"
  | "camera"
  | "definitions"
  | "fonts"
  | "input"
  | "maps"
  | "screen"
  | "settings"
  | "storeSprite"
  | "ui"
  | "world"
>;

/**
 * One object meets the needs of all these drawing modules, so a field that two of them name must
 * satisfy both types.
 */
export type OverlayContext = ConsoleAssets &
  HeadIconContext &
  HintArrowContext &
  ItemOverlayContext &
  OverheadContext &
  XpCounterAssets;

/** Live: made once, it serves every frame. */
export function overlayContext(host: OverlayHost): OverlayContext {
  // The host's parts are held by reference; the callbacks below look inside them when they are
  // called.
  const { archiveSprite, boot, definitions, input, screen, settings, storeSprite, ui, world } =
    host;
  // An icon that the sprite map lacks gives null, not undefined.
  const headIcon = (group: string, index: number): Sprite | null =>
    boot.assets.sprites.get(spriteKey(group, index)) ?? null;
  // The chat table and the hitsplats are created with the context and last as long as it does.
  // Building a context for each frame would lose what the table holds.
  return {
    raster: screen.raster,
    world,
    projection: drawnProjection(host),
    balloons: newChatTable(),
    viewport: screen.layout.viewport,
    mouse: input.mouse.sampled,
    settings,
    ui,
    fonts: host.fonts,
    hm3Hitsplats: new Hm3Hitsplats(resourceImages("hm3hitsplats").image),

    headIcon,
    // Prayer 0 gives sprite 1630 and prayer 6 gives 1636. For -1 or 7 the answer is null, which
    // keeps neighbouring sprites in the store from being shown as prayers.
    npcPrayerIcon: (prayer) =>
      prayer >= 0 && prayer < NPC_PRAYER_COUNT
        ? storeSprite(MAIN_STORE, NPC_PRAYERS + prayer)
        : null,
    storeSprite: (id) => storeSprite(MAIN_STORE, id),
    archiveSprite,

    // Null covers both an item without a definition and one without a name.
    itemName: (id) => definitions.itemDefinition(id)?.name ?? null,
    hasShape: npcShapes(host),
    // The player's name is read at each call, so the context may be made before that name is
    // known.
    isFriendOrSelf: (name) => isFriendOrSelf(ui.social, name, world.localPlayer.name),
  };
}

/** The camera that the frame was drawn from, and the view that it fills. */
function drawnProjection({ camera, maps, screen, world }: OverlayHost): OverheadProjection {
  // The centre is worked out once from these numbers: a view at x 4 that is 512 wide has it at 4 +
  // 256 = 260. An odd size is halved downwards.
  const { x, y, width, height } = screen.layout.viewport;
  return {
    camera: camera.drawn,
    originViewX: x + (width >> 1),
    originViewY: y + (height >> 1),
    // Follows the zoom at each read and drops its fraction, so 512.7 gives 512.
    get fieldOfView() {
      return Math.trunc(camera.zoom);
    },
    // The ready test comes first so that the scene isn't read before there is one; until then the
    // ground counts as height 0.
    tileHeight: (sceneX, sceneY) =>
      maps.ready ? sceneHeightAt(maps.scene, world.plane, sceneX, sceneY) : 0,
  };
}
