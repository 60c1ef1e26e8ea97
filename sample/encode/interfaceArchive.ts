// The older file of interfaces, which lies in the cache: one record after the other, with room for less than the
// files beside the page.
import type { Painting } from "../paint/Painting";
import { ByteWriter } from "./ByteWriter";
import { COMPARISONS, type Component, type Looks, type Numbered, scriptsOf } from "./interfaces";

/**
 * Stands where a record's id would, so no component can have the number 65535.
 */
const PARENT_FOLLOWS = 0xffff;
const [LAYER, GRID, RECTANGLE, TEXT, PICTURE] = [0, 2, 3, 4, 5];
const WITH_TOOLTIP = [1, 4, 5, 6];
const SLOT_PICTURES = 20;
const OPTIONS = 5;

/** What there is room for in all records, and in those of one kind. */
const ALWAYS = ["width", "height", "atActionType", "contentType", "trans", "hoverType", "tooltip"];
/**
 * Also the order in which the four are written, so moving one changes the file.
 */
const COLOURS = [
  "disabledColor",
  "enabledColor",
  "disabledMouseOverColor",
  "enabledMouseOverColor",
] as const;
/**
 * By component type. A type without an entry is refused altogether; pictures need no look, as
 * theirs come from `pictures`.
 */
const ROOM: Readonly<Record<number, readonly (keyof Looks)[]>> = {
  [LAYER]: ["scrollHeight"],
  [GRID]: [
    ...(["deleteOnDrag2", "isInventoryInterface", "usableItemInterface", "dragDeletes"] as const),
    ...(["invSpritePadX", "invSpritePadY", "spritesX", "spritesY", "actions"] as const),
    "invLength", // the client counts the slots itself
  ],
  [RECTANGLE]: ["fill", ...COLOURS],
  [TEXT]: ["centerText", "font", "textShadow", "text", "enabledMessage", ...COLOURS],
  [PICTURE]: [],
};

/** `nameOf` says under which name and number the client finds a picture, as in "signs,3". */
export function encodeInterfaceArchive(
  components: Iterable<Numbered>,
  nameOf: (painting: Painting) => string,
): Uint8Array {
  const file = new ByteWriter().short(0);
  let parent = -1;
  for (const one of components) {
    // Written only when the root changes: roots 5, 5, 9 get a marker before the first and the
    // third record. Components of one interface should therefore come together.
    if (one.root !== parent) file.short(PARENT_FOLLOWS).short(one.root);
    parent = one.root;
    write(file, one, nameOf);
  }
  return file.toBytes();
}

/**
 * Fields carry no names, so the order of the calls is the format: a head that all types share,
 * conditions, scripts, what the type needs, and perhaps a tooltip.
 */
function write(
  file: ByteWriter,
  { id, component, children }: Numbered,
  nameOf: (painting: Painting) => string,
): void {
  const { type, looks = {}, pictures = {}, slotPictures = [], conditions = [] } = component;
  // Lets through only types that ROOM lists, so the last branch below is left with pictures alone.
  checkRoom(id, component);
  const { atActionType = 0, contentType = 0, width = 0, height = 0, trans = 0 } = looks;
  file.short(id).byte(type).byte(atActionType).short(contentType).short(width).short(height);
  file.byte(trans);
  longByte(file, looks.hoverType);
  file.byte(conditions.length);
  for (const { is, value } of conditions) file.byte(COMPARISONS[is]).short(value);
  // Conditions come first here, so the first script belongs to the first condition written above,
  // and those left over to the text's values.
  const scripts = scriptsOf(component);
  file.byte(scripts.length);
  for (const script of scripts) {
    // The length counts the closing 0: a script that reads 1, 5 is written as 3, 1, 5, 0.
    file.short(script.length);
    for (const word of script) file.short(word);
  }

  const name = (painting: Painting | null | undefined) => (painting ? nameOf(painting) : "");
  const colours = () => {
    for (const colour of COLOURS) file.int(looks[colour] ?? 0);
  };
  if (type === LAYER) {
    file
      .short(looks.scrollHeight ?? 0)
      .flag(false)
      .short(children.length);
    for (const child of children) file.short(child.id).short(child.x).short(child.y);
  } else if (type === GRID) {
    file.flag(looks.deleteOnDrag2).flag(looks.isInventoryInterface);
    file.flag(looks.usableItemInterface).flag(looks.dragDeletes);
    file.byte(looks.invSpritePadX ?? 0).byte(looks.invSpritePadY ?? 0);
    for (let slot = 0; slot < SLOT_PICTURES; slot++) {
      const [x, y] = [looks.spritesX?.[slot] ?? 0, looks.spritesY?.[slot] ?? 0];
      // A slot that has an offset but no picture is still written, with an empty name.
      const isThere = Boolean(slotPictures[slot]) || x !== 0 || y !== 0;
      file.flag(isThere);
      if (isThere) file.short(x).short(y).text(name(slotPictures[slot]));
    }
    // Five texts whatever is given; an empty one for null or a missing action keeps the later ones
    // in their places.
    for (let option = 0; option < OPTIONS; option++) file.text(looks.actions?.[option] ?? "");
    file.text("").text("").short(0); // never a spell
  } else if (type === RECTANGLE) {
    file.flag(looks.fill);
    colours();
  } else if (type === TEXT) {
    file
      .flag(looks.centerText)
      .byte(looks.font ?? 0)
      .flag(looks.textShadow);
    file.text(looks.text ?? "").text(looks.enabledMessage ?? "");
    colours();
  } else file.text(name(pictures.disabledSprite)).text(name(pictures.enabledSprite));
  if (WITH_TOOLTIP.includes(atActionType)) file.text(looks.tooltip ?? "");
}

/** Nothing for none, else a number in two bytes of which the first isn't 0. */
function longByte(file: ByteWriter, value = -1): void {
  // 0 becomes 1, 0 and 300 becomes 2, 44. The first byte holds up to 255, so 65279 is the highest
  // value that fits.
  if (value < 0) file.byte(0);
  else file.byte((value >> 8) + 1).byte(value & 255);
}

function checkRoom(id: number, { type, looks = {}, spares, drawnFrom, inText }: Component): void {
  const room: readonly string[] | undefined = ROOM[type];
  // Goes by keys, so a look that is present but undefined counts too.
  const tooMuch = Object.keys(looks).filter(
    (look) => !ALWAYS.includes(look) && !room?.includes(look),
  );
  if (!room || tooMuch.length > 0 || spares || drawnFrom || inText) {
    // Only looks are listed; after the colon stands nothing if just spares, drawnFrom or inText
    // are to blame.
    throw new Error(`component ${id} has more than the archive can hold: ${tooMuch}`);
  }
}
