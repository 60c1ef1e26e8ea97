// What the player writes about somebody he reports: a name and a reason, in a box each.
// The server opens and fills the form; the page hands it no keys.
import { optimizeText } from "../../io/base37";
import type { ChatViewState } from "../chat/chatView";
import { BACKSPACE_KEY, isEnter, TAB_KEY } from "./lineEditing";
import { isNameCharacter } from "./nameFields";

export interface ReportForm {
  playerReporting: string;
  reasonForReport: string;
  /** What is typed goes to the reason, not to the name. */
  reportBox2Selected: boolean;
}

export const newReportForm = (): ReportForm => ({
  playerReporting: "",
  reasonForReport: "",
  reportBox2Selected: false,
});

interface ReportFormContext {
  readonly form: ReportForm;
  readonly chatView: Pick<ChatViewState, "inputString">;
  /** A game message. */
  pushMessage(text: string): void;
}

const NAME_BOX = {
  text: "playerReporting",
  maxLength: 12,
  full: "A player name can only contain 12 characters.",
} as const;
const REASON_BOX = {
  text: "reasonForReport",
  maxLength: 65,
  full: "A report can only contain 65 characters.",
} as const;

/** Answers whether the form has taken the key; keys that edit it are offered to others as well. */
export function reportFormKey(context: ReportFormContext, key: number): boolean {
  const { chatView, form } = context;
  const box = form.reportBox2Selected ? REASON_BOX : NAME_BOX;
  const text = form[box.text];
  if (key === BACKSPACE_KEY) form[box.text] = text.slice(0, -1);
  else if (isEnter(key) || key === TAB_KEY) form.reportBox2Selected = !form.reportBox2Selected;
  if (!isNameCharacter(key)) return false;
  if (text.length >= box.maxLength) {
    context.pushMessage(box.full);
    return true;
  }
  const longer = text + String.fromCharCode(key);
  form[box.text] = box === NAME_BOX ? optimizeText(longer) : longer;
  chatView.inputString = "";
  return true;
}
