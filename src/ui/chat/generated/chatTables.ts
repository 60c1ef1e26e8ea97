/** What the game says again and again; a line with any of these is left out when the player asks so. */
export const FILTERED_MESSAGES: readonly string[] = [
  "You catch a",
  "You successfully cook the",
  "You accidentally burn the",
  "You manage to get",
  "You get some",
  "You attempt",
  "logs begin to burn",
  "You dig",
  "and bury",
  "You mine",
  "You make",
];
