/** Rows that one menu can hold. */
export const MENU_CAPACITY = 500;

export const CANCEL_OPCODE = 1107;

/** Opcodes of the rows that components add; the dispatcher runs a row by its opcode. */
export const MenuAction = {
  Cancel: CANCEL_OPCODE,
  ComponentOption: 222,
  ComponentClick: 315,
  Autocast: 104,
  CastSpell: 626,
  CloseInterface: 200,
  ToggleConfig: 169,
  SetConfig: 646,
  DialogueContinue: 679,
  DropdownToggle: 769,
  DropdownSelect: 770,
} as const;
export type MenuAction = (typeof MenuAction)[keyof typeof MenuAction];

/** `partition` sends rows with an opcode above this to the bottom of the box. */
const PARTITION_OPCODE = 1000;

const DEFAULT_ROW_HEIGHT = 15;
const TITLE_HEIGHT = 16;

/**
 * The options under the pointer. Row 0 is the bottom row of the box, the last row the top one, which a
 * plain left click runs. A row keeps whatever a writer leaves out, so what it held before shows through.
 */
export class Menu {
  readonly actions: string[] = new Array<string>(MENU_CAPACITY).fill("");
  readonly opcodes = new Int32Array(MENU_CAPACITY);
  readonly arguments1 = new Int32Array(MENU_CAPACITY);
  readonly arguments2 = new Int32Array(MENU_CAPACITY);
  readonly identifiers = new Int32Array(MENU_CAPACITY);
  count = 0;

  /** The box is shown. Its rows stay as they are until it closes. */
  open = false;
  x = 0;
  y = 0;
  width = 0;
  height = 0;
  rowHeight = DEFAULT_ROW_HEIGHT;
  /** The row last under the pointer, or the component option last added: the server is told this index. */
  highlightedRow = 0;

  /** From the top of the box to the text line of its top row. */
  get rowBase(): number {
    return TITLE_HEIGHT + this.rowHeight;
  }

  /** Leaves "Cancel" alone. */
  reset(): void {
    this.actions[0] = "Cancel";
    this.opcodes[0] = CANCEL_OPCODE;
    this.count = 1;
  }

  add(
    action: string,
    opcode: number,
    argument1?: number,
    argument2?: number,
    identifier?: number,
  ): void {
    const row = this.count;
    if (row === MENU_CAPACITY) return;
    this.actions[row] = action;
    this.opcodes[row] = opcode;
    if (argument1 !== undefined) this.arguments1[row] = argument1;
    if (argument2 !== undefined) this.arguments2[row] = argument2;
    if (identifier !== undefined) this.identifiers[row] = identifier;
    this.count = row + 1;
  }

  addForComponent(action: string, opcode: number, componentId: number): void {
    this.add(action, opcode, undefined, componentId);
  }

  addForItem(
    action: string,
    opcode: number,
    slot: number,
    componentId: number,
    itemId: number,
  ): void {
    this.add(action, opcode, slot, componentId, itemId);
  }

  /** Appends a row of the world; an open box takes none. */
  insert(
    action: string,
    opcode: number,
    identifier: number,
    argument1: number,
    argument2: number,
  ): void {
    if (!this.open) this.add(action, opcode, argument1, argument2, identifier);
  }

  swap(left: number, right: number): void {
    swapEntries(this.actions, left, right);
    swapEntries(this.opcodes, left, right);
    swapEntries(this.arguments1, left, right);
    swapEntries(this.arguments2, left, right);
    swapEntries(this.identifiers, left, right);
  }

  /**
   * Moves "Cancel", "Examine" and their like below the real actions and keeps the order within both
   * groups. An opcode of exactly 1000 belongs to neither, and no row passes it. Returns the passes it took.
   */
  partition(): number {
    const { opcodes } = this;
    for (let passes = 1; ; passes++) {
      let settled = true;
      for (let at = 0; at < this.count - 1; at++) {
        if (opcodes[at] < PARTITION_OPCODE && opcodes[at + 1] > PARTITION_OPCODE) {
          this.swap(at, at + 1);
          settled = false;
        }
      }
      if (settled) return passes;
    }
  }

  /** The row that a plain left click runs; -1 when there is none. */
  leftClickRow(): number {
    return this.count - 1;
  }
}

function swapEntries<T>(entries: { [index: number]: T }, left: number, right: number): void {
  const held = entries[left];
  entries[left] = entries[right];
  entries[right] = held;
}
