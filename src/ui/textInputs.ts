// The text fields whose content drives the interface that they stand in.
export const RESELL_SEARCH_FIELD = 81052;
export const TELEPORT_SEARCH_FIELD = 79499;
export const UPGRADE_SEARCH_FIELD = 135599;
export const GFX_SEARCH_FIELD = 26310;

export const TEXT_INPUT_FIELDS: ReadonlySet<number> = new Set([
  RESELL_SEARCH_FIELD,
  TELEPORT_SEARCH_FIELD,
  UPGRADE_SEARCH_FIELD,
  GFX_SEARCH_FIELD,
]);
