import type { Model } from "../rendering/models/model";
import type { Player } from "./Player";
import { type ComposedBody, isSameLook } from "./playerBody";

/** More than ever show at once. Beyond this, the body goes that was drawn the longest time ago. */
const MAX_BODIES = 600;

interface Held {
  readonly body: ComposedBody;
  lastUse: number;
}

/**
 * Bodies of players by key. A key can have several bodies, as players with the same one may still look
 * different.
 */
export class PlayerModelCache {
  /** The lit auras that players wear, by item and gender. */
  readonly auras = new Map<string, Model>();
  private readonly bodies = new Map<bigint, readonly Held[]>();
  private readonly lastDrawn = new WeakMap<Player, ComposedBody>();
  private count = 0;
  private uses = 0;

  get size(): number {
    return this.count;
  }

  /** The body with this look; without one, any that has the key. */
  get(uid: bigint, look?: Int32Array): ComposedBody | null {
    const found = this.bodies.get(uid)?.find(({ body }) => !look || isSameLook(body.look, look));
    if (!found) return null;
    found.lastUse = ++this.uses;
    return found.body;
  }

  /** Replaces the body with the same look. */
  put(uid: bigint, body: ComposedBody): void {
    const held = this.bodies.get(uid) ?? [];
    const others = held.filter((other) => !isSameLook(other.body.look, body.look));
    this.bodies.set(uid, [...others, { body, lastUse: ++this.uses }]);
    this.count += others.length + 1 - held.length;
    if (this.count > MAX_BODIES) this.remove(this.leastUsed());
  }

  remove(uid: bigint): void {
    this.count -= this.bodies.get(uid)?.length ?? 0;
    this.bodies.delete(uid);
  }

  clear(): void {
    this.bodies.clear();
    this.auras.clear();
    this.count = 0;
  }

  /** Remembers what was drawn for a player, whatever becomes of it here. */
  noteDrawn(player: Player, body: ComposedBody): void {
    if (this.lastDrawn.get(player) !== body) this.lastDrawn.set(player, body);
  }

  drawnFor(player: Player): ComposedBody | null {
    return this.lastDrawn.get(player) ?? null;
  }

  private leastUsed(): bigint {
    let least = Number.POSITIVE_INFINITY;
    let leastUid = 0n;
    for (const [uid, held] of this.bodies) {
      const lastUse = Math.max(...held.map((each) => each.lastUse));
      if (lastUse >= least) continue;
      least = lastUse;
      leastUid = uid;
    }
    return leastUid;
  }
}
