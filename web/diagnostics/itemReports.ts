// Reports on the items that the player carries: whether their definitions, models and icons are there.
import { GROUP_ITEM } from "../../src/definitions/ConfigSource";
import type { ItemDefinition } from "../../src/definitions/item";
import { heapFor } from "../../src/definitions/models/itemModel";
import { itemFlags } from "../../src/definitions/models/wornModel";
import { resolveModelSource } from "../../src/rendering/models/files/modelSource";
import type { Host } from "../host";
import { widgetLookup } from "../wiring/widgetLookup";

/**
 * The archives once they are there. `itemProbeReport` checks for them and hands them on, so the
 * functions below needn't ask again.
 */
type Archives = NonNullable<Host["boot"]["archives"]>;

const INVENTORY = 3214;
const INVENTORY_IDS = [3213, INVENTORY, 5855, 5856];
const SIDE_BY_SIDE = 6;
const FILLED = 8;
const ERROR_LENGTH = 120;

/** An entry holds the item's id plus 1, or 0. */
interface Carried {
  readonly id: number;
  /** Of the first slot that has the item. */
  readonly count: number;
}

/**
 * Reports on the inventory in two depths: a row for each filled slot, and for the first item also
 * its config sizes and decoded definition. Without archives or the inventory's component it only
 * says that it isn't ready, which differs from an inventory that is ready but empty.
 */
export function itemProbeReport(host: Host) {
  const { archives } = host.boot;
  const grid = widgetLookup(host)(INVENTORY);
  if (!archives || !grid?.inv) return { ready: false };
  const { inv, invStackSizes } = grid;
  // Empty slots drop out, the order stays, and an item in several slots is listed as often. With
  // entries 0, 996, 0, 996 this gives id 995 twice, both with the count of slot 1, since `indexOf`
  // finds the first.
  const carried = [...inv]
    .filter((entry) => entry > 0)
    .map((entry): Carried => {
      return { id: entry - 1, count: invStackSizes?.[inv.indexOf(entry)] ?? 0 };
    });
  if (carried.length === 0) return { ready: true, note: "container is empty" };
  const [{ id }] = carried;
  return {
    ready: true,
    raw: id + 1,
    id,
    sideBySide: carried.slice(0, SIDE_BY_SIDE).map((item) => iconOf(host, item)),
    each: carried.map((item) => reported({ id: item.id }, () => itemRow(host, archives, item))),
    ...configBytes(archives, id),
    ...decodedItem(host, archives, id),
  };
}

/** What a report can't find out is told in its place. */
function reported<Known, Found>(known: Known, find: () => Found) {
  // Guards one item at a time: if its row throws, the id and the error take the row's place and
  // the other rows still appear.
  try {
    return find();
  } catch (error) {
    return { ...known, error: errorText(error) };
  }
}

const errorText = (error: unknown): string => (error instanceof Error ? error.message : `${error}`);

/**
 * Follows an item from its definition to its model file and the decoded model, so the row shows at
 * which of these steps it gets stuck. For a stack of more than one, the definition that stands for
 * that amount is looked up too; otherwise the spread adds nothing.
 */
function itemRow(host: Host, archives: Archives, { id, count }: Carried) {
  const definition = host.definitions.itemDefinition(id);
  if (!definition) return { id, definition: null };
  const { archive, bytes } = modelFile(archives, definition);
  return {
    id,
    name: definition.name,
    mesh: definition.mesh,
    archive,
    bytes: bytes === undefined ? "absent" : bytes,
    decode: decodeText(host, definition),
    count,
    ...(definition.stacks && count > 1 && variantOf(host, archives, definition, count)),
  };
}

/** `bytes` is null for a file that isn't there yet, and undefined without its archive. */
function modelFile(archives: Partial<Archives>, definition: ItemDefinition) {
  // The item's flags take part in choosing the archive, so the mesh number alone doesn't tell
  // where the model lies. An empty file gives 0, which `??` keeps apart from null.
  const { archive, file } = resolveModelSource(definition.mesh, itemFlags(definition));
  const source = archives[archive];
  return { archive, file, bytes: source && (source.getFile(file, 0)?.length ?? null) };
}

/**
 * Gives the model's size, such as "120v/200f", "null" when there is no model, or the error's first
 * 120 characters. Catching here keeps the rest of the row, which `reported` would otherwise
 * replace.
 */
function decodeText({ models }: Host, definition: ItemDefinition): string {
  try {
    const model = models.fetch(definition.mesh, itemFlags(definition));
    return model ? `${model.verticesCount}v/${model.trianglesCount}f` : "null";
  } catch (error) {
    return `threw: ${errorText(error).slice(0, ERROR_LENGTH)}`;
  }
}

/** The item that stands for so many. */
function variantOf(host: Host, archives: Archives, definition: ItemDefinition, count: number) {
  // No variant at all and a variant of -1 are told alike, as -1.
  const variant = heapFor(definition, count) ?? -1;
  if (variant === -1) return { variant };
  const heap = host.definitions.itemDefinition(variant);
  if (!heap) return { variant, variantDefinition: null };
  const { archive, bytes } = modelFile(archives, heap);
  return {
    variant,
    variantMesh: heap.mesh,
    variantArchive: archive,
    variantBytes: bytes === undefined ? "absent" : bytes,
  };
}

/**
 * Counts the pixels that aren't 0, so an icon that was made but shows nothing stands out as
 * "sprite" with 0 pixels. The view settings are left out when the item has no definition.
 */
function iconOf({ definitions, icons }: Host, { id, count }: Carried) {
  const icon = icons.icon(id, count, 0);
  const definition = definitions.itemDefinition(id);
  const { zoom, rotationX, rotationY, offsetX, offsetY, ambient, contrast } = definition ?? {};
  return {
    id,
    count,
    icon: icon ? "sprite" : "null",
    pixels: icon?.pixels.reduce((seen, pixel) => seen + (pixel === 0 ? 0 : 1), 0) ?? 0,
    ...(definition && { zoom, rotationX, rotationY, offsetX, offsetY, ambient, contrast }),
  };
}

/**
 * Looks up the same id in three config archives. Null means that an archive has no such file at
 * hand; if one of them throws, the error replaces all three sizes.
 */
function configBytes(archives: Archives, id: number) {
  const lengthIn = (name: keyof Archives) => archives[name].getFile(GROUP_ITEM, id)?.length ?? null;
  try {
    return {
      bytes667: lengthIn("config_667"),
      bytes742: lengthIn("config_742"),
      bytesVnAtId: lengthIn("config_vn"),
    };
  } catch (error) {
    return { bytesError: errorText(error) };
  }
}

/**
 * Keeps its own errors under `decodeError`, so the sizes from `configBytes` remain in the report
 * beside it.
 */
function decodedItem({ definitions }: Host, archives: Archives, id: number) {
  try {
    const definition = definitions.itemDefinition(id);
    if (!definition) return { decoded: null };
    const { archive, file, bytes } = modelFile(archives, definition);
    return {
      decoded: { name: definition.name, mesh: definition.mesh },
      model: { archive, file },
      modelBytes: bytes === undefined ? "archive absent" : bytes,
    };
  } catch (error) {
    return { decodeError: errorText(error) };
  }
}

/** What the player's containers hold. */
export function interfaceReport(host: Host) {
  const { interfaces } = host.boot.assets;
  if (!interfaces) return { store: null };
  // Each container becomes a pair of id and report, which end up as an object keyed by id.
  // `filled` shows the first eight entries as stored, that is, the item's id plus 1.
  const containers = INVENTORY_IDS.map((id) => {
    const widget = interfaces.widget(id);
    if (!widget) return [id, "absent"];
    const { children, inv, invStackSizes, transparencyItems, type } = widget;
    const report = {
      type,
      inv: inv?.length ?? null,
      stacks: invStackSizes?.length ?? null,
      opacities: transparencyItems?.length ?? null,
      children: children?.length ?? 0,
      filled: inv && [...inv].filter((entry) => entry > 0).slice(0, FILLED),
    };
    return [id, report];
  });
  return { store: interfaces.size, widgets: Object.fromEntries(containers) };
}
