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

const ROW_HEIGHT = 15;
/** Fingers need more room. */
const PHONE_ROW_HEIGHT = 20;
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
  private readonly numbers = [this.opcodes, this.arguments1, this.arguments2, this.identifiers];
  count = 0;
  /** The world tile from which the rows count theirs: an open box may outlast the scene that it was opened on. */
  baseX = 0;
  baseY = 0;

  /** The box is shown. Its rows stay as they are until it closes. */
  open = false;
  x = 0;
  y = 0;
  width = 0;
  height = 0;
  readonly rowHeight: number;
  /** The row last under the pointer, or the component option last added: the server is told this index. */
  highlightedRow = 0;

  /** Where rows go, and what keeps them while they move. */
  private readonly order = new Int32Array(MENU_CAPACITY);
  private readonly heldNumbers = new Int32Array(MENU_CAPACITY);
  private readonly heldTexts: string[] = new Array<string>(MENU_CAPACITY).fill("");

  private readonly asides: MenuAside[] = [];

  constructor(mobile = false) {
    this.rowHeight = mobile ? PHONE_ROW_HEIGHT : ROW_HEIGHT;
  }

  /** From the top of the box to the text line of its top row. */
  get rowBase(): number {
    return TITLE_HEIGHT + this.rowHeight;
  }

  /** Leaves "Cancel" alone. */
  reset(): void {
    this.actions[0] = "Cancel";
    this.opcodes[0] = CANCEL_OPCODE;
    this.clear();
  }

  /** Leaves the bottom row alone. */
  clear(): void {
    this.count = 1;
    this.asides.length = 0;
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

  /** Exchanges two rows. */
  swap(left: number, right: number): void {
    const { actions } = this;
    [actions[left], actions[right]] = [actions[right], actions[left]];
    for (const column of this.numbers) {
      [column[left], column[right]] = [column[right], column[left]];
    }
  }

  /**
   * Keeps a row for the open box. Until then it is none: no plain click runs it, and the others keep their
   * places, which the server is told.
   */
  addAside(aside: MenuAside): void {
    this.asides.push(aside);
  }

  /** Puts the rows that were kept for the box on top of the others. */
  takeAsides(): void {
    for (const { action, identifier = 0, opcode } of this.asides) {
      this.add(action, opcode, 0, 0, identifier);
    }
    this.asides.length = 0;
  }

  /**
   * Moves "Cancel", "Examine" and their like below the real actions and keeps the order within both
   * groups. An opcode of exactly 1000 belongs to neither, and no row passes it.
   */
  partition(): void {
    const { count, opcodes } = this;
    let settled = true;
    for (let row = 1; row < count && settled; row++) {
      settled = opcodes[row - 1] >= PARTITION_OPCODE || opcodes[row] <= PARTITION_OPCODE;
    }
    if (settled) return;
    let first = 0;
    for (let row = 0; row <= count; row++) {
      if (row < count && opcodes[row] !== PARTITION_OPCODE) continue;
      this.partitionRows(first, row);
      first = row + 1;
    }
  }

  private partitionRows(first: number, end: number): void {
    const { opcodes, order } = this;
    let sorted = first;
    for (let row = first; row < end; row++) {
      if (opcodes[row] > PARTITION_OPCODE) order[sorted++] = row;
    }
    for (let row = first; row < end; row++) {
      if (opcodes[row] < PARTITION_OPCODE) order[sorted++] = row;
    }
    reorder(this.actions, order, first, end, this.heldTexts);
    for (const column of this.numbers) reorder(column, order, first, end, this.heldNumbers);
  }

  /** The row that a plain left click runs; -1 when there is none. */
  leftClickRow(): number {
    return this.count - 1;
  }
}

interface MenuAside {
  readonly action: string;
  readonly opcode: number;
  readonly identifier?: number;
}

/** Puts the entry of row `order[i]` at i; `held` keeps them meanwhile. */
function reorder<T>(
  entries: { [index: number]: T },
  order: Int32Array,
  first: number,
  end: number,
  held: { [index: number]: T },
): void {
  for (let i = first; i < end; i++) held[i] = entries[order[i]];
  for (let i = first; i < end; i++) entries[i] = held[i];
}

/** A row's text and its opcode. */
export type MenuEntry = readonly [text: string, opcode: number];

/** Puts the rows in the place of all above "Cancel", without what was told of those. */
export function replaceOptions(menu: Menu, entries: readonly MenuEntry[]): void {
  menu.clear();
  for (const [text, opcode] of entries) menu.add(text, opcode, 0, 0, 0);
}
