// The definitions through which things of the middle editions name their pictures on the minimap.
import type { ByteBuf } from "../io/ByteBuf";
import { CONFIG_667, CONFIG_VN, type ConfigSource } from "./ConfigSource";
import { readFields, unusedFields } from "./recordFields";

/** What stands for itself on the minimap: a tree, a rock. */
export const GROUP_MAP_SCENE = 34;
/** The icons of places: a bank, an altar. */
export const GROUP_MAP_FUNCTION_VARN = 35;

/** Both answer the id of a sprite, -1 for none. */
export interface MapSpriteResolvers {
  mapSceneSprite(id: number): number;
  mapFunctionSprite(id: number): number;
}

export const UNRESOLVED_SPRITES: MapSpriteResolvers = {
  mapSceneSprite: () => -1,
  mapFunctionSprite: () => -1,
};

export const mapSpriteResolvers = (source: ConfigSource): MapSpriteResolvers => ({
  mapSceneSprite: (id) => loadMapSceneSprite(id, source),
  mapFunctionSprite: (id) => loadMapFunctionSprite(id, source),
});

function loadMapSceneSprite(id: number, source: ConfigSource): number {
  const bytes = source.file(CONFIG_667, GROUP_MAP_SCENE, id);
  return bytes ? decodeMapSceneSprite(bytes) : -1;
}

function loadMapFunctionSprite(id: number, source: ConfigSource): number {
  const bytes = source.file(CONFIG_VN, GROUP_MAP_FUNCTION_VARN, id);
  return bytes ? decodeMapFunctionSpriteVarn(bytes) : -1;
}

interface MapSprite {
  sprite: number;
}

export const decodeMapSceneSprite = (bytes: Uint8Array): number =>
  readFields({ sprite: -1 }, bytes, readSceneField).sprite;

export const decodeMapFunctionSpriteVarn = (bytes: Uint8Array): number =>
  readFields({ sprite: -1 }, bytes, readFunctionField).sprite;

function readSceneField(definition: MapSprite, buf: ByteBuf, field: number): void {
  if (field === 1) definition.sprite = buf.readUShort();
  else if (field === 2) buf.pos += 3;
  else if (field === 4) definition.sprite = -1;
}

const UNUSED = unusedFields({
  1: [6, 7, 8, 28, 29, 30],
  2: [19],
  3: [4, 5, 23],
  4: [21, 22, 24],
});

function readFunctionField(definition: MapSprite, buf: ByteBuf, field: number): void {
  switch (field) {
    case 1:
      definition.sprite = buf.readNullableLargeSmart();
      break;
    case 2:
    case 18:
    case 25:
      buf.readNullableLargeSmart();
      break;
    case 3:
    case 10:
    case 11:
    case 12:
    case 13:
    case 14:
    case 17:
      buf.readStringNul();
      break;
    case 15:
      skipOutline(buf);
      break;
    default:
      buf.pos += UNUSED[field];
  }
}

/** The corners of an area, its colours, and a byte for each corner. */
function skipOutline(buf: ByteBuf): void {
  const corners = buf.readUByte();
  buf.pos += corners * 4 + 4;
  const colours = buf.readUByte();
  buf.pos += colours * 4 + corners;
}
