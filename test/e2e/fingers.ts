// A player with a phone: everything by touch, and all letters from the phone's own keyboard.
import type { CDPSession } from "playwright-core";
import { expect, onTestFinished } from "vitest";
import type { SampleWorldOptions } from "../../sample/SampleWorld";
import type { Point, Size } from "../../src/core/geometry";
import { phoneApp } from "./phoneApp";
import { frames, landLoads, openGame, PATIENTLY, ticks, type Visit, visit } from "./play";
import { placeOfText, REGULAR } from "./textOnScreen";

/** How many steps a finger makes on its way. */
const STEPS = 4;
const MILLIS_PER_STEP = 16;
/** So long a finger rests on an item before it can take it out of a list that scrolls. */
const MILLIS_TO_LIFT = 200;
/** Until the client has acted on a tap: it moves the pointer there first. */
const FRAMES_TO_ACT = 5;
/** What was carried for a shorter time stays where it was. */
const TICKS_TO_CARRY = 10;
/**
 * The client tells a tap from a long press by the times of the events. They lie ahead of the clock, so that no finger
 * rests for longer than it is meant to, however busy the machine is.
 */
const MILLIS_AHEAD = 60_000;

const USERNAME_FIELD = { x: 0, y: -35 };
const PASSWORD_FIELD = { x: 0, y: 13 };

export interface PhonePlayer extends Visit {
  /** In pixels of the canvas, as all places are. */
  readonly canvas: Size;
  tap(place: Point): Promise<void>;
  /** Rests a finger there until the client takes it for a long press. */
  press(place: Point): Promise<void>;
  /** Moves fingers, each from one place to another. */
  drag(...ways: (readonly [from: Point, to: Point])[]): Promise<void>;
  /** Takes an item somewhere else. */
  carry(from: Point, to: Point): Promise<void>;
  /** Types as phones do: each word is composed, letter by letter. */
  write(text: string): Promise<void>;
  enter(): Promise<void>;
}

interface PhoneOptions extends SampleWorldOptions {
  /** In the phone's own app, not in its browser. */
  readonly inApp?: boolean;
}

/** A visit with a phone that lasts as long as the test, at the login screen. */
export async function withPhone(
  { inApp, ...options }: PhoneOptions = {},
  viewport: Size = { width: 844, height: 390 },
): Promise<PhonePlayer> {
  const player = await visit(options, {
    viewport,
    hasTouch: true,
    isMobile: true,
    deviceScaleFactor: 3,
  });
  onTestFinished(() => player.close());
  if (inApp) await player.context.addInitScript(phoneApp);
  await openGame(player, "?layout=mobile");
  return fingersOn(player);
}

async function fingersOn(player: Visit): Promise<PhonePlayer> {
  const { context, page } = player;
  const game = page.locator("#game");
  const canvas = await game.evaluate(({ height, width }: HTMLCanvasElement) => ({ height, width }));
  const shown = await game.boundingBox();
  if (!shown) throw new Error("there is no canvas");
  const device = await context.newCDPSession(page);
  const onScreen = ({ x, y }: Point) => ({
    x: shown.x + ((x + 0.5) * shown.width) / canvas.width,
    y: shown.y + ((y + 0.5) * shown.height) / canvas.height,
  });
  /** `millis` counts from the first touch of a gesture. */
  const gesture = (ahead = MILLIS_AHEAD) => {
    const start = Date.now() + ahead;
    return (type: TouchType, millis: number, ...places: Point[]) =>
      device.send("Input.dispatchTouchEvent", {
        type,
        timestamp: (start + millis) / 1000,
        touchPoints: places.map((place, id) => ({ ...onScreen(place), id })),
      });
  };
  return {
    ...player,
    canvas,
    async tap(place) {
      const touch = gesture();
      await touch("touchStart", 0, place);
      await touch("touchEnd", MILLIS_PER_STEP);
      await frames(page, FRAMES_TO_ACT);
    },
    async press(place) {
      const touch = gesture(0);
      await touch("touchStart", 0, place);
      await page.waitForFunction(() => window.__vestrel?.mobile.touch?.gesture === "long-press");
      await touch("touchEnd", MILLIS_TO_LIFT);
      await frames(page, FRAMES_TO_ACT);
    },
    async drag(...ways) {
      const touch = gesture();
      for (let step = 0; step <= STEPS; step++) {
        const places = ways.map(([from, to]) => between(from, to, step / STEPS));
        await touch(step === 0 ? "touchStart" : "touchMove", step * MILLIS_PER_STEP, ...places);
        await frames(page, 1);
      }
      await touch("touchEnd", (STEPS + 1) * MILLIS_PER_STEP);
      await frames(page, 1);
    },
    async carry(from, to) {
      const touch = gesture();
      await touch("touchStart", 0, from);
      // Only what the client has seen under a finger can be lifted.
      await frames(page, FRAMES_TO_ACT);
      for (let step = 1; step <= STEPS; step++) {
        await touch("touchMove", MILLIS_TO_LIFT, between(from, to, step / STEPS));
      }
      await ticks(page, TICKS_TO_CARRY);
      await touch("touchEnd", MILLIS_TO_LIFT);
      await frames(page, FRAMES_TO_ACT);
    },
    async write(text) {
      for (const word of text.match(/\S+\s*/g) ?? []) await compose(device, word);
    },
    enter: () => page.keyboard.press("Enter"),
  };
}

type TouchType = "touchStart" | "touchMove" | "touchEnd";

const between = (from: Point, to: Point, part: number): Point => ({
  x: from.x + (to.x - from.x) * part,
  y: from.y + (to.y - from.y) * part,
});

async function compose(device: CDPSession, word: string): Promise<void> {
  for (let end = 1; end <= word.length; end++) {
    const text = word.slice(0, end);
    await device.send("Input.imeSetComposition", { text, selectionStart: end, selectionEnd: end });
  }
  await device.send("Input.insertText", { text: word });
}

/** Logs in by the two fields of the form. */
export async function logInByTouch(player: PhonePlayer): Promise<void> {
  const { canvas, page, world } = player;
  const middle = { x: canvas.width >> 1, y: canvas.height >> 1 };
  const field = ({ x, y }: Point) => ({ x: middle.x + x, y: middle.y + y });
  await player.tap(field(USERNAME_FIELD));
  await player.write(world.account.name);
  await player.tap(field(PASSWORD_FIELD));
  const shownTo = page.locator("#vestrel-soft-keyboard");
  expect(await shownTo.getAttribute("type")).toBe("password");
  await page.keyboard.type(world.account.password);
  await player.enter();
  await landLoads(player);
  await expect.poll(() => shownTo.inputValue(), PATIENTLY).toBe("");
}

/** Where something comes to be written. */
export async function placeOf(
  { page }: PhonePlayer,
  words: string,
  colour: number,
  font = REGULAR,
): Promise<Point> {
  const find = () => placeOfText(page, words, colour, font);
  await expect.poll(find, PATIENTLY).not.toBeNull();
  return (await find()) ?? { x: Number.NaN, y: Number.NaN };
}
