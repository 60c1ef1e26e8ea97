import {
  isMasterIndexReady,
  type MasterIndexStages,
  type MasterIndexState,
  newMasterIndexState,
  processMasterIndex,
} from "../cache/Ar5MasterIndex";
import { type Ar5Archives, type Ar5Ports, mountArchives } from "../cache/mountArchives";
import { newPrefetchState, type PrefetchArchives, processPrefetch } from "../cache/prefetch";
import type { SpriteStores } from "../cache/sprites/SpriteStore";
import { initSpriteHm2, initSpriteStores, newSpriteHm2State } from "../cache/sprites/spriteBoot";
import type { ConfigSizes } from "../definitions/ConfigSource";
import { type ClientLoadStages, type LoadSettings, loadClient } from "./clientLoad";
import { initConfigSizes } from "./configSizes";

/** What the last stage writes; from then on frames may reach the screen. */
const GAME_STATE_LOGIN_SCREEN = 10;

const PREFETCH_COMPLETE = 100;

interface Ar5BootPorts extends Omit<Ar5Ports, "masterIndex"> {
  readonly masterIndexStages: MasterIndexStages;
}

/**
 * The cache side of loading: the body of every load stage, and what the stages make. Each body answers
 * whether its stage is done and is asked again in the next tick when it isn't.
 */
export class Ar5Boot {
  readonly ports: Ar5BootPorts;
  masterIndex: MasterIndexState | null = null;
  archives: Ar5Archives | null = null;
  /** There from the start: the handshake tells the sizes before any archive is mounted. */
  readonly prefetch = newPrefetchState();
  sprites: SpriteStores | null = null;
  readonly spriteHm2 = newSpriteHm2State();
  sizes: ConfigSizes | null = null;
  /** Whether the client load went well; null until it has run. */
  loaded: boolean | null = null;

  constructor(ports: Ar5BootPorts) {
    this.ports = ports;
  }

  initSystem(): boolean {
    const { masterIndexStages } = this.ports;
    this.masterIndex ??= newMasterIndexState(masterIndexStages);
    return isMasterIndexReady(this.masterIndex, masterIndexStages);
  }

  initArchives(): boolean {
    if (!this.masterIndex) {
      throw new Error("init_archives ran before init_system: the master index is not built");
    }
    this.archives = mountArchives({ ...this.ports, masterIndex: this.masterIndex });
    return true;
  }

  /** Asking is what downloads: each call asks for every group that the prefetched archives lack. */
  initPrefetches(): boolean {
    const archives = prefetchArchives(this.requireArchives("init_prefetches"));
    return processPrefetch(this.prefetch, archives) >= PREFETCH_COMPLETE;
  }

  initSprites(onFile?: () => void, spriteOverride?: (id: number) => Uint8Array | null): boolean {
    const { dats } = this.requireArchives("init_sprites");
    this.sprites = initSpriteStores(dats, onFile, spriteOverride);
    return true;
  }

  initSpritesHm2(): boolean {
    const archives = this.requireArchives("init_sprites_hm2");
    return initSpriteHm2(this.spriteHm2, archives.sprites_hm2);
  }

  /** A failed client load doesn't hold up the stages: the player is shown the error screen. */
  initMisc(settings: LoadSettings, stages: ClientLoadStages): boolean {
    this.loaded = loadClient(this.requireArchives("init_misc").dats, settings, stages);
    return true;
  }

  initConfigs(): boolean {
    this.sizes = initConfigSizes(this.requireArchives("init_configs"));
    return true;
  }

  cleanUp(state: { gameState: number; isLoading: boolean }): boolean {
    state.gameState = GAME_STATE_LOGIN_SCREEN;
    state.isLoading = false;
    return true;
  }

  /** One tick of the archives' providers. */
  process(): void {
    if (this.masterIndex) processMasterIndex(this.masterIndex);
  }

  private requireArchives(stage: string): Ar5Archives {
    if (this.archives) return this.archives;
    throw new Error(`${stage} ran before init_archives: the archives are not mounted`);
  }
}

const prefetchArchives = (archives: Ar5Archives): PrefetchArchives => ({
  TEXTURES: archives.textures,
  CONFIG_VN: archives.config_vn,
  CONFIG_667: archives.config_667,
  CONFIG_742: archives.config_742,
  CONFIG_ITEMS_HM3: archives.config_items_hm3,
  DATS: archives.dats,
});
