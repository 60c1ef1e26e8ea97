/*
 * Paints minimaps from small scenes made by hand and reads the pixels back as text. newMap
 * connects a MinimapBuilder to a scene graph, a 512 by 512 raster and a few objects that a test
 * may change. A test places tiles and locs through the helpers, has the builder paint, and
 * compares a tile's cell with four short words, one for each row of pixels. Things have to be
 * placed before the builder is called, since the picture is made in that call. The last group
 * looks at when the builder paints, not at what it paints.
 */
import { describe, expect, it } from "vitest";
import { MinimapBuilder, type MinimapBuilderContext } from "../../src/app/minimapBuildRoot";
import { locPickKeyHigh, locPickKeyLow } from "../../src/core/pickKey";
import { tileFlagsFor } from "../../src/map/groundHeight";
import { Scene } from "../../src/map/Scene";
import { sceneIndex } from "../../src/map/sceneSize";
import { Raster2D } from "../../src/rendering/pixels/Raster2D";
import { imageSprite } from "../../src/rendering/sprites/sprite";
import { SceneGraph } from "../../src/scene/graph/SceneGraph";
import type { PlainTile, ShapedTile } from "../../src/scene/ground/tileModel";
import type { MapMarks } from "../../src/scene/minimap/minimapBuild";

/**
 * Marks of a loc that a test says nothing about: -1 means no picture and no place name, so its
 * wall lines are drawn as usual.
 */
const NO_MARKS: MapMarks = {
  mapScene: -1,
  mapFunction: -1,
  varnic: false,
  dataType: 0,
  sizeX: 1,
  sizeY: 1,
};
/**
 * The map is painted from keys and marks, so the graph's entries can do without a model.
 */
const noModel = () => null;

/**
 * The builder paints with colourRgb, so plain(5) fills a cell with 5s; the corner colours play no
 * part here.
 */
const plain = (colourRgb: number): PlainTile => ({
  northEastColour: 0,
  northColour: 0,
  centreColour: 0,
  eastColour: 0,
  texture: -1,
  colourRgb,
  flat: true,
});
/**
 * The overlay is fixed at 2, so a 2 in a cell is overlay and the underlay shows as the number
 * passed in. The vertex and face lists can stay empty because shape and rotation decide the
 * pixels.
 */
const shaped = (shape: number, rotation: number, underlayRgb: number): ShapedTile => ({
  vertexX: [],
  vertexY: [],
  vertexZ: [],
  faceA: [],
  faceB: [],
  faceC: [],
  faceHslA: [],
  faceHslB: [],
  faceHslC: [],
  faceTexture: null,
  flat: true,
  shape,
  rotation,
  underlayRgb,
  overlayRgb: 2,
});

/** A builder over an empty scene; locs have the marks that are set here by their id. */
function newMap() {
  const graph = new SceneGraph();
  // Whatever the helpers place stands on plane 0, even while state.plane is 1. The test with the
  // deck relies on that.
  const spot = (x: number, y: number, [keyLow, keyHigh]: readonly number[]) => ({
    plane: 0,
    x,
    y,
    height: 0,
    keyLow,
    keyHigh,
  });
  const scene = new Scene(0, 0);
  const target = new Raster2D(512, 512);
  const marks = new Map<number, Partial<MapMarks>>();
  // The context's functions read this object when they are called, so a test changes the plane,
  // the revision or the readiness by assigning to it.
  const state = { ready: true, plane: 0, revision: 1 };
  const context: MinimapBuilderContext = {
    target: () => target,
    graph: () => (state.ready ? graph : null),
    tileFlags: () => (state.ready ? tileFlagsFor(scene) : null),
    // Spreading undefined adds nothing, so an id without an entry in marks gets plain NO_MARKS,
    // and an entry names just the fields that differ.
    definition: (id) => ({ ...NO_MARKS, ...marks.get(id) }),
    // The store's number is the sprite's colour, its id the size.
    sprite: (type, size) =>
      size === 99
        ? null
        : imageSprite({
            width: size,
            height: size,
            pixels: new Int32Array(size * size).fill(type),
          }),
    plane: () => state.plane,
    revision: () => state.revision,
  };
  // The id goes into the high half, type and rotation into the low half. The coordinates in the
  // key stay 0, as the tile comes from spot.
  const key = (id: number, type: number, rotation: number, interactive = false) =>
    [locPickKeyLow(0, 0, type, rotation, false), locPickKeyHigh(id, 0, interactive)] as const;
  return {
    graph,
    scene,
    state,
    target,
    marks,
    builder: new MinimapBuilder(context),
    wall(x: number, y: number, type: number, rotation: number, id = 0, interactive = false) {
      graph.addWall(spot(x, y, key(id, type, rotation, interactive)), noModel, null, 1, 0);
    },
    loc(x: number, y: number, type: number, rotation: number, id = 0, interactive = false) {
      const at = spot(x, y, key(id, type, rotation, interactive));
      graph.addInteractable(at, 1, 1, noModel, 0, false);
    },
    decoration(x: number, y: number, id: number) {
      graph.addGroundDecoration(spot(x, y, key(id, 22, 0)), noModel, false);
    },
    /** The colours of a tile's cell, row by row. */
    cell(x: number, y: number): string {
      const rows = [0, 1, 2, 3].map((row) => {
        // A tile is 4 by 4 pixels inside a margin of 48, and 48 + 104 * 4 + 48 = 512. North is up,
        // so y counts from the bottom: tile (7, 7) begins at row 48 + 4 * 96 = 432 and column 48 +
        // 28 = 76.
        const start = (48 + 4 * (103 - y) + row) * 512 + 48 + 4 * x;
        // A colour without a letter appears as its number, so test colours need a single digit to
        // keep a row at four characters.
        return [...target.pixels.subarray(start, start + 4)]
          .map((pixel) => COLOURS[pixel] ?? String(pixel))
          .join("");
      });
      return rows.join(" ");
    },
  };
}
/**
 * The letters stand for 0xFFFFFF, 0xEEEEEE and 0xEE0000, written in decimal; a dot is a pixel left
 * unpainted.
 */
const COLOURS: Readonly<Record<number, string>> = {
  0: ".",
  16777215: "W",
  15658734: "E",
  15597568: "R",
};

describe("the minimap's ground", () => {
  it("has a colour for each tile, and shapes where two meet", () => {
    const map = newMap();
    map.graph.setPlainTile(0, 1, 1, plain(5));
    // A tile on the scene's edge, at x = 0, stays blank in spite of its colour.
    map.graph.setPlainTile(0, 0, 1, plain(5));
    map.graph.setShapedTile(0, 2, 1, shaped(2, 0, 1));
    // Rotation 1 gives the same shape a quarter turn, so the row full of overlay moves from the
    // bottom to the top.
    map.graph.setShapedTile(0, 3, 1, shaped(2, 1, 1));
    // An underlay of 0 counts as no colour: its pixels are left out while the overlay is still
    // painted.
    map.graph.setShapedTile(0, 4, 1, shaped(2, 0, 0));
    expect(map.builder.rebuildIfStale()).toBe(true);
    expect(map.cell(1, 1)).toBe("5555 5555 5555 5555");
    expect(map.cell(0, 1)).toBe(".... .... .... ....");
    expect(map.cell(2, 1)).toBe("2111 2211 2221 2222");
    expect(map.cell(3, 1)).toBe("2222 2221 2211 2111");
    expect(map.cell(4, 1)).toBe("2... 22.. 222. 2222");
  });

  it("shows what lies over a tile that the plane above covers", () => {
    const map = newMap();
    map.graph.setPlainTile(0, 5, 5, plain(5));
    map.graph.setPlainTile(1, 5, 5, plain(6));
    map.graph.setPlainTile(0, 6, 5, plain(5));
    // With this flag on the upper tile, the map of plane 0 shows plane 1's colour 6 here and not
    // the 5 below it.
    map.scene.renderFlags[sceneIndex(1, 5, 5)] = 8;
    // This flag keeps the tile's own colour 5 off the map of its own plane.
    map.scene.renderFlags[sceneIndex(0, 6, 5)] = 16;
    map.builder.rebuildIfStale();
    expect(map.cell(5, 5)).toBe("6666 6666 6666 6666");
    expect(map.cell(6, 5)).toBe(".... .... .... ....");
  });

  it("shows who stands on a deck the deck alone", () => {
    const map = newMap();
    map.graph.setPlainTile(0, 5, 5, plain(5));
    map.graph.setPlainTile(1, 5, 5, plain(6));
    map.graph.setPlainTile(0, 6, 5, plain(5));
    map.scene.renderFlags[sceneIndex(1, 5, 5)] = 8;
    // Tile (6, 5) has ground and a wall on plane 0 alone, so it stays blank now, and the wall
    // below (5, 5) must not show through the deck.
    map.state.plane = 1;
    map.wall(6, 5, 0, 0);
    map.wall(5, 5, 0, 0);
    map.builder.rebuildIfStale();
    expect(map.cell(5, 5)).toBe("6666 6666 6666 6666");
    expect(map.cell(6, 5)).toBe(".... .... .... ....");
  });
});

describe("what stands on the minimap's ground", () => {
  // Rows run from north to south, so a southern line is the last word, and a western one is the
  // first letter of each word. The corner of rotation 3 joins these two.
  it.each([
    ["a wall in the west", 0, 0, "W... W... W... W..."],
    ["a wall in the south", 0, 3, ".... .... .... WWWW"],
    ["a corner", 2, 3, "W... W... W... WWWW"],
    ["a pillar", 3, 2, ".... .... .... ...W"],
    ["a wall's other half", 1, 0, ".... .... .... ...."],
  ])("%s", (_, type, rotation, cell) => {
    const map = newMap();
    map.wall(7, 7, type, rotation);
    map.builder.rebuildIfStale();
    expect(map.cell(7, 7)).toBe(cell);
  });

  it("doors are red, and diagonal walls lean to their side", () => {
    const map = newMap();
    // The interactive bit in the key turns a line red; without it a straight wall is W and a
    // diagonal one E.
    map.wall(7, 7, 0, 1, 0, true);
    map.loc(8, 7, 9, 0);
    map.loc(9, 7, 9, 1, 0, true);
    map.builder.rebuildIfStale();
    expect(map.cell(7, 7)).toBe("RRRR .... .... ....");
    expect(map.cell(8, 7)).toBe("...E ..E. .E.. E...");
    expect(map.cell(9, 7)).toBe("R... .R.. ..R. ...R");
  });

  it("pictures stand in the middle of what they cover, in the place of a wall", () => {
    const map = newMap();
    // Two by two tiles are 8 by 8 pixels, from (88, 376). A sprite of 16 hangs over by 4 on each
    // side and so begins at (84, 372).
    map.marks.set(1, { mapScene: 16, sizeX: 2, sizeY: 2 });
    // The varnic flag takes the picture from store 2 where the others use 3, and a size of 4 fills
    // one tile exactly.
    map.marks.set(2, { mapScene: 4, varnic: true });
    // There is no sprite of size 99, yet the wall's line doesn't come back: having a mapScene
    // number is enough to leave it out.
    map.marks.set(3, { mapScene: 99 });
    map.loc(10, 20, 10, 0, 1);
    map.wall(30, 20, 0, 0, 2);
    map.wall(32, 20, 0, 0, 3);
    map.builder.rebuildIfStale();
    const first = map.target.pixels.indexOf(3);
    expect([first % 512, Math.trunc(first / 512)]).toEqual([84, 372]);
    expect(map.target.pixels.lastIndexOf(3) - first).toBe(15 * 512 + 15);
    expect(map.cell(30, 20)).toBe("2222 2222 2222 2222");
    expect(map.cell(32, 20)).toBe(".... .... .... ....");
  });

  it("names the places, even on the scene's outermost tiles", () => {
    const map = newMap();
    // dataType picks the sprite store: 0 leads to type 5, and 2 to type 3.
    map.marks.set(1, { mapFunction: 7, dataType: 0 });
    map.marks.set(2, { mapFunction: 8, dataType: 2 });
    map.decoration(0, 103, 1);
    map.decoration(50, 50, 2);
    // Id 3 has no mapFunction, so it counts among the decorations but gives no entry in functions.
    map.decoration(51, 50, 3);
    map.builder.rebuildIfStale();
    expect(map.builder.result?.functions).toMatchObject([
      { spriteType: 5, spriteId: 7, x: 0, y: 103, sprite: { width: 7 } },
      { spriteType: 3, spriteId: 8, x: 50, y: 50 },
    ]);
    expect(map.builder.result).toMatchObject({ decorations: 3, decorationIds: [1, 2, 3] });
  });
});

describe("the minimap's picture", () => {
  it("waits for the scene and follows it", () => {
    const { builder, state } = newMap();
    state.ready = false;
    expect([builder.rebuildIfStale(), builder.image()]).toEqual([false, null]);
    state.ready = true;
    // The second call finds the plane and revision of the last build unchanged and paints nothing.
    expect([builder.rebuildIfStale(), builder.rebuildIfStale()]).toEqual([true, false]);
    expect(builder.image()).toMatchObject({ width: 512, height: 512 });
    state.revision++;
    expect([builder.rebuildIfStale(), builder.rebuildIfStale()]).toEqual([true, false]);
    state.plane = 1;
    expect(builder.rebuildIfStale()).toBe(true);
    expect(builder.result?.plane).toBe(1);
    // Unlike rebuildIfStale, rebuild paints even though nothing has changed.
    expect([builder.rebuildIfStale(), builder.rebuild()]).toEqual([false, true]);
  });
});
