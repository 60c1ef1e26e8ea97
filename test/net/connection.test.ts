import { beforeEach, describe, expect, it, vi } from "vitest";
import { Connection } from "../../src/net/Connection";
import {
  type CloseListener,
  ConnectionClosedError,
  type DataListener,
  type TransportConnection,
  TransportError,
} from "../../src/net/transport";

let receive: DataListener;
let end: CloseListener;
let connection: Connection;

beforeEach(() => {
  const stream: TransportConnection = {
    writable: true,
    write: vi.fn(),
    onData: (listener) => {
      // The connection hands over its listeners while it is constructed, so the tests can call
      // receive and end as soon as beforeEach is done.
      receive = listener;
    },
    onClose: (listener) => {
      end = listener;
    },
    // A null reason stands for an ordinary end, and an error for a failure.
    close: () => end(null),
  };
  connection = new Connection(stream);
});

const bytes = (...values: number[]) => new Uint8Array(values);

describe("reading", () => {
  it("joins and splits chunks in stream order, whichever way they are read", async () => {
    receive(bytes(1, 2, 3));
    receive(bytes());
    receive(bytes(4, 5, 6, 7));
    // Seven bytes are buffered, so this read waits. The next chunk completes it with 8, 9 and 10,
    // and 11 and 12 stay behind.
    const read = connection.read(10);
    receive(bytes(8, 9, 10, 11, 12));
    expect(await read).toEqual(bytes(1, 2, 3, 4, 5, 6, 7, 8, 9, 10));
    expect(connection.available()).toBe(2);

    const target = new Uint8Array(4);
    connection.readSync(target, 1, 1);
    receive(bytes(13));
    // Takes 12 from an older chunk and 13 from the new one, and writes them from index 2 on.
    connection.readSync(target, 2, 2);
    expect(target).toEqual(bytes(0, 11, 12, 13));
    expect(await connection.read(0)).toEqual(bytes());
  });

  it("refuses misuse on the spot and keeps the waiting read and the buffer as they were", async () => {
    const waiting = connection.read(2);
    // Misuse throws from the call itself instead of giving a rejected promise, which is why these
    // checks wrap it in a function.
    expect(() => connection.read(1)).toThrow("a read is already outstanding");
    expect(() => connection.pipe(() => {})).toThrow("cannot pipe while a read is outstanding");
    expect(() => connection.read(-1)).toThrow("read count must not be negative: -1");
    receive(bytes(1, 2, 3));
    expect(await waiting).toEqual(bytes(1, 2));

    const target = new Uint8Array(1);
    // Two bytes are asked for but one is buffered. The next call asks for a byte that is there but
    // has no room at index 1. Neither may use up the byte, as the last read shows.
    expect(() => connection.readSync(target, 0, 2)).toThrow(TransportError);
    expect(() => connection.readSync(target, 1, 1)).toThrow(RangeError);
    expect(connection.available()).toBe(1);
    expect(await connection.readByte()).toBe(3);
  });
});

describe("the end of the stream", () => {
  it("tells a server that hung up from a stream that failed", async () => {
    const hungUp = connection.read(8);
    receive(bytes(1, 2, 3));
    connection.close();
    await expect(hungUp).rejects.toThrow(ConnectionClosedError);
    // The three bytes that did arrive are counted in the message.
    await expect(hungUp).rejects.toThrow("connection closed with 3 of 8 bytes");
    expect(connection.closed).toBe(true);
  });

  it("hands a failure to the waiting read and to later ones, but still gives what had arrived", async () => {
    const idle = new TransportError("the connection was idle for 5ms");
    const waiting = connection.read(3);
    receive(bytes(1, 2));
    end(idle);
    await expect(waiting).rejects.toBe(idle);
    // The failed read took nothing out of the buffer, so its two bytes can still be read after the
    // end. The read after that finds it empty and gets the same error object.
    expect(await connection.read(2)).toEqual(bytes(1, 2));
    await expect(connection.read(1)).rejects.toBe(idle);
  });
});

it("pipes what is buffered as one chunk before anything newer, then each chunk unchanged", () => {
  receive(bytes(1, 2));
  receive(bytes(3));
  const chunks: Uint8Array[] = [];
  connection.pipe((chunk) => chunks.push(chunk));
  const later = bytes(4, 5);
  receive(later);
  expect(chunks).toEqual([bytes(1, 2, 3), later]);
  // Once piping has begun, a chunk is passed on as the same array, not as a copy.
  expect(chunks[1]).toBe(later);
  expect(connection.available()).toBe(0);
  expect(() => connection.read(1)).toThrow("piped");
});
