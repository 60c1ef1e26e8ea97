// The cache protocol's request queue: two lanes of requests, written in order and answered one at a
// time in blocks. Driven once a tick, it reads only what has arrived and never waits.
//
// Request:  lane (1: urgent 1, normal 0) | archive (1) | group (4)
// Response: archive (1) | group (4) | settings (1: bit 7 normal lane, else compression) | size (4)
//           | body
//
// A response is cut into blocks of 102,400 bytes, the header included; each block after the first
// starts with a separator byte of 255. The server masks all it sends with the latest key.
import { ByteBuf } from "../../io/ByteBuf";

const URGENT_LANE_SIZE = 50;
const NORMAL_LANE_SIZE = 20;

const OPCODE_NORMAL = 0;
const OPCODE_URGENT = 1;
const OPCODE_PRIORITY_HIGH = 2;
const OPCODE_PRIORITY_LOW = 3;
const OPCODE_XOR_KEY = 4;
const OPCODE_CONNECTED = 6;
const CONNECTED_VALUE = 3;
const MESSAGE_SIZE = 6;

const RESPONSE_HEADER_SIZE = 10;
const BLOCK_SIZE = 102_400;
const SEPARATOR = 255;
const NORMAL_LANE_FLAG = 0x80;
/** No group is nearly as large, packed or not: a larger size is damaged. */
export const MAX_GROUP_SIZE = 20 * 1024 * 1024;
/** Compression kind and data length, ahead of every container. */
const CONTAINER_HEAD_SIZE = 5;
/** A compressed container's body starts with its decompressed length, which `size` leaves out. */
const DECOMPRESSED_LENGTH_SIZE = 4;

const MAX_ROUNDS = 100;
const SILENCE_LIMIT_MS = 30_000;
/** A page that was asleep must not wake up to a stream that seems dead. */
const MAX_SILENCE_PER_PASS_MS = 200;

const STATUS_BAD_DATA = -1;
const STATUS_STREAM_FAILURE = -2;

class Ar5QueueFullError extends Error {
  override name = "Ar5QueueFullError";
}

/** One request, shared with whoever made it and polls it. */
export interface Ar5Request {
  readonly archive: number;
  readonly group: number;
  readonly urgent: boolean;
  /** Bytes kept free behind the container. */
  readonly extras: number;
  /** The container as far as it has arrived; null before the response's header. */
  packet: ByteBuf | null;
  /** The stream that brings the response, by its number; 0 before the response's header. */
  stream: number;
  /** The position within the response's current block. */
  chunkOffset: number;
  downloading: boolean;
}

/** Cumulative counters, for diagnostics. */
export interface Ar5LaneCounts {
  urgentsFullTrue: number;
  urgentsFullFalse: number;
  urgentsHighWater: number;
  normalsFullTrue: number;
  normalsFullFalse: number;
  normalsHighWater: number;
  urgentsAdmitted: number;
  normalsAdmitted: number;
}

export interface Ar5QueueState {
  streamOpen: boolean;
  /** How many streams there have been, which is also the number of the current one. */
  streams: number;
  /** Milliseconds of silence so far. */
  latency: number;
  /** When the last pass ran. */
  connectTime: number;
  connectAttempts: number;
  connectStatus: number;
  xorKey: number;
  readonly lanes: Ar5LaneCounts;
  /** Pending requests have yet to be written; active ones await their response. */
  urgentsPending: Ar5Request[];
  urgentsActive: Ar5Request[];
  normalsPending: Ar5Request[];
  normalsActive: Ar5Request[];
  /** The request whose response is being read. */
  current: Ar5Request | null;
  readonly headerBytes: Uint8Array;
  headerPos: number;
}

export interface Ar5QueueStages {
  now(): number;
  /** How many bytes can be read; negative when the stream is closed. */
  available(): number;
  read(destination: Uint8Array, offset: number, length: number): void;
  write(bytes: Uint8Array): void;
  closeStream(): void;
  random?(): number;
}

function newAr5LaneCounts(): Ar5LaneCounts {
  return {
    urgentsFullTrue: 0,
    urgentsFullFalse: 0,
    urgentsHighWater: 0,
    normalsFullTrue: 0,
    normalsFullFalse: 0,
    normalsHighWater: 0,
    urgentsAdmitted: 0,
    normalsAdmitted: 0,
  };
}

export function newAr5QueueState(): Ar5QueueState {
  return {
    streamOpen: false,
    streams: 0,
    latency: 0,
    connectTime: 0,
    connectAttempts: 0,
    connectStatus: 0,
    xorKey: 0,
    lanes: newAr5LaneCounts(),
    urgentsPending: [],
    urgentsActive: [],
    normalsPending: [],
    normalsActive: [],
    current: null,
    headerBytes: new Uint8Array(RESPONSE_HEADER_SIZE),
    headerPos: 0,
  };
}

export function isUrgentsFull({ urgentsPending, urgentsActive, lanes }: Ar5QueueState): boolean {
  const size = urgentsPending.length + urgentsActive.length;
  if (size > lanes.urgentsHighWater) lanes.urgentsHighWater = size;
  const full = size >= URGENT_LANE_SIZE;
  if (full) lanes.urgentsFullTrue++;
  else lanes.urgentsFullFalse++;
  return full;
}

export function isNormalsFull({ normalsPending, normalsActive, lanes }: Ar5QueueState): boolean {
  const size = normalsPending.length + normalsActive.length;
  if (size > lanes.normalsHighWater) lanes.normalsHighWater = size;
  const full = size >= NORMAL_LANE_SIZE;
  if (full) lanes.normalsFullTrue++;
  else lanes.normalsFullFalse++;
  return full;
}

/** Admits a request. Ask whether its lane is full first: a full one refuses. */
export function requestGroup(
  state: Ar5QueueState,
  archive: number,
  group: number,
  extras: number,
  urgent: boolean,
): Ar5Request {
  if (urgent ? isUrgentsFull(state) : isNormalsFull(state)) {
    throw new Ar5QueueFullError(`${urgent ? "Urgent" : "Normal"} requests queue is full!`);
  }
  const request: Ar5Request = {
    archive,
    group,
    urgent,
    extras,
    packet: null,
    stream: 0,
    chunkOffset: 0,
    downloading: true,
  };
  if (urgent) {
    state.lanes.urgentsAdmitted++;
    state.urgentsPending.push(request);
  } else {
    state.lanes.normalsAdmitted++;
    state.normalsPending.push(request);
  }
  return request;
}

/** One pass. False when requests wait without a stream, so that one must be opened. */
export function processAr5Queue(state: Ar5QueueState, stages: Ar5QueueStages): boolean {
  if (state.streamOpen) countSilence(state, stages);
  if (state.streamOpen) {
    try {
      writeRequests(state.urgentsPending, state.urgentsActive, stages);
      writeRequests(state.normalsPending, state.normalsActive, stages);
      readResponses(state, stages);
      return true;
    } catch {
      failStream(state, stages, STATUS_STREAM_FAILURE);
    }
  }
  return (
    state.urgentsPending.length === 0 &&
    state.urgentsActive.length === 0 &&
    state.normalsPending.length === 0 &&
    state.normalsActive.length === 0
  );
}

/** Takes over a stream that has just been opened. */
export function initAr5Queue(
  state: Ar5QueueState,
  stages: Ar5QueueStages,
  prioritised: boolean,
): void {
  state.streamOpen = true;
  state.streams++;
  sendControl(state, stages, OPCODE_CONNECTED, CONNECTED_VALUE);
  sendControl(state, stages, prioritised ? OPCODE_PRIORITY_HIGH : OPCODE_PRIORITY_LOW, 0);
  state.headerPos = 0;
  state.current = null;
  // What was asked for on the last stream is asked for again, ahead of what never was.
  state.urgentsPending = state.urgentsActive.concat(state.urgentsPending);
  state.urgentsActive = [];
  state.normalsPending = state.normalsActive.concat(state.normalsPending);
  state.normalsActive = [];
  // The key takes the first of the message's three value bytes.
  if (state.xorKey !== 0) sendControl(state, stages, OPCODE_XOR_KEY, (state.xorKey & 0xff) << 16);
  state.latency = 0;
  state.connectTime = stages.now();
}

/**
 * Drops the stream whose response failed its check; the next one is masked with a new key. Bad data
 * comes in bursts and may be found late: what the stream has brought besides is no second failure, and
 * a newer stream has no part in it.
 */
export function notifyAr5Error(
  state: Ar5QueueState,
  stages: Ar5QueueStages,
  { stream }: Ar5Request,
): void {
  if (!state.streamOpen || stream !== state.streams) return;
  failStream(state, stages, STATUS_BAD_DATA);
  const random = stages.random?.() ?? Math.random();
  state.xorKey = Math.floor(random * 255) + 1;
}

function countSilence(state: Ar5QueueState, stages: Ar5QueueStages): void {
  const now = stages.now();
  // The clock is the wall clock, which may be set back.
  const passed = Math.max(0, (now - state.connectTime) | 0);
  state.latency += Math.min(passed, MAX_SILENCE_PER_PASS_MS);
  state.connectTime = now;
  if (state.latency > SILENCE_LIMIT_MS) closeStream(state, stages);
}

function closeStream(state: Ar5QueueState, stages: Ar5QueueStages): void {
  try {
    stages.closeStream();
  } catch {
    // It is given up either way.
  }
  state.streamOpen = false;
}

function failStream(state: Ar5QueueState, stages: Ar5QueueStages, status: number): void {
  closeStream(state, stages);
  state.connectAttempts++;
  state.connectStatus = status;
}

function sendControl(
  state: Ar5QueueState,
  stages: Ar5QueueStages,
  opcode: number,
  value: number,
): void {
  if (!state.streamOpen) return;
  try {
    stages.write(new ByteBuf(MESSAGE_SIZE).writeByte(opcode).writeMedium(value).data);
  } catch {
    failStream(state, stages, STATUS_STREAM_FAILURE);
  }
}

function writeRequests(pending: Ar5Request[], active: Ar5Request[], stages: Ar5QueueStages): void {
  while (pending.length > 0) {
    const request = pending[0];
    const message = new ByteBuf(MESSAGE_SIZE)
      .writeByte(request.urgent ? OPCODE_URGENT : OPCODE_NORMAL)
      .writeByte(request.archive)
      .writeInt(request.group);
    stages.write(message.data);
    pending.shift();
    active.push(request);
  }
}

function readResponses(state: Ar5QueueState, stages: Ar5QueueStages): void {
  for (let round = 0; round < MAX_ROUNDS; round++) {
    const available = stages.available();
    if (available < 0) throw new Error("the cache stream is closed");
    if (available === 0) return;
    state.latency = 0;
    const { current } = state;
    if (!current) {
      if (readHeader(state, stages, RESPONSE_HEADER_SIZE, available)) startResponse(state);
    } else if (current.chunkOffset === 0) {
      if (readHeader(state, stages, 1, available)) passSeparator(state, current);
    } else {
      readBody(state, stages, current, available);
    }
  }
}

/** Reads what there is of the next `wanted` header bytes; answers whether they are complete. */
function readHeader(
  state: Ar5QueueState,
  stages: Ar5QueueStages,
  wanted: number,
  available: number,
): boolean {
  const count = Math.min(wanted - state.headerPos, available);
  readUnmasked(state, stages, state.headerBytes, state.headerPos, count);
  state.headerPos += count;
  return state.headerPos === wanted;
}

function startResponse(state: Ar5QueueState): void {
  state.headerPos = 0;
  const header = new ByteBuf(state.headerBytes);
  const archive = header.readUByte();
  const group = header.readInt();
  const settings = header.readUByte();
  const size = header.readInt();

  const active = settings & NORMAL_LANE_FLAG ? state.normalsActive : state.urgentsActive;
  const request = active.find((each) => each.archive === archive && each.group === group);
  if (!request) throw new Error(`the answer ${archive}:${group} was not asked for`);
  if (size < 0 || size > MAX_GROUP_SIZE) {
    throw new Error(`the answer ${archive}:${group} has a size of ${size}`);
  }

  const compression = settings & ~NORMAL_LANE_FLAG;
  const bodySize = compression === 0 ? size : size + DECOMPRESSED_LENGTH_SIZE;
  request.packet = new ByteBuf(CONTAINER_HEAD_SIZE + bodySize + request.extras)
    .writeByte(compression)
    .writeInt(size);
  request.stream = state.streams;
  request.chunkOffset = RESPONSE_HEADER_SIZE;
  state.current = request;
  // An empty container has no body that could complete it later.
  completeIfWhole(state, request, request.packet);
}

function passSeparator(state: Ar5QueueState, current: Ar5Request): void {
  if (state.headerBytes[0] === SEPARATOR) {
    current.chunkOffset = 1;
    state.headerPos = 0;
  } else {
    // The server has dropped this response: the byte is the first of the next one's header.
    state.current = null;
  }
}

function readBody(
  state: Ar5QueueState,
  stages: Ar5QueueStages,
  request: Ar5Request,
  available: number,
): void {
  const { packet } = request;
  if (!packet) throw new Error("a response without its header");
  const count = Math.min(
    BLOCK_SIZE - request.chunkOffset,
    packet.capacity - request.extras - packet.pos,
    available,
  );
  readUnmasked(state, stages, packet.data, packet.pos, count);
  packet.pos += count;
  request.chunkOffset += count;
  if (!completeIfWhole(state, request, packet) && request.chunkOffset === BLOCK_SIZE) {
    request.chunkOffset = 0;
  }
}

function completeIfWhole(state: Ar5QueueState, request: Ar5Request, packet: ByteBuf): boolean {
  if (packet.pos < packet.capacity - request.extras) return false;
  const active = request.urgent ? state.urgentsActive : state.normalsActive;
  active.splice(active.indexOf(request), 1);
  request.downloading = false;
  state.current = null;
  return true;
}

function readUnmasked(
  state: Ar5QueueState,
  stages: Ar5QueueStages,
  destination: Uint8Array,
  offset: number,
  count: number,
): void {
  stages.read(destination, offset, count);
  const key = state.xorKey;
  if (key === 0) return;
  for (let i = offset, end = offset + count; i < end; i++) destination[i] ^= key;
}
