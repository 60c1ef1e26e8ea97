/** What the client knows about one type of item. */
export class ItemDefinition {
  /** Pairs of face colours: those in the first list turn into those in the second. */
  oldColors: number[] | null = null;
  newColors: number[] | null = null;
  /** Models of the worn item; -1 for none. */
  maleModel1 = -1;
  maleModel2 = -1;
}
