// Copies models. A copy shares the arrays that its owner won't change, so that the cached source keeps
// its looks and the copy costs little.
import { emptyModel, type Model } from "./model";
import { resetBounds } from "./modelTransform";

/** What a copy shares with its source; it gets arrays of its own for the rest. */
export interface ModelCopyFlags {
  readonly shareColours: boolean;
  readonly shareAlpha: boolean;
  /** The particle emitters on the vertices too. */
  readonly shareVertices: boolean;
  readonly shareMaterials: boolean;
}

/** For still and for animated models in interfaces. */
export const WIDGET_COPY: ModelCopyFlags = {
  shareColours: true,
  shareAlpha: true,
  shareVertices: false,
  shareMaterials: false,
};
export const ANIMATED_WIDGET_COPY: ModelCopyFlags = { ...WIDGET_COPY, shareAlpha: false };

/** An unlit, unmeasured copy. It has transparencies of its own even when the source has none. */
export function copyModel(source: Model, flags: ModelCopyFlags): Model {
  const { verticesCount, trianglesCount } = source;
  const copy: Model = {
    ...source,
    faceZOffsets: null,
    boundsType: 0,
    modelHeight: 1000,
    maxY: 0,
    diagonal2DAboveOrigin: 0,
    diagonal3DAboveOrigin: 0,
    diagonal3D: 0,
    centerX: 0,
    centerY: 0,
    centerZ: 0,
    extremeX: -1,
    extremeY: -1,
    extremeZ: -1,
    coloursX: null,
    coloursY: null,
    coloursZ: null,
  };
  if (!flags.shareVertices) {
    ownVertices(copy);
    copy.verticesParticle = copy.verticesParticle?.slice(0, verticesCount) ?? null;
  }
  if (!flags.shareColours) copy.colours = copy.colours?.slice(0, trianglesCount) ?? null;
  if (!flags.shareMaterials) copy.materials = copy.materials?.slice(0, trianglesCount) ?? null;
  if (!flags.shareAlpha) {
    copy.triangleAlpha =
      copy.triangleAlpha?.slice(0, trianglesCount) ?? new Int8Array(trianglesCount);
  }
  return copy;
}

/** A lit copy to be fitted to the ground, which bends it and may turn it as well. */
export function copyForContour(source: Model, adjustElevation: boolean): Model {
  // The source may have been picked where it stands level: its box won't fit the copy.
  const copy = { ...source, singleTile: false, extremeX: -1 };
  if (adjustElevation) ownVertices(copy);
  return copy;
}

function ownVertices(model: Model): void {
  model.verticesX = model.verticesX.slice(0, model.verticesCount);
  model.verticesY = model.verticesY.slice(0, model.verticesCount);
  model.verticesZ = model.verticesZ.slice(0, model.verticesCount);
}

// ── The pose of the entity that is being drawn. ──

/**
 * Every animated entity is posed into this one model: draw it before the next one is posed. Only its
 * vertices and, unless shared, its transparencies may be changed.
 */
export const entityModel: Model = emptyModel();

/** Enough for most models; larger ones make the scratch arrays grow. */
const SCRATCH_SIZE = 19500;
const SCRATCH_MARGIN = 100;

let scratchX = new Int32Array(SCRATCH_SIZE);
let scratchY = new Int32Array(SCRATCH_SIZE);
let scratchZ = new Int32Array(SCRATCH_SIZE);
let scratchAlpha = new Int8Array(SCRATCH_SIZE);

let poses = 0;

/** How often a model was posed: as long as this stays the same, `entityModel` does as well. */
export const posesMade = (): number => poses;

/** Fills `target` with a source to be posed. A pose that changes transparency mustn't share it. */
export function buildSharedSequenceModel(target: Model, source: Model, shareAlpha: boolean): void {
  const { verticesCount, trianglesCount } = source;
  poses++;
  target.modelFileId = source.modelFileId;
  target.verticesCount = verticesCount;
  target.trianglesCount = trianglesCount;
  target.texturesCount = source.texturesCount;

  if (verticesCount > scratchX.length) {
    scratchX = new Int32Array(verticesCount + SCRATCH_MARGIN);
    scratchY = new Int32Array(verticesCount + SCRATCH_MARGIN);
    scratchZ = new Int32Array(verticesCount + SCRATCH_MARGIN);
  }
  target.verticesX = fillScratch(scratchX, source.verticesX, verticesCount);
  target.verticesY = fillScratch(scratchY, source.verticesY, verticesCount);
  target.verticesZ = fillScratch(scratchZ, source.verticesZ, verticesCount);
  target.verticesParticle = source.verticesParticle;

  if (!shareAlpha && trianglesCount > scratchAlpha.length) {
    scratchAlpha = new Int8Array(trianglesCount + SCRATCH_MARGIN);
  }
  if (shareAlpha) target.triangleAlpha = source.triangleAlpha;
  else if (source.triangleAlpha === null) target.triangleAlpha = scratchAlpha.fill(0);
  else target.triangleAlpha = fillScratch(scratchAlpha, source.triangleAlpha, trianglesCount);

  target.drawType = source.drawType;
  target.colours = source.colours;
  target.renderPriorities = source.renderPriorities;
  target.priority = source.priority;
  target.faceLabels = source.faceLabels;
  target.vertexLabels = source.vertexLabels;
  target.trianglesX = source.trianglesX;
  target.trianglesY = source.trianglesY;
  target.trianglesZ = source.trianglesZ;
  target.coloursX = source.coloursX;
  target.coloursY = source.coloursY;
  target.coloursZ = source.coloursZ;
  target.texturesX = source.texturesX;
  target.texturesY = source.texturesY;
  target.texturesZ = source.texturesZ;
  target.textures = source.textures;
  target.textureTypes = source.textureTypes;
  target.materials = source.materials;
  target.depthCheck = source.depthCheck;
  target.skeletal = source.skeletal;
  target.vertexNormals = source.vertexNormals;
  target.faceNormals = source.faceNormals;
  target.vertexNormalsOffsets = source.vertexNormalsOffsets;
  target.singleTile = source.singleTile;
  resetBounds(target);
}

function fillScratch<T extends Int8Array | Int32Array>(scratch: T, source: T, count: number): T {
  // Copying a few entries too many is cheaper than making a view of the right length on every frame.
  scratch.set(source.length <= scratch.length ? source : source.subarray(0, count));
  return scratch;
}
