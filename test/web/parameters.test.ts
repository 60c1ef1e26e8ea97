/*
 * Checks which layout a page gets from its query, and how large a canvas a phone's window gets.
 */
import { expect, test } from "vitest";
import { mobileContentBounds } from "../../web/canvasBounds";
import { pageParameters } from "../../web/parameters";

// A known layout name wins over "resizable", which wins over the native default. An unknown name
// is passed over.
test.each([
  ["", false, "fixed"],
  ["", true, "mobile"],
  ["?resizable", true, "resizable"],
  ["?layout=fixed", true, "fixed"],
  ["?layout=mobile", false, "mobile"],
  ["?layout=mobile&resizable", false, "mobile"],
  ["?layout=resizable", false, "resizable"],
  ["?layout=other&resizable", false, "resizable"],
])("the page %j, native %s, has the %s layout", (query, native, mode) => {
  expect(pageParameters(query, native).mode).toBe(mode);
});

// For 844 x 390, 844 * 480 / 390 gives 1038. An upright window would get 221 that way and has 640
// instead.
test.each([
  [823, 411, { width: 961, height: 479 }],
  [844, 390, { width: 1038, height: 480 }],
  [390, 844, { width: 640, height: 480 }],
  [0, 0, { width: 730, height: 480 }],
])("a phone window of %i x %i has the canvas %o", (innerWidth, innerHeight, size) => {
  expect(mobileContentBounds({ innerWidth, innerHeight })).toEqual(size);
});
