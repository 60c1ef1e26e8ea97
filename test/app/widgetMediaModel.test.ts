/*
 * Draws a menu of two account heads into a raster and tells from the painted pixels where the
 * heads stand. The widgets, the raster and the sequence are shared by both passes; between them
 * one widget's frame number changes, and the second picture shows which head is gone.
 */
import { expect, it } from "vitest";
import { widgetMediaModel } from "../../src/app/widgetMediaModel";
import { SequenceDefinition } from "../../src/definitions/sequence";
import { ModelProjector } from "../../src/rendering/models/drawing/ModelProjector";
import { ModelRenderer } from "../../src/rendering/models/drawing/ModelRenderer";
import { ICON_PROJECTION } from "../../src/rendering/models/drawing/projection";
import { Raster2D } from "../../src/rendering/pixels/Raster2D";
import { Raster3D } from "../../src/rendering/triangles/Raster3D";
import { MediaModelCache } from "../../src/ui/drawing/mediaModel";
import { drawInterface } from "../../src/ui/drawing/widgetDraw";
import { buildPlayerMenu } from "../../src/ui/login/playerMenu";
import type { Three } from "../rendering/modelFiles";
import { modelOf } from "../rendering/modelOf";
import { drawingOf } from "../ui/widgetDrawing";

/** A square that can be seen from both sides, around its model's origin. */
function head() {
  const corners: Three[] = [
    [-200, -200, 0],
    [200, -200, 0],
    [200, 200, 0],
    [-200, 200, 0],
  ];
  const faces: Three[] = [
    [0, 1, 2],
    [0, 2, 3],
    [2, 1, 0],
    [3, 2, 0],
  ];
  return modelOf(corners, faces, { colours: new Int16Array(4).fill(960) });
}

it("draws the heads of accounts in the middle of their widgets, while their animation goes on", () => {
  const account = { gender: 0, kit: [256], colors: [1] };
  const widgets = buildPlayerMenu([account, account]);
  const [root, , second] = widgets;
  const raster = new Raster2D(765, 503);
  // No frame here gives a pose, but the sequence still has a length of two that a frame number can
  // overrun.
  const sequence = Object.assign(new SequenceDefinition(), {
    primaryFrameIds: Int32Array.of(-1, -1),
  });
  const { context } = drawingOf(widgets, {
    raster,
    models: {
      projection: { ...ICON_PROJECTION },
      modelRenderer: new ModelRenderer(new ModelProjector(), new Raster3D(raster)),
      mediaModel: (widget, selected) =>
        widgetMediaModel(widget, selected, {
          sequence: () => sequence,
          frame: () => null,
          cache: new MediaModelCache(),
          sources: { regular: () => null, item: () => null, accountHead: head },
        }),
    },
  });
  const columns = () => {
    // Without this, the pixels of the first pass would still count in the second.
    raster.clear();
    drawInterface(root, context, 0, 0);
    const painted = Array.from(raster.pixels.keys()).filter((at) => raster.pixels[at] !== 0);
    // A row is 765 pixels long, so the remainder is x, and rounding takes it to the nearest
    // multiple of 126: 252 gives 2, 300 gives 2.38 and so 2, 378 gives 3.
    return [...new Set(painted.map((at) => Math.round((at % 765) / 126)))];
  };
  expect(columns()).toEqual([2, 3]);
  // One past the last index of the two frames: the head at column 3 is left out.
  second.currentFrame = 2;
  expect(columns()).toEqual([2]);
});
