/*
 * Tests the two ends of a tick's traffic, each with its surroundings replaced by plain variables.
 * The pump takes packets from a framer, passes them to a handler and ends the session on certain
 * results, errors or a long silence. The outbound part collects what a tick writes, sends it on
 * flush and adds a keep-alive when nothing was written for long. Both can end a session in two
 * ways, dropClient or resetLogout, and the tests check which one is called.
 */
import { beforeEach, describe, expect, test, vi } from "vitest";
import { OutboundTick } from "../../src/client/OutboundTick";
import { PacketPump, PacketResult } from "../../src/client/PacketPump";
import { TransportError } from "../../src/net/transport";
import type { InboundPacket } from "../../src/protocol/InboundFramer";

describe("the packet pump", () => {
  let waiting: InboundPacket[];
  let reports: string[];
  let ended: string[];
  let loggingOut: boolean;
  let handle: (opcode: number) => PacketResult;
  let pump: PacketPump;

  beforeEach(() => {
    waiting = [];
    reports = [];
    ended = [];
    loggingOut = false;
    handle = () => PacketResult.Handled;
    pump = new PacketPump({
      framer: { next: () => waiting.shift() ?? null },
      // Goes through the variable at each call, so a test can swap the handler after the pump is
      // built.
      handle: (opcode) => handle(opcode),
      dropClient: () => ended.push("drop"),
      resetLogout: () => ended.push("logout"),
      logoutPending: () => loggingOut,
      report: (message) => reports.push(message),
    });
  });

  const arrive = (...opcodes: number[]) => {
    // The payload length is the last digit of the opcode: 12 carries 2 bytes and 81 carries 1,
    // which is where the 2 in the messages below comes from.
    for (const opcode of opcodes) waiting.push({ opcode, payload: new Uint8Array(opcode % 10) });
  };

  test("takes 25 packets a tick and leaves the rest for the next", () => {
    arrive(...Array(30).fill(81));
    // The array is filled from left to right, so each lastCount belongs to the pump before it. It
    // starts over with each call, while totalCount adds up.
    expect([pump.pump(), pump.lastCount, pump.pump(), pump.pump(), pump.lastCount]).toEqual([
      25, 25, 5, 0, 0,
    ]);
    expect([pump.totalCount, pump.opcodeCounts[81]]).toEqual([30, 30]);
  });

  test("a handler that throws loses its packet alone, and is reported with those before", () => {
    handle = (opcode) => {
      if (opcode === 12) throw new RangeError("no such tile");
      return PacketResult.Handled;
    };
    // The report lists the failing opcode and the two before it, newest first, then the length.
    // The 81 behind it is still handled, hence a count of 5.
    arrive(81, 65, 73, 12, 81);
    expect(pump.pump()).toBe(5);
    expect(reports).toEqual([
      "Packet received but exception occurred: 12,73,65 - 2 - RangeError: no such tile",
    ]);
    expect(ended).toEqual([]);
  });

  test.each([
    [PacketResult.Unknown, "Packet not handled: 12,2 - 81,-1"],
    [PacketResult.Logout, "the server logged us out (opcode 109)"],
  ])("result %i ends the session at once", (result, message) => {
    arrive(81);
    pump.pump();
    handle = () => result;
    arrive(12, 81);
    // The ending packet counts as taken, and the 81 behind it stays in the queue.
    expect([pump.pump(), pump.lastCount, waiting.length]).toEqual([1, 1, 1]);
    expect([reports, ended]).toEqual([[message], ["logout"]]);
  });

  test("deferred packets are counted by opcode", () => {
    handle = () => PacketResult.Deferred;
    arrive(80, 80, 10);
    pump.pump();
    expect([pump.deferredCount, pump.deferredCounts[80]]).toEqual([3, 2]);
  });

  test("a stream that can't be framed drops the connection", () => {
    // Overrides shift on this one array, so the framer itself throws. Nothing was handled, and the
    // connection is dropped, unlike a handler's error, which costs one packet.
    waiting.shift = () => {
      throw new Error("bad length");
    };
    expect(pump.pump()).toBe(0);
    expect([reports, ended]).toEqual([["Kicked player out, reasson :Error: bad length"], ["drop"]]);
  });

  test.each([
    [false, "drop"],
    [true, "logout"],
  ])("2500 silent ticks end the session (logging out: %s)", (pending, end) => {
    loggingOut = pending;
    const silence = (ticks: number) => {
      for (let tick = 0; tick < ticks; tick++) {
        pump.pump();
        pump.tickWatchdog();
      }
    };
    // These ticks would bring the silence to 3500 if the packet didn't reset the count. The packet
    // is read in the first of the next 2500, the limit that is still allowed; one more tick ends
    // the session.
    silence(1000);
    arrive(81);
    silence(2500);
    expect(ended).toEqual([]);
    silence(1);
    expect(ended).toEqual([end]);
  });
});

describe("the outbound tick", () => {
  const sent: Uint8Array[] = [];
  let isAttached = true;
  let failure: Error | null = null;
  const drop = vi.fn();
  const logout = vi.fn();
  let outbound: OutboundTick;

  beforeEach(() => {
    sent.length = 0;
    isAttached = true;
    failure = null;
    vi.clearAllMocks();
    outbound = new OutboundTick({
      queue: (bytes) => {
        if (failure) throw failure;
        sent.push(bytes);
      },
      // The keep-alive is staged like any other packet, so it must be written before the flush
      // gathers its bytes.
      writeKeepAlive: () => outbound.accept(Uint8Array.of(0)),
      attached: () => isAttached,
      dropClient: drop,
      resetLogout: logout,
    });
  });

  test("sends what a tick wrote in one piece and in order", () => {
    const single = Uint8Array.of(1);
    outbound.accept(single);
    outbound.flush();
    // The very same array is passed on, without a copy; only several pieces are joined into a new
    // one.
    expect(sent[0]).toBe(single);
    for (const byte of [2, 3, 4]) outbound.accept(Uint8Array.of(byte, byte));
    // Counts bytes, not pieces: three writes of two bytes.
    expect(outbound.pending).toBe(6);
    outbound.flush();
    outbound.flush();
    expect(sent.slice(1)).toEqual([Uint8Array.of(2, 2, 3, 3, 4, 4)]);
  });

  test("keeps a silent connection alive every 51 ticks", () => {
    const sentAt: number[] = [];
    for (let tick = 1; tick <= 160; tick++) {
      if (tick === 20) outbound.accept(Uint8Array.of(9));
      const before = sent.length;
      outbound.flush();
      if (sent.length > before) sentAt.push(tick);
    }
    // The write in tick 20 restarts the count; otherwise a keep-alive would have gone out before
    // tick 71. Each keep-alive restarts it too: 20 + 51 = 71 and 71 + 51 = 122. The next would
    // fall in tick 173, after the loop.
    expect(sentAt).toEqual([20, 71, 122]);
    expect(outbound.keepAlives).toBe(2);
  });

  test.each([
    [new TransportError("closed"), 1, 0],
    [new Error("other"), 0, 1],
  ])("a failed send ends the session (%s) and is not tried again", (error, drops, logouts) => {
    failure = error;
    outbound.accept(Uint8Array.of(1));
    outbound.flush();
    expect([drop.mock.calls.length, logout.mock.calls.length]).toEqual([drops, logouts]);
    expect(outbound.pending).toBe(0);
  });

  test("without a session what was staged is dropped", () => {
    isAttached = false;
    outbound.accept(Uint8Array.of(1));
    outbound.flush();
    // Attaching again must not send the old bytes, which were meant for the session before.
    isAttached = true;
    outbound.flush();
    expect(sent).toEqual([]);
  });
});
