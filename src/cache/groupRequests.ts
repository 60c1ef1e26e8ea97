import { type DiskRequest, diskRequestData } from "./Ar5DiskCache";
import type { GroupCheck } from "./groupVerify";
import type { Ar5Request } from "./server/ar5Queue";

/** A request for a group, wherever the group comes from. */
export type GroupRequest = DiskGroupRequest | NetGroupRequest;

interface AnyGroupRequest {
  readonly fromDisk: boolean;
  readonly urgent: boolean;
  readonly downloading: boolean;
  /** The check of the bytes, begun once they have all arrived. */
  check: GroupCheck | null;
  /** Set when the orphan sweep has found the request finished. */
  dead: boolean;
  data(): Uint8Array | null;
  /** From 0 to 100. */
  progress(): number;
}

export class DiskGroupRequest implements AnyGroupRequest {
  readonly fromDisk = true;
  check: GroupCheck | null = null;
  dead = false;
  private readonly request: DiskRequest;

  constructor(request: DiskRequest) {
    this.request = request;
  }

  get urgent(): boolean {
    return this.request.urgent;
  }

  get downloading(): boolean {
    return this.request.downloading;
  }

  data(): Uint8Array | null {
    return diskRequestData(this.request);
  }

  progress(): number {
    return this.downloading ? 0 : 100;
  }
}

export class NetGroupRequest implements AnyGroupRequest {
  readonly fromDisk = false;
  check: GroupCheck | null = null;
  dead = false;
  readonly request: Ar5Request;

  constructor(request: Ar5Request) {
    this.request = request;
  }

  get urgent(): boolean {
    return this.request.urgent;
  }

  get downloading(): boolean {
    return this.request.downloading;
  }

  /** The container and its spare bytes, or null before the answer has begun. */
  data(): Uint8Array | null {
    return this.request.packet?.data ?? null;
  }

  progress(): number {
    const { packet, extras, downloading } = this.request;
    if (!packet) return 0;
    return downloading ? Math.floor((packet.pos * 100) / (packet.capacity - extras)) : 100;
  }
}
