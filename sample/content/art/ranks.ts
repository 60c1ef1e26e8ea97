// The badges beside players' names, by rank; most of them glitter.
import { animatedGif, png } from "../../paint/files";
import { mix, Painting, rgb } from "../../paint/Painting";
import { circle, grown, polygon } from "../../paint/shapes";

/**
 * Paints one small gem for each rank and returns the encoded pictures in a map keyed by file name.
 * The ranks in this table become GIFs of four frames, in which a highlight travels over the gem;
 * the still ones get the first of those frames as a PNG.
 */
const GLITTERING = {
  "10_donator": 0x6fb14a,
  "50_super": 0x4a8fd0,
  "100_extreme": 0xd0603f,
  "250_legendary": 0xa45fd0,
  "1000_ultimate": 0xe0a33a,
  "2000_vip": 0xd04a86,
  "5000_deluxe": 0x3fb7b0,
  "10000_uber": 0xf0d24a,
  support: 0x58a8e8,
  mod: 0xc9ccd4,
  admin: 0xe8b93a,
  manager: 0x7ad07a,
  "co-owner": 0xe87a4a,
  owner: 0xe04a4a,
  black: 0x4a4a56,
};
const STILL = { streamer: 0x9a5fe0, dev: 0x5fd0c0 };

export function rankIcons(): Map<string, Uint8Array> {
  const files = new Map<string, Uint8Array>();
  for (const [rank, colour] of Object.entries(GLITTERING)) {
    files.set(
      `${rank}.gif`,
      animatedGif(
        [0, 1, 2, 3].map((step) => badge(colour, step)),
        200,
      ),
    );
  }
  for (const [rank, colour] of Object.entries(STILL))
    files.set(`${rank}.png`, png(badge(colour, 0)));
  return files;
}

function badge(colour: number, glint: number): Painting {
  const gem = polygon([6.5, 0.8], [12.2, 4.5], [10.4, 11.8], [2.6, 11.8], [0.8, 4.5]);
  // The highlight's centre moves 1.6 to the right with each step: x is 4, 5.6, 7.2 and 8.8.
  return new Painting(13, 13)
    .fill(gem, rgb(0x2a2230))
    .fill(grown(gem, -1), (x, y) => mix(rgb(colour), rgb(0xfef6e0), (12 - x - y) / 26))
    .fill(circle(4 + glint * 1.6, 4.5, 1.1), rgb(0xfefefe));
}
