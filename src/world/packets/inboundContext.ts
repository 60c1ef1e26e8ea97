// What the packets about the world reach of the client.
import type { ItemDefinition } from "../../definitions/item";
import type { NpcDefinition } from "../../definitions/npc";
import type { Player } from "../../entities/Player";
import type { LocClipping } from "../../map/placedLocs";
import type { LocRender } from "../locSpawnRequests";
import type { World } from "../World";
import type { RegionLoad } from "./regionUpdate";
import type { PlayerLocTransform } from "./zoneContext";

/** Built once for each client. A handler leaves out the steps whose port is missing. */
export interface InboundContext {
  readonly world: World;
  readonly npcDefinition: (id: number) => NpcDefinition;
  readonly objectDefinition: (id: number, dataType: number) => LocClipping;
  /** Null when the item doesn't load. Without it, pets in the shape of players stay undressed. */
  readonly itemDefinition?: (id: number) => ItemDefinition | null;
  /** Forgets the model that was composed for a player's former looks. */
  readonly evictPlayerModel?: (uid: bigint) => void;
  /** Begins to load the map of another region. */
  readonly onRegionLoad?: (load: RegionLoad) => void;
  readonly onPlayerLocTransform?: (transform: PlayerLocTransform) => void;
  /** Shows locs that change after their region has loaded. */
  readonly locRender?: LocRender;
  readonly locModelReady?: (id: number, dataType: number) => boolean;
  /** Whether the scene is complete, so that locs may change in it. */
  readonly sceneLoaded?: () => boolean;
  /** Draws a tile's pile of items anew. */
  readonly spawnGroundItem?: (plane: number, x: number, y: number) => void;
  readonly onPublicChat?: (
    player: Player,
    message: string,
    forced: boolean,
    rights: number,
    ironman: number,
  ) => void;
}
