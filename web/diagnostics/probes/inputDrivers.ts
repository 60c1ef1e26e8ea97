// Does what a player does, by the same ways: the server decides about it as always.
import { hasAspect } from "../../../src/ui/components/aspectLayout";
import { aspectStats } from "../../../src/ui/components/aspectStats";
import { sendIfButtonOp } from "../../../src/ui/menu/buttonActions";
import { designButton } from "../../../src/ui/player/characterDesign";
import { setOpenInterface } from "../../../src/ui/state/interfaceStack";
import type { Games } from "../../games";
import { interfaceHooks } from "../../wiring/interfaceHooks";
import { widgetLookup } from "../../wiring/widgetLookup";

/** The chat line keeps no more, and the keyboard forgets what it can't hold until the next tick. */
const LONGEST_LINE = 80;

/** Types a line into the chat box, and Enter. */
export function command({ host }: Games, text: string): string {
  const { chatView, game, input, ui } = host;
  if (!game.client) return "no client";
  if (!game.client.connected) return "not connected";
  if (ui.stack.disableChatting) return "chat editor disabled";
  chatView.inputString = "";
  for (const character of [...text].slice(0, LONGEST_LINE)) input.uiKeySink.char(character);
  input.uiKeySink.enter();
  return "typed";
}

export function sendButton({ host }: Games, id: number) {
  const { client } = host.game;
  if (!client?.connected) return { error: "no session" };
  sendIfButtonOp({ out: client.out, widget: widgetLookup(host) }, id);
  return { sent: id };
}

/** Presses a button of the character's design, which the server doesn't hear of. */
export function designFire({ host }: Games, contentType: number) {
  const { design } = host.ui;
  const before = { parts: [...design.parts], viewingSelf: design.viewingSelf };
  const result = designButton(design, contentType, host.definitions.identityKit, () => {});
  const { colours, isMale, parts, viewingSelf } = design;
  return {
    result,
    before,
    after: { isMale, viewingSelf, parts: [...parts], colours: [...colours] },
  };
}

/** Opens a main interface on the player's screen. */
export function openInterface({ host }: Games, id: number) {
  const { hooksFired, loadWalks } = aspectStats;
  setOpenInterface(host.ui.stack, interfaceHooks(host), id);
  const widget = widgetLookup(host)(id);
  return {
    id,
    found: widget !== null,
    hasAspect: widget !== null && hasAspect(widget),
    children: widget?.children?.length ?? 0,
    walks: aspectStats.loadWalks - loadWalks,
    hooksFired: aspectStats.hooksFired - hooksFired,
  };
}

/** Has the player try on items; without any, everything comes off again. */
export function tempOutfit({ host }: Games, items: readonly number[] = []) {
  const { tempOutfit } = host.world.localPlayer;
  for (let slot = 0; slot < tempOutfit.length; slot++) tempOutfit[slot] = items[slot] ?? 0;
  return { tempOutfit: [...tempOutfit] };
}
