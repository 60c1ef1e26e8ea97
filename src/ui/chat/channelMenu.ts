// The menu rows of the buttons under the chat box: whose messages get through, and the channel itself.
import { type Menu, type MenuEntry, replaceOptions } from "../menu/menu";
import { channelButtonAt } from "./channelStrip";

/** By button, the topmost row last. The button to report abuse has none. */
const ROWS: readonly (readonly MenuEntry[])[] = [
  [["Switch tab", 999]],
  [
    ["<col=ffff00>Game:</col> Filter", 798],
    ["Switch tab", 998],
  ],
  [
    ["<col=ffff00>Public:</col> Filter", 997],
    ["<col=ffff00>Public:</col> Off", 996],
    ["<col=ffff00>Public:</col> Show friends", 995],
    ["<col=ffff00>Public:</col> Show standard", 994],
    ["Switch tab", 993],
  ],
  [
    ["<col=ffff00>Private:</col> Off", 992],
    ["<col=ffff00>Private:</col> Show friends", 991],
    ["<col=ffff00>Private:</col> Show all", 990],
    ["Switch tab", 989],
  ],
  [["Switch tab", 1000]],
  [
    ["<col=ffff00>Trade:</col> Off", 987],
    ["<col=ffff00>Trade:</col> Show friends", 986],
    ["<col=ffff00>Trade:</col> Show all", 985],
    ["Switch tab", 984],
  ],
  [
    ["<col=ffff00>Duel:</col> Off", 983],
    ["<col=ffff00>Duel:</col> Show friends", 982],
    ["<col=ffff00>Duel:</col> Show all", 981],
    ["Switch tab", 980],
  ],
];

/** (x, y) counts from the strip's top-left corner. */
export function rightClickChatButtons(menu: Menu, x: number, y: number): void {
  const rows = ROWS[channelButtonAt(x, y)];
  if (rows) replaceOptions(menu, rows);
}
