/*
 * Checks the order in which the client load drives its stages and how it stops. `run` gives
 * `loadClient` a recording set of stages and an archive that can lack one file, then hands back
 * the result together with the recorded calls. The expected lists are therefore a full transcript:
 * a step added, dropped or moved in the load has to be changed here too.
 */
import { expect, it } from "vitest";
import { type ClientLoadStages, loadClient } from "../../src/app/clientLoad";
import type { PaletteSprite } from "../../src/rendering/sprites/paletteSprite";

const SETTINGS = { lowDetail: false, customCursors: true, localGameServer: false };
const picture: PaletteSprite = {
  palette: new Int32Array(1),
  pixels: new Uint8Array(0),
  width: 0,
  height: 0,
  maxWidth: 0,
  maxHeight: 0,
  leftPadding: 0,
  topPadding: 0,
};

/** Runs the load over an archive whose every file holds its own name, and lists the steps taken. */
function run(options: { missing?: string; failing?: string; lowDetail?: boolean } = {}) {
  const calls: string[] = [];
  // The archive answers with a file's name as its bytes, so turning bytes back into text shows
  // which file reached which step.
  const show = (value: unknown) =>
    value instanceof Uint8Array ? Buffer.from(value).toString() : String(value);
  // The proxy answers to whatever step name is asked for, so a new step needs no stub and shows up
  // in the transcript by itself.
  const stages = new Proxy<ClientLoadStages>(
    {},
    {
      get: (_, step) => {
        return (...values: unknown[]) => {
          // Recorded before the throw below, so that a failing step is still listed ahead of the
          // report about it.
          calls.push([String(step), ...values.map(show)].join(" "));
          if (step === options.failing) throw new Error("broken");
          // The one step whose result matters here: the edge masks are made from this picture,
          // which is empty, and appear as "[object Object]".
          return step === "mapBack" ? picture : undefined;
        };
      },
    },
  );
  const dats = {
    getFileFromNamedGroup: (name: string) => (name === options.missing ? null : Buffer.from(name)),
  };
  const loaded = loadClient(dats, { ...SETTINGS, lowDetail: options.lowDetail ?? false }, stages);
  return { loaded, calls };
}

it("takes its steps in order", () => {
  const { loaded, calls } = run();
  expect(loaded).toBe(true);
  expect(calls).toEqual([
    "decodeMapIndex map_index_varn.dat map_index_667.dat map_index_742.dat",
    "openArchive title.dat title.dat",
    "loadFont newSmallFont p11_full",
    "loadFont newRegularFont p12_full",
    "loadFont newBoldFont b12_full",
    "loadFont newFancyFont q8_full",
    "loadFont newSmallHit hit_full",
    "loadFont newBigHit critical_full",
    "openArchive interface.dat interface.dat",
    "openArchive media.dat media.dat",
    "openArchive textures.dat textures.dat",
    "openArchive wordenc.dat wordenc.dat",
    ...["buildScene", "buildMinimapRaster", "prefetchSprites", "loadSprites", "mapBack"],
    "loadTextures 0.8 128",
    ...["loadCensor", "unpackInterfaces", "populateAspectPool", "applySettings"],
    "setEdgeMasks [object Object]",
    "setCursor true",
    ...["applyShadow", "restoreAccount"],
    "releaseArchives false",
  ]);
  expect(run({ lowDetail: true }).calls).toContain("loadTextures 0.8 64");
});

it("ends at the first failure and reports it", () => {
  // The list holds the report alone: without the map index no stage has run.
  expect(run({ missing: "map_index_varn.dat" })).toEqual({
    loaded: false,
    calls: ["reportLoadFailure ClientLoadError: the dats archive has no map_index_varn.dat"],
  });
  const { loaded, calls } = run({ failing: "loadCensor" });
  expect(loaded).toBe(false);
  // Nothing follows the report, so the steps after the broken one, such as releaseArchives, are
  // not taken.
  expect(calls.slice(-2)).toEqual(["loadCensor", "reportLoadFailure Error: broken"]);
});
