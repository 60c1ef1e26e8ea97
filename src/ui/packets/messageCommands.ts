// The commands among the server's messages: a word, and fields behind "##".
import { WidgetType } from "../components/widget";
import {
  type CollectionLogNotificationState,
  handleCollectionLogMessage,
} from "../panels/collectionLogNotification";
import { handleKeshMessage, type KeshSpinner } from "../panels/keshSpinner";
import type { Keshwheel, SlotMachine } from "../panels/spinners";
import { initSpin, wheelOf } from "../panels/wheelOfFortune";
import type { InterfaceStackState } from "../state/interfaceStack";
import {
  applyDaily,
  applyDailyLevel,
  applyDiary,
  applyProgressBar,
  applyWellOfGoodwill,
  type GodsContext,
  updateGodsHitpoints,
} from "./progressCommands";
import { CommandError, type CommandFields, requireWidget } from "./textCommands";

/** A shade over the main interface, which can become a component without a look instead. */
const SHADE_WIDGET = 41_760;
/**
 * opacIntOn copies all of these onto the existing component, and fields not named here keep their
 * values. opacIntOff doesn't reverse them one by one but replaces the component.
 */
const SHADE = {
  type: 9,
  atActionType: 0,
  contentType: 0,
  trans: 170,
  customOpacity: 170,
  hoverType: 52,
  width: 512,
  height: 334,
  drawsTransparent: true,
} as const;
const SPRITE_STORE = 1;
const SHADED_SPRITE = 1129;
/**
 * Taken off the sprite's height only, not its width.
 */
const SHADED_SPRITE_BORDER = 2;

/**
 * Counts the command word too: the word and three fields.
 */
const ALERT_PIECES = 4;
const ALERT_HEADER = "Achievement Complete!";

/** In place of a skill and of what it gained: a lock keeps the player from gaining anything. */
const XP_LOCKED = -244;

/**
 * Two commands fill this independently: Raidpercentage sets the first field, Raidhpbar the other
 * two.
 */
export interface RaidState {
  /** The shield in a raid: how much is left of it, in which phase, and whether its bar is shown. */
  raidPercentage: number;
  raidPhase: number;
  raidHpBar: boolean;
}

/**
 * The widget and replaceWidget functions used below come from GodsContext.
 */
export interface MessageCommandContext extends GodsContext {
  readonly ui: {
    readonly message: RaidState;
    readonly stack: Pick<InterfaceStackState, "openInterfaceId">;
    readonly slotMachine: SlotMachine;
    readonly keshwheel: Keshwheel;
    readonly kesh: KeshSpinner;
    readonly collectionLog: CollectionLogNotificationState;
  };
  /** The time in milliseconds. */
  now(): number;
  /**
   * Null when there is no such sprite, which opacIntOff treats as an error.
   */
  lookupSprite(
    store: number,
    id: number,
  ): { readonly width: number; readonly height: number } | null;
  setClipboardText(text: string): void;
  setTempOutfit(slot: number, value: number): void;
  /**
   * Without this function an alert is dropped silently; the same holds for addXpGain below.
   */
  showAlert?(header: string, sprite: number, lines: readonly string[]): void;
  addXpGain?(skill: number, gained: number): void;
}

/**
 * Fields are counted from 1, since the command word takes place 0. A command that does its own
 * parsing uses the text instead.
 */
type Command = (context: MessageCommandContext, fields: CommandFields, text: string) => void;

/** By their first word. */
export const WORD_COMMANDS: ReadonlyMap<string, Command> = new Map<string, Command>([
  ["Clipboard", setClipboard],
  ["Keshwheel", addKeshwheelPrize],
  ["keshspin", ({ ui, now }, _, text) => handleKeshMessage(ui.kesh, text, now())],
  ["clogunlock", ({ ui }, _, text) => handleCollectionLogMessage(ui.collectionLog, text)],
  ["Diary", applyDiary],
  ["DailyLevel", applyDailyLevel],
  ["ProgressBar", applyProgressBar],
  ["Daily", applyDaily],
  ["WELLOFGOODWILL", applyWellOfGoodwill],
  ["opacIntOn", (context) => Object.assign(requireWidget(context, SHADE_WIDGET), SHADE)],
  ["opacIntOff", applyOpacityOff],
  ["TEMPOUTFIT", setOutfit],
  ["Alert", showAlert],
  [
    "GODSHP",
    (context, fields) => updateGodsHitpoints(context, fields.integer(1), fields.integer(2)),
  ],
  ["wofloot", fillWheel],
  ["wof", spinWheel],
  [
    "Raidpercentage",
    ({ ui }, fields) => {
      ui.message.raidPercentage = fields.real(1);
    },
  ],
  [
    "Raidhpbar",
    ({ ui }, fields) => {
      ui.message.raidPhase = fields.integer(1);
      ui.message.raidHpBar = fields.flag(2);
    },
  ],
  ["NpcDisplay", displayNpc],
]);

type PlainCommand = (context: MessageCommandContext) => void;

/**
 * flatMap passes each suffix with its index, which becomes the reel: ":spin" is reel 0, ":spin1"
 * reel 1 and ":spin2" reel 2. The order of the suffixes in the list below therefore matters.
 */
const reelCommands = (number: string, reel: number): [string, PlainCommand][] => [
  [`:spin${number}`, ({ ui }) => ui.slotMachine.requestSpin(reel)],
  [`:resetBox${number}`, ({ ui, widget }) => ui.slotMachine.reset(reel, widget)],
];

/** Those that are a whole message. */
export const PLAIN_COMMANDS: ReadonlyMap<string, PlainCommand> = new Map([
  [":spinKeshwheel", ({ ui }) => ui.keshwheel.requestSpin()],
  [":resetKeshwheel", ({ ui, widget }) => ui.keshwheel.reset(widget)],
  ["@CANTADDXP:LOCKED@", ({ addXpGain }) => addXpGain?.(XP_LOCKED, XP_LOCKED)],
  ...["", "1", "2"].flatMap(reelCommands),
]);

function setClipboard({ setClipboardText }: MessageCommandContext, fields: CommandFields): void {
  // A count of 1 is the word alone. The clipboard then keeps what it had.
  if (fields.count < 2) throw new CommandError("Clipboard## carries no payload");
  setClipboardText(fields.text(1));
}

function addKeshwheelPrize(
  { ui: { keshwheel, stack }, widget }: MessageCommandContext,
  fields: CommandFields,
): void {
  const [component, item, amount, slot] = fields.integers(1, 4);
  // The item goes in as one more than its id, as in the item grids, where 0 is an empty slot: item
  // 4151 is passed as 4152.
  keshwheel.handledPacket34(component, item + 1, amount, slot, stack.openInterfaceId, widget);
}

/**
 * The component is replaced before the sprite is looked up, so the shade is gone even if the
 * sprite is missing and this throws. Only the size is then left unset.
 */
function applyOpacityOff(context: MessageCommandContext): void {
  const widget = context.replaceWidget(SHADE_WIDGET);
  widget.type = WidgetType.Sprite;
  const sprite = context.lookupSprite(SPRITE_STORE, SHADED_SPRITE);
  if (!sprite) throw new CommandError(`sprite ${SHADED_SPRITE} is missing`);
  widget.width = sprite.width;
  widget.height = sprite.height - SHADED_SPRITE_BORDER;
}

/** Every field is a slot; those before a damaged one keep what they got. */
function setOutfit(context: MessageCommandContext, fields: CommandFields): void {
  // The word isn't a slot, hence the one less: with a count of 4, fields 1 to 3 go to slots 0 to
  // 2.
  for (let slot = 0; slot < fields.count - 1; slot++) {
    context.setTempOutfit(slot, fields.integer(slot + 1));
  }
}

function showAlert(context: MessageCommandContext, fields: CommandFields): void {
  // Any other number of fields is ignored, not reported as an error.
  if (fields.count !== ALERT_PIECES) return;
  // The sprite comes from the third field and the text from the second. The first field isn't
  // used.
  context.showAlert?.(ALERT_HEADER, fields.integer(3), [" ", fields.text(2)]);
}

function fillWheel({ widget }: MessageCommandContext, fields: CommandFields): void {
  const [id, count] = fields.integers(1, 2);
  // The second field says how many items follow: with a count of 3 they are fields 3 to 5. They
  // are read before the component is looked up, so the wheel changes only once the whole list is
  // there.
  const items = fields.integers(3, count);
  const component = widget(id);
  if (component) wheelOf(component).items = items;
}

function spinWheel({ widget }: MessageCommandContext, fields: CommandFields): void {
  // Laid out as for wofloot, but the index stands before the count, so the items begin at field 4.
  const [id, index, count] = fields.integers(1, 3);
  const items = fields.integers(4, count);
  const component = widget(id);
  if (!component) return;
  const wheel = wheelOf(component);
  // The new items must be in place before initSpin starts the wheel on them.
  wheel.items = items;
  initSpin(wheel, index);
}

function displayNpc(context: MessageCommandContext, fields: CommandFields): void {
  // Without the component the command does nothing, and the remaining fields aren't read.
  const widget = context.widget(fields.integer(1));
  if (!widget) return;
  widget.npcDisplay = fields.integer(2);
  widget.zoom = fields.integer(3);
  // The distance is found anew for this one too, even if it is the one of before.
  widget.fittedNpc = -1;
}
