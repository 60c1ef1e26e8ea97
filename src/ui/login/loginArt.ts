// The pictures of the login screen, and the styles that it comes in.
import type { Sprite } from "../../rendering/sprites/sprite";

/** The buttons of the login screen that open a page of the game's site. */
export type LoginLink = "website" | "forums" | "community" | "vote" | "store";

/** A button's picture, and the one under the pointer. */
export interface HoverPair {
  readonly normal: Sprite;
  readonly hover: Sprite;
}

export interface ChromeAssets {
  readonly background: Sprite;
  /** What a larger canvas shows around the background; null on one that it covers. */
  readonly surroundings: Sprite | null;
  readonly links: Readonly<Record<LoginLink, HoverPair>>;
}

/** Loaded at the page's start. */
export interface LoadingAssets extends ChromeAssets {
  readonly logo: Sprite;
  readonly bar: Sprite;
  readonly barEmpty: Sprite;
}

export interface FadeAssets extends ChromeAssets {
  readonly musicOn: HoverPair;
  readonly musicOff: HoverPair;
  readonly logoSmall: Sprite;
  readonly boxSaves: Sprite;
}

export interface FormAssets {
  readonly community: HoverPair;
  readonly plate: Sprite;
  readonly plateHover: Sprite;
  readonly deletion: Sprite;
  readonly deletionHover: Sprite;
  /** Unchecked, then checked. */
  readonly checkbox: readonly [HoverPair, HoverPair];
  readonly usernameField: HoverPair;
  readonly passwordField: HoverPair;
  readonly loginButton: HoverPair;
}

/** The folder of each style's own pictures. */
export const STYLE_DIRECTORY = {
  EASTER: "Easter",
  CHRISTMAS: "Christmas",
  SUMMER: "Summer",
  HALLOWEEN: "Halloween",
} as const;

export type LoginStyle = keyof typeof STYLE_DIRECTORY;

export const SHIPPED_STYLE: LoginStyle = "HALLOWEEN";
