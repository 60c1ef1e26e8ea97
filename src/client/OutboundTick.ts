// Collects the packets that a tick writes and sends them at its end in one piece. A connection that
// carries nothing for a second gets an empty packet, so that the server knows that we are there.
import { joinBytes } from "../io/joinBytes";
import { TransportError } from "../net/transport";

/** Ticks without a packet after which one is sent all the same. */
const PING_SILENT_TICKS = 50;
export const KEEP_ALIVE_OPCODE = 0;

interface OutboundPorts {
  /** Sends the bytes on the game connection; throws when it is closed. */
  queue(bytes: Uint8Array): void;
  /** Writes a keep-alive packet, which comes back through `accept`. */
  writeKeepAlive(): void;
  attached(): boolean;
  dropClient(): void;
  resetLogout(): void;
}

export class OutboundTick {
  /** Ticks since bytes were last sent. */
  pingCounter = 0;
  flushes = 0;
  keepAlives = 0;
  private staged: Uint8Array[] = [];
  private stagedLength = 0;
  private readonly ports: OutboundPorts;

  constructor(ports: OutboundPorts) {
    this.ports = ports;
  }

  /** The bytes that wait for the end of the tick. */
  get pending(): number {
    return this.stagedLength;
  }

  /** Takes a finished packet. It is not copied, so the writer must not use its bytes again. */
  accept(bytes: Uint8Array): void {
    this.staged.push(bytes);
    this.stagedLength += bytes.length;
  }

  /** Ends the tick. */
  flush(): void {
    const { ports } = this;
    if (!ports.attached()) {
      this.reset();
      return;
    }
    this.pingCounter++;
    if (this.pingCounter > PING_SILENT_TICKS) {
      ports.writeKeepAlive();
      this.keepAlives++;
    }
    if (this.staged.length === 0) return;
    const bytes = this.takeStaged();
    try {
      ports.queue(bytes);
    } catch (error) {
      if (error instanceof TransportError) ports.dropClient();
      else ports.resetLogout();
      return;
    }
    this.pingCounter = 0;
    this.flushes++;
  }

  /** Forgets what was staged: a new session must not send the bytes of the old one. */
  reset(): void {
    this.staged.length = 0;
    this.stagedLength = 0;
    this.pingCounter = 0;
  }

  private takeStaged(): Uint8Array {
    const { staged } = this;
    const bytes = staged.length === 1 ? staged[0] : joinBytes(staged);
    staged.length = 0;
    this.stagedLength = 0;
    return bytes;
  }
}
