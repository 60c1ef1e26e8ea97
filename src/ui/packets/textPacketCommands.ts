// The commands among the texts for components. Each is known by how it begins.
import type { OutboundWriter } from "../../protocol/OutboundWriter";
import type { SocialState } from "../chat/socialLists";
import {
  clearTopInterfaces,
  type InterfaceStackHooks,
  type InterfaceStackState,
} from "../state/interfaceStack";
import type { ReportForm } from "../typing/reportForm";
import { type InterfaceTextContext, mirrorStatText, setWidgetText } from "./interfaceText";
import {
  CommandError,
  CommandFields,
  parseFlag,
  parseInteger,
  requireWidget,
} from "./textCommands";
import { CLAN_RANKS, type ClanRanks, type TextPacketState } from "./textPacketState";

const DUEL_WAITING_WIDGET = 90_015;
const DUEL_WAITING = { text: "  Wait...", disabledColor: 0xffa318 } as const;
const DUEL_BLINKING = { blinking: true, blinkingTransparency: 250 } as const;

/** Layers that show either the player's items or something else. */
const DUEL_SIDE = { layer: 90_140, items: 90_160 } as const;
const DUEL_MAIN = { layer: 90_100, items: 90_112, others: 90_113 } as const;

const REPORTED_BUG = "Bug";

/** Components that a member's rank in a clan takes the picture from. */
const RANKED_PICTURES = 20_000;

/**
 * Row i of the friends' list is FRIEND_NAMES + i for the name and FRIEND_RANKS + i for the rank.
 * The two runs of ids are 800 apart, so an 801st name would land on the first rank, 44801.
 */
const FRIEND_NAMES = 44_001;
const FRIEND_RANKS = 44_801;
const UNRANKED = "Not ranked";

export interface TextCommandContext extends InterfaceTextContext {
  /**
   * The references are fixed, but what they point to is changed in place. The two plain fields
   * below are assigned directly, so they can't be readonly.
   */
  readonly ui: {
    readonly text: TextPacketState;
    readonly stack: InterfaceStackState;
    readonly social: Pick<SocialState, "friendsList" | "friendsCount">;
    readonly reportForm: ReportForm;
    reportAbuseInput: string;
    canMute: boolean;
  };
  readonly hooks: InterfaceStackHooks;
  readonly out: OutboundWriter;
  launchUrl(target: string): void;
}

/** `rest` is what follows the command's beginning. */
type TextCommand = (context: TextCommandContext, rest: string, text: string, frame: number) => void;

/**
 * Passes the whole text on, since here the beginning is part of the address. `launchUrl` is taken
 * out of the context and called on its own, so an implementation can't rely on `this`.
 */
const openLink: TextCommand = ({ launchUrl }, _, text) => launchUrl(text);

/** The first that fits counts. */
const COMMANDS: readonly (readonly [beginning: string, run: TextCommand])[] = [
  ["[DUELSTRING", setDuelText],
  ["[DUELT", blinkDuelComponent],
  ["[DUEL", (context, rest) => showDuelItems(context, parseFlag(rest), 90_150, 14)],
  ["[SWIT", (context, rest) => showDuelItems(context, parseFlag(rest.slice(1)), 90_190, 0)],
  [
    "SPECIALREQUIRED-",
    ({ ui }, _, text) => {
      ui.text.specRequired = parseInteger(text.replaceAll("SPECIALREQUIRED-", ""));
    },
  ],
  [
    "HASSPECWEAPON-",
    ({ ui }, _, text) => {
      ui.text.hasSpecWeapon = parseFlag(text.replaceAll("HASSPECWEAPON-", ""));
    },
  ],
  [
    "[SUMOO",
    ({ ui }, rest) => {
      ui.text.pouchId = parseInteger(rest);
    },
  ],
  [
    "[SUMMO",
    ({ ui }, rest) => {
      ui.text.hasFamiliar = parseFlag(rest);
    },
  ],
  [
    "[UPDATEEREPORT",
    ({ ui }, rest) => {
      // Only a rest of exactly " 2]" selects the second box; with any other ending the text still
      // counts as a command and clears the selection.
      ui.reportForm.reportBox2Selected = rest === " 2]";
    },
  ],
  ["http://", openLink],
  ["www.", openLink],
  ["https://", openLink],
  ...["REG", "OWN", "MOD", "REC", "COR", "SER", "LIE", "BER", "VR", "FRI"].map(
    (rank): [string, TextCommand] => [`[${rank}]`, showRankedName],
  ),
  ["[UPDATE]", showFriendRanks],
  [
    "[FI]",
    ({ ui }, rest) => {
      ui.text.otherPlayerId = parseInteger(rest);
    },
  ],
];

/** Answers whether the text was a command. */
export function runTextCommand(context: TextCommandContext, text: string, frame: number): boolean {
  // Has to be the whole text. With anything after it, the text goes on to the table, where no
  // beginning fits it.
  if (text === "[BUGREPORT]") {
    reportBug(context);
    return true;
  }
  // The order of the table matters because "[DUEL" also begins "[DUELSTRING" and "[DUELT": placed
  // above them, it would take their texts.
  const command = COMMANDS.find(([beginning]) => text.startsWith(beginning));
  if (!command) return false;
  const [beginning, run] = command;
  // For "[REG]ann" the command gets "ann" as its rest, along with the whole text and the component
  // the packet named.
  run(context, text.slice(beginning.length), text, frame);
  return true;
}

export const missingSegment = (text: string): string =>
  `the payload ${JSON.stringify(text)} is missing a segment`;

function setDuelText(context: TextCommandContext, rest: string, text: string): void {
  // The rest "90015##Ready" puts "Ready" into component 90015. The target comes from the text, so
  // the packet's own component plays no part.
  const fields = new CommandFields(rest, "##", missingSegment(text));
  requireWidget(context, fields.integer(0)).text = fields.text(1);
}

function blinkDuelComponent(context: TextCommandContext, rest: string): void {
  Object.assign(requireWidget(context, parseInteger(rest)), DUEL_BLINKING);
  Object.assign(requireWidget(context, DUEL_WAITING_WIDGET), DUEL_WAITING);
}

/** Shows the player's items in both layers, or what stands there instead of them. */
function showDuelItems(
  context: TextCommandContext,
  areShown: boolean,
  sideOthers: number,
  mainPlace: number,
): void {
  // What replaces the items in the side layer depends on the command, as does the place in the
  // main layer: "[DUEL" gives 90150 and 14, "[SWIT" 90190 and 0.
  setChildAt(context, DUEL_SIDE.layer, 0, areShown ? DUEL_SIDE.items : sideOthers);
  setChildAt(context, DUEL_MAIN.layer, mainPlace, areShown ? DUEL_MAIN.items : DUEL_MAIN.others);
}

function setChildAt(context: TextCommandContext, layer: number, place: number, id: number): void {
  const { children } = requireWidget(context, layer);
  // A child can only be exchanged, not added: place 14 needs at least 15 children.
  if (!children || place >= children.length) {
    throw new CommandError(`interface ${layer} has no children`);
  }
  children[place] = id;
}

/** Opens the form in which the player reports somebody, for a bug. */
function reportBug(context: TextCommandContext): void {
  const { ui, hooks, out } = context;
  clearTopInterfaces(ui.stack, hooks, out);
  ui.reportAbuseInput = "";
  ui.canMute = false;
  const { reportForm } = ui;
  reportForm.playerReporting = REPORTED_BUG;
  reportForm.reasonForReport = "";
  // Selected from the start; a later "[UPDATEEREPORT" text can change it.
  reportForm.reportBox2Selected = true;
}

/** A member's name takes the place of the picture that marks a free one. */
function showRankedName(context: TextCommandContext, name: string, _: string, frame: number): void {
  // A name sent for component 100 clears the picture of 20100. The caller stops once a command has
  // run, so the name has to be mirrored and set here.
  requireWidget(context, frame + RANKED_PICTURES).disabledSprite = null;
  mirrorStatText(context, name, frame);
  setWidgetText(context, name, frame);
}

/** Lists the player's friends, and what rank each has in the clan. */
function showFriendRanks(context: TextCommandContext): void {
  const { social, text } = context.ui;
  // Rows from friendsCount on keep the text they had.
  for (let i = 0; i < social.friendsCount; i++) {
    const name = social.friendsList[i];
    // The lookup uses the lower-case name, so the rank lists must hold names in lower case; the
    // row shows the name as it is spelt. The lists are read as last received, so they have to
    // arrive before this command.
    setWidgetText(context, rankOf(name.toLowerCase(), text.ranks), FRIEND_RANKS + i);
    setWidgetText(context, name, FRIEND_NAMES + i);
  }
}

function rankOf(name: string, ranks: ClanRanks): string {
  // In "[ann, bob, cid]" the third form finds ann, the first bob and the second cid; the fourth is
  // for a list of one. The marks around the name keep "ann" from matching "[joann]".
  const inList = [` ${name},`, `, ${name}]`, `[${name},`, `[${name}]`];
  // Goes from recruits up to generals, so a name in two lists gets the label that comes first. A
  // list still empty matches nobody.
  const held = CLAN_RANKS.find(({ rank }) => inList.some((entry) => ranks[rank].includes(entry)));
  return held?.label ?? UNRANKED;
}
