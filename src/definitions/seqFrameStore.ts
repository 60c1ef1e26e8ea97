import { ByteBuf } from "../io/ByteBuf";
import {
  decodeFrameGroup,
  decodeSeqBase,
  decodeVnFrame,
  FRAME_742_BOUNDARY,
  FRAME_FORMAT_667,
  FRAME_FORMAT_742,
  FRAME_FORMAT_VARN,
  frameFileOf,
  frameGroupOf,
  type SeqFrame,
  vnFrameBaseId,
} from "../rendering/models/poses/seqFrame";

/** All answer null while the file can't be had. */
interface SeqFrameSource {
  /** The file with all frames of a group of the middle editions. */
  groupFile(format: number, group: number): Uint8Array | null;
  vnFrame(group: number, file: number): Uint8Array | null;
  vnBase(baseId: number): Uint8Array | null;
}

interface FormatFrames {
  readonly frames: Map<number, SeqFrame>;
  /** The groups, and the frames of the vintage edition, that will give no more than they have. */
  readonly spent: Set<number>;
}

const noFrames = (): FormatFrames => ({ frames: new Map(), spent: new Set() });

/** Decodes frames when they are first asked for, and keeps them. */
export class SeqFrameStore {
  private readonly source: SeqFrameSource;
  private readonly older = noFrames();
  private readonly newer = noFrames();
  private readonly vintage = noFrames();

  constructor(source: SeqFrameSource) {
    this.source = source;
  }

  /** How many frames are held. */
  get size(): number {
    return this.older.frames.size + this.newer.frames.size + this.vintage.frames.size;
  }

  /** Null for a frame that isn't there, or not yet, or that is malformed. */
  get(frameId: number, format: number): SeqFrame | null {
    const isVintage = format === FRAME_FORMAT_VARN;
    const isNewer = format === FRAME_FORMAT_742 || frameGroupOf(frameId) >= FRAME_742_BOUNDARY;
    const held = isVintage ? this.vintage : isNewer ? this.newer : this.older;
    const frame = held.frames.get(frameId);
    if (frame) return frame;
    const file = isVintage ? frameId : frameGroupOf(frameId);
    if (held.spent.has(file)) return null;
    try {
      return isVintage ? this.loadVintage(frameId) : this.loadGroup(frameId, held);
    } catch {
      held.spent.add(file);
      return null;
    }
  }

  clear(): void {
    for (const { frames, spent } of [this.older, this.newer, this.vintage]) {
      frames.clear();
      spent.clear();
    }
  }

  private loadGroup(frameId: number, { frames, spent }: FormatFrames): SeqFrame | null {
    const group = frameGroupOf(frameId);
    const isNewer = frames === this.newer.frames;
    const bytes = this.source.groupFile(isNewer ? FRAME_FORMAT_742 : FRAME_FORMAT_667, group);
    if (!bytes) return null;
    spent.add(group);
    for (const [id, frame] of decodeFrameGroup(group, bytes, isNewer)) frames.set(id, frame);
    return frames.get(frameId) ?? null;
  }

  private loadVintage(frameId: number): SeqFrame | null {
    const bytes = this.source.vnFrame(frameGroupOf(frameId), frameFileOf(frameId));
    if (!bytes || bytes.length < 2) return null;
    const baseBytes = this.source.vnBase(vnFrameBaseId(bytes));
    if (!baseBytes) return null;
    const frame = decodeVnFrame(bytes, decodeSeqBase(ByteBuf.wrap(baseBytes), false));
    this.vintage.frames.set(frameId, frame);
    return frame;
  }
}
