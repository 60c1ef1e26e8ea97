// What the tests of overheads draw with: a camera for which a unit of the scene is a pixel, sprites that are
// a single pixel of their own colour, and fonts that note what they write.
import { newUiRootState } from "../../src/app/uiRoot";
import { NpcDefinition } from "../../src/definitions/npc";
import { Npc } from "../../src/entities/Npc";
import { Player } from "../../src/entities/Player";
import { Raster2D } from "../../src/rendering/pixels/Raster2D";
import { Hm3Hitsplats } from "../../src/ui/overheads/hm3Hitsplats";
import { newChatTable } from "../../src/ui/overheads/overheadChat";
import type { OverheadContext } from "../../src/ui/overheads/overheadWalk";
import { OptionVarp } from "../../src/ui/settings/settingsActions";
import { defaultSettings } from "../../src/ui/settings/settingsFile";
import { type HintTarget, newHintTarget } from "../../src/world/hintTarget";
import { World } from "../../src/world/World";
import { NotingFont, notingFonts, solid } from "../ui/widgetDrawing";

/** The pixel of a point on the ground below the camera, and where in the scene that is. */
export const GROUND = { x: 200, y: 250 };
const SPOT = { x: 6400, y: 6500 };
/**
 * Serves both as the camera's distance from SPOT and as the field of view. The two cancel out in
 * the projection, which is what makes a unit a pixel.
 */
const DISTANCE = 500;

/**
 * The camera stands south of SPOT at ground level and looks due north. SPOT therefore falls on
 * GROUND, and something 100 units above it appears 100 pixels higher, at y 150.
 */
export const PROJECTION = {
  camera: { x: SPOT.x, y: SPOT.y - DISTANCE, z: 0, pitch: 0, yaw: 0 },
  fieldOfView: DISTANCE,
  originViewX: GROUND.x,
  originViewY: GROUND.y,
  tileHeight: () => 0,
};

/** The colours of sprites, by where they come from. */
export const stored = (id: number) => 0x10000 + id;
/**
 * Stored and archived ids stay apart as long as they are below 0x10000.
 */
export const archived = (id: number) => 0x20000 + id;
/**
 * The groups lie 0x100 apart, so an index up to 255 can't be taken for an icon of the next group.
 */
const HEAD_ICONS = { headicons_hint: 0x30000, headicons_prayer: 0x30100, headicons_pk: 0x30200 };
export const headIcon = (group: keyof typeof HEAD_ICONS, index: number) =>
  HEAD_ICONS[group] + index;

/**
 * Sets the top byte, which placeOf masks off again when it looks for a colour.
 */
const opaque = (colour: number) => solid(1, 1, colour | 0xff000000);

export const HEIGHT = 100;

/**
 * The x is an offset from SPOT, and so also the distance in pixels from GROUND. The changes are
 * assigned last and win over the defaults.
 */
export function playerAt(x: number, changes: Partial<Player> = {}): Player {
  const player = new Player();
  return Object.assign(
    player,
    { x: SPOT.x + x, y: SPOT.y, height: HEIGHT, visible: true, headIcon: 255 },
    changes,
  );
}

export function npcAt(x: number, changes: Partial<Npc> = {}): Npc {
  const npc = new Npc();
  // The definition goes in first, so that the height below holds whatever setDefinition does.
  npc.setDefinition(new NpcDefinition());
  return Object.assign(npc, { x: SPOT.x + x, y: SPOT.y, height: HEIGHT }, changes);
}

/**
 * Shorthands for values that lie deep inside the context, next to the context's own fields.
 */
interface Scene extends Partial<OverheadContext> {
  readonly tick?: number;
  readonly hintTarget?: HintTarget;
  readonly hidingEntities?: boolean;
  readonly publicChatMode?: number;
  readonly chatEffectsOff?: boolean;
  readonly hitMarkRevision?: number;
  readonly tenfoldHits?: boolean;
}

/**
 * Builds a complete context from defaults. The named options are written into the world, interface
 * state and settings, and whatever remains replaces fields of the context as it is. addPlayer,
 * addNpc and placeOf keep using the world and raster made here, so a test that passes its own of
 * these can't rely on them.
 */
export function overheadScene({
  tick = 1000,
  hintTarget = newHintTarget(),
  hidingEntities = false,
  publicChatMode = 0,
  chatEffectsOff = false,
  hitMarkRevision = 0,
  tenfoldHits = false,
  ...changes
}: Scene = {}) {
  const world = new World();
  world.tick = tick;
  const ui = { ...newUiRootState(), hintTarget };
  ui.camera.hidingEntities = hidingEntities;
  ui.chatModes.publicChatMode = publicChatMode;
  ui.settings[OptionVarp.ChatEffectsOff] = Number(chatEffectsOff);
  const settings = defaultSettings();
  settings.numbers.HIT_MARKS_REVISION = hitMarkRevision;
  settings.flags.X10_HITS = tenfoldHits;
  // Handing in hm3Hitsplats also turns their setting on; otherwise the flag is off and the context
  // holds a set without pictures.
  settings.flags.HM3_HITSPLATS = changes.hm3Hitsplats !== undefined;
  const raster = new Raster2D(400, 350);
  const fonts = { ...notingFonts(), fancy: Object.assign(new NotingFont(), { ascent: 9 }) };
  const context: OverheadContext = {
    fonts,
    raster,
    world,
    projection: PROJECTION,
    balloons: newChatTable(),
    ui,
    settings,
    viewport: { x: 0, y: 0, width: 400, height: 350 },
    hm3Hitsplats: new Hm3Hitsplats(() => null),
    isFriendOrSelf: () => false,
    storeSprite: (id) => opaque(stored(id)),
    archiveSprite: (id) => opaque(archived(id)),
    headIcon: (group, index) => opaque(headIcon(group, index)),
    npcPrayerIcon: () => null,
    hasShape: () => true,
    ...changes,
  };
  // A player needs both the slot and the entry in the index list. The list keeps the order in
  // which players were added.
  const addPlayer = (index: number, player: Player) => {
    world.players[index] = player;
    world.playerIndices.push(index);
    return player;
  };
  const addNpc = (index: number, npc: Npc) => {
    world.npcs[index] = npc;
    world.npcIndices.push(index);
    return npc;
  };
  /** Where a sprite of that colour lies, the first from above; null if it doesn't. */
  const placeOf = (colour: number): [x: number, y: number] | null => {
    // Rows are searched from the top: position 100200 in a raster 400 wide is (200, 250). A pixel
    // that something else has covered isn't found.
    const at = raster.pixels.findIndex((pixel) => (pixel & 0xffffff) === colour);
    return at < 0 ? null : [at % raster.width, Math.trunc(at / raster.width)];
  };
  return { fonts, context, raster, world, addPlayer, addNpc, placeOf };
}
