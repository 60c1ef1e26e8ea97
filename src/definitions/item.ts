// The types of items: what a record of each edition says about one, and what follows from it.
import { ByteBuf } from "../io/ByteBuf";
import { skipParamTable } from "./paramTable";
import {
  hiddenToNull,
  readColours,
  readId,
  readTextures,
  skipList,
  unusedFields,
} from "./recordFields";

/** The texts of a menu's entries by their slot, null for none. */
export type ItemOptions = readonly (string | null)[];

const OPTIONS = 5;
const SUBOPTIONS = 20;
const STACKS = 10;
const CONTRAST_UNIT = 5;
/** What the newest edition measures the offsets of worn models in. */
const NEWEST_OFFSET_UNIT = 4;

/** The id of an item, and why there is no definition of it. */
export class ItemDecodeError extends Error {
  override readonly name = "ItemDecodeError";
  readonly id: number;

  constructor(id: number, cause: string) {
    super(`item ${id}: ${cause}`);
    this.id = id;
  }
}

/** What the client knows about one type of item. Models and items are given by id, -1 for none. */
export class ItemDefinition {
  id = -1;
  name: string | null = null;
  description: string | null = null;
  /** The model on the ground, in interfaces and in the icon, and how it is seen in the last two. */
  mesh = 0;
  zoom = 2000;
  /** In 2048ths of a turn. */
  rotationX = 0;
  rotationY = 0;
  rotationZ = 0;
  offsetX = 0;
  offsetY = 0;
  /** Colours and textures of the models, and what takes their place. */
  oldColors: Int32Array | null = null;
  newColors: Int32Array | null = null;
  oldTextures: Int16Array | null = null;
  newTextures: Int16Array | null = null;
  /** Factors of red, green and blue. */
  colorChange: readonly number[] | null = null;
  /** The three vertices by which the textures lie on the model. */
  textureFlow: readonly number[] | null = null;
  /** One of the game's own textures, which replaces the others. */
  customTexture: number | null = null;
  /** In 128ths. */
  scaleX = 128;
  scaleY = 128;
  scaleZ = 128;
  ambient = 0;
  contrast = 0;
  stackable = false;
  value = 1;
  members = false;
  tradeable = false;
  groundOptions: ItemOptions = [null, null, "Take", null, null];
  /** The options in an inventory, and the further ones that open up under some of them. */
  actions: ItemOptions = [null, null, null, null, "Drop"];
  subops: (ItemOptions | null)[] | null = null;
  /** Worn models: up to three, drawn as one, and where it is moved to. */
  maleModel1 = -1;
  maleModel2 = -1;
  maleEmblem = -1;
  maleOffsetX = 0;
  maleOffsetY = 0;
  maleOffsetZ = 0;
  femaleModel1 = -1;
  femaleModel2 = -1;
  femaleEmblem = -1;
  femaleOffsetX = 0;
  femaleOffsetY = 0;
  femaleOffsetZ = 0;
  /** Models of a head that speaks. */
  maleHead = -1;
  maleHat = -1;
  femaleHead = -1;
  femaleHat = -1;
  /** The worn model is turned half a turn. */
  switchHands = false;
  /** The hue of the worn model shifts with time. */
  animatedColor = false;
  slot = 0;
  team = 0;
  /** The items that stand for amounts from `stacksSize` on; a size of 0 marks an unused entry. */
  stacks: Int32Array | null = null;
  stacksSize: Int32Array | null = null;
  /** Of a note the item that lends it its look: the paper. -1: this is no note. */
  note = -1;
  /** Of a note the item that it stands for, of any other item its note. */
  noteTemplate = -1;
  /** Items that are lent out or bound to a player. No edition has any. */
  lent = -1;
  lentTemplate = -1;
  bound = -1;
  boundTemplate = -1;
  /** The NPC whose pose the model takes; 0 for none. */
  bossPet = 0;
  animateInventory = false;
  /** Where its models come from: vintage or newest edition, the newer build, the game's own. */
  varn = false;
  hm3 = false;
  is718 = false;
  custom = false;
}

// ── The formats. Their records must be whole. Most fields are the same in all three. ──

/** Reads one field, or answers that the format has none of that number. */
type ItemFieldReader = (definition: ItemDefinition, buf: ByteBuf, field: number) => boolean;

/** Reads a record of the middle editions or, in the old format, of the vintage one. */
export function decodeItem(
  definition: ItemDefinition,
  data: Uint8Array,
  newFormat: boolean,
): ItemDefinition {
  const readField = newFormat ? readMiddleField : readVintageField;
  return readWhole(definition, data, readField, true);
}

/** Reads a record of the newest edition. Fields that it doesn't know carry no data. */
export const decodeItem876 = (definition: ItemDefinition, data: Uint8Array): ItemDefinition =>
  readWhole(definition, data, readNewestField, false);

function readWhole(
  definition: ItemDefinition,
  data: Uint8Array,
  readField: ItemFieldReader,
  isStrict: boolean,
): ItemDefinition {
  const buf = ByteBuf.wrap(data);
  while (buf.pos < data.length) {
    const field = buf.readUByte();
    if (field === 0) return definition;
    if (!readField(definition, buf, field) && isStrict) {
      throw new ItemDecodeError(definition.id, `unrecognized opcode ${field}`);
    }
  }
  throw new ItemDecodeError(definition.id, "missing terminator");
}

function readMiddleField(definition: ItemDefinition, buf: ByteBuf, field: number): boolean {
  switch (field) {
    case 41:
      skipList(buf, 4);
      definition.oldTextures = null;
      definition.newTextures = null;
      return true;
    case 42:
      skipList(buf, 1);
      return true;
    case 44:
    case 45:
      buf.pos += 2;
      return true;
    default:
      return readOlderField(definition, buf, field);
  }
}

function readVintageField(definition: ItemDefinition, buf: ByteBuf, field: number): boolean {
  switch (field) {
    case 15:
    case 160:
    case 251:
      break;
    case 23:
      definition.maleModel1 = buf.readUShort();
      definition.maleOffsetY = buf.readByte();
      break;
    case 25:
      definition.femaleModel1 = buf.readUShort();
      definition.femaleOffsetY = buf.readByte();
      break;
    case 41:
      readTextures(definition, buf);
      break;
    case 42:
      buf.pos++;
      break;
    case 44:
      definition.mesh = buf.readInt();
      break;
    case 45:
      definition.maleModel1 = buf.readInt();
      definition.maleOffsetY = buf.readByte();
      break;
    case 46:
      definition.maleModel2 = buf.readInt();
      break;
    case 47:
      definition.maleEmblem = buf.readInt();
      break;
    case 48:
      definition.femaleModel1 = buf.readInt();
      definition.femaleOffsetY = buf.readByte();
      break;
    case 49:
      definition.femaleModel2 = buf.readInt();
      break;
    case 50:
      definition.femaleEmblem = buf.readInt();
      break;
    case 51:
      definition.maleHead = buf.readInt();
      break;
    case 52:
      definition.maleHat = buf.readInt();
      break;
    case 53:
      definition.femaleHead = buf.readInt();
      break;
    case 54:
      definition.femaleHat = buf.readInt();
      break;
    case 99:
      buf.pos += 2;
      break;
    case 161: {
      const count = buf.readUShort();
      buf.pos += count * 2;
      break;
    }
    case 200:
      buf.pos += 2;
      buf.readStringNul();
      break;
    case 201:
      buf.pos += 13;
      buf.readStringNul();
      break;
    case 202:
      buf.pos += 15;
      buf.readStringNul();
      break;
    default:
      return readOlderField(definition, buf, field);
  }
  return true;
}

const UNUSED_IN_OLDER = unusedFields({ 1: [13], 2: [75, 148, 149] });

/** Reads the fields that all but the newest edition share. */
function readOlderField(definition: ItemDefinition, buf: ByteBuf, field: number): boolean {
  switch (field) {
    case 3:
    case 9:
      buf.readStringNul();
      return true;
    case 30:
    case 31:
    case 32:
    case 33:
    case 34:
      setGroundOption(definition, field - 30, hiddenToNull(buf.readStringNul()));
      return true;
    case 43:
      readSubops(definition, buf);
      return true;
    case 125:
      readMaleOffsets(definition, buf, 1);
      return true;
    case 126:
      readFemaleOffsets(definition, buf, 1);
      return true;
    default: {
      const size = UNUSED_IN_OLDER[field];
      buf.pos += size;
      return size > 0 || readSharedField(definition, buf, field, definition.is718);
    }
  }
}

const UNUSED_IN_NEWEST = unusedFields({ 2: [18, 44, 45, 161, 162, 163], 4: [43] });

function readNewestField(definition: ItemDefinition, buf: ByteBuf, field: number): boolean {
  switch (field) {
    case 13:
      definition.slot = buf.readUByte();
      return true;
    case 30:
    case 31:
    case 32:
    case 33:
    case 34:
      setGroundOption(definition, field - 30, buf.readStringNul());
      return true;
    case 41:
      readTextures(definition, buf);
      return true;
    case 42:
      skipList(buf, 1);
      return true;
    case 125:
      readMaleOffsets(definition, buf, NEWEST_OFFSET_UNIT);
      return true;
    case 126:
      readFemaleOffsets(definition, buf, NEWEST_OFFSET_UNIT);
      return true;
    case 164:
      buf.readStringNul();
      return true;
    default: {
      const size = UNUSED_IN_NEWEST[field];
      buf.pos += size;
      return size > 0 || readSharedField(definition, buf, field, true);
    }
  }
}

const UNUSED_IN_ALL = unusedFields({
  1: [14, 27, 96, 134],
  2: [94, 121, 122, 139, 140, 142, 143, 144, 145, 146, 150, 151, 152, 153, 154],
  3: [127, 128, 129, 130],
});

/** Reads the fields that all editions share; `isWide` tells the size of a model's id. */
function readSharedField(
  definition: ItemDefinition,
  buf: ByteBuf,
  field: number,
  isWide: boolean,
): boolean {
  switch (field) {
    case 1:
      definition.mesh = readId(buf, isWide);
      break;
    case 2:
      definition.name = buf.readStringNul();
      break;
    case 4:
      definition.zoom = buf.readUShort();
      break;
    case 5:
      definition.rotationX = buf.readUShort();
      break;
    case 6:
      definition.rotationY = buf.readUShort();
      break;
    case 7:
      definition.offsetX = buf.readShort();
      break;
    case 8:
      definition.offsetY = buf.readShort();
      break;
    case 11:
      definition.stackable = true;
      break;
    case 12:
      definition.value = buf.readInt();
      break;
    case 16:
      definition.members = true;
      break;
    case 23:
      definition.maleModel1 = readId(buf, isWide);
      break;
    case 24:
      definition.maleModel2 = readId(buf, isWide);
      break;
    case 25:
      definition.femaleModel1 = readId(buf, isWide);
      break;
    case 26:
      definition.femaleModel2 = readId(buf, isWide);
      break;
    case 35:
    case 36:
    case 37:
    case 38:
    case 39:
      definition.actions = withOption(definition.actions, field - 35, buf.readStringNul());
      break;
    case 40:
      readColours(definition, buf, false);
      break;
    case 65:
      definition.tradeable = true;
      break;
    case 78:
      definition.maleEmblem = readId(buf, isWide);
      break;
    case 79:
      definition.femaleEmblem = readId(buf, isWide);
      break;
    case 90:
      definition.maleHead = readId(buf, isWide);
      break;
    case 91:
      definition.femaleHead = readId(buf, isWide);
      break;
    case 92:
      definition.maleHat = readId(buf, isWide);
      break;
    case 93:
      definition.femaleHat = readId(buf, isWide);
      break;
    case 95:
      definition.rotationZ = buf.readUShort();
      break;
    case 97:
      definition.noteTemplate = buf.readUShort();
      break;
    case 98:
      definition.note = buf.readUShort();
      break;
    case 100:
    case 101:
    case 102:
    case 103:
    case 104:
    case 105:
    case 106:
    case 107:
    case 108:
    case 109:
      readStack(definition, buf, field - 100);
      break;
    case 110:
      definition.scaleX = buf.readUShort();
      break;
    case 111:
      definition.scaleY = buf.readUShort();
      break;
    case 112:
      definition.scaleZ = buf.readUShort();
      break;
    case 113:
      definition.ambient = buf.readByte();
      break;
    case 114:
      definition.contrast = buf.readByte() * CONTRAST_UNIT;
      break;
    case 115:
      definition.team = buf.readUByte();
      break;
    case 132:
      skipList(buf, 2);
      break;
    case 249:
      skipParamTable(buf);
      break;
    default: {
      const size = UNUSED_IN_ALL[field];
      buf.pos += size;
      return size > 0;
    }
  }
  return true;
}

/** Reads the options that open up under one of the inventory's. */
export function readSubops(definition: ItemDefinition, buf: ByteBuf): void {
  const option = buf.readUByte();
  definition.subops ??= new Array<ItemOptions | null>(OPTIONS).fill(null);
  const texts =
    definition.subops[option]?.slice() ?? new Array<string | null>(SUBOPTIONS).fill(null);
  for (let number = buf.readUByte(); number !== 0; number = buf.readUByte()) {
    const text = buf.readStringNul();
    if (number <= SUBOPTIONS) texts[number - 1] = text;
  }
  if (option < OPTIONS) definition.subops[option] = texts;
}

function setGroundOption(definition: ItemDefinition, slot: number, text: string | null): void {
  definition.groundOptions = withOption(definition.groundOptions, slot, text);
}

function withOption(options: ItemOptions, slot: number, text: string | null): ItemOptions {
  const changed = options.slice();
  changed[slot] = text;
  return changed;
}

function readMaleOffsets(definition: ItemDefinition, buf: ByteBuf, unit: number): void {
  definition.maleOffsetX = buf.readByte() * unit;
  definition.maleOffsetY = buf.readByte() * unit;
  definition.maleOffsetZ = buf.readByte() * unit;
}

function readFemaleOffsets(definition: ItemDefinition, buf: ByteBuf, unit: number): void {
  definition.femaleOffsetX = buf.readByte() * unit;
  definition.femaleOffsetY = buf.readByte() * unit;
  definition.femaleOffsetZ = buf.readByte() * unit;
}

function readStack(definition: ItemDefinition, buf: ByteBuf, index: number): void {
  definition.stacks ??= new Int32Array(STACKS);
  definition.stacksSize ??= new Int32Array(STACKS);
  definition.stacks[index] = buf.readUShort();
  definition.stacksSize[index] = buf.readUShort();
}

// ── What follows from the fields ──

const FIRST_CONTAINER = 7928;
const LAST_CONTAINER = 7933;
const FIRST_NAMED_NOTE = 20_661;
const LAST_NAMED_NOTE = 20_689;

export function applyPostRules(definition: ItemDefinition): void {
  const { id, name } = definition;
  if (id >= FIRST_CONTAINER && id <= LAST_CONTAINER) {
    definition.actions = ["Open", null, null, null, "Destroy"];
  }
  if (name?.includes(" set")) definition.actions = withOption(definition.actions, 0, "Unpack");
}

/** Makes a note of a definition: the look is that of the paper, the worth that of the item it stands for. */
export function makeNote(
  definition: ItemDefinition,
  paper: ItemDefinition,
  original: ItemDefinition,
): void {
  definition.mesh = paper.mesh;
  definition.zoom = paper.zoom;
  definition.rotationX = paper.rotationX;
  definition.rotationY = paper.rotationY;
  definition.rotationZ = paper.rotationZ;
  definition.offsetX = paper.offsetX;
  definition.offsetY = paper.offsetY;
  definition.oldColors = paper.oldColors;
  definition.newColors = paper.newColors;
  definition.oldTextures = paper.oldTextures;
  definition.newTextures = paper.newTextures;
  definition.textureFlow = paper.textureFlow;
  definition.colorChange = paper.colorChange;
  definition.custom = paper.custom;

  const keepsName = definition.id >= FIRST_NAMED_NOTE && definition.id <= LAST_NAMED_NOTE;
  if (!keepsName) definition.name = original.name;
  definition.members = original.members;
  definition.value = original.value;
  definition.stackable = true;
}
