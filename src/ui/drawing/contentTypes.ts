// Fills the components whose content is the client's own, each time before they are drawn.
import { fixName, longToName } from "../../io/base37";
import { OWN_WORLD, type SocialState } from "../chat/socialLists";
import { FIRST_SKILL_CONTENT } from "../components/skillSlots";
import type { SpriteRef } from "../components/spriteRef";
import type { Widget } from "../components/widget";
import { fillPreview, type ModelPreviews } from "./previewWidgets";
import { type SkillTexts, setMessage } from "./skillMessage";

/**
 * Writes what a component shows into the component itself, by its content type: text, click
 * action, model view, sprite or scroll height. processContentType picks the case by number and
 * passes the remaining numbers up to 1000 to fillSocialList, which turns them into row indices or
 * list sizes. The name and the world of a friend are separate components, filled from parallel
 * arrays under the same index. How far the lists have loaded decides whether rows hold people,
 * messages or nothing.
 */
type SocialLists = Pick<
  SocialState,
  "friendsList" | "friendsNodeIDs" | "friendsCount" | "ignoreListAsLongs" | "ignoreCount"
>;

/** What can't be shown, for want of a member here, stays as it is. */
export interface ContentTypeContext {
  readonly social: SocialLists;
  /** How far the lists have come from the server. */
  readonly inputTextType: number;
  readonly skills: SkillTexts;
  itemModelView(id: number): {
    readonly rotationX: number;
    readonly rotationY: number;
    readonly zoom: number;
  };
  readonly modelPreview?: ModelPreviews;
  /** The picture of a gender's button while the player designs his character. */
  designGenderSprite?(widget: Widget, contentType: number): SpriteRef | null;
  drawDelvingMap(x: number, y: number): void;
}

const INPUT_TEXT_LOADING = 0;
const INPUT_TEXT_CONNECTING = 1;
const INPUT_TEXT_LOADED = 2;

const ROW_HEIGHT = 15;
const LIST_MARGIN = 20;

const DELVING_MAP = 1501;
const LAST_SKILL = 231;
const ITEM_VIEW = 3501;

export function processContentType(
  widget: Widget,
  x: number,
  y: number,
  context: ContentTypeContext,
): void {
  const type = widget.contentType;
  if (type === DELVING_MAP) {
    context.drawDelvingMap(x, y);
  } else if (type >= FIRST_SKILL_CONTENT && type <= LAST_SKILL) {
    widget.text = setMessage(type - FIRST_SKILL_CONTENT, context.skills);
  } else if (type === ITEM_VIEW) {
    // For this content type disabledMedia is read as an item id.
    const view = context.itemModelView(widget.disabledMedia);
    widget.rotationX = view.rotationX;
    widget.rotationY = view.rotationY;
    // The component takes whole numbers, so a zoom of 1001 becomes 400.
    widget.zoom = Math.trunc(view.zoom / 2.5);
    widget.xOffset = 35;
    widget.yOffset = 35;
  } else if (type === 324 || type === 325) {
    if (context.designGenderSprite) {
      widget.disabledSprite = context.designGenderSprite(widget, type);
    }
  } else if (type <= 1000) {
    // This range also covers the skills and the gender buttons, so their cases have to be tested
    // before it.
    fillSocialList(widget, type, context);
  }
  // Runs after the cases above whatever the type was, so it sees the fields they have just set.
  if (context.modelPreview) fillPreview(widget, context.modelPreview);
}

function fillSocialList(widget: Widget, type: number, context: ContentTypeContext): void {
  const { friendsCount, ignoreCount } = context.social;
  // Counting nobody until the lists are loaded keeps friend rows empty and without an action, even
  // if friendsCount is already set.
  const friends = context.inputTextType === INPUT_TEXT_LOADED ? friendsCount : 0;
  // Friend rows come in two blocks: types 1 to 100 are indices 0 to 99, and 701 to 800 go on with
  // 100 to 199. The worlds do the same from 101 and 801.
  if (type <= 100) writeFriend(widget, type - 1, friends, context);
  else if (type <= 200) writeWorld(widget, type - 101, friends, context.social);
  else if (type === 203) fitRows(widget, friends);
  else if (type > 400 && type <= 500) writeIgnored(widget, type - 401, context);
  else if (type === 503) fitRows(widget, ignoreCount);
  else if (type > 700 && type <= 800) writeFriend(widget, type - 601, friends, context);
  else if (type > 800 && type <= 900) writeWorld(widget, type - 701, friends, context.social);
  else if (type === 901) widget.text = `${friendsCount} / 200`;
  else if (type === 902) widget.text = `${ignoreCount} / 100`;
}

/** Only rows with somebody in them offer anything. */
function write(widget: Widget, text: string, isPerson: boolean): void {
  widget.text = text;
  widget.atActionType = isPerson ? 1 : 0;
}

function writeFriend(
  widget: Widget,
  index: number,
  count: number,
  { inputTextType, social }: ContentTypeContext,
): void {
  if (index === 0 && inputTextType === INPUT_TEXT_LOADING) {
    write(widget, "Loading friend list", false);
  } else if (index === 0 && inputTextType === INPUT_TEXT_CONNECTING) {
    write(widget, "Connecting to friendserver", false);
  } else if (index === 1 && inputTextType !== INPUT_TEXT_LOADED) {
    write(widget, "Please wait...", false);
  } else {
    // A gap in the names inside the count gives an empty text, but the row still counts as a
    // person.
    write(widget, index < count ? (social.friendsList[index] ?? "") : "", index < count);
  }
}

function writeWorld(widget: Widget, index: number, count: number, social: SocialLists): void {
  // Beyond the end of the list this compares undefined, which does no harm because the text is
  // then dropped.
  const isOnline = social.friendsNodeIDs[index] === OWN_WORLD;
  const text = isOnline ? "<col=65280>Online" : "<col=ff0000>Offline";
  write(widget, index < count ? text : "", index < count);
}

function writeIgnored(
  widget: Widget,
  index: number,
  { inputTextType, social }: ContentTypeContext,
): void {
  // Unlike friend rows, ignore rows wait only in the loading state; while connecting they already
  // show names up to ignoreCount.
  const isLoading = inputTextType === INPUT_TEXT_LOADING;
  if (isLoading && index < 2) {
    write(widget, index === 0 ? "Loading ignore list" : "Please wait...", false);
  } else {
    const isPerson = !isLoading && index < social.ignoreCount;
    // The entry is decoded only for a row inside the count, since there may be none behind it.
    write(widget, isPerson ? fixName(longToName(social.ignoreListAsLongs[index])) : "", isPerson);
  }
}

/** A list is always a little longer than it looks, so that it keeps its scrollbar. */
function fitRows(list: Widget, rows: number): void {
  // Ten rows need 170: in a list 100 high that is the scroll height, in one 200 high it becomes
  // 201.
  list.scrollHeight = Math.max(ROW_HEIGHT * rows + LIST_MARGIN, list.height + 1);
}
