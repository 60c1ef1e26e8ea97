/*
 * Runs the browser's WebSocket transport against a real bridge on the loopback address, with the
 * ws client stubbed in as the global WebSocket. Each test gets a fresh bridge and transport;
 * open() dials and hands back both ends, so a test can act on one and watch the other. Covered are
 * the choice of address, the carrying of bytes, the ways a stream ends and a bridge that does not
 * answer.
 */
import { type AddressInfo, createServer, type Socket } from "node:net";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { WebSocket as NodeWebSocket, WebSocketServer } from "ws";
import type { TransportConnection, TransportError } from "../../src/net/transport";
import { WebSocketTransport } from "../../src/platform/browser/WebSocketTransport";

const GAME = { host: "game.test", port: 43594 };
const CACHE = { host: "cache.test", port: 443 };

let bridge: WebSocketServer;
let url: string;
let transport: WebSocketTransport;

beforeEach(async () => {
  vi.stubGlobal("WebSocket", NodeWebSocket);
  bridge = new WebSocketServer({ host: "127.0.0.1", port: 0 });
  // Port 0 lets the system choose a port, which address() can tell only once the server listens.
  await new Promise((resolve) => bridge.once("listening", resolve));
  url = `ws://127.0.0.1:${(bridge.address() as AddressInfo).port}`;
  transport = new WebSocketTransport({
    url,
    upstream: GAME,
    ar5: { url: `${url}/ar5`, upstream: CACHE },
  });
});

afterEach(() => {
  vi.unstubAllGlobals();
  for (const client of bridge.clients) client.terminate();
  bridge.close();
});

/** Dials and answers both ends of the stream. */
async function open(target = GAME, idleTimeoutMs = 0) {
  // Listens before dialling, so the connection cannot arrive unnoticed.
  const accepted = new Promise<[NodeWebSocket, string | undefined]>((resolve) =>
    bridge.once("connection", (socket, request) => resolve([socket, request.url])),
  );
  const stream = await transport.connect({ ...target, idleTimeoutMs });
  const [far, path] = await accepted;
  // The close listener is in place before a test can hang up.
  return { stream, far, path, ended: endOf(stream) };
}

const endOf = (stream: TransportConnection) =>
  new Promise<TransportError | null>((resolve) => stream.onClose(resolve));

it("reaches each server at its own address of the bridge and no other server at all", async () => {
  // A URL without a path is requested as "/".
  expect((await open(GAME)).path).toBe("/");
  expect((await open(CACHE)).path).toBe("/ar5");
  await expect(transport.connect({ host: "elsewhere.test", port: 22 })).rejects.toThrow(
    `the bridge at ${url} reaches game.test:43594 and cache.test:443, not elsewhere.test:22. ` +
      "The upstream is fixed at the bridge so it cannot be used as an open relay.",
  );
});

it("carries bytes both ways and drops text", async () => {
  const { stream, far } = await open();
  const received = new Promise((resolve) => far.once("message", resolve));
  // A view that starts one byte into its buffer: if the whole buffer were sent, the 9 would arrive
  // too.
  stream.write(new Uint8Array([9, 1, 2, 3]).subarray(1));
  expect(await received).toEqual(Buffer.from([1, 2, 3]));

  // The promise keeps the first chunk alone, so a text or an empty message handed on would fail
  // the comparison.
  const chunk = new Promise((resolve) => stream.onData(resolve));
  far.send("text");
  far.send(new Uint8Array(0));
  far.send(new Uint8Array([4, 5]));
  expect(await chunk).toEqual(new Uint8Array([4, 5]));
});

// Code 1000 and a close without a code end the stream with null; other codes end it with an error.
// Breaking off sends no close frame, which counts as 1006 with no reason, hence the space before
// the bracket.
it.each([
  { how: "in good order", hangUp: (far: NodeWebSocket) => far.close(1000), message: null },
  { how: "without a code", hangUp: (far: NodeWebSocket) => far.close(), message: null },
  {
    how: "with a complaint",
    hangUp: (far: NodeWebSocket) => far.close(4001, "upstream gone"),
    message: "the bridge closed the connection (4001 upstream gone)",
  },
  {
    how: "by breaking off",
    hangUp: (far: NodeWebSocket) => far.terminate(),
    message: "the bridge closed the connection (1006 )",
  },
])("reports a far end that closes $how", async ({ hangUp, message }) => {
  const { stream, far, ended } = await open();
  hangUp(far);
  expect((await ended)?.message ?? null).toBe(message);
  expect(() => stream.write(new Uint8Array(1))).toThrow("write on a closed connection");
});

it("closes once, at once and cleanly when asked to", async () => {
  const { stream, far } = await open();
  const listener = vi.fn();
  stream.onClose(listener);
  // Registered before close(), so that the event is not missed.
  const farEnd = new Promise((resolve) =>
    far.once("close", (code, reason) => resolve([code, String(reason)])),
  );
  stream.close();
  stream.close();
  // Checked before any await: the listener has to be called within close() itself, and the second
  // close() must add nothing.
  expect(listener.mock.calls).toEqual([[null]]);
  expect(await farEnd).toEqual([1000, "client closed"]);
  expect(listener).toHaveBeenCalledTimes(1);
});

it("ends a stream that has been idle too long", async () => {
  const { far, ended } = await open(GAME, 20);
  const code = new Promise((resolve) => far.once("close", resolve));
  expect((await ended)?.message).toBe("the connection was idle for 20ms");
  // The far end learns of the timeout by a code from the range 4000 to 4999, which is left to
  // applications.
  expect(await code).toBe(4000);
});

it("says why a bridge could not be opened", async () => {
  const peers: Socket[] = [];
  // Accepts the TCP connection but never answers the WebSocket handshake, so the dial hangs until
  // its own limit of 30ms.
  const silent = createServer((peer) => peers.push(peer)).listen(0, "127.0.0.1");
  await new Promise((resolve) => silent.once("listening", resolve));
  const address = `ws://127.0.0.1:${(silent.address() as AddressInfo).port}`;
  const toSilent = new WebSocketTransport({ url: address, upstream: GAME });
  await expect(toSilent.connect({ ...GAME, connectTimeoutMs: 30 })).rejects.toThrow(
    `the bridge at ${address} did not open in 30ms`,
  );
  // The server's close waits for its open connections, so these have to go first.
  for (const peer of peers) peer.destroy();
  await new Promise((resolve) => silent.close(resolve));
  // Nobody listens at the address any more, so this dial fails by refusal instead of by time.
  await expect(toSilent.connect(GAME)).rejects.toThrow(
    `the bridge at ${address} could not be reached`,
  );
});
