/*
 * Checks how drawings kept off the screen reach it: first the scaled copy of one region, then the
 * presenter, which must be prepared, drawn on and presented in that order for each frame.
 */
import { expect, test } from "vitest";
import { Raster2D } from "../../../src/rendering/pixels/Raster2D";
import {
  blitScaledRegion,
  createMobileMinimapPresenter,
} from "../../../src/ui/phone/minimapPresenter";
import { mobileHudControls } from "../../../src/ui/phone/mobileMinimap";
import { rect } from "./rect";

/**
 * This value without opacity marks a pixel that nobody drew; the same colour with full opacity
 * counts as drawn.
 */
const EMPTY = 0xff00ff;

test("a copied part is stretched, cut at the clip, and leaves out what nobody drew", () => {
  const source = new Raster2D(3, 2, Int32Array.from([9, 1, 2, 9, EMPTY, 0xff000000 | EMPTY]));
  const target = new Raster2D(5, 4, new Int32Array(20).fill(7));
  target.setClip(1, 0, 5, 3);
  // Each source pixel covers two by two target pixels. The clip protects column 0 and row 3, which
  // keep their 7.
  blitScaledRegion(target, source, rect(1, 0, 2, 2), rect(0, 0, 4, 4));
  // The raster holds signed numbers, so an opaque colour is negative there and "| 0" turns the
  // expected one into the same form.
  expect([...target.pixels]).toEqual([
    ...[7, 1, 2, 2, 7],
    ...[7, 1, 2, 2, 7],
    ...[7, 7, 0xff000000 | EMPTY | 0, 0xff000000 | EMPTY | 0, 7].map((pixel) => pixel | 0),
    ...[7, 7, 7, 7, 7],
  ]);
});

test("each control is shown from its cell, and nothing where its cell is empty", () => {
  const presenter = createMobileMinimapPresenter();
  const target = new Raster2D(400, 260);
  const box = rect(200, 17, 152, 152);
  const controls = mobileHudControls(box, 1);
  const [xp, hp, , run] = controls;
  presenter.prepare();
  presenter.minimap.fillRect(xp.source.x, xp.source.y, 34, 34, 5);
  presenter.controls.fillRect(run.source.x, run.source.y, 57, 34, 6);
  presenter.present(target, box, controls);
  const at = ({ x, y }: { x: number; y: number }) => target.pixels[(y + 16) * 400 + x + 4];
  expect([at(xp.rect), at(hp.rect), at(run.rect)]).toEqual([5, 0, 6]);

  // Preparing again must wipe the cells, or the 5 from the frame before would appear once more.
  presenter.prepare();
  target.clear();
  presenter.present(target, box, controls);
  expect(at(xp.rect)).toBe(0);
});
