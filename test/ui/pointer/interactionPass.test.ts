/*
 * Records which stages of one pass over the player's input run, and in what order. Each stage is
 * replaced by a function that notes its name and answers whether it used up the click, so a test
 * can let any of them take it. The state is a plain object that the tests alter between passes,
 * and a pass samples the mouse before the stages see it.
 */
import { expect, test } from "vitest";
import { MouseState } from "../../../src/input/MouseState";
import { newQuickChatSelectionState } from "../../../src/ui/chat/quickChat";
import {
  type InteractionStages,
  processInteraction,
} from "../../../src/ui/pointer/interactionPass";

type StageName = keyof InteractionStages;

function passing(taking: readonly StageName[] = []) {
  const ran: StageName[] = [];
  const answer = (name: StageName) => () => {
    ran.push(name);
    return taking.includes(name);
  };
  // Required demands an answer for the optional stages too, so a stage added later can't be
  // forgotten here.
  const stages: Required<InteractionStages> = {
    dragRelease: answer("dragRelease"),
    clickedTile: answer("clickedTile"),
    menuClick: answer("menuClick"),
    mobileChrome: answer("mobileChrome"),
    minimapClick: answer("minimapClick"),
    tabAreaClick: answer("tabAreaClick"),
    chatModeClick: answer("chatModeClick"),
    minimapHovers: answer("minimapHovers"),
    quickChatArea: answer("quickChatArea"),
    mapAreaMouse: answer("mapAreaMouse"),
    updateCamera: answer("updateCamera"),
    manageTextInput: answer("manageTextInput"),
    rightClick: answer("rightClick"),
    wheelTeleport: answer("wheelTeleport"),
  };
  const mouse = new MouseState();
  const state = {
    mouse,
    menu: { open: false },
    drag: { activeInterfaceType: 0 as 0 | 1 },
    picking: { clickedTileX: -1 },
    scroll: { gripped: null, mouseHeld: 0 },
    chatView: { dialoguePrompt: null as string | null, quickChat: newQuickChatSelectionState() },
    mapsReady: true,
  };
  // The same array is emptied and returned every time, so a result must be checked before the next
  // pass overwrites it.
  const pass = () => {
    ran.length = 0;
    // Presses and releases wait in the mouse until it is sampled. Without this line the stages
    // would not see the clicks that a test submits.
    mouse.sample();
    processInteraction(state, stages);
    return ran;
  };
  return { mouse, pass, stages, state };
}

/**
 * The two lists differ in what a used click does to them: these are skipped, the ones in LAST
 * still run.
 */
const CLICKS = ["minimapClick", "tabAreaClick", "chatModeClick", "minimapHovers", "mapAreaMouse"];
const LAST = ["updateCamera", "manageTextInput", "rightClick", "wheelTeleport"];

test("everyone has his turn, the menu last", () => {
  const { pass, state } = passing();
  expect(pass()).toEqual(["menuClick", "mobileChrome", ...CLICKS, ...LAST]);
  state.chatView.quickChat.open = true;
  expect(pass()).toContain("quickChatArea");
  // A drag in progress and a clicked tile, whose x is -1 when there is none, bring in two more
  // stages ahead of the menu.
  Object.assign(state, { drag: { activeInterfaceType: 1 }, picking: { clickedTileX: 5 } });
  expect(pass().slice(0, 3)).toEqual(["dragRelease", "clickedTile", "menuClick"]);
});

test("the click that opens quick chat says nothing", () => {
  const { pass, stages, state } = passing();
  // This replacement doesn't note its name. It opens quick chat in the middle of the pass, and
  // since the state from before the menu's turn counts, quickChatArea has to wait for the next
  // pass.
  stages.menuClick = () => {
    state.chatView.quickChat.open = true;
    return false;
  };
  expect(pass()).not.toContain("quickChatArea");
  expect(pass()).toContain("quickChatArea");
});

test("a click that is used up reaches nobody else, and an open menu stays as it is", () => {
  // A click used by mobileChrome skips the five stages after it, but the camera, typing and the
  // menu's own stages go on.
  expect(passing(["mobileChrome"]).pass()).toEqual(["menuClick", "mobileChrome", ...LAST]);
  const { pass, state } = passing(["menuClick"]);
  state.menu.open = true;
  state.mapsReady = false;
  expect(pass()).toEqual(["menuClick", "wheelTeleport"]);
});

test("a click on a message only takes it away, and still counts for the scrollbars", () => {
  const { mouse, pass, state } = passing();
  state.chatView.dialoguePrompt = "You can't do that.";
  mouse.submitPress(5, 5, 1, 0);
  mouse.submitRelease();
  pass();
  // Clearing clickMode3 keeps the stages that follow from acting on the click that dismissed the
  // message. The scrollbars go by mouseHeld, which stays 1 even in the next pass, without a new
  // press.
  expect([state.chatView.dialoguePrompt, mouse.sampled.clickMode3]).toEqual([null, 0]);
  expect(state.scroll.mouseHeld).toBe(1);
  pass();
  expect(state.scroll.mouseHeld).toBe(1);
});

test.each([
  [true, 0],
  [false, 1],
])("with the menu's box open (%s), a click leaves button %i to what lies beneath", (open, left) => {
  // No stage takes the click here, so it is the open menu alone that clears the button.
  const { mouse, pass, state } = passing();
  state.menu.open = open;
  mouse.submitPress(5, 5, 1, 0);
  mouse.submitRelease();
  pass();
  expect(mouse.sampled.clickMode3).toBe(left);
});
