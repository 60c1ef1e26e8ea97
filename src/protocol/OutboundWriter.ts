// Builds the packets of a logged-in session: an opcode masked by the next word of the session's key
// stream, then the body, with its length in front where the server can't know it.
import { ByteBuf, type CipherStream } from "../io/ByteBuf";

/** How the server learns the length of a body: it knows it, or it reads one or two bytes first. */
type LengthField = "fixed" | "byte" | "short";

/** Takes a finished packet. The bytes are its own to keep. */
type PacketSink = (packet: Uint8Array<ArrayBuffer>) => void;

/** Writes the fields of a body. */
type BodyWriter = (payload: ByteBuf) => void;

export class OutboundError extends Error {
  override readonly name = "OutboundError";
}

/** Bounds a whole packet. */
const CAPACITY = 5000;
const MAX_BYTE_LENGTH = 255;
const FIXED = -1;
const EMPTY = new Uint8Array(0);

export class OutboundWriter {
  /** How many packets of each opcode were begun. */
  readonly sentCounts = new Int32Array(256);

  private readonly cipher: CipherStream;
  private readonly send: PacketSink;
  private readonly buf: ByteBuf;
  /** Where the open packet's length goes, or `FIXED`. */
  private lengthAt = FIXED;
  private payloadAt = 0;
  private open = false;
  private keyWord = 0;
  /**
   * Whether `keyWord` was drawn for a packet that never went out. The server hasn't drawn it either,
   * so the next packet must use it, or every later opcode of the session would be unreadable.
   */
  private hasSpareKeyWord = false;

  constructor(cipher: CipherStream, send: PacketSink, capacity = CAPACITY) {
    this.cipher = cipher;
    this.send = send;
    this.buf = ByteBuf.alloc(capacity);
  }

  /** Opens a packet; `end` sends it, with an empty body. The `send` operations write one. */
  begin(opcode: number, length: LengthField = "fixed"): this {
    if (this.open) throw new OutboundError("a packet is already open");
    this.open = true;
    this.buf.reset();
    this.buf.writeByte(this.countAndMask(opcode));
    this.lengthAt = length === "fixed" ? FIXED : this.buf.pos;
    if (length === "byte") this.buf.writeByte(0);
    else if (length === "short") this.buf.writeShort(0);
    this.payloadAt = this.buf.pos;
    return this;
  }

  end(): void {
    this.requireOpen();
    const { buf, lengthAt, payloadAt } = this;
    const size = buf.pos - payloadAt;
    const hasByteLength = payloadAt - lengthAt === 1;
    if (hasByteLength && size > MAX_BYTE_LENGTH) {
      this.abandon();
      throw new OutboundError(`payload of ${size} bytes does not fit the 1-byte length`);
    }
    if (buf.pos > buf.capacity) {
      this.abandon();
      throw new OutboundError(`payload of ${size} bytes does not fit the packet buffer`);
    }
    if (hasByteLength) buf.patchSizeByte(size);
    else if (lengthAt !== FIXED) buf.patchSizeShort(size);
    this.open = false;
    this.send(buf.toArray());
  }

  /** Sends a packet whose length the server knows. */
  sendFixed(opcode: number, write: BodyWriter): void {
    this.sendWritten(opcode, "fixed", write);
  }

  sendVarByte(opcode: number, write: BodyWriter): void {
    this.sendWritten(opcode, "byte", write);
  }

  sendVarShort(opcode: number, write: BodyWriter): void {
    this.sendWritten(opcode, "short", write);
  }

  /** Sends a body that is already built, with its length in one byte. Not while a packet is open. */
  sendBuilder(opcode: number, payload: Uint8Array = EMPTY): void {
    const size = payload.length;
    if (size > MAX_BYTE_LENGTH) {
      throw new OutboundError(`builder payload of ${size} bytes does not fit the 1-byte length`);
    }
    const packet = new Uint8Array(size + 2);
    packet[0] = this.countAndMask(opcode);
    packet[1] = size;
    packet.set(payload, 2);
    this.send(packet);
  }

  private sendWritten(opcode: number, length: LengthField, write: BodyWriter): void {
    this.begin(opcode, length);
    try {
      write(this.buf);
    } catch (error) {
      this.abandon();
      throw error;
    }
    this.end();
  }

  private countAndMask(opcode: number): number {
    if (opcode >= 0 && opcode < this.sentCounts.length) this.sentCounts[opcode]++;
    if (!this.hasSpareKeyWord) this.keyWord = this.cipher.nextInt();
    this.hasSpareKeyWord = false;
    return opcode + this.keyWord;
  }

  /** Drops the open packet and keeps its key word for the next one. */
  private abandon(): void {
    this.open = false;
    this.hasSpareKeyWord = true;
  }

  private requireOpen(): void {
    if (!this.open) throw new OutboundError("no packet is open");
  }
}
