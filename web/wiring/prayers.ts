/*
 * Hands a click on a prayer button to togglePrayerState, along with the player's present prayer
 * settings and callbacks for its effects. Those callbacks set variables, send the button through
 * the given writer and add chat lines. An exception goes no further than this function: it is
 * counted and reported.
 */
import type { OutboundWriter } from "../../src/protocol/OutboundWriter";
import { PRAYER } from "../../src/ui/components/skillSlots";
import { sendIfButtonOp } from "../../src/ui/menu/buttonActions";
import { togglePrayerState } from "../../src/ui/minimap/curses";
import { applyVarp } from "../../src/ui/packets/varps";
import type { Host } from "../host";
import { chatLines } from "./chatLines";
import { applyOption } from "./clientOptions";
import { widgetLookup } from "./widgetLookup";

/** A click on a button of the prayer tab. */
export function clickPrayer(host: Host, out: OutboundWriter, button: number): void {
  const { ui } = host;
  const stages = { handleActions: (varp: number) => applyOption(host, varp) };
  try {
    togglePrayerState(
      {
        prayerInterfaceType: ui.prayerInterfaceType,
        maxPrayerLevel: ui.skills.maximumLevels[PRAYER],
        quickCurses: ui.quickCurses,
        // The stages carry applyOption along, so that a changed variable can also act on the
        // client's options.
        setVarp: (varp, value) => applyVarp(ui, varp, value, stages),
        sendButtonOp: (id) => sendIfButtonOp({ out, widget: widgetLookup(host) }, id),
        pushMessage: chatLines(host),
      },
      button,
    );
  } catch (error) {
    // The click still ends like any other.
    host.running.failedPrayers++;
    host.reportFrameError("a prayer's button was refused", error);
  }
}
