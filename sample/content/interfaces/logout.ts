// The way out.
import { buttonPair } from "../art/windows";
import { AMBER, button, CREAM, GOLD, text } from "./parts";
import { sidePanel } from "./window";

/**
 * Builds a side panel with one button among lines of text. Only the button has an id and a
 * tooltip, so LOGOUT is the number by which a click here is known.
 */
export const LOGOUT_TAB = 2449;
export const LOGOUT = 2458;

export const logoutTab = sidePanel(LOGOUT_TAB, 37_500, [
  [0, 40, text("Leaving so soon?", { font: "fancy", colour: GOLD, centred: 190 })],
  [
    0,
    72,
    text("The village will still be here\\nwhen you come back.", { colour: CREAM, centred: 190 }),
  ],
  [20, 130, button(buttonPair(150, 36), "Click here to logout", { id: LOGOUT, tooltip: "Logout" })],
  [0, 186, text("Travel safely.", { font: "small", colour: AMBER, centred: 190 })],
]);
