/*
 * Builds a SceneRenderer on the first request and hands the same one back until the graph or the
 * height map is another object.
 */
import type { HeightGrid } from "../../map/groundHeight";
import type { SceneGraph } from "../graph/SceneGraph";
import { Occluder } from "../walk/occlusion";
import type { SceneDrawSink } from "../walk/sceneFrame";
import { SceneRenderer } from "../walk/sceneRender";

/** The renderer of the scene that is shown, which holds until there is another one. */
export class KeptSceneRenderer {
  private readonly sink: SceneDrawSink;
  private graph: SceneGraph | null = null;
  private heightMap: readonly HeightGrid[] = [];
  private renderer: SceneRenderer | null = null;

  constructor(sink: SceneDrawSink) {
    this.sink = sink;
  }

  of(graph: SceneGraph, heightMap: readonly HeightGrid[]): SceneRenderer {
    // Both are compared by identity: heights changed in place keep the old renderer, while a new
    // array with equal heights brings a new one.
    if (this.renderer && this.graph === graph && this.heightMap === heightMap) return this.renderer;
    this.graph = graph;
    this.heightMap = heightMap;
    this.renderer = new SceneRenderer(graph, new Occluder(heightMap), this.sink, heightMap);
    return this.renderer;
  }
}
