// Hands the packets of a tick to the client, acts on what becomes of them, and notices when the server
// has fallen silent.
import type { InboundPacket } from "../protocol/InboundFramer";

export const PACKETS_PER_TICK = 25;
/** 50 seconds. */
const SILENT_TICKS_BEFORE_DROP = 2500;

export const PacketResult = {
  Handled: 0,
  /** Known, but nothing acts on it. */
  Deferred: 1,
  /** The stream is out of step, so the session ends. */
  Unknown: 2,
  /** The handler threw; only this packet is lost. */
  Failed: 3,
  /** The server ended the session. */
  Logout: 4,
} as const;
export type PacketResult = (typeof PacketResult)[keyof typeof PacketResult];

interface PacketPumpPorts {
  readonly framer: { next(): InboundPacket | null };
  handle(opcode: number, payload: Uint8Array): PacketResult;
  dropClient(): void;
  resetLogout(): void;
  logoutPending(): boolean;
  /** `kind` is the same for reports that differ in details only. */
  report(message: string, kind?: string): void;
}

const NO_PACKET = -1;

export class PacketPump {
  /** Ticks since a packet was last taken. */
  packetCycle = 0;
  /** The opcodes of the last three packets, newest first. */
  processingPacket = NO_PACKET;
  currentPacket = NO_PACKET;
  previousPacket = NO_PACKET;
  /** Packets of the last tick that didn't end its session. */
  lastCount = 0;
  /** Packets ever taken; like the counters by opcode, it wraps at 32 bits. */
  totalCount = 0;
  readonly opcodeCounts = new Int32Array(256);
  deferredCount = 0;
  readonly deferredCounts = new Int32Array(256);
  private readonly ports: PacketPumpPorts;

  constructor(ports: PacketPumpPorts) {
    this.ports = ports;
  }

  /** Takes at most 25 packets and answers how many it took; the rest wait for the next tick. */
  pump(): number {
    const { ports } = this;
    let count = 0;
    while (count < PACKETS_PER_TICK) {
      let packet: InboundPacket | null;
      try {
        packet = ports.framer.next();
      } catch (error) {
        ports.report(`Kicked player out, reasson :${error}`);
        this.dropOrLogout();
        return count;
      }
      if (packet === null) break;
      count++;
      if (!this.take(packet)) return count;
    }
    this.lastCount = count;
    return count;
  }

  /** Once a tick: gives up on a server that has been silent for too long. */
  tickWatchdog(): void {
    this.packetCycle++;
    if (this.packetCycle > SILENT_TICKS_BEFORE_DROP) this.dropOrLogout();
  }

  /** A player who is logging out anyway has no use for a new connection. */
  dropOrLogout(): void {
    if (this.ports.logoutPending()) this.ports.resetLogout();
    else this.ports.dropClient();
  }

  resetHistory(): void {
    this.processingPacket = NO_PACKET;
    this.currentPacket = NO_PACKET;
    this.previousPacket = NO_PACKET;
    this.packetCycle = 0;
  }

  /** Counts a packet and has it handled; answers whether the session goes on. */
  private take({ opcode, payload }: InboundPacket): boolean {
    const { ports } = this;
    this.totalCount = (this.totalCount + 1) | 0;
    this.opcodeCounts[opcode]++;
    this.packetCycle = 0;
    this.previousPacket = this.currentPacket;
    this.currentPacket = this.processingPacket;
    this.processingPacket = opcode;

    switch (this.handle(opcode, payload)) {
      case PacketResult.Logout:
        ports.report("the server logged us out (opcode 109)");
        ports.resetLogout();
        return false;
      case PacketResult.Unknown:
        ports.report(`Packet not handled: ${opcode},${payload.length} - ${this.packetsBefore()}`);
        ports.resetLogout();
        return false;
      case PacketResult.Deferred:
        this.deferredCount++;
        this.deferredCounts[opcode]++;
        return true;
      default:
        return true;
    }
  }

  private handle(opcode: number, payload: Uint8Array): PacketResult {
    try {
      return this.ports.handle(opcode, payload);
    } catch (error) {
      this.ports.report(
        `Packet received but exception occurred: ${opcode},${this.packetsBefore()} - ${payload.length} - ${error}`,
        `failed opcode ${opcode}`,
      );
      return PacketResult.Failed;
    }
  }

  private packetsBefore(): string {
    return `${this.currentPacket},${this.previousPacket}`;
  }
}
