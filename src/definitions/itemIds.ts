// Where the items of each edition stand among the client's own item ids. Vintage items have two windows
// there: the second goes on with the numbering where the first one ends.

export const ITEM_VARN_ID_BASE = 30_000;
export const ITEM_VARN_MAX_ID = 60_494;
/** What the second window adds to a vintage id. */
const ITEM_VARN_WINDOW2_OFFSET = 110_000;
export const ITEM_VARN_WINDOW2_FIRST =
  ITEM_VARN_MAX_ID - ITEM_VARN_ID_BASE + 1 + ITEM_VARN_WINDOW2_OFFSET;
export const ITEM_VARN_WINDOW2_LAST = 149_999;

/** The newest edition's item 0. */
export const ITEM_HM3_ID_BASE = 60_000;

/** The client's id of a vintage item, -1 when it has none. */
export function varnItemToLocal(varnId: number): number {
  if (varnId < 0) return -1;
  if (varnId <= ITEM_VARN_MAX_ID - ITEM_VARN_ID_BASE) return varnId + ITEM_VARN_ID_BASE;
  const localId = varnId + ITEM_VARN_WINDOW2_OFFSET;
  return localId <= ITEM_VARN_WINDOW2_LAST ? localId : -1;
}

/** The vintage id of one of the client's items, -1 when it lies in neither window. */
export function localItemToVarn(localId: number): number {
  if (localId >= ITEM_VARN_ID_BASE && localId <= ITEM_VARN_MAX_ID) {
    return localId - ITEM_VARN_ID_BASE;
  }
  if (localId >= ITEM_VARN_WINDOW2_FIRST && localId <= ITEM_VARN_WINDOW2_LAST) {
    return localId - ITEM_VARN_WINDOW2_OFFSET;
  }
  return -1;
}

/** The client's id of an item that a vintage item refers to. */
export function varnLinkToLocal(varnId: number): number {
  const localId = varnItemToLocal(varnId);
  return localId === -1 ? varnId + ITEM_VARN_ID_BASE : localId;
}
