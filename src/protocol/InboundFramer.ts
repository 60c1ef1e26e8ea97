// Cuts the game server's byte stream into packets. Only the opcodes are masked: each takes the next
// word of the session's key stream, so one that is drawn too often or too rarely garbles the rest.
import type { CipherStream } from "../io/ByteBuf";
import { framedLength, VAR_BYTE, VAR_SHORT } from "./packetSizes";

export interface InboundPacket {
  readonly opcode: number;
  /** The body, shared with the framer: valid until its next `push` or `next`. */
  readonly payload: Uint8Array;
}

const INITIAL_CAPACITY = 16384;
const NO_OPCODE = -1;
const NO_LENGTH = -3;

export class InboundFramer {
  private buffer: Uint8Array;
  /** What has arrived and is still to be framed lies between these two. */
  private readOffset = 0;
  private writeOffset = 0;
  private cipher: CipherStream | null = null;
  /** The packet that is being framed: its opcode, then the length of its body as far as it is known. */
  private opcode = NO_OPCODE;
  private pending = NO_LENGTH;

  constructor(initialCapacity = INITIAL_CAPACITY) {
    this.buffer = new Uint8Array(initialCapacity);
  }

  /** The bytes that have arrived and are still unread. */
  get available(): number {
    return this.writeOffset - this.readOffset;
  }

  /** Takes a session's key stream. Without one, opcodes are read as they stand. */
  setCipher(cipher: CipherStream): void {
    this.cipher = cipher;
  }

  /** Forgets the session: its bytes, its half-framed packet and its key stream. */
  reset(): void {
    this.readOffset = 0;
    this.writeOffset = 0;
    this.opcode = NO_OPCODE;
    this.pending = NO_LENGTH;
    this.cipher = null;
  }

  /** Appends a copy of the bytes. */
  push(chunk: Uint8Array): void {
    this.makeRoom(chunk.length);
    this.buffer.set(chunk, this.writeOffset);
    this.writeOffset += chunk.length;
  }

  /** The next packet, or null until all of it has arrived. */
  next(): InboundPacket | null {
    if (!this.readHeader() || this.available < this.pending) {
      this.settle();
      return null;
    }
    const { opcode, readOffset } = this;
    this.readOffset += this.pending;
    this.opcode = NO_OPCODE;
    this.pending = NO_LENGTH;
    return { opcode, payload: this.buffer.subarray(readOffset, this.readOffset) };
  }

  /** Reads what is missing of the opcode and the length; answers whether both are known. */
  private readHeader(): boolean {
    if (this.opcode === NO_OPCODE) {
      if (this.available < 1) return false;
      const keyWord = this.cipher === null ? 0 : this.cipher.nextInt();
      this.opcode = (this.buffer[this.readOffset++] - keyWord) & 0xff;
      this.pending = framedLength(this.opcode);
    }
    if (this.pending === VAR_BYTE) {
      if (this.available < 1) return false;
      this.pending = this.buffer[this.readOffset++];
    } else if (this.pending === VAR_SHORT) {
      if (this.available < 2) return false;
      this.pending = (this.buffer[this.readOffset++] << 8) | this.buffer[this.readOffset++];
    }
    return true;
  }

  /** Rewinds a drained buffer for free, and moves what is left only once half of it has been read. */
  private settle(): void {
    if (this.available === 0) {
      this.readOffset = 0;
      this.writeOffset = 0;
    } else if (this.readOffset > this.buffer.length >> 1) {
      this.compact();
    }
  }

  private compact(): void {
    this.buffer.copyWithin(0, this.readOffset, this.writeOffset);
    this.writeOffset -= this.readOffset;
    this.readOffset = 0;
  }

  private makeRoom(extra: number): void {
    if (this.writeOffset + extra <= this.buffer.length) return;
    this.compact();
    const needed = this.writeOffset + extra;
    if (needed <= this.buffer.length) return;
    let capacity = this.buffer.length * 2;
    while (capacity < needed) capacity *= 2;
    const grown = new Uint8Array(capacity);
    grown.set(this.buffer.subarray(0, this.writeOffset));
    this.buffer = grown;
  }
}
