// Foresees the region that the server is going to name. It keeps the player in the middle of the scene: once
// they have walked some chunks away from there, it moves the scene to where they are then.
import { CHUNK_TILES, SCENE_CHUNKS } from "../map/sceneSize";

/** A scene by its centre, in chunks. */
export interface SceneCentre {
  readonly regionX: number;
  readonly regionY: number;
}

/** What the forecast reads of the world. */
interface Whereabouts extends SceneCentre {
  readonly localPlayer: { readonly pathX: ArrayLike<number>; readonly pathY: ArrayLike<number> };
}

const MIDDLE = SCENE_CHUNKS >> 1;
/** As far as one can go before the scene's edge comes into view. */
const USUAL_REACH = 3;

export class RegionForecast {
  /** How many chunks away from the middle the server lets the player go: it shows when the scene moves. */
  private reach = USUAL_REACH;
  private last: SceneCentre | null = null;

  /** Learns from where the server has moved the scene. */
  note({ regionX, regionY }: SceneCentre): void {
    const { last } = this;
    this.last = { regionX, regionY };
    if (last === null) return;
    const moved = Math.max(Math.abs(regionX - last.regionX), Math.abs(regionY - last.regionY));
    // Who comes from farther away hasn't walked.
    if (moved > 1 && moved < MIDDLE) this.reach = moved;
  }

  /** Where the scene will lie if the player walks on for some tiles; null as long as it will stay. */
  next({ regionX, regionY, localPlayer }: Whereabouts): SceneCentre | null {
    const awayX = Math.floor(localPlayer.pathX[0] / CHUNK_TILES) - MIDDLE;
    const awayY = Math.floor(localPlayer.pathY[0] / CHUNK_TILES) - MIDDLE;
    const { reach } = this;
    if (Math.max(Math.abs(awayX), Math.abs(awayY)) < reach - 1) return null;
    return Math.abs(awayX) >= Math.abs(awayY)
      ? { regionX: regionX + Math.sign(awayX) * reach, regionY: regionY + awayY }
      : { regionX: regionX + awayX, regionY: regionY + Math.sign(awayY) * reach };
  }
}
