/*
 * Checks what one frame of the game's screen does and in which order, from animation steps to the
 * world or a fullscreen interface. The helper draw calls drawGameScreen with actions that only
 * note themselves, and returns the notes. Requests and scroll positions change in the state
 * itself, so tests look there once the frame is over.
 */
import { describe, expect, test } from "vitest";
import { newChatPaneScroll } from "../../../src/ui/chat/chatScrollbar";
import { newWidget } from "../../../src/ui/components/widget";
import {
  drawGameScreen,
  type GameScreenInput,
  type GameScreenState,
} from "../../../src/ui/hud/gameScreen";
import {
  type InterfaceStackState,
  newInterfaceStackState,
} from "../../../src/ui/state/interfaceStack";

const newState = (
  stack: Partial<InterfaceStackState> = {},
  changes: Partial<GameScreenState> = {},
): GameScreenState => ({
  stack: { ...newInterfaceStackState(), ...stack },
  scroll: newChatPaneScroll(),
  mapsReady: true,
  cycleTimer: 2,
  menu: { open: false },
  ...changes,
});

/** The steps of a frame, in order. */
function draw(state: GameScreenState, pointer: Partial<GameScreenInput> = {}): string[] {
  const steps: string[] = [];
  drawGameScreen(
    state,
    {
      interfaceAnimation: (cycles, id) => void steps.push(`animate ${id} by ${cycles}`),
      drawFullscreenInterface: ({ id }) => void steps.push(`fullscreen ${id}`),
      drawTooltip: () => void steps.push("tooltip"),
      drawMenu: () => void steps.push("menu"),
      renderWorld: () => void steps.push("world"),
    },
    {
      mouse: { x: 0, y: 0 },
      canvasHeight: 503,
      drag: { gripped: null, mouseHeld: 0 },
      widget: (id) => newWidget(id, id),
      ...pointer,
    },
  );
  return steps;
}

describe("the game's screen", () => {
  test("shows a fullscreen interface in place of the world, once there is one", () => {
    const stack = { fullscreenInterfaceId: 9 };
    expect(draw(newState(stack))).toEqual(["animate 9 by 2", "fullscreen 9", "tooltip"]);
    expect(draw(newState(stack, { menu: { open: true } }))).toContain("menu");
    // Until the maps are ready not even the animation step is taken.
    expect(draw(newState(stack, { mapsReady: false }))).toEqual([]);
  });

  test("moves what the side panel and the chat box show, and takes their requests", () => {
    const state = newState({ invOverlayInterfaceId: 5, backDialogId: 6, inputTaken: true });
    expect(draw(state)).toEqual(["animate 5 by 2", "animate 6 by 2", "world"]);
    // The frame uses the request up by clearing the flag in the state.
    expect(state.stack.inputTaken).toBe(false);
  });

  test("lets a host answer the server that asks for a tab, once it is open", () => {
    const done: string[] = [];
    let tab = 3;
    // The frames below share this host while each gets a new state, so their order matters. The
    // answer goes out in the frame where tabId first matches the request, and isn't repeated in
    // the next.
    const host = {
      serverTabRequest: 4,
      welcomeScreenRaised: false,
      tabId: () => tab,
      sendTabAck: (id: number) => void done.push(`answer ${id}`),
      initDrawingArea: () => void done.push("clean"),
      objectSounds: (cycles: number) => void done.push(`sounds for ${cycles}`),
    };
    const frame = (stack: Partial<InterfaceStackState> = {}) => {
      draw(newState(stack, { host }));
      // Taking the notes out as they are returned leaves each frame with its own alone.
      return done.splice(0);
    };
    expect(frame()).toEqual(["clean", "sounds for 2"]);
    tab = 4;
    expect(frame()).toEqual(["answer 4", "clean", "sounds for 2"]);
    expect(frame()).toEqual(["sounds for 2"]);
    // A fullscreen frame calls nothing on the host, and the frame after it cleans again, which the
    // one before it didn't.
    expect(frame({ fullscreenInterfaceId: 9 })).toEqual([]);
    expect(frame()).toEqual(["clean", "sounds for 2"]);
  });

  // The bar's arrows stand at x 494, from y 348 to 364 and from 442 to 458.
  test.each([
    ["up to older lines", {}, 350, { chatContentHeight: 500, chatScroll: 10 }, { chatScroll: 22 }],
    ["down to the newest", {}, 450, { chatContentHeight: 500, chatScroll: 10 }, { chatScroll: 0 }],
    ["no further than there is", {}, 350, { chatContentHeight: 111 }, { chatScroll: 1 }],
    [
      "through found items",
      { inputDialogState: 3 },
      450,
      { totalItemResults: 20, itemResultScrollPos: 170 },
      { itemResultScrollPos: 177 },
    ],
  ])("the chat's bar scrolls %s", (_, stack, y, before, after) => {
    const state = newState(stack);
    Object.assign(state.scroll, before);
    // With mouseHeld at 3 a frame moves the chat by 12: 10 + 12 is 22, while 10 - 12 stops at 0. A
    // content height of 111 leaves room for just 1. chatScroll grows towards older lines, at the
    // top, but itemResultScrollPos grows as the bar goes down.
    draw(state, { mouse: { x: 500, y }, drag: { gripped: null, mouseHeld: 3 } });
    expect(state.scroll).toMatchObject(after);
  });
});
