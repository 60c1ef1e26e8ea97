// The roads from the village into the land.
import { FLOOR } from "./floors";
import { course, scattered } from "./near";
import type { Place } from "./Place";

/**
 * Joins several courses into one gravel shape. Those from 96.5, 96.5 share the middle of the
 * market place. The way east breaks off at x 119 and resumes at 130, leaving the eleven tiles
 * between to the bridge.
 */
const WIDE = 2.6;

const roadways = scattered(
  course(WIDE, [96.5, 96.5], [94, 110], [100, 124], [110, 138], [120, 151]),
  course(WIDE, [96.5, 96.5], [110, 95.5], [119, 96.5]),
  course(
    WIDE,
    [130, 96.5],
    [145, 97.5],
    [157, 104],
    [156, 118],
    [150, 134],
    [144, 147],
    [140, 151],
  ),
  course(WIDE, [140, 151], [148, 153], [155, 155]),
  course(WIDE, [96.5, 96.5], [98, 80], [90, 64], [92, 47]),
  course(WIDE, [96.5, 96.5], [80, 95], [66, 92], [52, 101], [42, 111]),
);

export const roads: Place = { floors: [{ shape: roadways, floor: FLOOR.gravel }] };
