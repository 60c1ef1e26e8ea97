// The way out.
import { buttonPair } from "../art/windows";
import { ACTION, AMBER, CREAM, GOLD, picture, text } from "./parts";
import { sidePanel } from "./window";

export const LOGOUT_TAB = 2449;
/** The client itself writes what stands on it. */
export const LOGOUT = 2458;

const [plain] = buttonPair(150, 36);

export const logoutTab = sidePanel(LOGOUT_TAB, 37_500, [
  [0, 40, text("Leaving so soon?", { font: "fancy", colour: GOLD, centred: 190 })],
  [
    0,
    72,
    text("The village will still be here\\nwhen you come back.", { colour: CREAM, centred: 190 }),
  ],
  [20, 130, picture(plain)],
  [
    20,
    142,
    text("Click here to logout", {
      id: LOGOUT,
      colour: CREAM,
      centred: 150,
      looks: {
        height: 16,
        atActionType: ACTION.button,
        tooltip: "Logout",
        disabledMouseOverColor: GOLD,
      },
    }),
  ],
  [0, 186, text("Travel safely.", { font: "small", colour: AMBER, centred: 190 })],
]);
