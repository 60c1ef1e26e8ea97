// Fetches the login screen's pictures from the page's resources. One that is missing fails its set.

import type { Size } from "../src/core/geometry";
import { compositeGif, decodeGif } from "../src/images/gif";
import { decodePngSprite, imageSprite, type Sprite } from "../src/rendering/sprites/sprite";
import {
  type FadeAssets,
  type FormAssets,
  type HoverPair,
  type LoadingAssets,
  type LoginLink,
  SHIPPED_STYLE,
  STYLE_DIRECTORY,
} from "../src/ui/login/loginArt";
import { loginSurroundings } from "../src/ui/login/surroundings";

const RESOURCES = "./resources";
const STYLE = STYLE_DIRECTORY[SHIPPED_STYLE];

const PLATE_SPRITE = 601;
const DELETION_SPRITE = 609;
const DELETION_HOVER_SPRITE = 610;

/** Looks up a sprite of the cache; one that isn't there yet may be on its way. */
type CacheSprite = (id: number) => Sprite | null;

/**
 * The five requests run side by side, and the first that fails rejects the whole set. The
 * surroundings are worked out from the decoded background and the canvas size, so they have to
 * wait for the requests.
 */
export async function loadLoginAssets(canvas: Size): Promise<LoadingAssets> {
  const [background, logo, bar, barEmpty, linkPairs] = await Promise.all([
    gifFrame(`${STYLE}/background.gif`),
    png("logo.png"),
    png("bar.png"),
    png("bar_empty.png"),
    links(),
  ]);
  const surroundings = loginSurroundings(background, canvas.width, canvas.height);
  return { background, surroundings, logo, bar, barEmpty, links: linkPairs };
}

/**
 * Takes the background, surroundings and links from the first set, so only six more pictures are
 * fetched: two pairs and two single ones.
 */
export async function loadFadeAssets(loading: LoadingAssets): Promise<FadeAssets> {
  const { background, surroundings, links } = loading;
  const [musicOn, musicOff, logoSmall, boxSaves] = await Promise.all([
    pair("42.png", "43.png"),
    pair("40.png", "41.png"),
    png("logo_small.png"),
    png(`${STYLE}/box_saves.png`),
  ]);
  return { background, surroundings, links, musicOn, musicOff, logoSmall, boxSaves };
}

export async function loadFormAssets(
  { links }: LoadingAssets,
  cacheSprite: CacheSprite,
): Promise<FormAssets> {
  // The names on the left follow the order of the calls below. Five of the six results have the
  // same type, so two swapped lines would still compile and show the wrong picture.
  const [plateHover, unchecked, checked, usernameField, passwordField, loginButton] =
    await Promise.all([
      png("account-name-background-hover.png"),
      pair("checkbox.png", "checkbox--hover.png"),
      pair("checkbox--checked.png", "checkbox--checked-hover.png"),
      pair("username-field.png", "username-field-active.png"),
      pair("password-field.png", "password-field-active.png"),
      pair("login-btn.png", "login-btn-hover.png"),
    ]);
  return {
    community: links.community,
    plateHover,
    // Asked of the cache on every read, because the sprite may arrive after the form has been
    // built. A copy taken here could stay blank for good.
    get plate() {
      return cacheSprite(PLATE_SPRITE) ?? BLANK;
    },
    get deletion() {
      return cacheSprite(DELETION_SPRITE) ?? BLANK;
    },
    get deletionHover() {
      return cacheSprite(DELETION_HOVER_SPRITE) ?? BLANK;
    },
    checkbox: [unchecked, checked],
    usernameField,
    passwordField,
    loginButton,
  };
}

/**
 * Stands in for a cache sprite that isn't there: with no width, height or pixels it is still a
 * valid sprite, so readers need no null check. Only the getters above use it, and they run after
 * this line has been evaluated.
 */
const BLANK = imageSprite({ width: 0, height: 0, pixels: new Int32Array(0) });

/**
 * The link names double as file names: "vote" loads vote.png and vote-hover.png. Renaming a link
 * therefore means renaming its two pictures.
 */
async function links(): Promise<Record<LoginLink, HoverPair>> {
  const load = (name: LoginLink) => pair(`${name}.png`, `${name}-hover.png`);
  const [website, forums, vote, store, community] = await Promise.all([
    load("website"),
    load("forums"),
    load("vote"),
    load("store"),
    load("community"),
  ]);
  return { website, forums, vote, store, community };
}

async function pair(normal: string, hover: string): Promise<HoverPair> {
  const [normalSprite, hoverSprite] = await Promise.all([png(normal), png(hover)]);
  return { normal: normalSprite, hover: hoverSprite };
}

/**
 * Paths are relative to the resources directory, as `bytes` puts that in front.
 */
const png = async (path: string): Promise<Sprite> => decodePngSprite(await bytes(path));

async function gifFrame(path: string): Promise<Sprite> {
  const gif = decodeGif(await bytes(path), 1);
  const { width, height } = gif;
  // Only the first frame is shown, and each costs a picture of the canvas's size.
  const [pixels] = compositeGif(gif);
  // A file without frames leaves `pixels` undefined. Throwing here names the file.
  if (!pixels) throw new Error(`${path} has no frames`);
  return imageSprite({ width, height, pixels });
}

async function bytes(path: string): Promise<Uint8Array> {
  const response = await fetch(`${RESOURCES}/${path}`);
  // `fetch` rejects only when no response comes; a 404 resolves like any other answer. Without
  // this check the body of an error page would go to the picture decoders. The message reads like
  // "logo.png: HTTP 404".
  if (!response.ok) throw new Error(`${path}: HTTP ${response.status}`);
  return new Uint8Array(await response.arrayBuffer());
}
