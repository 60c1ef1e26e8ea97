// The packet that sets a component's text. Some texts are commands, and some components take a value or
// a question to the player instead.
import { vmSplit } from "../../core/vmSplit";
import { PromptAction, type PromptHolders, raisePrompt } from "../state/chatPrompt";
import { mirrorStatText, setWidgetText } from "./interfaceText";
import {
  CommandError,
  CommandFields,
  parseFlag,
  parseInteger,
  requireWidget,
} from "./textCommands";
import { missingSegment, runTextCommand, type TextCommandContext } from "./textPacketCommands";
import { CLAN_LIST_FIRST, CLAN_RANKS, type TextPacketState } from "./textPacketState";

/** The second cape's interface has the ids of the first one's, moved on. */
const INTERFACE_OFFSET = 80_000;
const CAPE_BOXES = 4;
/** Components whose text is the colours of a cape, and the first of the boxes that show them. */
const CAPE_COLOUR_GROUPS: ReadonlyMap<number, number> = new Map(
  [0, INTERFACE_OFFSET].flatMap((offset): [number, number][] => [
    [19_255 + offset, 19_231 + offset],
    [19_256 + offset, 19_238 + offset],
    [19_257 + offset, 19_245 + offset],
    [19_149 + offset, 19_149 + offset],
  ]),
);

const SLAYER_TASK_FRAME = 82_004;

const PANEL_LAYOUT_FRAME = 90_237;
const PANEL_WIDGET = 90_230;
/** Where the rows stand without a title, and from which of them on they stand below the text. */
const PANEL_ROWS = [2, 20, 120, 138, 156, 174] as const;
const PANEL_ROWS_BELOW = 4;
const PANEL_HEIGHT = 190;
const PANEL_LINE = 9;
const PANEL_TITLE = 18;
/** Between the lines of a component's text. */
const LINE_BREAK = "\\n";

const BAR_FRAME = 54_046;
const BAR_WIDGET = 54_056;
const BAR_PIXELS = 2.4;

const SCROLLED_FRAME = 5385;
const CLAN_OWNER_FRAME = 29_275;
const CLAN_OWNER_LABEL = "Owner: ";
const MENU_FRAME = 0;
const CLAN_MEMBERS_FRAME = 1;

const ADD_FRIEND_FRAME = 57_025;
const ADD_IGNORE_FRAME = 57_028;

export interface TextPacketContext extends TextCommandContext {
  readonly ui: TextCommandContext["ui"] & PromptHolders;
  /** The time in milliseconds. */
  now(): number;
}

/** A command that can't be obeyed. */
class TextPacketFailure extends Error {
  override readonly name = "TextPacketFailure";
  readonly frame: number;
  readonly detail: string;

  constructor(frame: number, detail: string) {
    super(`opcode 126 frame ${frame}: ${detail}`);
    this.frame = frame;
    this.detail = detail;
  }
}

/** `frame` is the component. */
export function applyTextPacket(context: TextPacketContext, text: string, frame: number): void {
  try {
    if (valueFramePacket(context, text, frame)) return;
    const shown = frame === PANEL_LAYOUT_FRAME ? applyPanelLayout(context, text) : text;
    if (frame === BAR_FRAME) setBarWidth(context, shown);
    if (runTextCommand(context, shown, frame) || takeText(context, shown, frame)) return;
    mirrorStatText(context, shown, frame);
    setWidgetText(context, shown, frame);
  } catch (error) {
    if (error instanceof CommandError) throw new TextPacketFailure(frame, error.message);
    throw error;
  }
}

/** Answers whether the component takes no text. */
function valueFramePacket(context: TextPacketContext, text: string, frame: number): boolean {
  if (frame === SLAYER_TASK_FRAME) context.ui.text.slayerTaskUpdateTime = context.now();
  const firstBox = CAPE_COLOUR_GROUPS.get(frame);
  if (firstBox === undefined) return false;
  const colours = new CommandFields(text, " ", missingSegment(text));
  for (let box = 0; box < CAPE_BOXES; box++) {
    requireWidget(context, firstBox + box).colourCompCape = colours.integer(box);
  }
  return true;
}

/** Makes room for the text of a panel; how many more lines it needs, and whether a title, follows it. */
function applyPanelLayout(context: TextPacketContext, text: string): string {
  const [sized = "", titled = ""] = vmSplit(text, "#empty#");
  const extraLines = new CommandFields(sized, "#amount#", missingSegment(text)).integer(1);
  const title = parseFlag(titled) ? PANEL_TITLE : 0;
  const panel = requireWidget(context, PANEL_WIDGET);
  const { childY } = panel;
  if (!childY || childY.length <= PANEL_ROWS.length) {
    throw new CommandError(`interface ${PANEL_WIDGET} has no children`);
  }
  const extra = PANEL_LINE * extraLines;
  PANEL_ROWS.forEach((y, row) => {
    childY[row + 1] = y + title + (row >= PANEL_ROWS_BELOW ? extra : 0);
  });
  panel.scrollHeight = PANEL_HEIGHT + extra + PANEL_LINE * vmSplit(text, LINE_BREAK).length + title;
  return text.split("#amount#", 1)[0];
}

function setBarWidth(context: TextPacketContext, text: string): void {
  const percentage = parseInteger(text.split("/", 1)[0]);
  requireWidget(context, BAR_WIDGET).width = Math.trunc(percentage * BAR_PIXELS);
}

/** Answers whether the text is for the client and not for the component. */
function takeText({ ui, widget }: TextPacketContext, text: string, frame: number): boolean {
  const rank = CLAN_RANKS.find((held) => held.frame === frame)?.rank;
  if (rank !== undefined) {
    ui.text.ranks[rank] = text;
    return true;
  }
  const clanPlace = frame - CLAN_LIST_FIRST;
  if (clanPlace >= 0 && clanPlace < ui.text.clanList.length) ui.text.clanList[clanPlace] = text;

  switch (frame) {
    case MENU_FRAME:
      if (text === "resting") ui.text.resting = false;
      if (text !== "[CLOSEMENU]") return false;
      ui.text.menuOpen = false;
      return true;
    case CLAN_MEMBERS_FRAME:
      return changeClanMembers(ui.text, text);
    case SCROLLED_FRAME:
      if (text !== "scrollreset") return false;
      requireWidget({ widget }, SCROLLED_FRAME).scrollY = 0;
      return true;
    case CLAN_OWNER_FRAME:
      if (text.includes("Owner:")) ui.text.clanchatOwner = text.slice(CLAN_OWNER_LABEL.length);
      return false;
    case ADD_FRIEND_FRAME:
      raisePrompt(ui, PromptAction.ADD_FRIEND, "Enter name of player to add to friends list");
      ui.prompt.promptInput = text;
      return true;
    case ADD_IGNORE_FRAME:
      raisePrompt(ui, PromptAction.ADD_IGNORE, "Enter name of player to add to ignore list");
      ui.prompt.promptInput = text;
      return false;
    default:
      return false;
  }
}

function changeClanMembers(state: TextPacketState, text: string): boolean {
  if (text.includes("[CLEAR]")) {
    state.clanMembers = [];
    return true;
  }
  const isRemoved = text.includes("[REMOVE]");
  if (!isRemoved && !text.includes("[CLAN]")) return false;
  const name = new CommandFields(text, "-", missingSegment(text)).text(1);
  if (isRemoved) state.clanMembers = state.clanMembers.filter((member) => member !== name);
  else if (!state.clanMembers.includes(name)) state.clanMembers.push(name);
  return true;
}
