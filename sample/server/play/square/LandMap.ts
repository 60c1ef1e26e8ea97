// The map of the land as the player holds it: all of it, or a part from nearby. It also points the way.
import { interfaces } from "../../../content/interfaces";
import {
  COME_CLOSER,
  DIRECTIONS,
  EDGES,
  edgeOf,
  FOLD_UP,
  HERE,
  HERE_SIZE,
  LAND_MAP,
  LANDMARKS,
  lookOf,
  ROOM,
  SHEET,
  SHEET_SIZES,
  STEP_BACK,
  showOf,
  VIEW,
} from "../../../content/interfaces/square/landMap";
import { LAND } from "../../../content/land/places";
import { inWorld } from "../../../content/land/squares";
import {
  colourComponent,
  hideComponent,
  moveComponent,
  resizeComponent,
} from "../../packets/components";
import type { Tile } from "../../packets/packet";
import type { Camera } from "../Camera";
import type { Player } from "../Player";

/** How far an edge moves the sheet, in tiles. */
const STEP = 24;
const VILLAGE = LANDMARKS[0];
const ORIGIN = inWorld({ x: 0, y: 0 });

export class LandMap {
  private readonly player: Player;
  private isColoured = false;
  private size: number = SHEET_SIZES.whole;
  /** The tile of the land in the middle of what is seen. */
  private middle: Tile = VILLAGE;

  constructor(player: Player) {
    this.player = player;
  }

  unfold(): void {
    const { player } = this;
    if (!this.isColoured) {
      for (const [id, colour] of interfaces.coloursOf(LAND_MAP)) {
        player.send(colourComponent(id, colour));
      }
      this.isColoured = true;
    }
    this.stepBack();
  }

  /** Answers whether it was something on the map. */
  press(button: number, camera: Camera): boolean {
    const shown = LANDMARKS.find((_, at) => showOf(at) === button);
    const wanted = LANDMARKS.find((_, at) => lookOf(at) === button);
    const direction = DIRECTIONS.find((_, at) => edgeOf(at) === button);
    if (shown) this.comeCloser(shown);
    else if (wanted) this.lookTowards(wanted, camera);
    else if (direction) {
      const { x, y } = this.middle;
      this.moveTo({ x: x + direction.x * STEP, y: y + direction.y * STEP });
    } else if (button === COME_CLOSER) this.comeCloser(this.spot());
    else if (button === STEP_BACK) this.stepBack();
    else if (button === FOLD_UP) this.player.screens.close();
    else return false;
    return true;
  }

  private comeCloser(to: Tile): void {
    this.resize(SHEET_SIZES.close);
    this.moveTo(to);
  }

  private stepBack(): void {
    this.resize(SHEET_SIZES.whole);
    this.moveTo({ x: LAND / 2, y: LAND / 2 });
  }

  /** Whatever is on the sheet takes its new place when the map opens, so it is closed before. */
  private resize(size: number): void {
    const isClose = size === SHEET_SIZES.close;
    const { player } = this;
    this.size = size;
    player.send(
      resizeComponent(SHEET, size, size),
      hideComponent(EDGES, !isClose),
      hideComponent(COME_CLOSER, isClose),
      hideComponent(STEP_BACK, !isClose),
    );
    player.screens.close();
    player.screens.open(LAND_MAP);
    const { x, y } = this.spot();
    const half = HERE_SIZE >> 1;
    const here = this.onSheet({ x: x + 0.5, y: y + 0.5 });
    player.send(moveComponent(HERE, { x: here.x - half, y: here.y - half }));
  }

  /** The view never leaves the sheet. */
  private moveTo(tile: Tile): void {
    const seen = { x: (VIEW.width / this.size) * LAND, y: (VIEW.height / this.size) * LAND };
    const within = (at: number, length: number) =>
      Math.min(Math.max(at, length / 2), LAND - length / 2);
    this.middle = { x: within(tile.x, seen.x), y: within(tile.y, seen.y) };
    const { x, y } = this.onSheet(this.middle);
    this.player.send(
      moveComponent(SHEET, { x: ROOM + VIEW.width / 2 - x, y: ROOM + VIEW.height / 2 - y }),
    );
  }

  private onSheet({ x, y }: Tile): Tile {
    return {
      x: Math.floor((x / LAND) * this.size),
      y: Math.floor((1 - y / LAND) * this.size),
    };
  }

  private lookTowards({ name, x, y }: (typeof LANDMARKS)[number], camera: Camera): void {
    this.player.screens.close();
    camera.turnTo(inWorld({ x, y }));
    this.player.say(`${name} lies over there.`);
  }

  /** The player's tile of the land. */
  private spot(): Tile {
    const { x, y } = this.player.body.spot();
    return { x: x - ORIGIN.x, y: y - ORIGIN.y };
  }
}
