/** The menu of a dropdown component, as the interface data stores it. */
export interface Dropdown {
  /** The list is shown. */
  open: boolean;
  /** The list has two columns. */
  splits: boolean;
  /** Width of the closed box and of the open list. */
  width: number;
  /** Height of the open list. */
  height: number;
  options: string[];
  /** The caption of the closed box. */
  selected: string;
  /** Which effect a choice has; null for none. */
  kind: string | null;
}
