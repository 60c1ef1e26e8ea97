// Where the last frame was seen from, and what the minimap shows.
import type { Host } from "../host";
import type { coverage } from "./loadReaders";

/**
 * The three helpers below that are consts don't exist until this module has been evaluated, so
 * this must not be called while it is still loading. The figures are taken anew at each call.
 */
export const viewReaders = (host: Host, { minimap }: ReturnType<typeof coverage>) => ({
  layout: host.screen.layout,
  minimapArea: minimap,
  minimapMasks: minimapMasks(host),
  camera: camera(host),
  overheadCamera: overheadCamera(host),
  minimapBuild: minimapBuild(host),
});

/**
 * Without an array the answer is 0, as for an empty one; lengths 3 and 5 give 8.
 */
const sum = (lengths: Int32Array | undefined): number =>
  lengths?.reduce((total, length) => total + length, 0) ?? 0;

const minimapMasks = ({ boot }: Host) => ({
  minimap: sum(boot.assets.edgeMasks?.minimap.length),
  compass: sum(boot.assets.edgeMasks?.compass.length),
});

const camera = ({ camera, ui }: Host) => ({
  ...camera.stats,
  hidingEntities: ui.camera.hidingEntities,
  yaw: camera.angles.yaw,
  pitch: camera.angles.pitch,
});

export const overheadCamera = ({ camera }: Pick<Host, "camera">) => ({
  cameraX: camera.drawn.x,
  cameraY: camera.drawn.y,
  cameraZ: camera.drawn.z,
});

/**
 * Null tells that no result has been built yet, which keeps it apart from a build that found
 * nothing.
 */
function minimapBuild({ minimap }: Host) {
  const { builder } = minimap;
  if (!builder.result) return null;
  const { decorationIds, decorations, decorationsByType, functions, plane } = builder.result;
  return {
    plane,
    litPixels: builder.litPixels(),
    functions: functions.length,
    decorations,
    decorationsByType,
    decorationIds,
  };
}
