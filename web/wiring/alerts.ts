// The box in which this page announces something.
import { drawSpriteBlended } from "../../src/rendering/sprites/sprite";
import { AlertBox, type AlertContext, DISMISS_OPCODE } from "../../src/ui/hud/alertBox";
import type { InterfacePacketContext } from "../../src/ui/packets/interfacePackets";
import type { Host } from "../host";
import { MAIN_STORE } from "../storeSprites";

type AlertHost = Pick<Host, "fonts" | "input" | "menu" | "screen" | "storeSprite" | "ui">;

export const alertDisplay =
  ({ ui }: Pick<Host, "ui">): NonNullable<InterfacePacketContext["showAlert"]> =>
  (header, sprite, lines) =>
    ui.alerts.setAlert(new AlertBox(header, sprite, lines));

export function alertDraw(host: AlertHost): () => void {
  const context = alertContext(host);
  return () => host.ui.alerts.processAlerts(context);
}

/** Moves the box on by a tick, and lets the pointer dismiss it. */
export function alertMouse(host: AlertHost): () => void {
  const context = alertContext(host);
  return () => {
    const { x, y } = host.input.mouse.sampled;
    host.ui.alerts.processMouse(context, x, y);
  };
}

function alertContext(host: AlertHost): AlertContext {
  const { menu, screen, storeSprite } = host;
  const { raster, layout } = screen;
  return {
    raster,
    fonts: host.fonts,
    layout,
    drawSprite(id, x, y) {
      const sprite = storeSprite(MAIN_STORE, id);
      if (sprite) drawSpriteBlended(raster, sprite, x, y);
    },
    offerDismiss() {
      // Without a component: nothing of what lies under the box may take part in the click.
      menu.reset();
      menu.add("Dismiss", DISMISS_OPCODE, 0, 0, 0);
    },
  };
}
