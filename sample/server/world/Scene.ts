// The part of the world that a client has loaded: 104 tiles either way. It has to move before the
// player gets near its border.
import type { GamePacket, Tile } from "../packets/packet";
import type { Realm } from "./World";

const SIZE = 104;
const CHUNK = 8;
const CENTRE_CHUNK = 6;
/** The client shows 25 tiles around its camera. */
const MARGIN = 26;

export class Scene {
  realm: Realm;
  private corner: Tile;

  constructor(realm: Realm, player: Tile) {
    this.realm = realm;
    this.corner = cornerFor(player);
  }

  /** The packet that loads this scene. */
  load(): GamePacket {
    const { x, y } = this.corner;
    return this.realm.load({ x: x / CHUNK + CENTRE_CHUNK, y: y / CHUNK + CENTRE_CHUNK });
  }

  /** Moves with the player; answers the packet for that if it has to. */
  follow(player: Tile): GamePacket | undefined {
    const { x, y } = this.tile(player);
    if (Math.min(x, y) >= MARGIN && Math.max(x, y) < SIZE - MARGIN) return undefined;
    this.corner = cornerFor(player);
    return this.load();
  }

  /** A tile of the world as the client counts them. */
  tile({ x, y }: Tile): Tile {
    return { x: x - this.corner.x, y: y - this.corner.y };
  }

  /** The client forgets what leaves it, but not what comes to lie on its outermost tiles. */
  shows(tile: Tile): boolean {
    const { x, y } = this.tile(tile);
    return Math.min(x, y) >= 0 && Math.max(x, y) < SIZE;
  }
}

const cornerFor = ({ x, y }: Tile): Tile => ({
  x: firstChunk(x) * CHUNK,
  y: firstChunk(y) * CHUNK,
});

const firstChunk = (tile: number): number => Math.floor(tile / CHUNK) - CENTRE_CHUNK;
