// Where the minimap's parts are in each layout and look of the chrome, and which pictures they have.
import type { Point } from "../../core/geometry";
import { type ChromeLook, VARN_CHROME } from "./orbLayout";

/** How the minimap is looked at. */
export interface MinimapView {
  readonly chrome: ChromeLook;
  /** What to add to the places of the panel. */
  readonly origin: Point;
  readonly camera: { readonly angles: { readonly yaw: number } };
  /** A turn of the map beside the camera's, in 2048ths of a turn. */
  readonly minimapRotation: number;
  /** From -150, the nearest, to 120; 0 shows 4 pixels for a tile. */
  readonly minimapZoom: number;
}

/** A picture of the first sprite store, and where it goes. */
export interface PanelPiece extends Point {
  readonly sprite: number;
}

/** In the resizable layout, x counts from the right edge of the canvas. */
export interface MinimapPanel {
  /** The box of the turned map. */
  readonly map: Point;
  /** The middle of whoever stands where the player does. */
  readonly dots: Point;
  readonly player: Point;
  readonly compass: Point;
  /** What frames the map. */
  readonly ring: readonly PanelPiece[];
  readonly xpButton: PanelPiece;
  readonly xpButtonHovered: PanelPiece;
  readonly logout: Point;
  readonly logoutSprites: LogoutSprites;
}

interface LogoutSprites {
  readonly plain: number;
  readonly hovered: number;
  readonly open: number;
}

const piece = (sprite: number, x: number, y: number): PanelPiece => ({ sprite, x, y });

const CLASSIC_LOGOUT = { plain: 30, hovered: 34, open: 35 };
const VARN_LOGOUT = { plain: 1206, hovered: 1207, open: 1207 };

const FIXED: MinimapPanel = {
  map: { x: 552, y: 8 },
  dots: { x: 630, y: 85 },
  player: { x: 628, y: 85 },
  compass: { x: 528, y: 8 },
  ring: [piece(6, 520, 0)],
  xpButton: piece(38, 519, 46),
  xpButtonHovered: piece(39, 519, 46),
  logout: { x: 745, y: 0 },
  logoutSprites: CLASSIC_LOGOUT,
};

const FIXED_VARN: MinimapPanel = {
  map: { x: 572, y: 8 },
  dots: { x: 650, y: 85 },
  player: { x: 648, y: 85 },
  compass: { x: 549, y: 4 },
  ring: [piece(1176, 520, 0)],
  xpButton: piece(1179, 522, 24),
  xpButtonHovered: piece(1180, 522, 24),
  logout: { x: 742, y: 0 },
  logoutSprites: VARN_LOGOUT,
};

const RESIZED: MinimapPanel = {
  map: { x: -162, y: 4 },
  dots: { x: -86, y: 81 },
  player: { x: -87, y: 81 },
  compass: { x: -167, y: 5 },
  ring: [piece(36, -167, 0), piece(37, -172, 0)],
  xpButton: piece(38, -217, 3),
  xpButtonHovered: piece(39, -217, 3),
  logout: { x: -21, y: 0 },
  logoutSprites: CLASSIC_LOGOUT,
};

const RESIZED_VARN: MinimapPanel = {
  map: { x: -162, y: 6 },
  dots: { x: -86, y: 81 },
  player: { x: -87, y: 81 },
  compass: { x: -180, y: 5 },
  ring: [piece(1188, -185, 0)],
  xpButton: piece(1179, -213, 23),
  xpButtonHovered: piece(1180, -213, 23),
  logout: { x: -21, y: 0 },
  logoutSprites: VARN_LOGOUT,
};

export function minimapPanel({ frameRevision, resized }: ChromeLook): MinimapPanel {
  if (frameRevision === VARN_CHROME) return resized ? RESIZED_VARN : FIXED_VARN;
  return resized ? RESIZED : FIXED;
}

/** The origin of a panel that stands in its corner of the canvas. */
export const panelOrigin = ({ canvasWidth, resized }: ChromeLook): Point => ({
  x: resized ? canvasWidth : 0,
  y: 0,
});

/** The origin of a panel of the resizable layout that has its map at (x, y). */
export const panelOriginAt = ({ x, y }: Point): Point => ({
  x: x - RESIZED.map.x,
  y: y - RESIZED.map.y,
});
