// The types of items: what is known about one, and what follows from that.

/** The texts of a menu's entries by their slot, null for none. */
export type ItemOptions = readonly (string | null)[];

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

/** The same texts with another in one slot. */
export function withOption(options: ItemOptions, slot: number, text: string | null): ItemOptions {
  const changed = options.slice();
  changed[slot] = text;
  return changed;
}
