/*
 * Checks which stages are drawn over the scene, and in which order, as the state changes. The
 * helper drawn lays the changes over atRest and gives drawWorldOverlay a recorder in place of real
 * stages, so the order of its calls becomes a list of lines.
 */
import { expect, test } from "vitest";
import {
  drawWorldOverlay,
  type WorldOverlayStages,
  type WorldOverlayState,
} from "../../../src/ui/hud/worldOverlay";
import { newScreenHint } from "../../../src/ui/state/screenHint";

const atRest: WorldOverlayState = {
  loggedIn: true,
  resized: false,
  viewportWidth: 512,
  namesAboveItems: true,
  drawPane: false,
  mediaMode: false,
  screenHint: newScreenHint({ type2: -1 }),
  openInterfaceID: -1,
  consoleOpen: false,
  displaySkillOrbs: true,
  showXP: false,
  menuOpen: false,
  cycleTimer: 3,
};

/** What is drawn, in order: every stage is there and answers nothing. */
function drawn(changed: Partial<WorldOverlayState>, stages: WorldOverlayStages = {}): string[] {
  const calls: string[] = [];
  // A stage given by the test is used as it is and leaves no line. Any other name yields a
  // function that notes its call and returns undefined, so optional stages count as present.
  const recorder = new Proxy(stages, {
    get: (given, name: keyof WorldOverlayStages) =>
      given[name] ??
      ((...values: unknown[]) => {
        calls.push([name, ...values].join(" "));
      }),
  });
  drawWorldOverlay({ ...atRest, ...changed }, recorder);
  return calls;
}

const OVER_SCENE = [
  ...["itemOverlay", "entityOverlays", "drawHeadIcon", "clearAroundView"],
  "animateTextures 3",
];

test("the fixed layout's border goes around the view, and the menu over the panels", () => {
  expect(drawn({ menuOpen: true, screenHint: newScreenHint({ type2: 0 }) })).toEqual([
    ...OVER_SCENE,
    ...["drawFadeTransition", "viewportInterface 548"],
    ...["drawScreenFrame left 0 4", "drawScreenFrame top 0 0", "drawScreenFrame right 517 4"],
    ...["drawArrow [object Object]", "drawUnfixedGame", "draw3dScreen", "drawMobileTopChrome"],
    ...["skillOrbs", "drawHpBar", "raidShieldBar"],
    ...["beforeMenuRender", "drawMenu", "drawAboveOverheads"],
  ]);
});

test("an open interface leaves room for the experience alone, and may draw the menu itself", () => {
  const changed = { resized: true, openInterfaceID: 5, showXP: true, menuOpen: true };
  // The one extra entry skipped is drawFadeTransition. drawMenu is missing because
  // beforeMenuRender answered true; in the test above it answers undefined and the menu follows.
  expect(drawn(changed, { beforeMenuRender: () => true }).slice(OVER_SCENE.length + 1)).toEqual([
    ...["viewportInterface 161", "drawUnfixedGame", "draw3dScreen", "drawMobileTopChrome"],
    ...["displayXpCounter", "drawAboveOverheads"],
  ]);
});

test("media mode hides the panels behind a banner", () => {
  // The stage has to answer with a number here, as the recorder would give undefined for the
  // text's width.
  const calls = drawn({ resized: true, mediaMode: true }, { measureBoldText: () => 180 });
  expect(calls).toContain("drawMediaBanner Press 'ESC' to Exit Media Mode 180 20 16777215 -1");
  expect(calls).not.toContain("drawUnfixedGame");
});

test("logged out, only the scene's own overlays are drawn", () => {
  // showXP is on, yet no counter appears without a login, while the black pane still does.
  expect(drawn({ loggedIn: false, showXP: true, drawPane: true })).toEqual([
    ...OVER_SCENE,
    ...["drawFadeTransition", "drawBlackPane", "drawAboveOverheads"],
  ]);
});
