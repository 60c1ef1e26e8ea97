/** What a family of menu actions made of a row. */
export interface FamilyOutcome {
  /** The row was this family's, whether or not there was anything to do. */
  readonly claimed: boolean;
  /** The item, spell or familiar that the player has chosen stays chosen. */
  readonly skipEpilogue: boolean;
}

export const DECLINED: FamilyOutcome = { claimed: false, skipEpilogue: false };
export const CLAIMED: FamilyOutcome = { claimed: true, skipEpilogue: false };
export const CLAIMED_AND_KEPT: FamilyOutcome = { claimed: true, skipEpilogue: true };
