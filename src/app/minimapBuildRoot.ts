// Keeps the minimap's picture: painted when the player comes into another scene or onto another plane,
// and shown as it is in every frame between.

import type { FlagGrid } from "../map/groundHeight";
import type { Raster2D } from "../rendering/pixels/Raster2D";
import { imageSprite, type Sprite } from "../rendering/sprites/sprite";
import type { SceneGraph } from "../scene/graph/SceneGraph";
import { renderMapScene } from "../scene/minimap/minimap";
import {
  type DecorationSurvey,
  drawMapScenes,
  type MapMarkSource,
  surveyDecorations,
} from "../scene/minimap/minimapBuild";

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

  /** For the diagnostics: how much of the picture isn't black. */
  litPixels(): number {
    const pixels = this.picture?.pixels;
    if (!pixels) return 0;
    let lit = 0;
    for (let at = 0; at < pixels.length; at++) if ((pixels[at] & 0xffffff) !== 0) lit++;
    return lit;
  }

  /** Answers whether it painted the picture anew. */
  rebuildIfStale(): boolean {
    const { context } = this;
    const isStale =
      context.plane() !== this.builtPlane || context.revision() !== this.builtRevision;
    return isStale && this.rebuild();
  }

  /** The same for a picture that shows the scene already. */
  rebuild(): boolean {
    const { context } = this;
    const plane = context.plane();
    const target = context.target();
    const graph = context.graph();
    const flags = context.tileFlags();
    if (!target || !graph || !flags) return false;

    // Noted first: a scene that can't be painted must not cost every frame the attempt.
    this.builtPlane = plane;
    this.builtRevision = context.revision();
    this.picture = imageSprite(target);
    renderMapScene(target, graph, plane, flags);
    drawMapScenes(target, graph, plane, flags, context);
    this.result = { plane, ...surveyDecorations(graph, plane, context) };
    return true;
  }
}
