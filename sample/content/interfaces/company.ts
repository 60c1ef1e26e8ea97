// Who follows the player: an animal.
import { skillIcons } from "../art/skillIcons";
import { hollow } from "../art/windows";
import { CREAM, DIM, GOLD, picture, text } from "./parts";
import { sidePanel } from "./window";

/** The client itself puts it into the tab in the resizable layout. */
const COMPANION_TAB = 54_017;
export const COMPANION_TAB_OF_FRAME = 38_440;

/**
 * An index into skillIcons; it has to follow if the order of the icons changes.
 */
const SUMMONING = 23;

/**
 * Both tabs come from here, so a change to the wording or the layout reaches both; only the ids
 * differ. The texts start at 0 and are centred over 190 pixels, so their middle is at 95. The
 * hollow is 60 wide and starts at 65, which puts its middle at 65 + 30 = 95 too. Whoever changes
 * one of these widths has to move the rest. The doubled backslash leaves a backslash and an n in
 * the text instead of a line break.
 */
const companion = (id: number, firstPart: number) =>
  sidePanel(id, firstPart, [
    [0, 8, text("Companion", { font: "fancy", colour: GOLD, centred: 190 })],
    [65, 60, picture(hollow(60, 60))],
    [86, 81, picture(skillIcons[SUMMONING])],
    [0, 134, text("Nobody follows you yet.", { colour: CREAM, centred: 190 })],
    [
      0,
      156,
      text("Some animals of the village\\nwait for a friend.", {
        font: "small",
        colour: DIM,
        centred: 190,
      }),
    ],
  ]);

export const companionTab = companion(COMPANION_TAB, 38_460);
/**
 * The first part gets 38441, right after the panel's own id. That is 19 below 38460, where the
 * parts of the other tab start, so mind that distance when adding parts or moving either number.
 */
export const companionTabOfFrame = companion(COMPANION_TAB_OF_FRAME, COMPANION_TAB_OF_FRAME + 1);
