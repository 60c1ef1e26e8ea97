/*
 * Checks which transport is chosen for a page, and how it describes itself. In a browser the
 * traffic goes through the bridge, with a second upstream only if the cache server's address
 * differs from the game's. In a native shell the socket plugin is used instead, and its absence is
 * an error at once.
 */
import { expect, it } from "vitest";
import { NativeSocketTransport } from "../../src/platform/native/NativeSocketTransport";
import { chooseTransport } from "../../web/transportChoice";

const page = { bridgeUrl: "ws://bridge.test", upstream: { host: "game.test", port: 43594 } };

it("names a separate cache server and wires it, but not one that is the game server", async () => {
  const separate = chooseTransport({ ...page, ar5Upstream: { host: "game.test", port: 443 } });
  expect(separate.description).toBe("game.test:43594 (AR5 game.test:443) through ws://bridge.test");
  const unknown = { host: "x", port: 1 };
  // An address that isn't wired is refused with a list of those that are, so the wiring can be
  // read from the message without a connection.
  await expect(separate.transport.connect(unknown)).rejects.toThrow(
    "reaches game.test:43594 and game.test:443, not x:1",
  );

  // The copy is equal but not the same object, so host and port have to be compared by value.
  const same = chooseTransport({ ...page, ar5Upstream: { ...page.upstream } });
  expect(same.description).toBe("game.test:43594 through ws://bridge.test");
  await expect(same.transport.connect(unknown)).rejects.toThrow("reaches game.test:43594, not x:1");
});

it("takes the native socket in the phone app and refuses a build without it", () => {
  const plugin = { connect: async () => ({ id: 1 }) };
  const shell = { isNativePlatform: () => true, getPlatform: () => "ios" };
  const choice = chooseTransport({
    ...page,
    shell: { ...shell, Plugins: { VestrelSocket: plugin } },
  });
  expect(choice).toMatchObject({
    native: true,
    description: "game.test:43594 through the native socket",
  });
  expect(choice.transport).toBeInstanceOf(NativeSocketTransport);
  // Thrown while choosing, before anything connects; there is no fall back to the bridge, although
  // its URL is given.
  expect(() => chooseTransport({ ...page, shell })).toThrow(
    "the VestrelSocket plugin is not registered on this ios build, " +
      "and a WebView cannot open a TCP socket",
  );
});
