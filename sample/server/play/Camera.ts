// Takes hold of the player's camera for a moment, and gives it back.
import {
  followWithCamera,
  lockCamera,
  releaseCamera,
  type Shake,
  shakeCamera,
} from "../packets/guidance";
import type { Tile } from "../packets/packet";
import type { Player } from "./Player";

/** The client turns to a point at once from this speed on. */
const AT_ONCE = 100;
/** No NPC has this index: the camera goes back to the player. */
const NOBODY = { npc: 0 };
/** In tiles. What is farther away may not be in the client's scene. */
const NEARBY = 24;
/** In server ticks. */
const GLANCE = 7;
const TREMOR = 5;

export class Camera {
  private readonly player: Player;
  private ticksLeft = 0;

  constructor(player: Player) {
    this.player = player;
  }

  /** Shows somebody who is in sight. */
  glanceAt(whom: Parameters<typeof followWithCamera>[0]): void {
    this.player.send(followWithCamera(whom, 0));
    this.ticksLeft = GLANCE;
  }

  /** Stays where it is while the player goes on. */
  stay(): void {
    this.player.send(lockCamera(this.player.body.inScene(this.player.body.spot()), 0, 0, 0));
    this.ticksLeft = GLANCE;
  }

  /** From then on the player looks towards this tile of the world, wherever it lies. */
  turnTo({ x, y }: Tile): void {
    const { body } = this.player;
    const spot = body.spot();
    const [across, up] = [x - spot.x, y - spot.y];
    const share = Math.min(1, NEARBY / Math.max(Math.abs(across), Math.abs(up)));
    const point = {
      x: spot.x + Math.round(across * share),
      y: spot.y + Math.round(up * share),
    };
    this.player.send(lockCamera(body.inScene(point), 0, 0, AT_ONCE), releaseCamera());
  }

  shake(...shakes: readonly Shake[]): void {
    this.player.send(...shakes.map(shakeCamera));
    this.ticksLeft = TREMOR;
  }

  giveBack(): void {
    if (this.ticksLeft > 0) this.player.send(followWithCamera(NOBODY, 0), releaseCamera());
    this.ticksLeft = 0;
  }

  tick(): void {
    if (this.ticksLeft === 1) this.giveBack();
    else if (this.ticksLeft > 0) this.ticksLeft--;
  }
}
