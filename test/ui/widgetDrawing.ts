// What the tests of interface drawing draw with: plain sprites, and a font that notes what it writes.
import { type WidgetDrawConfig, widgetDrawContext } from "../../src/app/widgetDrawRoot";
import { Raster2D } from "../../src/rendering/pixels/Raster2D";
import { imageSprite, type Sprite } from "../../src/rendering/sprites/sprite";
import { Font } from "../../src/rendering/text/font";
import type { Fonts } from "../../src/rendering/text/fonts";
import { newWidget, type Widget } from "../../src/ui/components/widget";
import { fontFiles, type GlyphShape } from "../rendering/plainFont";

/** Every character is this wide, with the space beside it. */
export const ADVANCE = 6;

const glyph: GlyphShape = { top: 2, width: 4, height: 8, mask: new Array(32).fill(1) };

export type Line = readonly [text: string, x: number, baseline: number, colour: number];

export class NotingFont extends Font {
  readonly lines: Line[] = [];

  constructor() {
    super("noting", ...fontFiles(new Array(256).fill(glyph)));
  }

  override drawEffect(
    raster: Raster2D,
    text: string,
    x: number,
    y: number,
    colour?: number,
    shadow?: number,
  ): void {
    // A centred line has set its colour before.
    this.lines.push([text, x, y, colour ?? this.given]);
    super.drawEffect(raster, text, x, y, colour, shadow);
  }

  override draw(
    raster: Raster2D,
    text: string,
    x: number,
    y: number,
    colour: number,
    shadow?: number,
  ): void {
    this.lines.push([text, x, y, colour]);
    super.draw(raster, text, x, y, colour, shadow);
  }

  private given = 0;

  override setColourAndShadow(colour: number, shadow: number, alpha?: number): void {
    this.given = colour;
    super.setColourAndShadow(colour, shadow, alpha);
  }
}

/** A font for each purpose, made by `font`. */
export const fontsOf = <Kind extends Font>(font: () => Kind): Record<keyof Fonts, Kind> => ({
  small: font(),
  regular: font(),
  bold: font(),
  fancy: font(),
  smallHit: font(),
  bigHit: font(),
});

export const notingFonts = () => fontsOf(() => new NotingFont());

export const solid = (width: number, height: number, colour: number): Sprite =>
  imageSprite({ width, height, pixels: new Int32Array(width * height).fill(colour) });

export type Fields = Partial<Omit<Widget, "id">>;

export const widgetOf = (id: number, fields: Fields = {}, parentID = 0): Widget =>
  Object.assign(newWidget(id, parentID), fields);

/** A layer with its children at the places given. */
export const layerOf = (
  id: number,
  children: readonly (readonly [id: number, x: number, y: number])[],
  fields: Fields = {},
): Widget =>
  widgetOf(id, {
    width: 100,
    height: 100,
    children: children.map(([child]) => child),
    childX: children.map(([, x]) => x),
    childY: children.map(([, , y]) => y),
    ...fields,
  });

/** Draws into a black raster; what fails is noted. */
export function drawingOf(widgets: readonly Widget[], inputs: Partial<WidgetDrawConfig> = {}) {
  const raster = new Raster2D(100, 100);
  const font = new NotingFont();
  const reports: [id: number, error: string][] = [];
  const context = widgetDrawContext({
    raster,
    font: () => font,
    widget: (id) => widgets.find((widget) => widget.id === id) ?? null,
    report: ({ id }, error) => reports.push([id, String(error)]),
    sprites: {
      archive: () => null,
      store: (_, colour) => solid(4, 4, colour),
      backgroundPieces: () => null,
    },
    ...inputs,
  });
  const pixel = (x: number, y: number) => raster.pixels[y * raster.width + x];
  /** How many pixels have the colour, and the box that they fill: left, top, right, bottom. */
  const extent = (colour: number) => {
    const found = Array.from(raster.pixels.keys()).filter((at) => raster.pixels[at] === colour);
    if (found.length === 0) return null;
    const [columns, rows] = [found.map((at) => at % 100), found.map((at) => Math.trunc(at / 100))];
    return [
      Math.min(...columns),
      Math.min(...rows),
      Math.max(...columns) + 1,
      Math.max(...rows) + 1,
    ];
  };
  return { context, raster, font, reports, pixel, extent };
}
