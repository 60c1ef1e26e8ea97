// The four orbs beside the minimap: what is left of the player's hitpoints, prayer, energy and summoning.

import type { Raster2D } from "../../rendering/pixels/Raster2D";
import { drawSprite, type Sprite } from "../../rendering/sprites/sprite";
import type { Fonts } from "../../rendering/text/fonts";
import { HITPOINTS, PRAYER, SUMMONING } from "../components/skillSlots";
import type { UiState } from "../state/uiState";
import type { MapHoverState } from "./mapHover";
import {
  type ChromeLook,
  ORB_HITPOINTS,
  ORB_PRAYER,
  ORB_RUN,
  ORB_SUMMONING,
  orbX,
  orbY,
} from "./orbLayout";

export interface StatusOrbState {
  readonly chrome: ChromeLook;
  readonly hover: MapHoverState;
  readonly ui: UiState & {
    readonly message: { readonly hasFamiliar: boolean; readonly quickPrsActive: boolean };
  };
  /** Hitpoints are shown ten times as high. */
  readonly x10Hits: boolean;
}

export interface OrbAssets {
  /** A picture of the media group "orbs". */
  orb(index: number): Sprite | null;
  /** A picture of the first sprite store. */
  sprite(id: number): Sprite | null;
  readonly fonts: Fonts;
}

/** Pictures by their index among the orbs, and how far the last one lies from the orb's corner. */
interface OrbArt {
  readonly background: number;
  readonly backgroundHovered: number;
  readonly face: number;
  readonly faceToggled: number;
  readonly over: number;
  readonly overToggled: number;
  readonly overX: number;
  readonly overY: number;
}

const PLATE = { background: 0, backgroundHovered: 12 };
const ORB_ART: readonly OrbArt[] = [
  // Nothing happens on a click on this one, so it doesn't light up.
  {
    background: 0,
    backgroundHovered: 0,
    face: 2,
    faceToggled: 2,
    over: 3,
    overToggled: 3,
    overX: 9,
    overY: 11,
  },
  { ...PLATE, face: 4, faceToggled: 10, over: 5, overToggled: 5, overX: 7, overY: 7 },
  { ...PLATE, face: 6, faceToggled: 8, over: 7, overToggled: 9, overX: 10, overY: 7 },
  { ...PLATE, face: 14, faceToggled: 16, over: 15, overToggled: 15, overX: 9, overY: 9 },
];

const FACE_X = 3;
const FACE_Y = 3;
const TEXT_X = 42;
const TEXT_Y = 26;
const TEXT_SHADOW = 0;

/** Darkens the empty part of every orb. */
const DARKENING = 1;
const DARKENED_ROWS = 27;

const FULL_ENERGY = 100;

/** Pictures of the first sprite store that take the face's place. */
const POISON_SPRITE = 1029;
const VENOM_SPRITE = 1030;

/** The number's colour from a percentage on; the first that fits. */
const ORB_COLOURS = [
  { least: 75, colour: 0x00ff00 },
  { least: 50, colour: 0xffff00 },
  { least: 25, colour: 0xfca607 },
  { least: 0, colour: 0xf50d0d },
];

/** What an orb shows. */
interface OrbValues {
  /** Not finite without a maximum. */
  readonly percent: number;
  readonly display: number;
  readonly toggled: boolean;
}

type OrbDraw = (
  raster: Raster2D,
  assets: OrbAssets,
  state: StatusOrbState,
  xOffset: number,
) => void;

export const drawHitpointsOrb: OrbDraw = (raster, assets, state, xOffset) => {
  const { poisoned, venom } = state.ui.status;
  const illness = poisoned === venom ? null : assets.sprite(venom ? VENOM_SPRITE : POISON_SPRITE);
  drawStatusOrb(raster, assets, state, ORB_HITPOINTS, xOffset, illness);
};

export const drawPrayerOrb: OrbDraw = (raster, assets, state, xOffset) =>
  drawStatusOrb(raster, assets, state, ORB_PRAYER, xOffset);

export const drawRunOrb: OrbDraw = (raster, assets, state, xOffset) =>
  drawStatusOrb(raster, assets, state, ORB_RUN, xOffset);

export const drawSummoningOrb: OrbDraw = (raster, assets, state, xOffset) =>
  drawStatusOrb(raster, assets, state, ORB_SUMMONING, xOffset);

export function orbValues({ ui, x10Hits }: StatusOrbState, orb: number): OrbValues {
  const { message, session, skills, status } = ui;
  if (orb === ORB_PRAYER) return skillValues(skills, PRAYER, message.quickPrsActive);
  if (orb === ORB_SUMMONING) return skillValues(skills, SUMMONING, message.hasFamiliar);
  if (orb === ORB_RUN) {
    const percent = Math.trunc((status.energy / FULL_ENERGY) * 100);
    return { percent, display: status.energy, toggled: session.running };
  }
  const hitpoints = skillValues(skills, HITPOINTS, false);
  return x10Hits ? { ...hitpoints, display: hitpoints.display * 10 } : hitpoints;
}

function skillValues(
  { currentLevels, maximumLevels }: UiState["skills"],
  skill: number,
  toggled: boolean,
): OrbValues {
  const display = currentLevels[skill];
  return { percent: Math.trunc((display / maximumLevels[skill]) * 100), display, toggled };
}

/** Writes the number in the colour of its share; nothing without a maximum. */
export function drawOrbNumber(
  raster: Raster2D,
  { fonts }: Pick<OrbAssets, "fonts">,
  { display, percent }: OrbValues,
  x: number,
  y: number,
): void {
  for (const { least, colour } of ORB_COLOURS) {
    if (!(percent >= least)) continue;
    fonts.small.drawEffectCentered(raster, String(display), x, y, colour, TEXT_SHADOW);
    return;
  }
}

function drawStatusOrb(
  raster: Raster2D,
  assets: OrbAssets,
  state: StatusOrbState,
  orb: number,
  xOffset: number,
  face: Sprite | null = null,
): void {
  const art = ORB_ART[orb];
  const values = orbValues(state, orb);
  const { percent, toggled } = values;
  const x = orbX(state.chrome, orb) + xOffset;
  const y = orbY(state.chrome, orb);
  const draw = (sprite: Sprite | null, atX: number, atY: number) => {
    if (sprite) drawSprite(raster, sprite, x + atX, y + atY);
  };
  draw(assets.orb(state.hover.hoverPos === orb ? art.backgroundHovered : art.background), 0, 0);
  drawOrbNumber(raster, assets, values, x + TEXT_X, y + TEXT_Y);
  draw(face ?? assets.orb(toggled ? art.faceToggled : art.face), FACE_X, FACE_Y);
  darkenTop(raster, assets.orb(DARKENING), x + FACE_X, y + FACE_Y, percent);
  draw(assets.orb(toggled ? art.overToggled : art.over), art.overX, art.overY);
}

/** Lays the darkening over the part of an orb that is empty. */
export function darkenTop(
  raster: Raster2D,
  darkening: Sprite | null,
  x: number,
  y: number,
  percent: number,
): void {
  const rows = DARKENED_ROWS - Math.trunc((DARKENED_ROWS * percent) / 100);
  if (!darkening || !(rows > 0)) return;
  const { clipBottom } = raster;
  raster.clipBottom = Math.min(clipBottom, y + darkening.offsetY + rows);
  drawSprite(raster, darkening, x, y);
  raster.clipBottom = clipBottom;
}
