// A small software painter: it fills shapes with smooth edges, sets text in the world's own faces,
// and lays paintings over each other.
import type { Face } from "../content/fonts/face";
import type { Shape } from "./shapes";

/** Red, green and blue from 0 to 255, and opacity from 0 to 1. */
export type Colour = readonly [red: number, green: number, blue: number, opacity: number];

/** A colour, or a colour for every place. */
export type Paint = Colour | ((x: number, y: number) => Colour);

export const rgb = (hex: number, opacity = 1): Colour => [
  (hex >> 16) & 255,
  (hex >> 8) & 255,
  hex & 255,
  opacity,
];

export function mix(a: Colour, b: Colour, amount: number): Colour {
  const t = Math.min(Math.max(amount, 0), 1);
  const between = (i: 0 | 1 | 2 | 3) => a[i] + (b[i] - a[i]) * t;
  return [between(0), between(1), between(2), between(3)];
}

/** From one colour to another, down the picture. */
export const downwards =
  (top: number, from: Colour, bottom: number, to: Colour): Paint =>
  (_, y) =>
    mix(from, to, (y - top) / (bottom - top));

export class Painting {
  /** Red, green, blue and opacity of each pixel, row by row. */
  readonly pixels: Uint8ClampedArray;
  readonly width: number;
  readonly height: number;

  constructor(width: number, height: number) {
    this.width = width;
    this.height = height;
    this.pixels = new Uint8ClampedArray(width * height * 4);
  }

  /** Fills a shape; `blur` is how many pixels its edge takes to fade. */
  fill({ distance, box: [left, top, right, bottom] }: Shape, paint: Paint, blur = 1): this {
    for (
      let y = Math.max(Math.floor(top - blur), 0);
      y < Math.min(bottom + blur, this.height);
      y++
    ) {
      for (
        let x = Math.max(Math.floor(left - blur), 0);
        x < Math.min(right + blur, this.width);
        x++
      ) {
        const cover = 0.5 - distance(x + 0.5, y + 0.5) / blur;
        if (cover > 0) this.blend(x, y, paint, Math.min(cover, 1));
      }
    }
    return this;
  }

  /** Sets a line of text whose letters stand on `baseline`; answers where it ends. */
  text(face: Face, text: string, x: number, baseline: number, paint: Paint): number {
    let pen = x;
    for (const character of text) {
      const glyph = face.glyphs.get(character);
      if (glyph === undefined && character !== " ") throw new Error(`no glyph for "${character}"`);
      glyph?.rows.forEach((row, dy) => {
        for (let dx = 0; dx < row.length; dx++) {
          if (row[dx] === "#") this.blend(pen + dx, baseline - face.above + dy, paint, 1);
        }
      });
      pen += (glyph?.width ?? SPACE) + LETTER_GAP;
    }
    return pen - LETTER_GAP;
  }

  centredText(face: Face, text: string, centre: number, baseline: number, paint: Paint): void {
    const width = new Painting(0, 0).text(face, text, 0, 0, paint);
    this.text(face, text, Math.round(centre - width / 2), baseline, paint);
  }

  draw(painting: Painting, x: number, y: number): this {
    for (let dy = 0; dy < painting.height; dy++) {
      for (let dx = 0; dx < painting.width; dx++) {
        this.blend(x + dx, y + dy, painting.at(dx, dy), 1);
      }
    }
    return this;
  }

  /** A copy of one part. */
  cut({ x, y, width, height }: { x: number; y: number; width: number; height: number }): Painting {
    return new Painting(width, height).draw(this, -x, -y);
  }

  at(x: number, y: number): Colour {
    const [red, green, blue, opacity] = this.pixels.subarray((y * this.width + x) * 4);
    return [red, green, blue, opacity / 255];
  }

  private blend(x: number, y: number, paint: Paint, cover: number): void {
    if (x < 0 || y < 0 || x >= this.width || y >= this.height) return;
    const [red, green, blue, opacity] = typeof paint === "function" ? paint(x, y) : paint;
    const over = opacity * cover;
    const at = (y * this.width + x) * 4;
    const under = (this.pixels[at + 3] / 255) * (1 - over);
    const total = over + under;
    if (total === 0) return;
    this.pixels[at] = (red * over + this.pixels[at] * under) / total;
    this.pixels[at + 1] = (green * over + this.pixels[at + 1] * under) / total;
    this.pixels[at + 2] = (blue * over + this.pixels[at + 2] * under) / total;
    this.pixels[at + 3] = total * 255;
  }
}

const LETTER_GAP = 2;
const SPACE = 3;
