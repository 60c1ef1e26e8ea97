// The words before a public line that colour it or make it move, with their codes.

export type ChatPrefixes = readonly (readonly [word: string, code: number])[];

export const CHAT_COLOUR_PREFIXES: ChatPrefixes = [
  ["yellow:", 0],
  ["red:", 1],
  ["green:", 2],
  ["cyan:", 3],
  ["purple:", 4],
  ["white:", 5],
  ["flash1:", 6],
  ["flash2:", 7],
  ["flash3:", 8],
  ["glow1:", 9],
  ["glow2:", 10],
  ["glow3:", 11],
];

export const CHAT_EFFECT_PREFIXES: ChatPrefixes = [
  ["wave:", 1],
  ["wave2:", 2],
  ["shake:", 3],
  ["scroll:", 4],
  ["slide:", 5],
];
