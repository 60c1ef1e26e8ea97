/*
 * Draws small trees of script-driven components onto a 100 by 100 raster and checks what arrives
 * there. The draw helper runs one root component through the real drawing code, with a font and a
 * sprite that note their calls in place of real artwork. It returns the noted calls, the reported
 * failures and the pixels that were lit. Shapes and clipping are judged by pixels, sprites by the
 * method chosen and its arguments.
 */
import { describe, expect, it } from "vitest";
import { Raster2D } from "../../../src/rendering/pixels/Raster2D";
import { Ev5Sprite } from "../../../src/rendering/sprites/ev5Sprite";
import type { Widget } from "../../../src/ui/components/widget";
import {
  type AspectDrawContext,
  aspectDrawContext,
  drawAspect,
} from "../../../src/ui/drawing/aspectDraw";
import { type Fields, NotingFont, widgetOf } from "../widgetDrawing";

/**
 * The bitwise OR turns the colour into a signed 32-bit number, as the raster's pixels are;
 * unsigned, it would equal none of them.
 */
const RED = 0xffff0000 | 0;

/** Notes how it is drawn. */
class NotingSprite extends Ev5Sprite {
  readonly calls: unknown[] = [];

  override drawWith(_: unknown, x: number, y: number, mode: number, colour: number): void {
    // The unsigned shift lets the expected colours be written as plain hex with their alpha in
    // front.
    this.calls.push(["plain", x, y, mode, colour >>> 0]);
  }

  override drawScaledWith(
    _: unknown,
    x: number,
    y: number,
    width: number,
    height: number,
    mode: number,
  ): void {
    this.calls.push(["scaled", x, y, width, height, mode]);
  }

  override drawScaledRotated(
    _: unknown,
    x: number,
    y: number,
    _centreX: number,
    _centreY: number,
    zoomX: number,
    zoomY: number,
    angle: number,
    mode: number,
  ): void {
    this.calls.push(["turned", x, y, zoomX, zoomY, angle, mode]);
  }

  protected override blitAffine(): void {}
}

function draw(components: readonly Widget[], inputs: Partial<AspectDrawContext> = {}) {
  const font = new NotingFont();
  const sprite = new NotingSprite(10, 8);
  const reports: number[] = [];
  const raster = new Raster2D(100, 100);
  // The inputs are spread last, so a test can replace a single source, such as groupSprite, and
  // keep the other defaults.
  const context = aspectDrawContext(raster, {
    widget: (id) => components.find((component) => component.id === id) ?? null,
    font: () => font,
    item: (id) => ({ name: id === 3 ? null : "Coins", stackable: true }),
    itemSprite: () => null,
    groupSprite: () => sprite,
    report: ({ id }) => reports.push(id),
    ...inputs,
  });
  // Clipping to 10..60 and starting at (10, 10) keeps the drawing off the raster's edge, so pixels
  // that spill to the left or top would show.
  drawAspect([1], context, 10, 10, 60, 60, 10, 10);
  const lit = new Set(Array.from(raster.pixels, (pixel) => pixel & 0xffffff));
  const red = Array.from(raster.pixels.keys()).filter((at) => raster.pixels[at] === RED);
  return {
    texts: font.lines.map(([text]) => text),
    calls: sprite.calls,
    reports,
    colours: [...lit].filter((colour) => colour !== 0),
    red: red.map((at) => [at % 100, Math.trunc(at / 100)]),
  };
}

const one = (fields: Fields, inputs = {}) =>
  draw([widgetOf(1, { width: 20, height: 16, ...fields })], inputs);

describe("script-driven components", () => {
  it("are clipped by the layers around them, not by their own box", () => {
    const box = { type: 3, fill: true, colour: 0xff0000, width: 90, height: 90 };
    // The layer starts at 10 + 5 = 15 and is 30 wide, so columns 15 to 44 remain of the box's 90.
    // Its top lies at 10 + 60 - 40 = 30, and the layer ends before row 40. Component 0 would paint
    // from row 10 on, so the first red pixel also proves that a 0 in cc draws nothing.
    const { red } = draw([
      widgetOf(1, { width: 30, height: 30, aspectX: 5, children: [2], cc: [0, 3], scrollY: 40 }),
      widgetOf(2, { ...box, aspectY: 60 }),
      widgetOf(3, { ...box, realHide: true }),
      widgetOf(0, box),
    ]);
    expect([red[0], red.at(-1)]).toEqual([
      [15, 30],
      [44, 39],
    ]);
  });

  it("fade, texts as well as pictures", () => {
    const text = (trans: number) =>
      one({ type: 4, text: "own", font: 0, colour: 0x80ff40, trans, width: 90 }).colours;
    // A trans of 127 leaves 128 of 255: 0x80 becomes 0x40, 0xff becomes 0x80 and 0x40 becomes
    // 0x20. With -1 nothing is left to see.
    expect([text(0), text(127), text(-1)]).toEqual([[0x80ff40], [0x408020], []]);
  });

  it("name their item and its amount", () => {
    const text = (objectId: number, objectCount: number) =>
      one({ type: 4, text: "own", font: 0, objectId, objectCount, width: 900 }).texts;
    // An objectId of -1 keeps the component's own text, a count of -1 gives the bare name, and an
    // item whose name is null draws no text at all, not even its own.
    expect(text(-1, 1)).toEqual(["own"]);
    expect(text(2, -1)).toEqual(["Coins"]);
    expect(text(2, 1)).toEqual(["<col=ff9040>Coins</col> x <col=ffff00>1</col>"]);
    expect(text(3, 5)).toEqual([]);
  });

  // The sprite is 10 by 8, and 4096 stands for its natural size, so a width of 20 gives a zoom of
  // 8192. Turned sprites are placed by their centre: 10 + 20 / 2 = 20 and 10 + 8 / 2 = 14. With a
  // shade as well, the zoom of the width serves both directions. A width of 11 needs a second
  // tile, although just one pixel of it fits.
  it.each<[string, Fields, unknown[][]]>([
    ["at its own size", { width: 10, height: 8 }, [["plain", 10, 10, 1, 0xffffffff]]],
    ["scaled", {}, [["scaled", 10, 10, 20, 16, 1]]],
    ["shaded", { width: 10, height: 8, colour: 5 }, [["plain", 10, 10, 0, 0xff000005]]],
    ["faded", { width: 10, height: 8, trans: 128 }, [["plain", 10, 10, 0, 0x7fffffff]]],
    ["invisible", { trans: 255 }, []],
    ["turned", { height: 8, angle: 99 }, [["turned", 20, 14, 8192, 4096, 99, 1]]],
    [
      "turned and shaded",
      { height: 8, angle: 99, colour: 5 },
      [["turned", 20, 14, 8192, 8192, 99, 0]],
    ],
    [
      "tiled",
      { width: 11, height: 8, tiling: true },
      [10, 20].map((x) => ["plain", x, 10, 1, 0xffffffff]),
    ],
    [
      "tiled and turned",
      { width: 11, height: 8, tiling: true, angle: 99 },
      [15, 25].map((x) => ["turned", x, 14, 4096, 4096, 99, 1]),
    ],
  ])("draw a sprite %s", (_, fields, calls) => {
    expect(one({ type: 5, spriteGroup: 4, ...fields }).calls).toEqual(calls);
  });

  it("cost only themselves when they are damaged", () => {
    const groupSprite = () => {
      throw new Error("damaged");
    };
    // The layer names itself among its children, which would recurse without end if it were
    // followed. It is reported after the sprite that throws, and the box that comes last is still
    // painted.
    const layer = widgetOf(1, { width: 30, height: 30, children: [2, 1, 3] });
    const box = widgetOf(3, { type: 3, fill: true, colour: 0xff0000, width: 1, height: 1 });
    const sprite = widgetOf(2, { type: 5, spriteGroup: 4, width: 5, height: 5 });
    const { red, reports } = draw([layer, sprite, box], { groupSprite });
    expect([reports, red]).toEqual([[2, 1], [[10, 10]]]);
  });
});
