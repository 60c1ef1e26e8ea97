/*
 * Runs a whole VestrelClient against a fake session and records in one log, in order, what the
 * hooks, the session and the reports do. Bytes given to receive wait until clientTick, which reads
 * packets, runs the content hooks and sends what was written. The later tests end the session in
 * different ways and check which steps still run. World and log are shared by the helpers and made
 * anew before each test.
 */
import { beforeEach, describe, expect, test } from "vitest";
import type { ClientContent } from "../../src/client/clientContent";
import type { LogoutStages } from "../../src/client/logout";
import type { ReconnectStages } from "../../src/client/reconnect";
import { type ClientHost, VestrelClient } from "../../src/client/VestrelClient";
import { World } from "../../src/world/World";

const PLANE = 86;
const MINIMAP_STATE = 99;
const LOGOUT = 109;
const UNLISTED = 0;
const FOCUS = 3;

/** What happened, in order. */
let log: string[];
let world: World;
beforeEach(() => {
  log = [];
  world = new World();
});

/**
 * Answers a hook; the text is logged when the client calls it, not here.
 */
const note = (text: string) => () => {
  log.push(text);
};

function newClient(host: ClientHost = {}, content: ClientContent = {}): VestrelClient {
  // Both definition lookups throw, so the ticks below have to get by without definitions.
  const unused = () => {
    throw new Error("not asked for here");
  };
  return new VestrelClient({
    world,
    definitions: { npcDefinition: unused, objectDefinition: unused },
    host,
    content,
    report: (message) => log.push(message),
  });
}

/** Logs in with key streams of zeros, so that opcodes go as they are. */
function attach(client: VestrelClient, connected = () => true): void {
  const cipher = { nextInt: () => 0 };
  client.attachSession({
    send: (bytes) => log.push(`send ${bytes.join()}`),
    connected,
    inCipher: cipher,
    outCipher: cipher,
    // Logs first and then throws, so a test sees that the call was made and also that the steps
    // after it go on in spite of the error.
    close: () => {
      log.push("close");
      throw new Error("closed already");
    },
  });
}

const receive = (client: VestrelClient, ...bytes: number[]) =>
  client.receive(Uint8Array.from(bytes));

test("without a session a tick is the login screen's, and nothing can be written", () => {
  const client = newClient({}, { loginScreenInput: note("login"), updateEntities: note("game") });
  client.loop.clientTick();
  expect(log).toEqual(["login"]);
  expect(client.connected).toBe(false);
  expect(() => client.out).toThrow("no session: nothing to write with");
});

test("a player who has arrived is no longer on the way there, even when he is led off again", () => {
  const { localPlayer } = world;
  const client = newClient();
  attach(client);
  // The destination counts in tiles and the player's x in units of 128 to a tile, so x = 128 is
  // tile 1. Arriving sets the destination to null, which is why going back to 0 doesn't revive it.
  world.destination = { x: 1, y: 0 };
  const isGoing = [0, 128, 0].map((x) => {
    localPlayer.x = x;
    client.loop.clientTick();
    return world.destination !== null;
  });
  expect(isGoing).toEqual([true, false, false]);
});

test("a game tick runs its steps in order and sends all they wrote at once", () => {
  const names = [
    "beforePackets",
    "spinAnimations",
    "processShadow",
    "processMaps",
    "delayedState",
    "updateEntities",
    "processInteraction",
  ] as const;
  const content: ClientContent = Object.fromEntries(
    names.map((name) => [name, () => log.push(`${name} on ${world.plane}`)]),
  );
  const client = newClient({}, content);
  attach(client);
  // Both packets wait for the tick. That is how beforePackets still sees plane 0 while the six
  // hooks after the packets see plane 2.
  receive(client, PLANE, 2, MINIMAP_STATE, 0);
  client.mouse.submitPress(1, 1, 1, 0);
  client.loop.clientTick();
  expect(log).toEqual([
    "beforePackets on 0",
    "deferred opcode 99 (M6): minimap state",
    ...names.slice(1).map((name) => `${name} on 2`),
    `send ${FOCUS},1`,
  ]);
  expect([world.tick, client.timers.cycleTimer, client.mouse.sampled.clickMode3]).toEqual([
    1, 1, 1,
  ]);
  // Only the hooks that were passed in appear, in the order in which the tick runs them.
  expect(Object.keys(client.contentHooks)).toEqual([...names]);
});

test.each([
  ["the server's logout", LOGOUT, "the server logged us out (opcode 109)"],
  ["a packet that isn't listed", UNLISTED, "Packet not handled: 0,0 - -1,-1"],
])("%s ends the session and the tick", (_, opcode, message) => {
  const client = newClient({}, { updateEntities: note("entities") });
  attach(client);
  // The plane packet behind the ending one must stay unread, so the plane is still 0 afterwards.
  // The second tick shows that a client without a session no longer updates entities.
  receive(client, opcode, PLANE, 1);
  client.loop.clientTick();
  client.loop.clientTick();
  expect(log).toEqual([message]);
  expect([client.state.loggedIn, world.plane]).toEqual([false, 0]);
});

test("what arrives after the end of a session is not kept", () => {
  const client = newClient();
  attach(client);
  client.detachSession();
  receive(client, PLANE, 1);
  expect(client.framer.available).toBe(0);
});

test("a host can wrap the packet pump", () => {
  const client = newClient();
  attach(client);
  const pump = client.pump.pump.bind(client.pump);
  // Replaces the method on this one object, which works only while the client looks it up anew in
  // each tick. The bind keeps the original's own receiver.
  client.pump.pump = () => {
    log.push("pump");
    return pump();
  };
  client.loop.clientTick();
  expect(log[0]).toBe("pump");
});

describe("a lost connection", () => {
  const silence = (client: VestrelClient) => {
    // 2500 silent ticks are still allowed, so the next tick is the first one too many and the test
    // needn't run the others. Emptying the log leaves only what that tick does.
    client.pump.packetCycle = 2500;
    log.length = 0;
    client.loop.clientTick();
  };

  test("ends the session where no reconnect is wired, but not the tick", () => {
    const client = newClient({}, { processInteraction: note("interaction") });
    attach(client);
    // The error thrown by close must not escape the tick: the interaction hook still runs after
    // it.
    silence(client);
    expect(log).toEqual([
      "dropClient: the session went quiet, and no reconnect is wired — dropping",
      "close",
      "interaction",
    ]);
    expect(client.state.loggedIn).toBe(false);
  });

  test("is noticed before the player says anything, but after the server's last words", () => {
    let isOpen = true;
    const client = newClient({}, { processInteraction: note("interaction") });
    attach(client, () => isOpen);
    isOpen = false;
    // These are 31 packets, and a tick takes 25. The first tick therefore leaves six unread and
    // doesn't report the loss yet, but it already skips the interaction, since the connection is
    // closed.
    receive(client, ...Array(30).fill([PLANE, 1]).flat(), PLANE, 2);
    client.loop.clientTick();
    expect([log, client.state.loggedIn]).toEqual([[], true]);
    // Now the last six are read, ending on plane 2, and only then is the connection dropped.
    // Dropping it in the first tick would have lost them.
    client.loop.clientTick();
    expect(log).toEqual([
      "dropClient: the session went quiet, and no reconnect is wired — dropping",
      "close",
    ]);
    expect(world.plane).toBe(2);
  });

  test("reconnects, and closes the old session last", () => {
    const reconnect: ReconnectStages = {
      setConnectionLost: note("lost"),
      clearMinimapStatus: note("minimap"),
      clearDestination: note("destination"),
      // The client is declared further down; this is fine because the stage reads it only when it
      // runs. By then the client must count as logged out.
      detach: () => log.push(`detached: ${!client.state.loggedIn}`),
      clearLoginFailures: note("failures"),
      // The old session is handed to the last stage, which closes it itself. An earlier close by
      // the client would show up higher in the log.
      beginLogin: (previous) => previous.close(),
    };
    const client = newClient({ reconnect });
    attach(client);
    silence(client);
    expect(log).toEqual([
      "dropClient: the session went quiet, reconnecting",
      "lost",
      "minimap",
      "destination",
      "detached: true",
      "failures",
      "close",
    ]);
  });

  test("is a logout when one was under way, through the host's steps", () => {
    const logout: LogoutStages = {
      resetDelayedState: note("delayed state"),
      setLoginScreen: note("login screen"),
      clearLoggingIn: note("logging in"),
      // The client has closed its session by the time this runs but still counts as logged in. The
      // flag falls between this stage and the next, so the two lines differ.
      closeSession: () => log.push(`still logged in: ${client.state.loggedIn}`),
      clearLoggedIn: () => log.push(`still logged in: ${client.state.loggedIn}`),
      resetClippingPlane: (plane) => log.push(`plane ${plane}`),
    };
    const client = newClient({ logout });
    attach(client);
    // A countdown above 0 means that a logout is under way. The same silence then leads to the
    // logout steps, and no dropClient message is logged.
    client.timers.logoutCountdown = 10;
    silence(client);
    expect(log).toEqual([
      "delayed state",
      "login screen",
      "logging in",
      "close",
      "still logged in: true",
      "still logged in: false",
      "plane 0",
      "plane 1",
      "plane 2",
      "plane 3",
    ]);
  });
});
