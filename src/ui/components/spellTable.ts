/** What a click on a spell's icon does, or what the spell may be cast on. */
export type SpellType =
  "ON_ATTACKABLE" | "TELEPORT" | "ON_ITEM" | "EFFECT" | "ON_OBJECT" | "ON_PLAYER" | "ON_FLOOR_ITEM";

export interface SpellDefinition {
  readonly name: string;
  readonly displayName: string;
  readonly magicLevel: number;
  readonly type: SpellType;
  /** Its lines end with line feeds. */
  readonly description: string;
  readonly runes: readonly { readonly id: number; readonly amount: number }[];
}

/** Names are written with "_" for a space and "$" for a hyphen. */
export const spellDisplayName = (name: string): string =>
  name.replaceAll("$", "-").replaceAll("_", " ").trim();
