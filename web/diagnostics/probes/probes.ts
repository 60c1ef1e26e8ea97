// Looks closely at one thing, or does something, in the game that is played when it is called. Most answer JSON,
// which whoever drives the page from outside can take as it is.
import type { ModelSourceFlags } from "../../../src/rendering/models/model";
import type { Games } from "../../games";
import { widgetLookup } from "../../wiring/widgetLookup";
import { modelGroup, modelProbe } from "./archiveDrivers";
import { entityPoses, hintTargets } from "./entityProbes";
import { command, designFire, openInterface, sendButton, tempOutfit } from "./inputDrivers";
import { hintArrow, shake } from "./packetDrivers";
import {
  aspectHookOwners,
  aspectRoots,
  dynamicButtons,
  widgetChildren,
  widgetFrames,
} from "./widgetProbes";

const RGB = 0xffffff;
const json = JSON.stringify;

export const probes = (games: Games) => ({
  /** The component itself: what is changed there changes in the game. */
  widgetObject: (id: number) => widgetLookup(games.page)(id),
  dynamicButtons: () => dynamicButtons(games),
  widgetChildren: (rootId: number) => widgetChildren(games, rootId),
  widgetFrames: (animation?: number) => widgetFrames(games, animation),
  modelGroup: (archive: string, id: number) => modelGroup(games.page, archive, id),
  aspectRoots: () => json(aspectRoots(games)),
  aspectHookOwners: () => json(aspectHookOwners(games)),
  aspect: (id: number) => json(openInterface(games, id)),
  tempOutfit: (items?: readonly number[]) => json(tempOutfit(games, items)),
  sendButton: (id: number) => json(sendButton(games, id)),
  designFire: (contentType: number) => json(designFire(games, contentType)),
  pixel: (x: number, y: number) => pixel(games, x, y),
  menuBox: () => json(menuBox(games)),
  entityPoses: () => json(entityPoses(games)),
  hintTargets: () => json(hintTargets(games)),
  shake: (axis: number, magnitude?: number, amplitude?: number, period?: number) =>
    json(shake(games, axis, magnitude, amplitude, period)),
  hintArrow: (type: number, a?: number, b?: number, c?: number) =>
    json(hintArrow(games, type, a, b, c)),
  command: (text: string) => command(games, text),
  model: (file: number, editions?: ModelSourceFlags) =>
    json(modelProbe(games.page, file, editions)),
});

/** 0 outside the picture; past the right edge, the next row begins. */
function pixel({ page }: Games, x: number, y: number): number {
  const { pixels, width } = page.screen.raster;
  return (pixels[Math.trunc(y) * width + Math.trunc(x)] ?? 0) & RGB;
}

function menuBox({ host }: Games) {
  const { actions, count, height, open, rowBase, rowHeight, width, x, y } = host.menu;
  if (!open) return null;
  return { x, y, width, height, rowBase, rowHeight, actions: actions.slice(0, count) };
}
