// The login screen's pictures, by their paths below the page's resources.
import { gif, png, quantized } from "../../paint/files";
import { type Colour, downwards, Painting, rgb } from "../../paint/Painting";
import { box, circle, grown, line, polygon, type Shape, union, without } from "../../paint/shapes";
import { bold } from "../fonts/bold";
import { fancy } from "../fonts/fancy";
import { drawName } from "./lettering";
import { BRONZE, CREAM, GOLD } from "./materials";
import { scenery } from "./scenery";

const NIGHT = rgb(0x241f30);
const PANEL = rgb(0x2b2437, 0.84);
const DIM = rgb(0x9c8f96);

// Where the form puts the pictures that are painted together with what lies behind them.
const FORM = { x: 164, y: 155, width: 437, height: 342 };
/**
 * Measured on the whole background, like FORM, because both are cut out of it.
 */
const SMALL_LOGO = { x: 265, y: 68, width: 235, height: 75 };
/**
 * Left edges of the account slots, also measured on the whole background. They are 126 apart and a
 * slot is 116 wide, which leaves 10 between neighbours.
 */
const ACCOUNT_SLOTS = [200, 326, 452];

/**
 * Paints every picture anew on each call and returns the encoded bytes by path. The background
 * comes first, since two later pictures are cut from it.
 */
export function loginArt(): Map<string, Uint8Array> {
  // The reduced colours are kept in a variable because the small logo and the form are cut from
  // this same painting. Cut from the scenery itself, their ground could differ from the gif around
  // them.
  const background = quantized(scenery());
  const files = new Map<string, Uint8Array>([["Halloween/background.gif", gif(background)]]);
  // Appends the ending itself, so names are given without it; the gif is put into the map directly
  // for that reason.
  const add = (name: string, painting: Painting) => files.set(`${name}.png`, png(painting));

  add("logo", logo());
  add("bar", loadingFrame());
  add("bar_empty", loadingFill());
  for (const name of ["website", "forums", "community", "vote", "store"]) {
    const label = name[0].toUpperCase() + name.slice(1);
    add(name, linkButton(label, false));
    add(`${name}-hover`, linkButton(label, true));
  }
  // 40 and 41 are the silent button, 42 and 43 the playing one; the odd number of each pair is the
  // hovered state.
  add("40", musicButton(false, false));
  add("41", musicButton(false, true));
  add("42", musicButton(true, false));
  add("43", musicButton(true, true));

  // These two fade in pixel by pixel without soft edges, so they bring their background along.
  const small = background.cut(SMALL_LOGO);
  drawName(small, 20, 29);
  add("logo_small", small);
  add("Halloween/box_saves", form(background.cut(FORM)));

  add("account-name-background-hover", namePlate());
  for (const checked of [false, true]) {
    const name = checked ? "checkbox--checked" : "checkbox";
    add(name, checkbox(checked, false));
    // The two names are joined differently: `checkbox--hover` has two hyphens, but
    // `checkbox--checked-hover` has one before the last word.
    add(checked ? `${name}-hover` : `${name}--hover`, checkbox(checked, true));
  }
  // The constant tuples keep name and sign apart as types, so `sign` can be handed to field as a
  // function.
  for (const [name, sign] of [
    ["username", person],
    ["password", padlock],
  ] as const) {
    add(`${name}-field`, field(sign, false));
    add(`${name}-field-active`, field(sign, true));
  }
  add("login-btn", loginButton(false));
  add("login-btn-hover", loginButton(true));
  return files;
}

/** A plate with a hairline just inside its edge. */
function plate(on: Painting, shape: Shape, fill: Colour, edge: Colour): void {
  // Each fill covers the middle of the one before, so what remains is one pixel of NIGHT, one
  // pixel of the edge colour, and the fill inside.
  on.fill(shape, NIGHT).fill(grown(shape, -1), edge).fill(grown(shape, -2), fill);
}

function logo(): Painting {
  const on = new Painting(440, 130);
  drawName(on, 22, 56);
  const middle = on.width / 2;
  for (const side of [-1, 1]) {
    // The two rules run from 14 to 150 pixels out from the middle, leaving room for the diamond,
    // which reaches 6.
    on.fill(line(1.6, [middle + side * 14, 106], [middle + side * 150, 106]), BRONZE);
  }
  return on.fill(polygon([middle, 100], [middle + 6, 106], [middle, 112], [middle - 6, 106]), GOLD);
}

const BAR = { width: 753, height: 66 };
/**
 * The frame is painted around this rectangle and the filling has exactly its size, so a change
 * here alters both pictures. The frame's outermost box reaches 8 beyond it and must still fit into
 * BAR.
 */
const TROUGH = { x: 29, y: 19, width: 702, height: 32 };

function loadingFrame(): Painting {
  const on = new Painting(BAR.width, BAR.height);
  const { x, y, width, height } = TROUGH;
  on.fill(box(x - 8, y - 8, width + 16, height + 16, 9), rgb(0x2b2437, 0.9));
  // Growing by 4 and then by 3 leaves a bronze line one pixel wide, with a dark border of 3 pixels
  // between it and the trough.
  on.fill(box(x - 4, y - 4, width + 8, height + 8, 6), BRONZE);
  return on.fill(box(x - 3, y - 3, width + 6, height + 6, 5), rgb(0x1b1724));
}

/** What fills the trough from the left as the load goes on. */
function loadingFill(): Painting {
  const { width, height } = TROUGH;
  const on = new Painting(width, height);
  on.fill(box(0, 0, width, height, 3), downwards(0, rgb(0xd98f4e), height, rgb(0x8e4a38)));
  return on.fill(box(2, 2, width - 4, 9, 3), rgb(0xffe0a6, 0.28));
}

/** Five of them fit beside each other on the narrowest phone. The margin keeps the row in the middle. */
function linkButton(label: string, hover: boolean): Painting {
  const margin = 4;
  const width = 123;
  const on = new Painting(margin + width, 34);
  const fill = hover ? rgb(0x4a3b4c) : rgb(0x332b40);
  plate(on, box(margin, 0, width, 34, 8), fill, hover ? GOLD : BRONZE);
  on.fill(box(margin + 4, 4, width - 8, 11, 5), rgb(0xfef6e4, 0.07));
  // Rounded up to a whole pixel: 4 + 62 = 66. The dark copy of the label goes on first, one pixel
  // to the right and below, so that it shows as a shadow.
  const middle = margin + Math.ceil(width / 2);
  on.centredText(fancy, label, middle + 1, 23, NIGHT);
  on.centredText(fancy, label, middle, 22, hover ? GOLD : CREAM);
  return on;
}

function musicButton(playing: boolean, hover: boolean): Painting {
  const on = new Painting(32, 32);
  plate(on, circle(16, 16, 16), hover ? rgb(0x4a3b4c) : rgb(0x332b40), hover ? GOLD : BRONZE);
  const note = union(
    circle(11.5, 21, 3.2),
    circle(20.5, 19.5, 3.2),
    line(1.8, [13.8, 21], [13.8, 10.5], [22.8, 9], [22.8, 19.5]),
    line(1.8, [13.8, 12.5], [22.8, 11]),
  );
  on.fill(note, playing ? GOLD : DIM);
  // A silent button is struck through. The wide dark stroke comes first and leaves 1.25 pixels on
  // each side of the red one, which parts it from the note.
  if (!playing)
    on.fill(line(4.5, [8, 25], [25, 8]), rgb(0x332b40)).fill(
      line(2, [8, 25], [25, 8]),
      rgb(0xd9705a),
    );
  return on;
}

/**
 * Paints over the piece of background it is given, so places here count from the form's own corner
 * and not from the background's.
 */
function form(on: Painting): Painting {
  const panel = box(4, 4, FORM.width - 8, FORM.height - 8, 14);
  on.fill(grown(panel, 2), rgb(0x1a1420, 0.4), 5);
  on.fill(panel, PANEL);
  on.fill(without(grown(panel, -4), grown(panel, -5.2)), BRONZE);
  on.centredText(fancy, "Welcome, traveller", FORM.width / 2 + 1, 33, NIGHT);
  on.centredText(fancy, "Welcome, traveller", FORM.width / 2, 32, GOLD);
  for (const x of ACCOUNT_SLOTS) {
    // Brings the slot from the background's measure into the form's: 200 - 164 = 36 for the first.
    const slot = box(x - FORM.x, 232, 116, 98, 8);
    on.fill(slot, rgb(0x8f7f94, 0.28)).fill(grown(slot, -1), rgb(0x1f1a29, 0.75));
    // Somebody whom the client remembers hides it.
    const middle = x - FORM.x + 58;
    // The box takes away the circle below y 300, so only a cap from 284 to 300 is left as
    // shoulders. The head ends at 280, which keeps a gap of 4.
    const shoulders = without(circle(middle, 306, 22), box(middle - 22, 300, 44, 28));
    on.fill(union(circle(middle, 269, 11), shoulders), rgb(0x8f7f94, 0.18));
  }
  return on;
}

/**
 * As wide as an account slot in the form, 116 pixels.
 */
function namePlate(): Painting {
  const on = new Painting(116, 22);
  plate(on, box(0, 0, 116, 22, 6), rgb(0x54414a), GOLD);
  return on;
}

function checkbox(checked: boolean, hover: boolean): Painting {
  // One row higher than the box, which starts at y 1, so the top row stays empty.
  const on = new Painting(18, 19);
  plate(on, box(0, 1, 18, 18, 4), rgb(0x1b1724), hover ? GOLD : BRONZE);
  if (checked) on.fill(line(2.6, [5, 10.5], [8, 13.5], [13.2, 6.8]), GOLD);
  return on;
}

/**
 * Signs have fixed places around x 18, in the left end of a field that is 36 high; another field
 * height would need them moved.
 */
type Sign = (colour: Colour, on: Painting) => void;

const person: Sign = (colour, on) => {
  on.fill(circle(18, 13.5, 4), colour);
  on.fill(without(circle(18, 27, 8), box(8, 26, 20, 12)), colour);
};

const padlock: Sign = (colour, on) => {
  // The shackle is a whole ring; the body, painted next, covers its lower part from y 15 on.
  on.fill(without(circle(18, 14, 5.4), circle(18, 14, 3.2)), colour);
  on.fill(box(11.5, 15, 13, 11, 2), colour);
};

function field(sign: Sign, active: boolean): Painting {
  const on = new Painting(278, 36);
  plate(on, box(0, 0, 278, 36, 7), active ? rgb(0x2a2231) : rgb(0x1b1724), active ? GOLD : BRONZE);
  // A shade below the upper edge makes the field look hollow; the sign follows so that it isn't
  // darkened.
  on.fill(box(3, 3, 272, 5, 3), rgb(0x0d0a14, 0.45), 3);
  sign(active ? GOLD : DIM, on);
  return on;
}

/** The client puts it left of the form's middle, so the picture has an empty margin there. */
function loginButton(hover: boolean): Painting {
  const margin = 12;
  const width = 179;
  const on = new Painting(margin + width, 34);
  const button = box(margin, 0, width, 34, 9);
  on.fill(button, NIGHT).fill(grown(button, -1), hover ? GOLD : rgb(0xe9b26a));
  const [top, foot] = hover ? [rgb(0xe59a52), rgb(0xb8603f)] : [rgb(0xc97a45), rgb(0x964a37)];
  on.fill(grown(button, -2.2), downwards(2, top, 32, foot));
  on.fill(box(margin + 5, 4, width - 10, 11, 6), rgb(0xfff0d0, 0.14));
  // The text is centred on the button and not on the picture: 12 + 89.5 = 101.5.
  const middle = margin + width / 2;
  on.centredText(bold, "Log in", middle + 1, 22, rgb(0x5a2a22));
  on.centredText(bold, "Log in", middle, 21, rgb(0xfef3dc));
  return on;
}
