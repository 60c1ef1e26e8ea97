// The character that the player designs: its gender, the parts of its body and their colours. The server
// learns of it once, when the player accepts it.
import type { IdentityKitDefinition } from "../../definitions/identityKit";
import { BODY_COLOUR_PALETTES } from "../../entities/generated/appearancePalettes";
import type { OutboundWriter } from "../../protocol/OutboundWriter";
import type { Model } from "../../rendering/models/model";
import { recolour } from "../../rendering/models/modelTransform";
import type { SpriteRef } from "../components/spriteRef";
import type { Widget } from "../components/widget";
import {
  EYES_SKIN_COLOURS,
  FACE_SKIN_COLOURS,
  PLAYER_BODY_COLOURS,
  PLAYER_BODY_RECOLOURS,
} from "./generated/designColours";

const PART_SLOTS = 7;
const COLOUR_SLOTS = 5;
const KIT_COUNT = 151;
/** From a man's parts to a woman's. */
const FEMALE_PART_OFFSET = 7;
const NONE = -1;

/** Content types of the buttons. Of a pair of arrows, the first steps back. */
const PART_ARROWS = { first: 300, last: 313 } as const;
const COLOUR_ARROWS = { first: 314, last: 323 } as const;
const MALE_BUTTON = 324;
const FEMALE_BUTTON = 325;
const ACCEPT_BUTTON = 326;

const ACCEPT_OPCODE = 11;

export interface CharacterDesignState {
  /** Identity kits, -1 for none. */
  readonly parts: number[];
  /** Choices from the body's palettes. */
  readonly colours: number[];
  isMale: boolean;
  /** The design has changed since its preview was built. */
  viewingSelf: boolean;
  /** What the button of the gender that isn't chosen shows, and the other one's. */
  genderSprites: { readonly disabled: SpriteRef | null; readonly enabled: SpriteRef | null } | null;
}

export const newCharacterDesignState = (): CharacterDesignState => ({
  parts: Array<number>(PART_SLOTS).fill(NONE),
  colours: Array<number>(COLOUR_SLOTS).fill(0),
  isMale: true,
  viewingSelf: false,
  genderSprites: null,
});

type KitLookup = (id: number) => Pick<IdentityKitDefinition, "part" | "shown"> | null;

/** A new design, as every login begins with. */
export function resetDesign(design: CharacterDesignState, kit: KitLookup): void {
  design.isMale = true;
  design.colours.fill(0);
  setMyAppearance(design, kit);
}

/** Puts on the first kit of each part that the gender has. */
function setMyAppearance(design: CharacterDesignState, kit: KitLookup): void {
  design.viewingSelf = true;
  for (let slot = 0; slot < PART_SLOTS; slot++) {
    design.parts[slot] = nextKit(design, slot, NONE, 1, kit);
  }
}

/** The next kit that fits the slot, in either direction; `from` itself when there is no other. */
function nextKit(
  { isMale }: CharacterDesignState,
  slot: number,
  from: number,
  step: 1 | -1,
  kit: KitLookup,
): number {
  const wanted = slot + (isMale ? 0 : FEMALE_PART_OFFSET);
  for (let i = 1; i <= KIT_COUNT; i++) {
    const id = (from + step * i + KIT_COUNT) % KIT_COUNT;
    const candidate = kit(id);
    if (candidate && !candidate.shown && candidate.part === wanted) return id;
  }
  return from;
}

/**
 * Does what a button of the design is for. Answers whether the button's own packet is to follow, and null for
 * any other component.
 */
export function designButton(
  design: CharacterDesignState,
  contentType: number,
  kit: KitLookup,
  sendAccept: (text: string) => void,
): boolean | null {
  const step = contentType % 2 === 0 ? -1 : 1;
  if (contentType >= PART_ARROWS.first && contentType <= PART_ARROWS.last) {
    const slot = (contentType - PART_ARROWS.first) >> 1;
    if (design.parts[slot] === NONE) return false;
    design.parts[slot] = nextKit(design, slot, design.parts[slot], step, kit);
    design.viewingSelf = true;
  } else if (contentType >= COLOUR_ARROWS.first && contentType <= COLOUR_ARROWS.last) {
    const slot = (contentType - COLOUR_ARROWS.first) >> 1;
    const { length } = BODY_COLOUR_PALETTES[slot];
    design.colours[slot] = (design.colours[slot] + step + length) % length;
    design.viewingSelf = true;
  } else if (contentType === MALE_BUTTON || contentType === FEMALE_BUTTON) {
    const isMale = contentType === MALE_BUTTON;
    if (design.isMale === isMale) return false;
    design.isMale = isMale;
    setMyAppearance(design, kit);
  } else if (contentType === ACCEPT_BUTTON) {
    sendAccept([design.isMale ? 0 : 1, ...design.parts, ...design.colours].join(" "));
    return true;
  } else {
    return null;
  }
  return false;
}

export function sendDesign(out: OutboundWriter, text: string): void {
  out.sendVarByte(ACCEPT_OPCODE, (body) => body.writeStringLF(text));
}

/** What a gender's button shows now. The first one that is drawn brings the pictures of both. */
export function genderButtonSprite(
  design: CharacterDesignState,
  contentType: number,
  { disabledSprite, enabledSprite }: Pick<Widget, "disabledSprite" | "enabledSprite">,
): SpriteRef | null {
  design.genderSprites ??= { disabled: disabledSprite, enabled: enabledSprite };
  const { disabled, enabled } = design.genderSprites;
  return (contentType === MALE_BUTTON) === design.isMale ? enabled : disabled;
}

/** Gives a preview of the player the colours of the design. */
export function applyDesignOverlayColours(
  model: Model,
  { colours }: Pick<CharacterDesignState, "colours">,
): void {
  colours.forEach((choice, slot) => {
    if (choice === 0) return;
    replace(model, PLAYER_BODY_COLOURS[slot], PLAYER_BODY_RECOLOURS[slot][choice]);
    if (slot === 1) replace(model, FACE_SKIN_COLOURS[0], FACE_SKIN_COLOURS[choice]);
    if (slot === 4) replace(model, EYES_SKIN_COLOURS[0], EYES_SKIN_COLOURS[choice]);
  });
}

/** The rows are shorter than the palettes: choices past their ends change nothing. */
function replace(model: Model, from: number, to: number | undefined): void {
  if (to !== undefined) recolour(model, from, to);
}
