/*
 * Runs NativeSocketTransport against a fake plugin whose sends stay open until a test ends them.
 * The transport calls connect, send and close on the plugin and hears back through two listeners
 * shared by all sockets, so each event is matched to its connection by id. Reading `plugin.sends`
 * or the mocks after `settle` shows how far a queue has got. The last test covers the base64 text
 * in which bytes cross to the plugin.
 */
import { randomBytes } from "node:crypto";
import { beforeEach, describe, expect, it, vi } from "vitest";
import type { TransportConnection } from "../../src/net/transport";
import { fromBase64, toBase64 } from "../../src/platform/native/base64";
import {
  type NativeSocketPlugin,
  NativeSocketTransport,
} from "../../src/platform/native/NativeSocketTransport";

const SERVER = { host: "game.test", port: 43594, idleTimeoutMs: 0 };

/** Stands in for the app's native part: sends complete only when the test lets them. */
class FakePlugin {
  readonly handlers = new Map<string, (event: { id: number; [key: string]: unknown }) => void>();
  readonly sends: { id: unknown; data: string; done: () => void; fail: (why: Error) => void }[] =
    [];
  readonly removed = vi.fn(async () => {});
  readonly close = vi.fn(async () => {});
  /**
   * Settable, so that a test can make the plugin hand out an id a second time.
   */
  nextId = 1;

  connect = vi.fn(async () => ({ id: this.nextId++ }));
  send = (message: { id: unknown; data: string }) =>
    new Promise<void>((done, fail) => this.sends.push({ ...message, done, fail }));
  addListener = vi.fn(async (event: string, handler: never) => {
    this.handlers.set(event, handler);
    return { remove: this.removed };
  });
  emit(event: string, id: number, rest: object = {}) {
    this.handlers.get(event)?.({ id, ...rest });
  }
}

const report = vi.fn();
let plugin: FakePlugin;
let transport: NativeSocketTransport;

beforeEach(() => {
  report.mockClear();
  plugin = new FakePlugin();
  transport = new NativeSocketTransport({ plugin: plugin as NativeSocketPlugin, report });
});

function listen(stream: TransportConnection) {
  const data = vi.fn();
  const close = vi.fn();
  stream.onData(data);
  stream.onClose(close);
  return { data, close };
}

/**
 * Lets every pending promise callback run first, however long the chain, as setImmediate waits for
 * the microtasks.
 */
const settle = () => new Promise((resolve) => setImmediate(resolve));

it("routes the plugin's events by socket, with one pair of listeners for all", async () => {
  const [first, second] = await Promise.all([transport.connect(SERVER), transport.connect(SERVER)]);
  const [one, two] = [listen(first), listen(second)];
  expect(plugin.addListener).toHaveBeenCalledTimes(2);

  plugin.emit("socketData", 2, { data: "AQI=" });
  // An event without data is ignored; one after the close is reported, not delivered.
  plugin.emit("socketData", 2);
  expect(two.data.mock.calls).toEqual([[new Uint8Array([1, 2])]]);

  plugin.emit("socketClose", 1);
  plugin.emit("socketClose", 2, { error: "reset by peer" });
  expect(one.close.mock.calls).toEqual([[null]]);
  expect(two.close.mock.calls[0][0].message).toBe("the native socket closed: reset by peer");
  expect(one.data).not.toHaveBeenCalled();

  plugin.emit("socketData", 2, { data: "AQI=" });
  expect(report).toHaveBeenCalledWith("native socket 2 delivered data after it was closed");
});

it("sends in write order, one after the other, as the bytes were at the write", async () => {
  const stream = await transport.connect(SERVER);
  const bytes = new Uint8Array([1]);
  stream.write(bytes);
  // The caller may reuse its buffer: the first send must still carry 1, and the second waits until
  // the first is done.
  bytes[0] = 2;
  stream.write(bytes);
  await settle();
  expect(plugin.sends.map((send) => send.data)).toEqual(["AQ=="]);
  plugin.sends[0].done();
  await settle();
  expect(plugin.sends.map((send) => send.data)).toEqual(["AQ==", "Ag=="]);

  const { close } = listen(stream);
  const cause = new Error("broken pipe");
  plugin.sends[1].fail(cause);
  await settle();
  expect(close.mock.calls).toEqual([
    [expect.objectContaining({ message: "the native socket failed to send", cause })],
  ]);
});

it("sends nothing more under the id of a closed socket, which another may have by then", async () => {
  const stream = await transport.connect(SERVER);
  stream.write(new Uint8Array(1));
  stream.write(new Uint8Array(2));
  await settle();
  // The second write is still queued here and must be dropped when the first send completes.
  stream.close();
  plugin.sends[0].done();
  await settle();
  expect(plugin.sends).toHaveLength(1);
  expect(plugin.close).toHaveBeenCalledWith({ id: 1 });
  expect(() => stream.write(new Uint8Array(1))).toThrow("write on a closed connection");

  // Id 1 is free again after the close, so it may come back; the second time its socket is still
  // open and the connect is refused.
  plugin.nextId = 1;
  await transport.connect(SERVER);
  plugin.nextId = 1;
  await expect(transport.connect(SERVER)).rejects.toThrow(
    "the native socket plugin reused id 1, which is still open",
  );
});

it("listens anew after the plugin has refused one of its listeners", async () => {
  const add = plugin.addListener.getMockImplementation();
  // This listener is granted only after the other has been refused, so the failed connect must
  // wait for it in order to remove it. The next connect then adds both again: 2 and 2 make 4.
  plugin.addListener.mockImplementationOnce(async (event, handler) => {
    await settle();
    return add?.(event, handler) ?? { remove: plugin.removed };
  });
  plugin.addListener.mockRejectedValueOnce(new Error("not ready"));
  await expect(transport.connect(SERVER)).rejects.toThrow("could not reach game.test:43594");
  // The one that was taken would hear everything twice.
  expect(plugin.removed).toHaveBeenCalledOnce();
  await transport.connect(SERVER);
  expect(plugin.addListener).toHaveBeenCalledTimes(4);
});

it("names the server that the plugin could not reach", async () => {
  const cause = new Error("no route");
  plugin.connect.mockRejectedValueOnce(cause);
  await expect(transport.connect(SERVER)).rejects.toMatchObject({
    name: "TransportError",
    message: "the native socket could not reach game.test:43594",
    cause,
  });
});

describe("base64", () => {
  it("agrees with the platform's own in both directions at every length", () => {
    // Covers each remainder by 3, and so no, one and two padding signs.
    for (let length = 0; length < 70; length++) {
      const bytes = randomBytes(length);
      const text = bytes.toString("base64");
      expect(toBase64(bytes)).toBe(text);
      expect(fromBase64(text)).toEqual(new Uint8Array(bytes));
      // White space after every third character falls inside the groups of four and must be
      // skipped.
      expect(fromBase64(text.replace(/.{3}/g, "$& \n"))).toEqual(new Uint8Array(bytes));
    }
  });
});
