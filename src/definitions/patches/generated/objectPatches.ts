// What the game changes about the things that stand on the map. Null takes away what the cache has in a
// field.
import type { ObjectDefinition } from "../../object";
import { patchTable } from "../patch";

/**
 * Five empty slots, which isn't the same as the null of 26756: that one leaves the loc without a
 * list. A patch that doesn't name `options` at all keeps those that were read. Definitions get
 * this very array, frozen by `patchTable`.
 */
const NO_OPTIONS = [null, null, null, null, null];
/**
 * Fills the first slot, the one that field 30 of a record fills, and empties the other four, so
 * options read into those are lost: "Open" gives "Open" and four nulls. For another slot, write
 * the list out, as 5249 does for its fifth.
 */
const oneOption = (option: string) => [option, null, null, null, null];

/** Those of vintage squares. */
export const OBJECT_VARN_PATCH_TABLE = patchTable<ObjectDefinition>(
  `
    172, 410, 609, 614, 884, 1100, 1290, 1534, 2191, 2237, 2380, 4388, 4470, 4642, 4874-4878,
    4963, 4964, 5249, 5896, 6165, 7058-7064, 8091, 10060, 10061, 10733, 11339, 11356, 12260,
    13291, 13385, 13388, 14887, 16249, 18869, 19000, 19052, 20346, 20932, 20973, 21066, 21067,
    21166, 21386-21388, 22681, 23731, 24150, 25029, 26334, 26335, 26337, 26338, 26756, 27092,
    29150, 29321, 29342, 29349, 29496, 30028, 30356, 30390, 30980, 31583, 31621, 31858, 31926,
    31927, 32148, 32484, 33146, 33578, 34346, 35989, 36068, 36582, 38461, 38519, 38660, 38832,
    40383, 40384, 40441, 40778, 44128, 44786, 44835, 46925, 49997, 50748, 51616, 54000-54012,
    54020, 54149
  `,
  {
    172: { name: "Crystal chest", options: ["Open", "Open-All", "Check Rewards", null, null] },
    1100: {
      name: "Gem Chest",
      options: oneOption("Open"),
      models: [[128]],
      custom: true,
      clipType: 1,
      solid: true,
    },
    2191: {
      name: "Starfire chest",
      options: oneOption("Search"),
      models: [[98530]],
      scaleX: 150,
      scaleY: 175,
      scaleZ: 150,
    },
    4963: { name: "", options: NO_OPTIONS, interactive: 0 },
    5249: { options: [null, null, null, null, "Add logs"] },
    26756: { options: null },
    30356: { disable: true },
    31926: {
      name: "The Warden's Exchange",
      options: oneOption("Open"),
      models: [[67, 68]],
      custom: true,
    },
    44786: { sequence: 9504 },
    54000: {
      name: "Floor",
      models: [[7576]],
      clipType: 0,
      solid: false,
      interactive: 0,
      supportsItems: 0,
      ambient: 0,
      contrast: 0,
      fullModelRecolor: 40831,
      opacity: 100,
      rotateX: 1024,
      scaleX: 226,
      scaleZ: 226,
    },
    54008: {
      name: "Heroic Cannon base",
      options: oneOption("Pick-up"),
      models: [[1800]],
      sizeX: 3,
      sizeY: 3,
      clipType: 0,
      interactive: 1,
      supportsItems: 0,
      contourType: -1,
      ambient: 0,
      contrast: 0,
      oldColors: [-22464, -22485, -22506, -22493],
      newColors: [8136, 7134, 8035, 7889],
    },
  },
);

/**
 * Four locs share this. The nested list is one group with one model, and each definition gets its
 * own Int32Array of it. `moveY` replaces the offset that was read and isn't added to it.
 * `modelsType` isn't named, so it stays as the record had it.
 */
const SUNKEN = { models: [[13861]], moveY: -225 };

/** Those of squares of the middle editions. */
export const OBJECT_NEW_PATCH_TABLE = patchTable<ObjectDefinition>(
  "26296, 26300, 32306, 32347, 33276, 55341, 59678, 59679, 70776, 70779, 70782, 70785",
  {
    26296: { options: oneOption("Go-down") },
    26300: { options: oneOption("Go-down") },
    32306: SUNKEN,
    32347: SUNKEN,
    33276: SUNKEN,
    55341: SUNKEN,
    59678: { disable: true },
    59679: { disable: true },
    70776: { name: "Wyrmkin artefact", options: oneOption("Advance Phase") },
    70779: { disable: true },
    70782: { disable: true },
    70785: { disable: true },
  },
);
