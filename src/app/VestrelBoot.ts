import { Ar5DiskCache } from "../cache/Ar5DiskCache";
import type { MasterIndexRequest } from "../cache/Ar5MasterIndex";
import {
  type CacheFileSystem,
  diskStoreFor,
  type OpenedCacheFiles,
  openCacheFiles,
} from "../cache/cacheFiles";
import { ContainerDecoder } from "../cache/container";
import { setPrefetchSize } from "../cache/prefetch";
import type { Ar5HandshakeState } from "../cache/server/ar5Handshake";
import {
  type Ar5LaneCounts,
  type Ar5Request,
  isUrgentsFull,
  newAr5QueueState,
  notifyAr5Error,
  requestGroup,
} from "../cache/server/ar5Queue";
import type { Ar5StatusState } from "../cache/server/ar5Status";
import {
  bumpPercentage,
  initialise,
  type LoadCallbacks,
  type LoadState,
  loadProcess,
  newLoadState,
} from "../client/loadProcess";
import type { Transport } from "../net/transport";
import { type AccountSlots, emptySlots } from "../ui/login/accounts";
import { type DarkThemeArt, darkThemeSpriteBytes } from "../ui/settings/darkTheme";
import { Ar5Boot } from "./Ar5Boot";
import { Ar5Session } from "./Ar5Session";
import { type Ar5TickStages, tickAr5 } from "./ar5Process";
import type { ClientLoadStages, LoadSettings } from "./clientLoad";
import { clientLoadStages, type LoadedClient, type LoadHost } from "./clientLoadStages";
import { updatePlayerMenu } from "./playerMenuRoot";

const GAME_STATE_STARTING = -1;
/** What mounting one archive adds to the load percentage. */
const PERCENT_PER_ARCHIVE = 3;
const PERCENT_PER_SPRITE_FILE = 1;

/** The cache archive that holds the other archives' tables and, as the group of its own id, their index. */
const TABLE_ARCHIVE = 255;

/** `playerMenuHeads` before the saved accounts have been put into the menu. */
const NO_PLAYER_MENU = -1;

export interface BootOptions {
  /** The cache server. */
  readonly host: string;
  readonly port?: number | undefined;
  readonly connectTimeoutMs?: number | undefined;
  readonly now?: (() => number) | undefined;
  readonly transport: Transport;
  readonly files: CacheFileSystem;
  readonly load: LoadHost;
  readonly loadSettings?: Partial<LoadSettings> | undefined;
  /** The saved accounts, whose heads the login screen shows. */
  readonly accounts?: (() => AccountSlots) | undefined;
  readonly report?: ((message: string) => void) | undefined;
  /** Told why the cache server is given up for good. */
  readonly crash?: ((reason: string) => void) | undefined;
}

interface BootProgress {
  /** Index of the current load stage, as text. */
  readonly stage: string;
  readonly text: string;
  /** The raw percentage: it ends past 100. */
  readonly percentage: number;
  readonly gameState: number;
  readonly finished: boolean;
}

/** The cache network at one moment, for diagnostics. */
export interface Ar5State {
  readonly alive: boolean;
  readonly sockets: number;
  readonly attached: boolean;
  readonly handshakeStage: number;
  readonly streamOpen: boolean;
  readonly queueAttempts: number;
  readonly queueStatus: number;
  readonly statusAttempts: number;
  readonly nextAttempt: number;
  readonly active: number;
  readonly pending: number;
  readonly normalsActive: number;
  readonly urgentsActive: number;
  readonly lanes: Ar5LaneCounts;
  /** Each request as "u 16:3": its lane (a capital while it waits to be sent), archive and group. */
  readonly inFlight: readonly string[];
  readonly current: string | null;
}

/**
 * Owns all that the client needs from the cache. Its tick advances the cache protocol for as long as
 * the page lives and, until loading has finished, the current load stage.
 */
export class VestrelBoot {
  readonly session: Ar5Session;
  readonly files: OpenedCacheFiles;
  readonly queue = newAr5QueueState();
  readonly handshake: Ar5HandshakeState = {
    stage: 0,
    headerSentAt: 0,
    socketOpen: false,
    queueAttempts: 0,
    queueStatus: 0,
    loggedIn: false,
  };
  readonly status: Ar5StatusState = {
    connectAttempts: 0,
    nextAttempt: 0,
    queueAttempts: 0,
    queueStatus: 0,
    isLoading: false,
  };
  readonly diskCache = new Ar5DiskCache();
  readonly decoder = new ContainerDecoder();
  readonly boot: Ar5Boot;
  readonly stages: ClientLoadStages;
  readonly assets: LoadedClient;
  readonly load: LoadState = newLoadState();
  readonly clock: () => number;
  readonly report: (message: string) => void;
  readonly crash: (reason: string) => void;
  readonly loadSettings: LoadSettings;
  readonly darkTheme: DarkThemeArt | null;
  gameState = GAME_STATE_STARTING;
  finished = false;
  /** How many saved accounts the login screen's menu shows; -1 until it has been built. */
  playerMenuHeads = NO_PLAYER_MENU;

  /** Has the interfaces and the textures as they were before anybody played. */
  readonly renewGameData: () => void;
  private readonly loadCallbacks: LoadCallbacks;
  private readonly accounts: () => AccountSlots;
  private readonly tickStages: Ar5TickStages;
  private readonly tickStagesWithProviders: Ar5TickStages;

  /** Opens the cache files and connects to the cache server; fails when that can't be reached. */
  static async start(options: BootOptions): Promise<VestrelBoot> {
    const files = openCacheFiles(options.files);
    const { host, port, connectTimeoutMs, now, report } = options;
    const session = await Ar5Session.connect(options.transport, {
      host,
      port,
      connectTimeoutMs,
      now,
      report,
    });
    const boot = new VestrelBoot(session, files, options);
    initialise(boot.load);
    boot.report(`cache opened (${files.deleted.length} files reset); AR5 socket open`);
    return boot;
  }

  private constructor(session: Ar5Session, files: OpenedCacheFiles, options: BootOptions) {
    this.session = session;
    this.files = files;
    this.clock = options.now ?? Date.now;
    this.report = options.report ?? (() => {});
    this.crash = options.crash ?? raiseCrash;
    this.darkTheme = options.load.darkTheme ?? null;
    this.loadSettings = {
      lowDetail: false,
      customCursors: false,
      localGameServer: false,
      ...options.loadSettings,
    };
    this.accounts = options.accounts ?? emptySlots;
    const { stages, assets, renewGameData } = clientLoadStages({
      ...options.load,
      restoreAccount: () => {
        options.load.restoreAccount?.();
        this.showAccounts();
      },
    });
    this.stages = stages;
    this.assets = assets;
    this.renewGameData = renewGameData;
    this.boot = this.createAr5Boot();
    this.loadCallbacks = this.createLoadCallbacks();
    this.tickStages = {
      crash: (reason) => this.crash(reason),
      onPrefetchSize: (index, size) => setPrefetchSize(this.boot.prefetch, index, size),
    };
    this.tickStagesWithProviders = {
      ...this.tickStages,
      processMasterIndex: () => this.boot.process(),
    };
  }

  private createAr5Boot(): Ar5Boot {
    const doubted = new Set<number>();
    return new Ar5Boot({
      queue: this.queue,
      queueStages: this.session.queueStages(),
      diskCache: this.diskCache,
      decompress: (container) => this.decoder.decode(container),
      now: () => this.clock(),
      // A table with wrong sums would have one to tell for every group.
      reportCrcMismatch: (archive, group, received, expected) => {
        if (doubted.has(archive)) return;
        doubted.add(archive);
        this.report(
          `group ${group} of archive ${archive} has the CRC ${received}, and its table says ${expected}`,
        );
      },
      dataStoreFor: (archive) => diskStoreFor(this.files, archive),
      onArchiveMounted: () => this.bumpPercentage(PERCENT_PER_ARCHIVE),
      masterIndexStages: {
        urgentsFull: () => isUrgentsFull(this.queue),
        requestMasterIndex: () => this.requestMasterIndex(),
      },
    });
  }

  private requestMasterIndex(): MasterIndexRequest {
    const request = requestGroup(this.queue, TABLE_ARCHIVE, TABLE_ARCHIVE, 0, true);
    return {
      get downloading() {
        return request.downloading;
      },
      data() {
        if (!request.packet) throw new Error("the master index has not arrived yet");
        return request.packet.data;
      },
      reject: () => notifyAr5Error(this.queue, this.session.queueStages(), request),
    };
  }

  private createLoadCallbacks(): LoadCallbacks {
    const { boot } = this;
    return {
      initSystem: () => boot.initSystem(),
      initArchives: () => boot.initArchives(),
      initPrefetches: () => boot.initPrefetches(),
      initSprites: () =>
        boot.initSprites(
          () => this.bumpPercentage(PERCENT_PER_SPRITE_FILE),
          (id) => darkThemeSpriteBytes(this.darkTheme, id),
        ),
      initSpritesHm2: () => boot.initSpritesHm2(),
      initMisc: () => boot.initMisc(this.loadSettings, this.stages),
      initConfigs: () => boot.initConfigs(),
      cleanup: () => {
        const state = { gameState: this.gameState, isLoading: false };
        this.finished = boot.cleanUp(state);
        this.gameState = state.gameState;
        return this.finished;
      },
    };
  }

  /** Brings the heads on the login screen up to date with the saved accounts. */
  showAccounts(): void {
    const { interfaces } = this.assets;
    if (interfaces) this.playerMenuHeads = updatePlayerMenu({ interfaces, slots: this.accounts });
  }

  /** The network goes first: what it brings, the load stage can use in the same tick. */
  tick(): void {
    this.diskCache.drain();
    this.tickAr5();
    if (!this.finished) this.tickLoad();
  }

  tickAr5(): void {
    tickAr5(this, this.boot.masterIndex ? this.tickStagesWithProviders : this.tickStages);
  }

  tickLoad(): void {
    loadProcess(this.load, this.loadCallbacks);
  }

  bumpPercentage(by: number): void {
    bumpPercentage(this.load, by);
  }

  close(): void {
    this.session.close();
  }

  get progress(): BootProgress {
    const { stage, text, percentage } = this.load;
    const { gameState, finished } = this;
    return { stage: String(stage), text, percentage, gameState, finished };
  }

  get archives(): Ar5Boot["archives"] {
    return this.boot.archives;
  }

  get sizes(): Ar5Boot["sizes"] {
    return this.boot.sizes;
  }

  get sprites(): Ar5Boot["sprites"] {
    return this.boot.sprites;
  }

  get loaded(): Ar5Boot["loaded"] {
    return this.boot.loaded;
  }

  get ar5Alive(): boolean {
    return this.session.live;
  }

  get ar5State(): Ar5State {
    const { queue, handshake, status, session } = this;
    const { urgentsActive, normalsActive, urgentsPending, normalsPending } = queue;
    return {
      alive: session.live,
      sockets: session.connectCount,
      attached: session.streamAttached,
      handshakeStage: handshake.stage,
      streamOpen: queue.streamOpen,
      queueAttempts: queue.connectAttempts,
      queueStatus: queue.connectStatus,
      statusAttempts: status.queueAttempts,
      nextAttempt: status.nextAttempt,
      active: urgentsActive.length + normalsActive.length,
      pending: urgentsPending.length + normalsPending.length,
      normalsActive: normalsActive.length,
      urgentsActive: urgentsActive.length,
      lanes: { ...queue.lanes },
      inFlight: [
        ...urgentsActive.map((request) => `u ${groupText(request)}`),
        ...normalsActive.map((request) => `n ${groupText(request)}`),
        ...urgentsPending.map((request) => `U ${groupText(request)}`),
        ...normalsPending.map((request) => `N ${groupText(request)}`),
      ],
      current: queue.current && groupText(queue.current),
    };
  }
}

const groupText = ({ archive, group }: Ar5Request): string => `${archive}:${group}`;

function raiseCrash(reason: string): never {
  throw new Error(`client.crash(${reason})`);
}
