// The minimap's panel: the map as the camera is turned, in its ring, with the compass, and around it the
// orbs and buttons that the host draws.
import type { Point } from "../../core/geometry";
import type { Raster2D } from "../../rendering/pixels/Raster2D";
import { drawSprite, type Sprite } from "../../rendering/sprites/sprite";
import { rotateSprite } from "../../rendering/sprites/spriteRotate";
import { imageX, imageY } from "../../scene/minimap/minimap";
import type { World } from "../../world/World";
import type { SettingsValues } from "../settings/settingsFile";
import { openTabInterface, type PanelState } from "../state/panels";
import { HOVER_XP_BUTTON, type MapHoverState } from "./mapHover";
import { drawTargetArrow, type MinimapDot, markMinimap, minimapAngle } from "./minimapMarks";
import { type MinimapPanel, type MinimapView, minimapPanel, type PanelPiece } from "./minimapPanel";
import { VARN_CHROME } from "./orbLayout";

export interface MinimapAreaState extends MinimapView {
  readonly settings: Pick<SettingsValues, "flags">;
  readonly world: Pick<World, "localPlayer">;
  readonly hover: MapHoverState;
  readonly panels: PanelState;
  readonly destination: MinimapDot | null;
  readonly hint: MinimapDot | null;
}

/** For each row of a box, where its window begins and how wide it is. */
interface RowMask {
  readonly start: ArrayLike<number>;
  readonly length: ArrayLike<number>;
}

export interface MinimapAreaAssets {
  /** A picture of the first sprite store. */
  sprite(id: number): Sprite | null;
  image(): Sprite | null;
  compass(): Sprite | null;
  mapEdge(): Sprite | null;
  masks(): { readonly minimap: RowMask; readonly compass: RowMask } | null;
}

/** Draws a part; `xOffset` is where the panel begins in the fixed layout. */
type PanelStage = (xOffset: number) => void;

export interface MinimapAreaStages {
  /** Marks who and what is around the player. */
  drawDots?(): void;
  drawHpOrb?: PanelStage;
  drawPrayerOrb?: PanelStage;
  drawRunOrb?: PanelStage;
  drawSummoningOrb?: PanelStage;
  drawCoinOrb?: PanelStage;
  drawMapOrb?: PanelStage;
  drawWorldMapOrb?: PanelStage;
  drawTeleIcon?: PanelStage;
}

/** In the map's place until there is one. */
const EMPTY_DISC = 67;

const FIXED_PANEL_X = 520;
const LOGOUT_TAB = 10;
const NORMAL_ZOOM = 256;

const MAP_SIZE = 156;
const COMPASS_SIZE = 33;
/** The middle of the dial's picture. */
const DIAL_MIDDLE = 25;

const PLAYER_COLOUR = 0xffffff;
const PLAYER_SIZE = 3;
/** Nearer than this, the player's square grows with the map. */
const LARGE_PLAYER_ZOOM = -60;

export function drawMinimap(
  raster: Raster2D,
  assets: MinimapAreaAssets,
  stages: MinimapAreaStages,
  state: MinimapAreaState,
): void {
  const { chrome, hover, origin, settings } = state;
  const { frameRevision, resized } = chrome;
  const panel = minimapPanel(chrome);
  const draw = (piece: PanelPiece) => drawPiece(raster, piece, assets, state);
  const hasMap = drawMap(raster, assets, stages.drawDots, state);

  panel.ring.forEach(draw);
  drawLogoutButton(panel, draw, state);
  draw(panel.xpButton);

  const xOffset = resized ? 0 : FIXED_PANEL_X;
  if (resized && frameRevision !== VARN_CHROME) stages.drawWorldMapOrb?.(xOffset);
  // The player may want them before there is a map.
  if (hasMap || settings.flags.DISPLAY_STATUS_ORBS) {
    stages.drawHpOrb?.(xOffset);
    stages.drawPrayerOrb?.(xOffset);
    stages.drawRunOrb?.(xOffset);
    stages.drawSummoningOrb?.(xOffset);
  }
  stages.drawCoinOrb?.(xOffset);
  stages.drawMapOrb?.(xOffset);
  stages.drawTeleIcon?.(xOffset);
  if (hover.hoverPos === HOVER_XP_BUTTON) draw(panel.xpButtonHovered);
  const { x, y } = panel.compass;
  drawCompass(raster, assets, state.camera.angles.yaw, { x: origin.x + x, y: origin.y + y });
  raster.resetClip();
}

// ── The map. ──

/** Draws the map with its marks; an empty disc, and the answer false, until there is one. */
export function drawMap(
  raster: Raster2D,
  assets: MinimapAreaAssets,
  drawDots: (() => void) | undefined,
  state: MinimapAreaState,
): boolean {
  const panel = minimapPanel(state.chrome);
  const image = assets.image();
  if (!image) {
    drawPiece(raster, { sprite: EMPTY_DISC, ...panel.map }, assets, state);
    return false;
  }
  drawGround(raster, image, panel, assets, state);
  drawDots?.();
  const { destination, hint } = state;
  if (hint) drawTargetArrow(raster, state, hint, assets.mapEdge());
  if (destination) {
    markMinimap(raster, state, destination.sprite, destination.x, destination.y);
  }
  drawPlayer(raster, panel, state);
  return true;
}

function drawGround(
  raster: Raster2D,
  image: Sprite,
  { map }: MinimapPanel,
  assets: MinimapAreaAssets,
  state: MinimapAreaState,
): void {
  const mask = assets.masks()?.minimap;
  if (!mask) return;
  rotateSprite(
    raster,
    image,
    MAP_SIZE,
    minimapAngle(state),
    mask.length,
    NORMAL_ZOOM + state.minimapZoom,
    mask.start,
    imageY(state.world.localPlayer.y),
    state.origin.y + map.y,
    state.origin.x + map.x,
    MAP_SIZE,
    imageX(state.world.localPlayer.x),
  );
}

function drawPlayer(raster: Raster2D, { player }: MinimapPanel, state: MinimapAreaState): void {
  const { minimapZoom, origin } = state;
  const x = origin.x + player.x;
  const y = origin.y + player.y;
  if (minimapZoom >= LARGE_PLAYER_ZOOM) {
    raster.fillRect(x, y, PLAYER_SIZE, PLAYER_SIZE, PLAYER_COLOUR);
    return;
  }
  const size = Math.max(PLAYER_SIZE, Math.trunc(-minimapZoom / 20) + 1);
  raster.fillRect(x + 5 - size, y + 4 - size, size, size, PLAYER_COLOUR);
}

// ── What lies around it. ──

function drawPiece(
  raster: Raster2D,
  { sprite, x, y }: PanelPiece,
  assets: MinimapAreaAssets,
  { origin }: MinimapView,
): void {
  const picture = assets.sprite(sprite);
  if (picture) drawSprite(raster, picture, origin.x + x, origin.y + y);
}

function drawLogoutButton(
  { logout, logoutSprites }: MinimapPanel,
  draw: (piece: PanelPiece) => void,
  { panels }: MinimapAreaState,
): void {
  const { hovered, open, plain } = logoutSprites;
  draw({ sprite: plain, ...logout });
  if (panels.tabHover === LOGOUT_TAB) draw({ sprite: hovered, ...logout });
  if (panels.tabId === LOGOUT_TAB && openTabInterface(panels) !== -1)
    draw({ sprite: open, ...logout });
}

export function drawCompass(
  raster: Raster2D,
  assets: Pick<MinimapAreaAssets, "compass" | "masks">,
  yaw: number,
  { x, y }: Point,
): void {
  const dial = assets.compass();
  const mask = assets.masks()?.compass;
  if (!dial || !mask) return;
  rotateSprite(
    raster,
    dial,
    COMPASS_SIZE,
    yaw,
    mask.length,
    NORMAL_ZOOM,
    mask.start,
    DIAL_MIDDLE,
    y,
    x,
    COMPASS_SIZE,
    DIAL_MIDDLE,
  );
}

/** For the diagnostics: what of the panel can be drawn by now. */
export const minimapCoverage = (assets: MinimapAreaAssets, stages: MinimapAreaStages) => ({
  map: assets.image() !== null,
  compass: assets.compass() !== null,
  orbs: [
    stages.drawHpOrb,
    stages.drawPrayerOrb,
    stages.drawRunOrb,
    stages.drawSummoningOrb,
    stages.drawCoinOrb,
    stages.drawMapOrb,
  ].every((stage) => stage !== undefined),
  teleIcon: stages.drawTeleIcon !== undefined,
});
