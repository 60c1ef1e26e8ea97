// How models are built in this page: from its archives, its definitions, and the frames and skeletons that
// the map shares. All of that is read when a model is built.
import type { MapLoader } from "../../src/app/MapLoader";
import {
  buildItemModel,
  ItemModelCache,
  type ItemModelPorts,
} from "../../src/definitions/models/itemModel";
import type { NpcModelPorts } from "../../src/definitions/models/npcModel";
import {
  SpotAnimationModelCache,
  type SpotModelPorts,
  type SpotSource,
} from "../../src/definitions/models/spotAnimationModel";
import { fetchModel } from "../../src/rendering/models/files/modelBuild";
import type { Model, ModelFetch, ModelSourceFlags } from "../../src/rendering/models/model";
import type { FrameLookup } from "../../src/rendering/models/poses/framePose";
import { FRAME_FORMAT_667, FRAME_FORMAT_VARN } from "../../src/rendering/models/poses/seqFrame";
import type { Complete } from "../complete";
import type { Host } from "../host";
import { type ModelFiles, modelFiles } from "../modelBytes";

interface ModelsHost extends Pick<Host, "boot" | "definitions"> {
  maps(): Pick<MapLoader, "sequenceFrames" | "skeletonStore">;
}

export interface Models extends ModelFetch {
  readonly files: ModelFiles;
  readonly frame: FrameLookup;
  readonly skeletalFrames: NonNullable<NpcModelPorts["skeletalFrames"]>;
  /** For graphics on bodies: those that move by bones show at rest there. */
  readonly spots: SpotSource;
  /** For effects in the scene, which share the models of `spots`. */
  readonly effectPorts: SpotModelPorts;
  readonly unsupportedSpotSteps: { skeletal: number };
  readonly itemPorts: ItemModelPorts;
  /** What the scene draws for items on the ground. */
  groundItem(id: number, amount: number): (() => Model) | null;
}

export function wireModels({ boot, definitions, maps }: ModelsHost): Models {
  const { itemDefinition, npcDefinition, sequence, spotAnimationDefinition } = definitions;
  const files = modelFiles(() => boot.archives);
  const fetch = (file: number, flags: ModelSourceFlags) => fetchModel(file, flags, files.bytes);
  const frame: FrameLookup = (id, varn) =>
    maps()
      .sequenceFrames()
      .get(id, varn ? FRAME_FORMAT_VARN : FRAME_FORMAT_667);
  const skeletalFrames = (id: number) => maps().skeletonStore().get(id);

  const unsupportedSpotSteps = { skeletal: 0 };
  const spotPorts: SpotModelPorts = {
    fetch,
    frame,
    sequence: (id, varn) => (id === -1 ? null : sequence(id, varn)),
    onUnsupported: (step) => {
      unsupportedSpotSteps[step]++;
    },
  };

  const itemPorts: ItemModelPorts = {
    fetch,
    frame,
    sequence,
    definition: itemDefinition,
    npcIdle(id) {
      try {
        return npcDefinition(id).idle;
      } catch {
        return null;
      }
    },
  } satisfies Complete<ItemModelPorts, "onUnsupported">;
  const groundItems = new ItemModelCache();

  return {
    files,
    fetch,
    frame,
    skeletalFrames,
    spots: {
      definition: spotAnimationDefinition,
      ports: spotPorts,
      cache: new SpotAnimationModelCache(),
    },
    effectPorts: { ...spotPorts, skeletalFrameSet: skeletalFrames },
    unsupportedSpotSteps,
    itemPorts,
    groundItem(id, amount) {
      const item = itemDefinition(id);
      const model = item && buildItemModel(item, amount, itemPorts, groundItems);
      return model && (() => model);
    },
  };
}
