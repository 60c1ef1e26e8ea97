// The models that widgets show in this page.
import { widgetMediaModel } from "../../src/app/widgetMediaModel";
import {
  type WidgetModelContext,
  widgetModelCoverage,
  widgetModelSources,
} from "../../src/app/widgetModelRoot";
import { buildNpcHeadModel, shownNpc } from "../../src/definitions/models/npcModel";
import { ModelProjector } from "../../src/rendering/models/drawing/ModelProjector";
import { ModelRenderer } from "../../src/rendering/models/drawing/ModelRenderer";
import { ICON_PROJECTION } from "../../src/rendering/models/drawing/projection";
import type { Model } from "../../src/rendering/models/model";
import type { Raster2D } from "../../src/rendering/pixels/Raster2D";
import { Raster3D } from "../../src/rendering/triangles/Raster3D";
import { MediaModelCache, type MediaModelSources } from "../../src/ui/drawing/mediaModel";
import type { WidgetModels } from "../../src/ui/drawing/widgetDrawContext";
import type { Complete } from "../complete";
import type { Host } from "../host";

/**
 * Wires up the models that widgets show: one cache and one projector serve all rasters, while
 * over() makes a separate triangle raster and renderer for each target. Those triangle rasters are
 * remembered, so that setPalette reaches every one of them. Models are fetched through a context
 * over the host's definitions, files and entities, and heads of accounts pass through a further
 * cache of their own.
 */
export interface WidgetModelRoot {
  readonly cache: MediaModelCache;
  /** What draws models into a raster. */
  over(raster: Raster2D): WidgetModels;
  /** Which kinds there are, for the diagnostics. */
  coverage(): ReturnType<typeof widgetModelCoverage>;
  /** Gives models another brightness. */
  setPalette(palette: Int32Array): void;
}

type ModelsHost = Pick<Host, "boot" | "definitions" | "entities" | "models" | "world">;

export function wireWidgetModels(host: ModelsHost): WidgetModelRoot {
  const { boot, definitions, models } = host;
  const cache = new MediaModelCache();
  const context = modelContext(host);
  const ports = {
    sequence: definitions.sequence,
    frame: models.frame,
    sources: modelSources(context),
    cache,
  };
  const projector = new ModelProjector();
  // Entries are never removed, so over() should be called once for each lasting raster, not once
  // for each frame.
  const rasters: Raster3D[] = [];

  return {
    cache,
    over(raster) {
      const triangles = new Raster3D(raster);
      const [first] = rasters;
      // A raster made after a change of brightness takes over the palette of the first, since
      // setPalette only touches those that exist when it is called.
      if (first) triangles.palette = first.palette;
      rasters.push(triangles);
      return {
        projection: { ...ICON_PROJECTION },
        modelRenderer: new ModelRenderer(projector, triangles),
        // The textures are assigned again at each request, because they may have loaded since
        // over() ran.
        mediaModel(widget, selected) {
          triangles.textureLoader = boot.assets.textures;
          return widgetMediaModel(widget, selected, ports);
        },
      };
    },
    coverage: () => widgetModelCoverage(context),
    setPalette(palette) {
      for (const raster of rasters) raster.palette = palette;
    },
  };
}

const modelContext = ({ definitions, entities, models, world }: ModelsHost) =>
  ({
    fetch: models.fetch,
    cached: models.files.cached,
    item: definitions.itemDefinition,
    identityKit: definitions.identityKit,
    npcHead: (id) => buildNpcHeadModel(definitions.npcDefinition(id), entities.npcPorts),
    // If no NPC is shown for this id, the id itself stands for the shape.
    npcShape: (id) => shownNpc(definitions.npcDefinition(id), entities.npcPorts)?.id ?? id,
    localPlayer: () => world.localPlayer,
  }) satisfies Complete<WidgetModelContext>;

/** The sources, with the heads of accounts built once: the login screen shows them in every frame. */
function modelSources(context: WidgetModelContext): MediaModelSources {
  const sources = widgetModelSources(context);
  // The key is the kit array itself, not its contents: an equal copy is built anew, while a known
  // array gives back its head even if gender or colours differ. Being weak, the map lets a head go
  // along with its kit.
  const heads = new WeakMap<ArrayLike<number>, Model>();
  return {
    ...sources,
    accountHead(gender, kit, colours, onPartMissing) {
      const known = kit && heads.get(kit);
      if (known) return known;
      let isWhole = true;
      // Notes the gap before passing the news on, so that the caller still learns of the missing
      // part.
      const onMissing: typeof onPartMissing = (hasArrived) => {
        isWhole = false;
        onPartMissing(hasArrived);
      };
      const head = sources.accountHead?.(gender, kit, colours, onMissing) ?? null;
      // A head built while a part was missing is returned for now but not stored. The next request
      // then builds it again, and the first whole one is kept; without this check the incomplete
      // head would stay.
      if (kit && head && isWhole) heads.set(kit, head);
      return head;
    },
  };
}
