// Opens a stream to the cache server: a header goes out, a status byte comes back, and after a good
// one the sizes of the archives that must be whole before the login screen.
import { ByteBuf } from "../../io/ByteBuf";

const OPCODE_HANDSHAKE = 2;
const CACHE_VERSION = 317;
const CACHE_SUB_VERSION = 1;

const PREFETCH_SIZES = 6;
const PREFETCH_BYTES = PREFETCH_SIZES * 4;

const REPLY_LIMIT_MS = 30_000;

const STATUS_ACCEPTED = 0;
const STATUS_TIMED_OUT = 1001;
const STATUS_STAGE_FAILED = 1002;

const HANDSHAKE_STAGE = {
  openSocket: 0,
  sendHeader: 1,
  awaitStatus: 2,
  awaitSizes: 3,
} as const;

export interface Ar5HandshakeState {
  stage: (typeof HANDSHAKE_STAGE)[keyof typeof HANDSHAKE_STAGE];
  headerSentAt: number;
  socketOpen: boolean;
  queueAttempts: number;
  queueStatus: number;
  loggedIn: boolean;
}

export interface Ar5HandshakeStages {
  /** Succeeds only with a live stream in hand. */
  openSocket(): void;
  sendHeader(bytes: Uint8Array): void;
  available(count: number): boolean;
  read(count: number): Uint8Array;
  setPrefetchSize(index: number, size: number): void;
  attachStream(prioritised: boolean): void;
  now(): number;
  /** Whether the stream is still there. */
  isOpen(): boolean;
  closeSocket(): void;
}

function handshakeHeader(): Uint8Array {
  return new ByteBuf(9)
    .writeByte(OPCODE_HANDSHAKE)
    .writeInt(CACHE_VERSION)
    .writeInt(CACHE_SUB_VERSION).data;
}

/** One step, which goes as far as what has arrived allows. */
export function advanceAr5Handshake(state: Ar5HandshakeState, stages: Ar5HandshakeStages): void {
  try {
    advance(state, stages);
  } catch {
    fail(state, STATUS_STAGE_FAILED);
  }
}

function advance(state: Ar5HandshakeState, stages: Ar5HandshakeStages): void {
  if (state.stage === HANDSHAKE_STAGE.openSocket) {
    stages.openSocket();
    state.socketOpen = true;
    state.stage = HANDSHAKE_STAGE.sendHeader;
  }
  if (state.stage === HANDSHAKE_STAGE.sendHeader) {
    stages.sendHeader(handshakeHeader());
    state.stage = HANDSHAKE_STAGE.awaitStatus;
    state.headerSentAt = stages.now();
  }
  if (state.stage === HANDSHAKE_STAGE.awaitStatus) {
    if (!stages.available(1)) {
      failIfLost(state, stages);
      return;
    }
    const status = new ByteBuf(stages.read(1)).readByte();
    if (status !== STATUS_ACCEPTED) {
      fail(state, status);
      return;
    }
    state.stage = HANDSHAKE_STAGE.awaitSizes;
  }
  if (state.stage === HANDSHAKE_STAGE.awaitSizes) {
    if (!stages.available(PREFETCH_BYTES)) {
      failIfLost(state, stages);
      return;
    }
    const sizes = new ByteBuf(stages.read(PREFETCH_BYTES));
    for (let i = 0; i < PREFETCH_SIZES; i++) stages.setPrefetchSize(i, sizes.readInt());
    stages.attachStream(!state.loggedIn);
    state.socketOpen = false;
    state.stage = HANDSHAKE_STAGE.openSocket;
  }
}

/** Whether the rest of the answer is still to be hoped for. */
function failIfLost(state: Ar5HandshakeState, stages: Ar5HandshakeStages): void {
  if (!stages.isOpen()) {
    fail(state, STATUS_STAGE_FAILED);
    return;
  }
  if (stages.now() - state.headerSentAt <= REPLY_LIMIT_MS) return;
  fail(state, STATUS_TIMED_OUT);
  // A late answer to this header would pass for the answer to the next one.
  stages.closeSocket();
}

function fail(state: Ar5HandshakeState, status: number): void {
  state.socketOpen = false;
  state.stage = HANDSHAKE_STAGE.openSocket;
  state.queueAttempts++;
  state.queueStatus = status;
}
