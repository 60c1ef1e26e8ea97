/** The commands that the server has the player complete, from number 1 on. */
export const PLAYER_COMMANDS: readonly {
  readonly prompt: string;
  /** Goes before what he has typed. */
  readonly prefix: string;
}[] = [
  { prompt: "Enter character", prefix: "hangman" },
  { prompt: "Enter house owner's name", prefix: "popE158" },
];
