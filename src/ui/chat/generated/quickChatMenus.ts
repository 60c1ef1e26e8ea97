// The ready-made lines of the quick chat and the menus that lead to them: the key of each row, and its text.

export type QuickChatRows = readonly (readonly [key: string, label: string])[];

export const QUICK_CHAT_MENU: QuickChatRows = [
  ["G", "General"],
  ["T", "Trade/Items"],
  ["S", "Skills"],
  ["E", "Group Events"],
  ["C", "Clans"],
  ["M", "Inter-game"],
  ["Enter", "I'm muted."],
];

/** What the rows of the first menu open; the others open nothing. */
export const QUICK_CHAT_SELECTIONS: readonly QuickChatRows[] = [
  [
    ["R", "Responses"],
    ["H", "Hello"],
    ["G", "Goodbye"],
    ["C", "Comments"],
    ["S", "Smilies"],
    ["M", "Mood"],
    ["B", "Banter"],
    ["P", "Player vs Player"],
  ],
  [
    ["T", "Trade"],
    ["I", "Items"],
  ],
];

export const QUICK_CHAT_MESSAGE_MENU: QuickChatRows = [
  ["1", "Hi."],
  ["2", "Hey!"],
  ["3", "Sup?"],
  ["4", "Hello."],
  ["5", "Yo dawg."],
];
