// Tidies what players say: no shouting, and a capital at the start of each sentence.

const MAX_LENGTH = 80;
/** What a private message may hold. */
const CODEC_CHARSET = new Set(" abcdefghijklmnopqrstuvwxyz0123456789!?.,:;()-&*\\'@#+=£$%\"[]");

/** A line of the clan's chat. */
export const processText = (text: string): string =>
  formatChatMessage(text.slice(0, MAX_LENGTH).toLowerCase());

/** The first letter or digit that isn't part of a colour: any other tag is shown as it was typed. */
const FIRST_WORD = /^(?:<(?:col=[^<>]*|\/col)>|<(?!col=|\/col>)|[^a-z0-9<])*[a-z0-9]/;

/** Takes text in lower case. */
const formatChatMessage = (text: string): string =>
  text
    .replaceAll("_", " ")
    .replace(FIRST_WORD, (start) => start.slice(0, -1) + start.slice(-1).toUpperCase())
    .replace(/[.!?]\s*[a-z]/g, (start) => start.toUpperCase())
    .replace(/^./, (first) => first.toUpperCase());

/** A private message. The next letter after a sentence's end is a capital, whatever stands between. */
export function codecProcessText(text: string): string {
  let result = "";
  let startsSentence = true;
  for (const character of text.slice(0, MAX_LENGTH).toLowerCase()) {
    const isLetter = character >= "a" && character <= "z";
    if (isLetter && startsSentence) result += character.toUpperCase();
    else result += CODEC_CHARSET.has(character) ? character : " ";
    if (isLetter) startsSentence = false;
    else if (".!?".includes(character)) startsSentence = true;
  }
  return result;
}
