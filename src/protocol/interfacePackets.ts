// The packets about interfaces, messages and the player's own state: reads each body and hands its
// fields to the operation that acts on them.
import type { ByteBuf } from "../io/ByteBuf";
import {
  ADJUST_BACKGROUND_SPRITES,
  ADJUST_SPRITES,
  ADJUST_TEXT,
  ADJUST_TEXT_AND_COLOUR,
} from "../ui/components/DynamicButtons";
import { decodeDelvingUpdate } from "../ui/hud/delving";
import { decodeTownhallBoard } from "../ui/player/townhall";
import { decodeScreenHint, newScreenHint } from "../ui/state/screenHint";
import {
  decodeCameraFollow,
  decodeCameraLock,
  decodeCameraShake,
  releaseCamera,
} from "../world/cameraControl";
import { decodeHintArrow } from "../world/hintTarget";
import { InboundError } from "../world/packets/inboundContext";
import type { InterfaceContext, ItemContainerUpdate, SlottedItemsUpdate } from "./interfaceContext";

/** In place of an item's id or amount: the real one follows with 32 bits. */
const ITEM_ID_ESCAPE = 65535;
/**
 * An amount of exactly 255 can't use the short form, as that byte announces the long one: it goes
 * out as 255 and then 32 bits.
 */
const ITEM_AMOUNT_ESCAPE = 255;

const FULL_SHADOW = 255;

/**
 * A handler has to move `buf` to the very end of its body, even past fields that nobody uses:
 * `dispatchInbound` throws when the position and the length differ after the handler has run.
 */
type UiHandler = (buf: ByteBuf, ui: InterfaceContext) => void;

/**
 * By opcode. Arguments are read from left to right; where a body has another order than its operation,
 * the fields are named first.
 */
const HANDLERS: Readonly<Partial<Record<number, UiHandler>>> = {
  // Variables
  29: setShadow,
  // Carries the value as one signed byte; opcode 87 sets the same kind of variable with 32 bits,
  // for values outside -128 to 127.
  36: (buf, ui) => ui.setVarpByte(buf.readUShortLE(), buf.readByte()),
  40: setVarcstr,
  41: setVarcstr,
  // `addVarcChange` only queues, so the second call is what makes the change take effect with this
  // packet. Opcode 43 does the same with a value of 32 bits instead of one byte.
  42: (buf, ui) => {
    ui.addVarcChange(buf.readUShort(), buf.readUByte());
    ui.processDelayedState();
  },
  43: (buf, ui) => {
    ui.addVarcChange(buf.readUShort(), buf.readInt());
    ui.processDelayedState();
  },
  87: (buf, ui) => ui.setVarpInt(buf.readUShortLE(), buf.readIntME()),
  92: (buf, ui) => ui.setVarbit(buf.readUShort(), buf.readUByte()),
  93: (buf, ui) => ui.setVarbit(buf.readUShort(), buf.readInt()),

  // Open interfaces and prompts
  27: (buf, ui) => ui.openAmountPromptTitled(readFlag(buf), buf.readStringLF()),
  28: (buf, ui) => ui.openCommandPrompt(buf.readUByte()),
  31: (_, ui) => ui.openAmountPrompt(),
  97: (buf, ui) => ui.openInterface(buf.readInt()),
  128: (_, ui) => ui.closeChatboxDialog(),
  // An object literal evaluates its properties from top to bottom, so their order here is the
  // order of the body: one flag byte, 4 ints, then 12 ints, 65 bytes in all. Sorting the
  // properties would misread the packet. The same holds for opcode 176.
  132: (buf, ui) =>
    ui.setCapeColours({
      max: readFlag(buf),
      recolours: readInts(buf, 4),
      presets: readInts(buf, 12),
    }),
  142: (buf, ui) => ui.openChatboxOverlay(buf.readUShortLE()),
  164: (buf, ui) => ui.openInventoryOverlay(buf.readUShortLE(), readFlag(buf)),
  176: (buf, ui) =>
    ui.welcomeScreen({
      daysSinceRecoveryChange: buf.readUByteNeg(),
      unreadMessages: buf.readUShortAdd(),
      members: buf.readUByte(),
      recoveryChangeToken: buf.readIntME2(),
      daysSinceLastLogin: buf.readUShort(),
    }),
  187: (buf, ui) => ui.openNamePrompt(buf.readStringLF()),
  219: (_, ui) => ui.closeInterfaces(),
  248: (buf, ui) => ui.openInterfaceWithOverlay(buf.readInt(), buf.readInt()),

  // Components
  34: (buf, ui) => ui.updateSlottedItems(readWhole(buf, decodeSlottedItems)),
  53: (buf, ui) => ui.setItemContainer(readWhole(buf, decodeItemContainer)),
  70: (buf, ui) => ui.moveComponent(buf.readInt(), buf.readUShort(), buf.readUShort()),
  75: (buf, ui) =>
    ui.setComponentMedia(buf.readUShortLEAdd(), buf.readUShortLEAdd(), buf.readUShort()),
  // The position is optional. A body of 4 bytes holds just the component and scrolls it to 0; one
  // of 6 bytes gives the position too.
  79: (buf, ui) => ui.setComponentScroll(buf.readInt(), hasMore(buf) ? buf.readUShortAdd() : 0),
  126: (buf, ui) => ui.setComponentText(buf.readStringLF(), buf.readInt()),
  129: (buf, ui) => ui.setComponentScrollHeight(buf.readUShort(), buf.readUShort()),
  // The flag comes first in the body but last in the call, so it must be read before the arguments
  // are evaluated. Opcodes 191 and 54 name their leading fields for the same reason.
  171: (buf, ui) => {
    const hidden = readFlag(buf);
    ui.setComponentHidden(buf.readInt(), hidden);
  },
  185: (buf, ui) => ui.setPlayerHead(buf.readUShortLEAdd()),
  190: (buf, ui) => ui.setComponentNpc(buf.readInt(), buf.readInt(), buf.readShort()),
  191: (buf, ui) => {
    const hidden = readFlag(buf);
    ui.hideComponentRange(buf.readInt(), buf.readInt(), hidden);
  },
  200: (buf, ui) => ui.setComponentAnimation(buf.readUShort(), buf.readShort()),
  204: adjustDynamicButtons,
  209: (buf, ui) => ui.setComponentSprite(buf.readInt(), buf.readUShort()),
  212: (buf, ui) => ui.setComponentColour(buf.readInt(), buf.readInt()),
  213: (buf, ui) => ui.setComponentSize(buf.readInt(), buf.readUShort(), buf.readUShort()),
  246: (buf, ui) =>
    ui.setComponentItem(
      buf.readUShortLE(),
      buf.readUShort(),
      buf.readInt(),
      buf.readUShort(),
      buf.readUShort(),
    ),
  247: (buf, ui) => ui.setComponentTooltip(buf.readUShortLE(), buf.readStringLF()),

  // The player's own state
  38: (buf, ui) => ui.setAutocast(buf.readUShort()),
  // The long arrives as a bigint; as a number it stays exact up to 2^53 - 1.
  45: (buf, ui) => ui.setTotalXp(Number(buf.readLong())),
  54: (buf, ui) => {
    const isCountdown = readFlag(buf);
    const seconds = buf.readUShort();
    ui.addEffectTimer(buf.readInt(), isCountdown, seconds);
  },
  55: (buf, ui) => ui.removeEffectTimer(buf.readInt()),
  61: (buf, ui) => ui.setMultiwayIcon(buf.readUByte()),
  62: (buf, ui) => ui.delving(readWhole(buf, decodeDelvingUpdate)),
  71: (buf, ui) => ui.setTabInterface(buf.readInt(), buf.readUByteAdd()),
  90: (buf, ui) => ui.setVenom(buf.readUShort()),
  91: (buf, ui) => ui.setPoisoned(buf.readUShort()),
  104: (buf, ui) => ui.setPlayerOption(buf.readUByteNeg(), buf.readUByteAdd(), buf.readStringLF()),
  106: (buf, ui) => ui.switchTab(buf.readUByteNeg()),
  108: (buf, ui) => ui.setSpecActivated(buf.readUByte()),
  110: (buf, ui) => ui.setRunEnergy(buf.readUByte()),
  111: (buf, ui) => ui.setCurrentSpec(buf.readUByte()),
  112: (buf, ui) => ui.setIronman(buf.readUByte()),
  113: (buf, ui) => ui.setRunning(buf.readUByte()),
  // The last int is read and dropped. Without that the body of 9 bytes would end 4 bytes early and
  // fail the check for a complete read.
  124: (buf, ui) => {
    ui.addXpGain(buf.readUByte(), buf.readInt());
    buf.readInt();
  },
  127: (buf, ui) => ui.setRights(buf.readUByte()),
  134: (buf, ui) =>
    ui.setSkill(buf.readUByte(), buf.readIntME(), buf.readUShort(), buf.readUShort()),
  221: (buf, ui) => ui.setInputTextType(buf.readUByte()),
  222: (buf, ui) => ui.setTownhallBoard(readWhole(buf, decodeTownhallBoard)),
  240: (buf, ui) => ui.setWeight(buf.readShort()),

  // Messages and friends
  50: (buf, ui) => ui.friendUpdate(buf.readLong(), buf.readUByte()),
  196: (buf, ui) =>
    ui.receivePrivateMessage(
      buf.readLong(),
      buf.readInt(),
      buf.readUByte(),
      buf.readUByte(),
      buf.readStringLFUtf8(),
    ),
  206: (buf, ui) => ui.setChatModes(buf.readUByte(), buf.readUByte(), buf.readUByte()),
  214: (buf, ui) => ui.setIgnoreList(decodeIgnoreList(buf)),
  217: (buf, ui) =>
    ui.receiveClanChat(
      buf.readStringLF(),
      buf.readStringLF(),
      buf.readStringLF(),
      buf.readUShort(),
    ),
  253: (buf, ui) => ui.setServerMessage(buf.readStringLF()),

  // Hints and the camera
  35: (buf, ui) => ui.cameraShake(decodeCameraShake(buf)),
  // Two separate states have to end: the lock or path in the live camera record, and the shakes,
  // which null clears.
  107: (_, ui) => {
    releaseCamera(ui.cameraControl());
    ui.cameraShake(null);
  },
  174: (buf, ui) => decodeCameraFollow(buf, ui.cameraControl()),
  // The decoder writes into the live record, and its answer decides whether the camera turns at
  // once or is left to get there by itself.
  177: (buf, ui) => {
    if (decodeCameraLock(buf, ui.cameraControl())) ui.cameraLookAt();
  },
  // Decodes into a fresh hint and not the current one, so a body that throws halfway leaves the
  // hint on screen as it was.
  179: (buf, ui) => {
    const hint = newScreenHint({ type2: -1 });
    decodeScreenHint(buf, hint);
    ui.setScreenHint(hint);
  },
  254: (buf, ui) => {
    decodeHintArrow(buf, ui.hintArrow());
    // Whatever it points at, the packet has the same length.
    buf.pos = buf.capacity;
  },
};

/**
 * Taken from the table itself, so a new handler is listed without further work. `Object.keys`
 * gives strings, and a set of "53" would not contain the number 53, hence the conversion.
 */
export const UI_OPCODES: ReadonlySet<number> = new Set(Object.keys(HANDLERS).map(Number));

/**
 * Callers should pass only opcodes from `UI_OPCODES`; any other throws before a byte is read.
 * Errors from the handler pass through, and whether the body was read to its end is left to the
 * caller.
 */
export function handleUi(opcode: number, buf: ByteBuf, ui: InterfaceContext): void {
  const handler = HANDLERS[opcode];
  if (handler === undefined) {
    throw new InboundError(`opcode ${opcode} is in UI_OPCODES but has no handler`);
  }
  handler(buf, ui);
}

/**
 * Takes one byte, and only 1 counts as true: 0 and 2 to 255 are all false.
 */
const readFlag = (buf: ByteBuf): boolean => buf.readUByte() === 1;

const hasMore = (buf: ByteBuf): boolean => buf.pos < buf.capacity;

function readInts(buf: ByteBuf, count: number): Int32Array {
  const values = new Int32Array(count);
  for (let i = 0; i < count; i++) values[i] = buf.readInt();
  return values;
}

/** Reads what takes the place of something whole, and must not do so when its end is missing. */
function readWhole<T>(buf: ByteBuf, decode: (buf: ByteBuf) => T): T {
  const value = decode(buf);
  // Compares where the decoder stopped with the end of the body, before the caller gets the value.
  // A container cut short therefore never replaces the one on display. Bytes left over pass here,
  // as a list of adjustments has more to come after each entry.
  if (buf.pos > buf.capacity) {
    throw new InboundError(`the body needs ${buf.pos} bytes and has ${buf.capacity}`);
  }
  return value;
}

function setShadow(buf: ByteBuf, ui: InterfaceContext): void {
  const value = buf.readUByte();
  // Both 0 and 250 become 255; other values go through unchanged, so 100 stays 100.
  ui.setShadowDestination(value === 0 || value === 250 ? FULL_SHADOW : value);
}

/**
 * Serves opcodes 40 and 41 alike. The text ends with a NUL here, not with the line feed that the
 * other strings of this table use.
 */
function setVarcstr(buf: ByteBuf, ui: InterfaceContext): void {
  ui.addVarcstrChange(buf.readUShort(), buf.readStringNul());
  ui.processDelayedState();
}

// ── Items: one packet replaces a whole container, the other one changes single slots. ──

function decodeItemContainer(buf: ByteBuf): ItemContainerUpdate {
  const widgetId = buf.readInt();
  const total = buf.readUShort();
  const opacity = buf.readInt();
  const ids = new Int32Array(total);
  const amounts = new Int32Array(total);
  // Each slot has its amount before its id, the reverse of `decodeSlottedItems`, and the long form
  // of the amount comes before the id as well. A slot takes 3 bytes, or 11 when both values are
  // escaped; two short slots make a body of 10 + 2 * 3 = 16 bytes.
  for (let slot = 0; slot < total; slot++) {
    const amount = buf.readUByte();
    amounts[slot] = amount === ITEM_AMOUNT_ESCAPE ? buf.readIntME2() : amount;
    const id = buf.readUShortLEAdd();
    ids[slot] = id === ITEM_ID_ESCAPE ? buf.readIntME2() : id;
  }
  return { widgetId, opacity, ids, amounts };
}

function decodeSlottedItems(buf: ByteBuf): SlottedItemsUpdate {
  const widgetId = buf.readUShort();
  const slots: number[] = [];
  const ids: number[] = [];
  const amounts: number[] = [];
  // No count is sent, so entries run to the end of the body, and a body with only the widget gives
  // three empty arrays. An entry that is cut off runs past the end, which `readWhole` then
  // refuses.
  while (hasMore(buf)) {
    slots.push(buf.readUSmart());
    const id = buf.readUShort();
    ids.push(id === ITEM_ID_ESCAPE ? buf.readInt() : id);
    const amount = buf.readUByte();
    amounts.push(amount === ITEM_AMOUNT_ESCAPE ? buf.readInt() : amount);
  }
  return {
    widgetId,
    slots: Int32Array.from(slots),
    ids: Int32Array.from(ids),
    amounts: Int32Array.from(amounts),
  };
}

// ── Buttons: a list of adjustments, each applied as soon as it is read. ──

function adjustDynamicButtons(buf: ByteBuf, ui: InterfaceContext): void {
  const interfaceId = buf.readInt();
  const count = buf.readUShort();
  for (let i = 0; i < count; i++) {
    // Checked entry by entry, because each one is applied at once: if the third of three is cut
    // short, it throws, but the first two have already changed their buttons.
    const { index, type, text, disabled, enabled, colour } = readWhole(buf, decodeAdjustment);
    ui.adjustDynamicButton(interfaceId, index, type, text, disabled, enabled, colour);
  }
}

/**
 * The type decides which fields follow the first two bytes, and the property order below is their
 * order in the body. Text with colour reads a string and then 4 bytes, the sprite types read two
 * shorts, and a type outside the four tested reads nothing more. Absent fields become "" or 0, so
 * the operation has to go by the type and not by the values.
 */
function decodeAdjustment(buf: ByteBuf) {
  const index = buf.readUByte();
  const type = buf.readUByte();
  const hasText = type === ADJUST_TEXT || type === ADJUST_TEXT_AND_COLOUR;
  const hasSprites = type === ADJUST_SPRITES || type === ADJUST_BACKGROUND_SPRITES;
  return {
    index,
    type,
    text: hasText ? buf.readStringLFUtf8() : "",
    disabled: hasSprites ? buf.readUShort() : 0,
    enabled: hasSprites ? buf.readUShort() : 0,
    colour: type === ADJUST_TEXT_AND_COLOUR ? buf.readInt() : 0,
  };
}

// ── The ignore list: numbers written out as text. ──

function decodeIgnoreList(buf: ByteBuf): bigint[] {
  const names: bigint[] = [];
  // The count is itself a line of text and stays a bigint, hence `0n`. The lines "2", "15", "40"
  // give [15n, 40n]; a count of zero or below gives an empty list and reads no entries.
  for (let left = readDecimal(buf, "opcode 214 ignore count"); left > 0n; left--) {
    names.push(readDecimal(buf, "opcode 214 ignore entry"));
  }
  return names;
}

/**
 * The pattern is stricter than `BigInt`, which would turn an empty line into 0n and also take
 * "0x10" or surrounding spaces. A sign is allowed. The result stays a bigint because a packed name
 * can exceed what a number holds exactly.
 */
function readDecimal(buf: ByteBuf, what: string): bigint {
  const text = buf.readStringLF();
  if (!/^[+-]?[0-9]+$/.test(text)) {
    throw new SyntaxError(`${what} is not a decimal integer: ${JSON.stringify(text)}`);
  }
  return BigInt(text);
}
