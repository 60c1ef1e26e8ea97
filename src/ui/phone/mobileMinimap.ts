// Phones show the minimap and what stands around it elsewhere than the resizable layout does, and closer
// together. For what tests the pointer against them, a tap is moved to where they would be on a small
// canvas of the resizable layout, the cluster.
import { type Point, type Rectangle, rectContains } from "../../core/geometry";
import {
  type ChromeLook,
  ORB_HITPOINTS,
  ORB_PRAYER,
  ORB_RUN,
  ORB_SUMMONING,
  orbX,
  orbY,
} from "../minimap/orbLayout";
import { KIP, KIP_COMPONENTS } from "./generated/kipGameframe";

/** How the cluster looks to those who test the pointer against it. */
export const MOBILE_CHROME: ChromeLook = {
  canvasWidth: 222,
  resized: true,
  frameRevision: 0,
  mobileCluster: true,
};

/** Where the map lies in the cluster. */
const CLUSTER_MAP: Point = { x: 60, y: 4 };

const ORB_WIDTH = 57;
const ORB_HEIGHT = 34;

const XP_CELL: Rectangle = { x: 5, y: 3, width: 34, height: 34 };
const COIN_CELL: Rectangle = { x: 155, y: 165, width: 34, height: 34 };
const TELE_CELL: Rectangle = { x: 194, y: 110, width: 28, height: 28 };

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
  /** Where in the cluster the resizable layout would have it. */
  readonly hitSource: Rectangle;
  readonly rect: Rectangle;
  readonly touch: Rectangle;
}

type PlacedControl = Pick<HudControl, "id" | "hitSource"> & {
  /** From the map's corner. */
  readonly offset: Point;
};

const orb = (id: HudControlId, index: number, x: number, y: number): PlacedControl => ({
  id,
  hitSource: {
    x: orbX(MOBILE_CHROME, index),
    y: orbY(MOBILE_CHROME, index),
    width: ORB_WIDTH,
    height: ORB_HEIGHT,
  },
  offset: { x, y },
});
const button = (id: HudControlId, cell: Rectangle, x: number, y: number): PlacedControl => ({
  id,
  hitSource: cell,
  offset: { x, y },
});

const CONTROLS: readonly PlacedControl[] = [
  button("xp", XP_CELL, -61, -13),
  orb("hp", ORB_HITPOINTS, -70, 34),
  orb("prayer", ORB_PRAYER, -70, 68),
  orb("run", ORB_RUN, -60, 100),
  orb("summoning", ORB_SUMMONING, 115, 140),
  button("coin", COIN_CELL, -32, 136),
  button("tele", TELE_CELL, 15, 140),
];

const grown = ({ height, width, x, y }: Rectangle, by: number): Rectangle => ({
  x: x - by,
  y: y - by,
  width: width + 2 * by,
  height: height + 2 * by,
});

/** The controls around a minimap, in the order in which a tap looks for them. */
export const mobileHudControls = (minimap: Rectangle): HudControl[] =>
  CONTROLS.map(({ hitSource, id, offset }) => {
    const { height, width } = hitSource;
    const rect = { x: minimap.x + offset.x, y: minimap.y + offset.y, width, height };
    return { id, hitSource, rect, touch: grown(rect, TOUCH_PAD) };
  });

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
function clusterOverhang(): { readonly top: number; readonly right: number } {
  const disc: Rectangle = { ...KIP_DISC, x: 5000, y: 5000 };
  const rects = mobileHudControls(disc).map(({ rect }) => rect);
  return {
    top: Math.min(...rects.map(({ y }) => y)) - disc.y,
    right: Math.max(...rects.map(({ width, x }) => x + width)) - disc.x - disc.width,
  };
}

/** The minimap on the screen, near enough to its place in the chrome that all controls fit around it. */
export function mobileMinimapRect(canvasWidth: number, mapBox: Rectangle): Rectangle {
  const overhang = clusterOverhang();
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
  for (const control of hudControls) {
    if (rectContains(isOnPanel ? control.rect : control.touch, x, y)) return control;
  }
  return null;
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
  const { minimap, minimapVisible } = place;
  const isOnMap = minimapVisible && rectContains(minimap, x, y);
  if (!isOnMap || hudControlAt(place, x, y) || isOnCompass(place, x, y)) return NOWHERE;
  return {
    x: CLUSTER_MAP.x + x - minimap.x,
    y: CLUSTER_MAP.y + y - minimap.y,
  };
}

const isOnCompass = ({ compassHousing, minimapVisible }: ClusterPlace, x: number, y: number) =>
  minimapVisible && rectContains(compassHousing, x, y);
