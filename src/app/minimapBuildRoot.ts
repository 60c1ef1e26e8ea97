// Keeps the minimap's picture: painted when the player comes into another scene or onto another plane,
// and shown as it is in every frame between.
import type { Raster2D } from "../rendering/Raster2D";
import { imageSprite, type Sprite } from "../rendering/sprite";
import { renderMapScene } from "../scene/minimap";
import {
  type DecorationSurvey,
  drawMapScenes,
  type MapMarkSource,
  surveyDecorations,
} from "../scene/minimapBuild";
import type { SceneGraph } from "../scene/SceneGraph";
import type { FlagGrid } from "../world/groundHeight";

/** Where the builder finds the scene; null while there is none. */
export interface MinimapBuilderContext extends MapMarkSource {
  target(): Raster2D | null;
  graph(): SceneGraph | null;
  /** The render flags of its tiles. */
  tileFlags(): readonly FlagGrid[] | null;
  plane(): number;
  /** Another number for every scene. */
  revision(): number;
}

interface MinimapBuildResult extends DecorationSurvey {
  readonly plane: number;
  /** Pixels that aren't black. */
  readonly litPixels: number;
}

const UNBUILT = -1;

export class MinimapBuilder {
  /** What the picture shows, null before there is one. */
  result: MinimapBuildResult | null = null;

  private readonly context: MinimapBuilderContext;
  private picture: Sprite | null = null;
  private builtPlane = UNBUILT;
  private builtRevision = UNBUILT;

  constructor(context: MinimapBuilderContext) {
    this.context = context;
  }

  /** The picture, whose pixels a later scene overwrites; null before there is one. */
  image(): Sprite | null {
    return this.picture;
  }

  /** Answers whether it painted the picture anew. */
  rebuildIfStale(): boolean {
    const { context } = this;
    const plane = context.plane();
    const revision = context.revision();
    if (plane === this.builtPlane && revision === this.builtRevision) return false;
    const target = context.target();
    const graph = context.graph();
    const flags = context.tileFlags();
    if (!target || !graph || !flags) return false;

    // Noted first: a scene that can't be painted must not cost every frame the attempt.
    this.builtPlane = plane;
    this.builtRevision = revision;
    this.picture = imageSprite(target);
    renderMapScene(target, graph, plane, flags);
    drawMapScenes(target, graph, plane, flags, context);
    const litPixels = countLit(target.pixels);
    this.result = { plane, litPixels, ...surveyDecorations(graph, plane, context) };
    return true;
  }
}

function countLit(pixels: Int32Array): number {
  let lit = 0;
  for (const pixel of pixels) if (pixel !== 0) lit++;
  return lit;
}
