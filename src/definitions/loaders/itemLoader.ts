// Finds the record of an item and makes a whole definition of it: the client's id tells the edition.
import {
  CONFIG_ITEMS_HM3,
  CONFIG_VN,
  type ConfigSizes,
  type ConfigSource,
  GROUP_ITEM,
  middleFile,
} from "../ConfigSource";
import { applyPostRules, ItemDecodeError, ItemDefinition, makeNote } from "../item";
import { decodeItem, decodeItem876 } from "../itemFormats";
import {
  ITEM_HM3_ID_BASE,
  ITEM_VARN_ID_BASE,
  ITEM_VARN_MAX_ID,
  ITEM_VARN_WINDOW2_FIRST,
  ITEM_VARN_WINDOW2_LAST,
  localItemToVarn,
  varnLinkToLocal,
} from "../itemIds";
import {
  applyHm3ItemOverride,
  applyItemPatch,
  ITEM_UNDECODABLE,
  type ItemPatchSpace,
} from "../patches/item";

type ItemSizes = Pick<ConfigSizes, "itemsHm2">;
type ItemLoader = (file: number, source: ConfigSource, sizes: ItemSizes) => ItemDefinition;

interface Edition {
  readonly patches: ItemPatchSpace;
  /** Reads the record of `definition.id`, if there is one, with its links as ids of the client. */
  readonly read: (definition: ItemDefinition, source: ConfigSource, sizes: ItemSizes) => void;
}

const VINTAGE: Edition = { patches: "varn", read: readVintage };
const MIDDLE: Edition = { patches: "new", read: readMiddle };
const NEWEST: Edition = { patches: "hm3", read: readNewest };

/** The ids between the first vintage window and this one belong to items that only a patch describes. */
const LAST_PATCH_MADE_ID = 61_000;
const LAST_WINDOW1_VARN_ID = ITEM_VARN_MAX_ID - ITEM_VARN_ID_BASE;
const LAST_VARN_ID = localItemToVarn(ITEM_VARN_WINDOW2_LAST);

/** Items that the older build of the middle editions has wrong. */
const NEWER_BUILD_ONLY: readonly number[] = [301, 305];

const CYCLIC = "cyclic note/lend/bound chain";

/** Throws an `ItemDecodeError` for an item that can't be had; one without a record has the defaults. */
export function loadItem(id: number, source: ConfigSource, sizes: ItemSizes): ItemDefinition {
  return loaderOf(id)(id, source, sizes);
}

function loaderOf(id: number): ItemLoader {
  if (id >= ITEM_VARN_ID_BASE && id <= LAST_PATCH_MADE_ID) return loadItemVarn;
  if (id >= ITEM_VARN_WINDOW2_FIRST && id <= ITEM_VARN_WINDOW2_LAST) return loadItemVarn;
  return id >= ITEM_HM3_ID_BASE ? loadItemHm3 : loadItemNew;
}

const loadItemVarn: ItemLoader = (file, source, sizes) =>
  load(VINTAGE, file, source, sizes, new Map());

const loadItemNew: ItemLoader = (file, source, sizes) =>
  load(MIDDLE, file, source, sizes, new Map());

export const loadItemHm3: ItemLoader = (file, source, sizes) =>
  load(NEWEST, file, source, sizes, new Map());

/** Refuses the items whose notes are known to lead back to themselves. */
function guardDecodable(id: number): void {
  if (ITEM_UNDECODABLE.has(id)) throw new ItemDecodeError(id, CYCLIC);
}

/**
 * `loaded` holds what has been loaded on behalf of the same note, since items may be named many times
 * over. It has null for those that still wait for their own: none of them may turn up again.
 */
function load(
  edition: Edition,
  file: number,
  source: ConfigSource,
  sizes: ItemSizes,
  loaded: Map<number, ItemDefinition | null>,
): ItemDefinition {
  guardDecodable(file);
  const known = loaded.get(file);
  if (known) return known;
  if (known === null) throw new ItemDecodeError(file, CYCLIC);
  loaded.set(file, null);
  const definition = new ItemDefinition();
  definition.id = file;
  edition.read(definition, source, sizes);
  applyPostRules(definition);
  if (definition.note !== -1) {
    const paper = load(edition, definition.note, source, sizes, loaded);
    const original = load(edition, definition.noteTemplate, source, sizes, loaded);
    makeNote(definition, paper, original);
  }
  applyHm3ItemOverride(definition, file);
  applyItemPatch(definition, file, edition.patches);
  loaded.set(file, definition);
  return definition;
}

function readVintage(definition: ItemDefinition, source: ConfigSource): void {
  definition.varn = true;
  const varnId = localItemToVarn(definition.id);
  const bytes = varnId === -1 ? null : source.file(CONFIG_VN, GROUP_ITEM, varnId);
  if (!bytes) return;
  decodeItem(definition, bytes, false);
  dropLinksOutsideVarnWindow(definition);
  mapLinks(definition, varnLinkToLocal);
}

function readMiddle(definition: ItemDefinition, source: ConfigSource, sizes: ItemSizes): void {
  const { id } = definition;
  const olderCount = NEWER_BUILD_ONLY.includes(id) ? 0 : sizes.itemsHm2;
  const { bytes, is718 } = middleFile(source, GROUP_ITEM, id, olderCount);
  definition.is718 = is718;
  if (bytes) decodeItem(definition, bytes, true);
}

function readNewest(definition: ItemDefinition, source: ConfigSource): void {
  definition.hm3 = true;
  const newestId = definition.id - ITEM_HM3_ID_BASE;
  const bytes = source.file(CONFIG_ITEMS_HM3, newestId >> 8, newestId & 0xff);
  if (!bytes) return;
  decodeItem876(definition, bytes);
  mapLinks(definition, (id) => id + ITEM_HM3_ID_BASE);
}

/** Takes away the links of a vintage record, still by vintage ids, that lead out of its window. */
function dropLinksOutsideVarnWindow(definition: ItemDefinition): void {
  const { id, note, noteTemplate, stacks, stacksSize } = definition;
  const isWindow2 = id >= ITEM_VARN_WINDOW2_FIRST;
  const last = isWindow2 ? LAST_VARN_ID : LAST_WINDOW1_VARN_ID;
  const standsForWindow1 = noteTemplate !== -1 && noteTemplate <= LAST_WINDOW1_VARN_ID;
  if (note > last || noteTemplate > last || (isWindow2 && standsForWindow1)) {
    definition.note = -1;
    definition.noteTemplate = -1;
  }
  if (!stacks || !stacksSize) return;
  for (let i = 0; i < stacks.length; i++) {
    if (stacks[i] <= last) continue;
    stacks[i] = 0;
    stacksSize[i] = 0;
  }
}

/** Turns the ids of other items into the client's, those of unused stack entries included. */
function mapLinks(definition: ItemDefinition, toLocal: (id: number) => number): void {
  const { note, noteTemplate, stacks } = definition;
  if (note !== -1) definition.note = toLocal(note);
  if (noteTemplate !== -1) definition.noteTemplate = toLocal(noteTemplate);
  definition.stacks = stacks?.map(toLocal) ?? null;
}
