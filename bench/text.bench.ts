// The 2D share of a busy frame: 300 sprites and 150 marked-up lines, at both canvas sizes.

import { Raster2D } from "../src/rendering/pixels/Raster2D";
import { drawSprite, drawSpriteBlended } from "../src/rendering/sprites/spriteBlit";
import { imageSprite, type Sprite } from "../src/rendering/sprites/spriteRecord";
import { Font } from "../src/rendering/text/font";
import { firstDifference } from "../test/rendering/firstDifference";
import { fontFiles, PlainFont, randomGlyphs } from "../test/rendering/plainFont";
import { plainBlit } from "../test/rendering/plainSprite";
import { seededRandom } from "../test/rendering/random";
import { check, checkHeap, nameOf, time } from "./drawing";

const SPRITES = 300;
const LINES = 150;
const FRAMES = 1000;
/** What the whole scene may take of a 20 ms tick. */
const BUDGET_MS = 2;

interface Placed<T> {
  what: T;
  x: number;
  y: number;
}

function scene(width: number, height: number) {
  // The width is the seed: each canvas size has a scene of its own, the same in every run.
  const random = seededRandom(width);
  /** A round icon: what surrounds it is transparent. */
  const sprite = (): Sprite => {
    // Column and row are measured from the middle of the 32 x 32 square. Pixel 15, in the top row,
    // is 15.5 away and stays transparent; pixel 47, right below it, is 14.5 away and is covered.
    const isCovered = (at: number) => Math.hypot((at % 32) - 15.5, (at >> 5) - 15.5) < 15;
    const pixels = Int32Array.from({ length: 1024 }, (_, at) =>
      isCovered(at) ? random.word() : 0,
    );
    return imageSprite({ width: 32, height: 32, pixels });
  };
  // Up to half of a sprite may hang over an edge, so clipping is part of what is measured.
  const placed = <T>(what: T): Placed<T> => ({
    what,
    x: random.between(-16, width - 16),
    y: random.between(-16, height - 16),
  });
  const words = (length: number) =>
    Array.from({ length }, () =>
      random.oneIn(6) ? " " : String.fromCharCode(random.between(97, 122)),
    ).join("");
  // Colour, underline and an escaped character in each line make the font parse tags as well as
  // draw.
  const line = () => `<col=ff9040>${words(14)}</col> ${words(12)}<u>${words(8)}</u><gt>${words(4)}`;
  return {
    sprites: Array.from({ length: SPRITES }, () => placed(sprite())),
    lines: Array.from({ length: LINES }, () => placed(line())),
    glyphs: randomGlyphs(random),
  };
}

for (const [width, height] of [
  [765, 503],
  [1920, 1080],
] as const) {
  const { sprites, lines, glyphs } = scene(width, height);
  const font = new Font("p12_full", ...fontFiles(glyphs));
  const raster = new Raster2D(width, height);

  const drawSprites = () => {
    // Goes in pairs, one plain and one blended, so SPRITES must be even.
    for (let i = 0; i < sprites.length; i += 2) {
      drawSprite(raster, sprites[i].what, sprites[i].x, sprites[i].y);
      drawSpriteBlended(raster, sprites[i + 1].what, sprites[i + 1].x, sprites[i + 1].y);
    }
  };
  const drawLines = () => {
    for (const { what, x, y } of lines) font.drawEffect(raster, what, x, y, 0xffffff, 0);
  };
  const drawFrame = () => {
    drawSprites();
    drawLines();
  };

  // The slow second version must give the same picture.
  const none = () => null;
  const icons = { storeSprite: none, emoji: none, rankIcon: none, chatItem: none };
  const plainFont = new PlainFont(glyphs, icons);
  // Shared by the raster and the bands cut from it below, so what is written to a band shows in
  // the whole picture.
  const plainPixels = new Int32Array(width * height);
  const plain = new Raster2D(width, height, plainPixels);
  for (const [i, { what, x, y }] of sprites.entries()) {
    // Only the surroundings of the sprite: the slow version asks for every pixel in the raster.
    const weight = i % 2 === 0 ? null : (pixel: number) => pixel >>> 24;
    // Clips the band to the canvas. A sprite at y -16 gets rows 0 to 15 and is drawn at -16 within
    // them; one at 487 of 503 gets the last 16 rows and is drawn at 0.
    const top = Math.max(y, 0);
    const rows = plainPixels.subarray(top * width, Math.min(top + 32, height) * width);
    const band = new Raster2D(width, rows.length / width, rows);
    rows.set(plainBlit(band, what, x, y - top, weight ? [] : [-1], weight));
  }
  for (const { what, x, y } of lines) {
    // Starts each line from the same colours that drawLines passes, whatever tags the line before
    // it held.
    plainFont.reset(0xffffff, 0);
    plainFont.drawEffect(plain, what, x, y);
  }
  // Compared after exactly one frame: a second would blend its sprites over the first and no
  // longer match.
  drawFrame();
  const difference = firstDifference(raster.pixels, plain.pixels);
  check(difference === "none", `not as the plain version draws it: ${difference}`);
  console.log(
    `${width} x ${height}: picture ${nameOf(raster.pixels)}, as the plain version draws it`,
  );

  await time("sprites", drawSprites);
  await time("lines", drawLines);
  const frame = await time("frame", drawFrame);
  check(frame < BUDGET_MS, `over the budget of ${BUDGET_MS} ms`);
  checkHeap(FRAMES, drawFrame);
}
