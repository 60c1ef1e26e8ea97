// Phones show the minimap and what stands around it elsewhere than the resizable layout does, and closer
// together. So the minimap's own drawing paints a small canvas of its own, the cluster, and what it
// painted there is copied to its places on the screen. A tap goes the other way.
import { type Point, type Rectangle, rectContains } from "../../core/geometry";
import {
  ORB_HITPOINTS,
  ORB_PRAYER,
  ORB_RUN,
  ORB_SUMMONING,
  type OrbFrame,
  orbX,
  orbY,
} from "../minimap/orbLayout";
import { KIP, KIP_COMPONENTS } from "./generated/kipGameframe";

export const MOBILE_CLUSTER_WIDTH = 222;
export const MOBILE_CLUSTER_HEIGHT = 216;

/** How the cluster looks to those who draw it and test the pointer against it. */
export const MOBILE_ORB_FRAME: OrbFrame = {
  canvasWidth: MOBILE_CLUSTER_WIDTH,
  resized: true,
  frameRevision: 0,
  mobileCluster: true,
};

/** Where the map lies in the cluster. */
export const DISC_SOURCE: Rectangle = { x: 60, y: 4, width: 152, height: 152 };

const ORB_WIDTH = 57;
const ORB_HEIGHT = 34;

const COMPACT_ORB_LEFT = 2;
const COMPACT_ORB_TOP = 2;
const COMPACT_ORB_PITCH = ORB_HEIGHT + 4;

const XP_CELL: Rectangle = { x: 5, y: 3, width: 34, height: 34 };
const COIN_CELL: Rectangle = { x: 155, y: 165, width: 34, height: 34 };
const TELE_CELL: Rectangle = { x: 194, y: 110, width: 28, height: 28 };

/** Where the controls are counted from, relative to the disc. */
const HP_ANCHOR_X = -70;
const HP_ANCHOR_Y = 34;

const XP_GAP = 27;
const XP_MIDDLE = 4;

/** How near a control may come to the top and right edges of the screen. */
const HUD_MARGIN = 4;
/** How much larger than its picture a control is for a thumb. */
const TOUCH_PAD = 6;

const COMPASS_DIAL_SIZE = 33;
/** In the cluster, where the resizable layout would have the compass. */
const COMPASS_HIT: Point = { x: 71, y: 21 };

/** A point that no control holds. */
const NOWHERE: Point = { x: -10_000, y: -10_000 };

type HudControlId = "xp" | "hp" | "prayer" | "run" | "summoning" | "coin" | "tele";

export interface HudControl {
  readonly id: HudControlId;
  /** Which of the cluster's two pictures it is copied from. */
  readonly from: "minimap" | "controls";
  readonly source: Rectangle;
  /** Where in the cluster the resizable layout would have it. */
  readonly hitSource: Rectangle;
  readonly rect: Rectangle;
  readonly touch: Rectangle;
}

/** Where in the cluster's second picture an orb is drawn. */
export const mobileCompactOrbSlot = (orb: number): Rectangle => ({
  x: COMPACT_ORB_LEFT,
  y: COMPACT_ORB_TOP + orb * COMPACT_ORB_PITCH,
  width: ORB_WIDTH,
  height: ORB_HEIGHT,
});

type PlacedControl = Pick<HudControl, "id" | "source" | "hitSource"> & {
  /** From the anchor. */
  readonly offset: Point;
};

const orb = (id: HudControlId, index: number, x: number, y: number): PlacedControl => ({
  id,
  source: mobileCompactOrbSlot(index),
  hitSource: {
    x: orbX(MOBILE_ORB_FRAME, index),
    y: orbY(MOBILE_ORB_FRAME, index),
    width: ORB_WIDTH,
    height: ORB_HEIGHT,
  },
  offset: { x, y },
});
const button = (id: HudControlId, cell: Rectangle, x: number, y: number): PlacedControl => ({
  id,
  source: cell,
  hitSource: cell,
  offset: { x, y },
});

const CONTROLS: readonly PlacedControl[] = [
  orb("hp", ORB_HITPOINTS, 0, 0),
  orb("prayer", ORB_PRAYER, 0, 34),
  orb("run", ORB_RUN, 10, 66),
  orb("summoning", ORB_SUMMONING, 185, 106),
  button("coin", COIN_CELL, 38, 102),
  button("tele", TELE_CELL, 85, 106),
];

const grown = ({ height, width, x, y }: Rectangle, by: number): Rectangle => ({
  x: x - by,
  y: y - by,
  width: width + 2 * by,
  height: height + 2 * by,
});

/** The controls around a minimap, in the order in which a tap looks for them. */
export function mobileHudControls(minimap: Rectangle, scale: number): HudControl[] {
  const sized = (x: number, y: number, { height, width }: Rectangle): Rectangle => ({
    x: Math.round(x),
    y: Math.round(y),
    width: Math.round(width * scale),
    height: Math.round(height * scale),
  });
  const xp = sized(0, 0, XP_CELL);
  const xpRect = {
    ...xp,
    x: Math.round(minimap.x - XP_GAP - xp.width),
    y: Math.round(minimap.y + XP_MIDDLE - xp.height / 2),
  };
  const xpControl: HudControl = {
    id: "xp",
    from: "minimap",
    source: XP_CELL,
    hitSource: XP_CELL,
    rect: xpRect,
    touch: grown(xpRect, TOUCH_PAD),
  };
  const left = minimap.x + HP_ANCHOR_X;
  const top = minimap.y + HP_ANCHOR_Y;
  const others = CONTROLS.map(({ hitSource, id, offset, source }): HudControl => {
    const rect = sized(left + offset.x * scale, top + offset.y * scale, source);
    return { id, from: "controls", source, hitSource, rect, touch: grown(rect, TOUCH_PAD) };
  });
  return [xpControl, ...others];
}

/** Where a part of the minimap's box stands in that box. */
function kipMapChildRect(index: number): Rectangle {
  const box = KIP_COMPONENTS[KIP.MAP_MINIMAP];
  const { height, width, x, xMode, y, yMode } = KIP_COMPONENTS[index];
  const place = (mode: number, offset: number, room: number) => {
    if (mode === 0) return offset;
    return mode === 1 ? Math.trunc(room / 2) + offset : room - offset;
  };
  return {
    x: place(xMode, x, box.width - width),
    y: place(yMode, y, box.height - height),
    width,
    height,
  };
}

const KIP_DISC = kipMapChildRect(KIP.MINIMAP);
const KIP_RING = kipMapChildRect(KIP.COM_36);
const KIP_HOUSING = kipMapChildRect(KIP.COM_33);

/** From the ring's corner to the disc's. */
export const KIP_FRAME_WINDOW_X = KIP_DISC.x - KIP_RING.x;
export const KIP_FRAME_WINDOW_Y = KIP_DISC.y - KIP_RING.y;

/** How far the controls stand out of the minimap at its top (below 0) and at its right. */
function clusterOverhang(scale: number): { readonly top: number; readonly right: number } {
  const disc: Rectangle = { ...KIP_DISC, x: 5000, y: 5000 };
  const rects = mobileHudControls(disc, scale).map(({ rect }) => rect);
  return {
    top: Math.min(...rects.map(({ y }) => y)) - disc.y,
    right: Math.max(...rects.map(({ width, x }) => x + width)) - disc.x - disc.width,
  };
}

/** The minimap on the screen, near enough to its place in the frame that all controls fit around it. */
export function mobileMinimapRect(
  canvasWidth: number,
  mapBox: Rectangle,
  scale: number,
): Rectangle {
  const overhang = clusterOverhang(scale);
  const topInset = Math.max(0, HUD_MARGIN - overhang.top);
  const rightInset = Math.max(0, overhang.right + HUD_MARGIN);
  const { height, width, x, y } = KIP_DISC;
  const right = Math.min(mapBox.x + x + width, canvasWidth - rightInset);
  return { x: right - width, y: Math.max(mapBox.y + y, topInset), width, height };
}

/** What the ring holds the compass in. */
export const mobileCompassHousing = (minimap: Rectangle): Rectangle => ({
  x: minimap.x + KIP_HOUSING.x - KIP_DISC.x,
  y: minimap.y + KIP_HOUSING.y - KIP_DISC.y,
  width: KIP_HOUSING.width,
  height: KIP_HOUSING.height,
});

/** The corner of the compass, in the middle of its housing. */
export function mobileCompassDial({ width, x, y }: Rectangle): Point {
  const inset = Math.trunc((width - COMPASS_DIAL_SIZE) / 2);
  return { x: x + inset, y: y + inset };
}

interface ClusterPlace {
  readonly minimap: Rectangle;
  readonly minimapVisible: boolean;
  readonly minimapScale: number;
  readonly compassHousing: Rectangle;
  readonly hudControls: readonly HudControl[];
  readonly sidePanelBounds: Rectangle | null;
  readonly tabTouchBounds: Rectangle;
}

/** The control that a tap is for; none of those that the side tabs or the side panel cover there. */
export function hudControlAt(
  { hudControls, minimapVisible, sidePanelBounds, tabTouchBounds }: ClusterPlace,
  x: number,
  y: number,
): HudControl | null {
  if (!minimapVisible || rectContains(tabTouchBounds, x, y)) return null;
  // The pictures lie over the panel, but what is around them for a thumb does not.
  const isOnPanel = sidePanelBounds !== null && rectContains(sidePanelBounds, x, y);
  const isHit = ({ rect, touch }: HudControl) => rectContains(isOnPanel ? rect : touch, x, y);
  return hudControls.find(isHit) ?? null;
}

/** Where the cluster has the control or the compass that a tap is for; far away for any other tap. */
export function clusterButtonPoint(place: ClusterPlace, x: number, y: number): Point {
  const control = hudControlAt(place, x, y);
  if (control) {
    const { height, width, x: left, y: top } = control.hitSource;
    return { x: left + (width >> 1), y: top + (height >> 1) };
  }
  return isOnCompass(place, x, y) ? COMPASS_HIT : NOWHERE;
}

/**
 * Where the cluster has a point of the map. In the resizable layout some buttons lie there that a phone shows
 * elsewhere, so whoever asks for buttons must not be told of it.
 */
export function clusterMapPoint(place: ClusterPlace, x: number, y: number): Point {
  const { minimap, minimapScale, minimapVisible } = place;
  const isOnMap = minimapVisible && rectContains(minimap, x, y);
  if (!isOnMap || hudControlAt(place, x, y) || isOnCompass(place, x, y)) return NOWHERE;
  return {
    x: Math.round(DISC_SOURCE.x + (x - minimap.x) / minimapScale),
    y: Math.round(DISC_SOURCE.y + (y - minimap.y) / minimapScale),
  };
}

const isOnCompass = ({ compassHousing, minimapVisible }: ClusterPlace, x: number, y: number) =>
  minimapVisible && rectContains(compassHousing, x, y);
