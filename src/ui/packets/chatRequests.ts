// What the server has to say in the chat box: its own words, and what other players ask for.
import { nameToLong } from "../../io/base37";
import { ChatType } from "../chat/chatScrollback";
import { isIgnored, type SocialState } from "../chat/socialLists";
import type { InterfaceActionState } from "../state/selection";

export interface ChatRequestContext {
  readonly ui: { readonly social: Pick<SocialState, "ignoreListAsLongs" | "ignoreCount"> };
  readonly autocast: Pick<InterfaceActionState, "autoCast" | "autocastId">;
  /** Shows a line in the chat box. */
  pushMessage(text: string, type: number, sender: string): void;
}

interface Request {
  readonly marker: string;
  /** More may follow the marker. */
  readonly isInside?: true;
  readonly type: number;
  readonly text: string;
}

/** Each message is the name of who asks, and a marker. */
const REQUESTS: readonly Request[] = [
  {
    marker: ":dungreq:",
    type: ChatType.DUNGEON,
    text: "has invited you to a dungeon party.",
  },
  { marker: ":tradereq:", type: ChatType.TRADE, text: "wishes to trade with you." },
  {
    marker: ":gamblereq:",
    isInside: true,
    type: ChatType.DUEL,
    text: "wishes to gamble with you. Click here to accept the invitation.",
  },
  { marker: ":duelreq:", type: ChatType.DUEL, text: "wishes to duel with you." },
];
const PARTY_MARKER = ":partyreq:";
const CHALLENGE_MARKER = ":chalreq:";
const AUTOCAST_OFF = "@autocastoff";
const CLAN_PREFIX = "@clan:A@";
const SHORTEST_NAME = 2;

export function applyRequestsAndMessage(context: ChatRequestContext, text: string): void {
  const { autocast, pushMessage } = context;
  if (text.endsWith(PARTY_MARKER)) {
    showPartyRequest(context, text);
    return;
  }
  const request = REQUESTS.find(({ marker, isInside }) =>
    isInside ? text.includes(marker) : text.endsWith(marker),
  );
  if (request) {
    showRequest(context, before(text, ":"), request.text, request.type);
  } else if (text.toLowerCase() === AUTOCAST_OFF) {
    autocast.autoCast = false;
    autocast.autocastId = 0;
  } else if (text.endsWith(CHALLENGE_MARKER)) {
    showChallenge(context, text);
  } else if (text.startsWith(CLAN_PREFIX)) {
    pushMessage(text.slice(CLAN_PREFIX.length), ChatType.CLAN, "");
  } else {
    pushMessage(text, ChatType.GAME, "");
  }
}

/** The kind of party stands between the name and the marker. */
function showPartyRequest(context: ChatRequestContext, text: string): void {
  const kindAt = text.indexOf("-") + 1;
  const end = text.indexOf(":");
  if (kindAt === 0 || kindAt > end) return;
  const invitation = `has invited you to a ${text.slice(kindAt, end)} party.`;
  showRequest(context, before(text, "-"), invitation, ChatType.PARTY);
}

function showRequest(
  { pushMessage, ui }: ChatRequestContext,
  name: string,
  text: string,
  type: number,
): void {
  if (name.length < SHORTEST_NAME || isIgnored(ui.social, nameToLong(name))) return;
  pushMessage(text, type, name);
}

/** The player's own words stand between the name and the marker. */
function showChallenge({ pushMessage, ui }: ChatRequestContext, text: string): void {
  const name = before(text, ":");
  if (isIgnored(ui.social, nameToLong(name))) return;
  const words = text.slice(name.length + 1, -CHALLENGE_MARKER.length);
  pushMessage(words, ChatType.DUEL, name);
}

const before = (text: string, mark: string): string => text.slice(0, text.indexOf(mark));
