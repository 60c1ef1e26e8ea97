/*
 * Draws the same views along two paths and demands equal pixels and equal picks. One path is the
 * software renderer; the other collects triangles for the GPU, which paint() here draws with the
 * software rasterizer, so no GL context is needed. The scene is a busy one with tents added for
 * the hard cases: textures, glass and faces cut close to the camera. The crowd is put in before
 * both renders of a view and cleared after them, so that both see the same things.
 */
import { expect, test } from "vitest";
import { busyScene } from "../../bench/busyScene";
import { heightAt, heightMapFor } from "../../src/map/groundHeight";
import {
  type GeometryBuffer,
  TriangleFlag,
  unpackAlpha,
  unpackFlags,
} from "../../src/rendering/gl/geometryBuffer";
import type { FrameUniforms } from "../../src/rendering/gl/SceneGlRenderer";
import { newProjectedVertex, toViewSpace } from "../../src/rendering/gl/textureProbe";
import { light } from "../../src/rendering/models/modelLight";
import type { TextureSource } from "../../src/rendering/pixels/KernelTextures";
import { Raster2D } from "../../src/rendering/pixels/Raster2D";
import { Raster3D } from "../../src/rendering/triangles/Raster3D";
import { orbit } from "../../src/scene/camera/cameraFrame";
import { idlePicking } from "../../src/scene/frame/scenePicking";
import { renderSceneFrame, WorldRenderState } from "../../web/worldView";
import { GlRenderState, renderSceneFrameGl } from "../../web/worldViewGl";
import type { Three } from "../rendering/modelFiles";
import { modelOf } from "../rendering/modelOf";

const WIDTH = 400;
const HEIGHT = 300;
/** Only faces that were cut at the near plane are placed on the screen and tested for depth. */
const CUT = TriangleFlag.ON_SCREEN | TriangleFlag.DEPTH_CHECK;
const { scene, graph, textures, centre, insertCrowd } = busyScene();

/**
 * Tents, one of them around the camera. Each has a wall whose texture lies on it, one whose texture lies on
 * other points, and panes of glass.
 */
function addTents(): void {
  const vertices: Three[] = [
    [-90, 0, -60],
    [90, 0, -60],
    [0, -700, 0],
    [0, 0, 90],
    [-70, 0, 0],
  ];
  const faces: Three[] = [
    [0, 2, 1],
    [1, 2, 3],
    [3, 2, 0],
    [0, 2, 3],
    [3, 2, 1],
    [1, 2, 0],
  ];
  // Faces 0, 1 and 4 have a material. Face 0 has texture -1 and takes its own corners for the
  // texture; 1 and 4 take points 4, 1 and 2. The alphas are signed bytes, so -56 stands for 200.
  const tent = modelOf(vertices, faces, {
    colours: Int16Array.from(faces, (_, face) => 5000 + 900 * face),
    materials: Int16Array.of(1, 2, -1, -1, 1, -1),
    textures: Int8Array.of(-1, 0, -1, -1, 0, -1),
    texturesCount: 1,
    texturesX: Int16Array.of(4),
    texturesY: Int16Array.of(1),
    texturesZ: Int16Array.of(2),
    triangleAlpha: Int8Array.of(0, 0, 100, -56, 0, 30),
    drawType: Int32Array.of(0, 0, 0, 1, 0, 1),
    depthCheck: true,
  });
  // The one model is shared by the four places, so it is lit once, before any of them is added.
  light(tent, 64, 768, -50, -10, -50);
  // A tile is 128 units wide, so the shift by 7 gives the tile that the centre lies in.
  const tile = centre >> 7;
  for (const [x, y] of [
    [tile, tile + 1],
    [tile + 1, tile - 4],
    [tile - 3, tile - 5],
    [tile, tile - 7],
  ]) {
    const height = heightMapFor(scene)[0][x][y];
    const spot = { plane: 0, x, y, height, keyLow: 1 << 30, keyHigh: 9000 + x };
    graph.addInteractable(spot, 1, 1, () => tent, 300, false);
  }
}
// Added once for the whole run: tents are not among what clearMultiTileLocs takes out after each
// view.
addTents();

/** Draws collected triangles as the software path would have. */
function paint(buffer: GeometryBuffer, frame: FrameUniforms, source: TextureSource): Raster2D {
  const target = new Raster2D(WIDTH, HEIGHT);
  const raster = new Raster3D(target);
  raster.textureLoader = source;
  raster.fieldOfView = frame.fieldOfView;
  const { positions, texturePositions } = buffer;
  // Takes a point that is still in the world to the camera's space and the screen, with the
  // uniforms of the frame that collected it.
  const view = (of: Int32Array, at: number) =>
    toViewSpace(of[at], of[at + 1], of[at + 2], frame, newProjectedVertex());
  // Keeps to the order of the buffer, since later triangles cover earlier ones and glass blends
  // with what is already there.
  for (let triangle = 0; triangle < buffer.triangles; triangle++) {
    // A triangle takes 12 numbers, 4 for each corner: three coordinates and a packed colour.
    // Triangle 2 therefore has its corners at 24, 28 and 32.
    const at = [0, 4, 8].map((vertex) => triangle * 12 + vertex);
    const colours = at.map((vertex) => positions[vertex + 3]);
    // Flags and alpha are read from the first corner only, while each corner has its own colour in
    // the low 16 bits.
    const flags = unpackFlags(colours[0]);
    const [a, b, c] = at.map((vertex) => {
      const [screenX, screenY, depth] = positions.subarray(vertex, vertex + 3);
      // A face that was cut already holds screen x, screen y and depth in place of a world
      // position; projecting it again would put it elsewhere.
      const isPlaced = (flags & TriangleFlag.ON_SCREEN) !== 0;
      return isPlaced ? { screenX, screenY, depth } : view(positions, vertex);
    });
    const [hslA, hslB, hslC] = colours.map((colour) => colour & 0xffff);
    // The rasterizer keeps these settings from one triangle to the next, so they are set for each,
    // even where nothing special applies.
    raster.alpha = unpackAlpha(colours[0]);
    raster.depthCheck = (flags & TriangleFlag.DEPTH_CHECK) !== 0;
    raster.restrictEdges = (flags & TriangleFlag.RESTRICT_EDGES) !== 0;
    // The rasterizer wants the three y first and then the three x.
    const place = [a.screenY, b.screenY, c.screenY, a.screenX, b.screenX, c.screenX] as const;
    const depths = [a.depth, b.depth, c.depth] as const;
    const texture = buffer.textureOf(triangle);
    if (texture >= 0) {
      // The texture's points are always projected from the world, even if the face itself is
      // already placed on the screen.
      const [p, m, n] = at.map((vertex) => view(texturePositions, vertex));
      const xs = [p.viewX, m.viewX, n.viewX] as const;
      const ys = [p.viewY, m.viewY, n.viewY] as const;
      const zs = [p.viewZ, m.viewZ, n.viewZ] as const;
      // biome-ignore format: one line for each kind of argument
      raster.drawTexturedTriangle(
        ...place, hslA, hslB, hslC, ...xs, ...ys, ...zs, texture, ...depths,
      );
    } else if ((flags & TriangleFlag.FLAT) !== 0) {
      // A flat face is given a finished colour from the palette, whereas the shaded one below gets
      // the three HSL values to blend between.
      raster.drawFlatTriangle(...place, raster.palette[hslA], ...depths);
    } else {
      raster.drawGouraudTriangle(...place, hslA, hslB, hslC, ...depths);
    }
  }
  return target;
}

test("the collected triangles make the picture of the software path, and the picks are the same", () => {
  const ground = heightAt(heightMapFor(scene)[0], centre, centre);
  const software = new Raster2D(WIDTH, HEIGHT);
  const state = new WorldRenderState(software);
  const glState = new GlRenderState(software);
  let picked = 0;
  let cutFaces = 0;
  for (const yaw of [0, 333, 1024, 1500]) {
    const options = {
      camera: orbit({ x: centre, y: centre }, ground - 50, 140, yaw),
      plane: 3,
      skyColour: 0,
      viewport: { x: 0, y: 0, width: WIDTH, height: HEIGHT },
      textureLoader: textures,
    };
    const picking = { ...idlePicking(), mouseX: 200, mouseY: 160, clicked: true };
    // A deep copy, taken before the first render: that one uses up the click and fills the pick
    // lists, which the second must neither see nor share.
    const glPicking = { ...structuredClone(picking) };
    insertCrowd();
    renderSceneFrame(software, graph, scene, options, picking, state);
    // Too small on purpose: if the callback never ran, the comparison of pixels would fail on the
    // length.
    let painted = new Raster2D(1, 1);
    renderSceneFrameGl(
      software,
      graph,
      scene,
      options,
      ({ buffer, uniforms }) => {
        painted = paint(buffer, uniforms, textures);
        // Starts at the packed colour of the first corner, the fourth number, and goes on by one
        // triangle of 12 numbers.
        for (let at = 3; at < buffer.triangles * 12; at += 12) {
          if ((unpackFlags(buffer.positions[at]) & CUT) === CUT) cutFaces++;
        }
      },
      glPicking,
      glState,
    );
    graph.clearMultiTileLocs();
    expect(painted.pixels).toEqual(software.pixels);
    expect(glPicking).toEqual(picking);
    picked += picking.pickedCount;
  }
  // Two empty results would be equal as well. These last checks make sure that things were picked
  // and that faces were really cut at the near plane.
  expect(picked).toBeGreaterThan(0);
  expect(cutFaces).toBeGreaterThan(0);
});
