/*
 * Draws small trees of components and checks where their colours end up on the raster. The tests
 * go from whole trees, with clipping, scrolling, hiding and failures, to single components and the
 * choice of their colours and sprites. Most give each component a colour of its own, so that the
 * extent of that colour tells where it was drawn, and null tells that it wasn't. Inputs such as
 * the pointer or the selection are passed in as functions, which keeps each case independent of
 * real input.
 */
import { describe, expect, it } from "vitest";
import { drawInterface } from "../../../src/ui/drawing/widgetDraw";
import { drawingOf, type Fields, layerOf, solid, widgetOf } from "../widgetDrawing";

const RED = 0xff0000;
const GREEN = 0x00ff00;
const BLUE = 0x0000ff;
const RECTANGLE = 3;

/**
 * The given fields come last, so a test can replace the size or any other value set here.
 */
const box = (id: number, disabledColor: number, fields: Fields = {}) =>
  widgetOf(id, { type: RECTANGLE, width: 10, height: 10, fill: true, disabledColor, ...fields });

describe("layers", () => {
  it("clips children to their layer, and only narrows the clip inside scrolled ones", () => {
    // Layer 2 shows 10 to 30 in both directions. Layer 3 begins at 10 + 30 - 25 = 15 and is 50
    // high, but it may not widen its parent's clip, so the box is seen from (15, 15) to (30, 30).
    const widgets = [
      layerOf(1, [[2, 10, 10]]),
      layerOf(2, [[3, 0, 30]], { width: 20, height: 20, scrollHeight: 60, scrollY: 25 }),
      layerOf(3, [[4, 5, 0]], { width: 50, height: 50 }),
      box(4, RED, { width: 60, height: 60 }),
    ];
    const { context, extent, raster } = drawingOf(widgets);
    // This clip differs from the raster's full size, so the last check shows that drawing puts
    // back the clip it found.
    raster.setClip(1, 2, 90, 91);
    drawInterface(widgets[0], context, 0, 0);
    expect(extent(RED)).toEqual([15, 15, 30, 30]);
    expect(raster.getClip()).toEqual([1, 2, 90, 91]);
  });

  it.each([
    { scrollY: 500, scrollHeight: 300, clamped: 200 },
    { scrollY: 500, scrollHeight: 50, clamped: 0 },
    { scrollY: -3, scrollHeight: 300, clamped: 0 },
  ])("keeps $scrollY of $scrollHeight at $clamped", ({ scrollY, scrollHeight, clamped }) => {
    // Drawing corrects scrollY in the component itself. Its upper limit is the scroll height less
    // the layer's own height; when the content is shorter than the layer, as with 50, that would
    // be negative and 0 applies.
    const widgets = [layerOf(1, [[2, 0, 0]]), layerOf(2, [], { scrollY, scrollHeight })];
    drawInterface(widgets[0], drawingOf(widgets).context, 0, 0);
    expect(widgets[1].scrollY).toBe(clamped);
  });

  it.each<[string, number, Fields, boolean]>([
    ["a hidden root", 1, { hide: true }, false],
    ["the hidden inventory", 3213, { hide: true }, true],
    ["a root that the server hides", 3213, { realHide: true }, false],
    ["the heads during a login", 31000, {}, false],
  ])("%s", (_, id, fields, isShown) => {
    const root = layerOf(id, [[2, 0, 0]], fields);
    // A login is under way in all four cases. The inventory is drawn regardless, so the login
    // hides the heads' root without hiding every root.
    const { context, extent } = drawingOf([root, box(2, RED)], { loggingIn: () => true });
    drawInterface(root, context, 0, 0);
    expect(extent(RED) !== null).toBe(isShown);
  });

  it.each([
    [2, true],
    [3, true],
    [1, false],
  ])("shows a hint, and its hidden layer, while component %s is named", (named, isShown) => {
    // The layer is hidden only in the case that names it. That case therefore shows two things at
    // once: the name opens the hidden layer, and the hint inside it appears.
    const widgets = [
      layerOf(1, [[2, 0, 0]]),
      layerOf(2, [[3, 0, 0]], { hide: named === 2 }),
      widgetOf(3, { type: 8, text: "Look out" }),
    ];
    const { context, extent } = drawingOf(widgets, { hovered: ({ id }) => id === named });
    drawInterface(widgets[0], context, 0, 0);
    expect(extent(0xffffa0) !== null).toBe(isShown);
  });

  it("asks only layers whether they are hidden, and never leaves out their scrollbars", () => {
    // The hide flag doesn't keep box 2 away because it isn't a layer, while tempHide does remove
    // box 3. Layer 4 is hidden and empty, yet its content is higher than the layer, so it still
    // gets a scrollbar.
    const widgets = [
      layerOf(1, [
        [2, 0, 0],
        [3, 20, 0],
        [4, 50, 0],
      ]),
      box(2, RED, { hide: true }),
      box(3, GREEN, { tempHide: true }),
      layerOf(4, [], { hide: true, width: 10, height: 60, scrollHeight: 90 }),
    ];
    const piece = solid(16, 5, BLUE);
    const bars = { part: [piece, piece, piece, piece], bar: [null, null] };
    const { context, extent } = drawingOf(widgets, { scrollbarSprites: () => bars });
    drawInterface(widgets[0], context, 0, 0);
    expect([extent(RED), extent(GREEN)]).toEqual([[0, 0, 10, 10], null]);
    // The scrollbar stands right of its layer, at 50 + 10 = 60, and is 16 wide. With both bar
    // images null, the first blue row is 16.
    expect(extent(BLUE)?.slice(0, 3)).toEqual([60, 16, 76]);
  });

  it("fills components and their canvases whatever their type", () => {
    const filled: unknown[] = [];
    const widgets = [layerOf(1, [[163020, 7, 8]]), widgetOf(163020, { type: 9, contentType: 5 })];
    const { context } = drawingOf(widgets, {
      townhall: (widget, _, x, y) => filled.push(["board", widget.id, x, y]),
      processContentType: (widget, x, y) => filled.push(["content", widget.id, x, y]),
    });
    // The last argument is a scroll offset and is taken from y: 1 + 8 - 4 = 5. On the other axis 1
    // + 7 = 8.
    drawInterface(widgets[0], context, 1, 1, 0, 4);
    expect(filled).toEqual([
      ["board", 163020, 8, 5],
      ["content", 163020, 8, 5],
    ]);
  });
});

describe("damaged components", () => {
  it("cost only themselves", () => {
    // Component 2 fails while its sprite is fetched, and layer 3 contains its own parent. The two
    // boxes come after the first failure, one beside the broken layer and one within it, and both
    // must still appear.
    const widgets = [
      layerOf(1, [
        [2, 0, 0],
        [3, 0, 0],
        [4, 40, 40],
      ]),
      widgetOf(2, { type: 5, disabledSprite: { kind: "store", store: 1, id: 13 } }),
      layerOf(3, [
        [5, 2, 2],
        [1, 0, 0],
      ]),
      box(4, RED),
      box(5, GREEN),
    ];
    const { context, extent, reports } = drawingOf(widgets, {
      sprites: {
        archive: () => null,
        backgroundPieces: () => null,
        store() {
          throw new Error("no such picture");
        },
      },
    });
    drawInterface(widgets[0], context, 0, 0);
    // The reports arrive in drawing order. The loop is blamed on layer 1, the one met a second
    // time, and not on layer 3 that lists it.
    expect(reports).toEqual([
      [2, "Error: no such picture"],
      [1, "Error: it lies inside itself"],
    ]);
    expect([extent(RED), extent(GREEN)]).toEqual([
      [40, 40, 50, 50],
      [2, 2, 12, 12],
    ]);
  });
});

describe("single components", () => {
  /** Draws one component at (10, 10). */
  function draw(id: number, fields: Fields, inputs: Parameters<typeof drawingOf>[1] = {}) {
    const widget = widgetOf(id, fields);
    const root = layerOf(1, [[id, 10, 10]]);
    const drawing = drawingOf([root, widget], inputs);
    drawInterface(root, drawing.context, 0, 0);
    return { ...drawing, widget };
  }

  it.each<[string, Fields, number, number]>([
    ["opaque fill", { fill: true }, 200, 200],
    ["translucent fill", { fill: true, trans: 128 }, 100, 100],
    ["outline", {}, 200, 0],
    ["the least visible outline", { trans: -1 }, 0, 0],
  ])("rectangle: %s", (_, fields, edge, middle) => {
    // The ground is black, so a half translucent fill gives 200 * 128 / 256 = 100. Without a fill
    // the middle keeps the ground's 0.
    const blue = { type: RECTANGLE, width: 10, height: 10, disabledColor: 200 };
    const { pixel } = draw(2, { ...blue, ...fields });
    expect([pixel(10, 10), pixel(15, 15)]).toEqual([edge, middle]);
  });

  it("gives a selected rectangle under the pointer its own colour, if it has one", () => {
    const looks = { type: RECTANGLE, width: 9, height: 9, fill: true, enabledColor: RED };
    const state = { isSelected: () => true, hovered: () => true };
    // Without a hover colour of its own, the selected rectangle stays in the enabled colour under
    // the pointer.
    expect(draw(2, looks, state).pixel(12, 12)).toBe(RED);
    expect(draw(2, { ...looks, enabledMouseOverColor: BLUE }, state).pixel(12, 12)).toBe(BLUE);
  });

  it("shows the server's sprite, then that of the archive, then the component's own", () => {
    // The sprite's id is also the colour it shows, so one pixel tells which source was used.
    const own = (id: number) => ({ kind: "store", store: 1, id }) as const;
    const fields = { type: 5, disabledSprite: own(RED), enabledSprite: own(GREEN) };
    const hovered = { spriteHovered: () => true };
    // The archive knows 7 alone, so asking it for 8 must lead back to the component's own sprite.
    const archive = { spriteById: (id: number) => (id === 7 ? solid(2, 2, 7) : null) };
    expect(draw(2, fields).pixel(10, 10)).toBe(RED);
    expect(draw(2, fields, hovered).pixel(10, 10)).toBe(GREEN);
    expect(draw(2, { ...fields, disabledSpriteId: 7 }, archive).pixel(10, 10)).toBe(7);
    expect(draw(2, { ...fields, disabledSpriteId: 8 }, archive).pixel(10, 10)).toBe(RED);
    const override = { ...archive, displayedSprite: () => solid(2, 2, BLUE) };
    expect(draw(2, { ...fields, disabledSpriteId: 7 }, override).pixel(10, 10)).toBe(BLUE);
  });

  it("lights a hover button for one draw and repaints some captions", () => {
    const sprite = (id: number) => ({ kind: "store", store: 1, id }) as const;
    const button = { type: 42, sprite1: sprite(RED), sprite2: sprite(BLUE), text: "Go", font: 2 };
    const { widget, font, pixel } = draw(90015, { ...button, buttonHovered: true });
    expect(pixel(10, 10)).toBe(BLUE);
    expect(font.lines).toEqual([["Go", 15, 10, 0x81c006]]);
    // Drawing uses up the flag. It has to be set again before each draw that should show the
    // button lit.
    expect(widget.buttonHovered).toBe(false);
  });

  it("sizes a translucent rectangle by its layout, and a colour box by itself", () => {
    // The extent of 3 by 4 comes from the layout fields, not from the width and height of 50. At
    // an opacity of 256 the red arrives unmixed, otherwise it couldn't be found by its exact
    // colour.
    const layout = { layoutWidth: 3, layoutHeight: 4, enabledColor: RED, customOpacity: 256 };
    expect(draw(2, { type: 831, width: 50, height: 50, ...layout }).extent(RED)).toEqual([
      10, 10, 13, 14,
    ]);
    const colours = { type: 19, width: 5, height: 6, colourCompCape: GREEN };
    expect(draw(2, colours).extent(GREEN)).toEqual([10, 10, 15, 16]);
  });
});
