// The logged-in client: takes the server's packets, runs the game tick, and sends what the tick wrote.
// It outlives its sessions; each login attaches a new one.
import { type KeyContext, KeyState } from "../input/KeyState";
import { MouseState } from "../input/MouseState";
import type { CipherStream } from "../io/ByteBuf";
import { InboundFramer } from "../protocol/InboundFramer";
import { bindPackets, dispatchInbound, type InboundHandlers } from "../protocol/inboundDispatcher";
import { OutboundWriter } from "../protocol/OutboundWriter";
import type { InboundContext } from "../world/packets/inboundContext";
import { WORLD_PACKETS } from "../world/packets/worldPackets";
import { updateWorld } from "../world/packets/worldUpdate";
import type { World } from "../world/World";
import type { LoopState } from "./ClientTicks";
import type { ClientContent } from "./clientContent";
import { FrameTimer } from "./FrameTimer";
import { GameLoop, type LoopHost } from "./GameLoop";
import { advanceCountdowns } from "./hostTimers";
import { type LogoutStages, resetLogout } from "./logout";
import { MillisClock } from "./MillisClock";
import { KEEP_ALIVE_OPCODE, OutboundTick } from "./OutboundTick";
import { PACKETS_PER_TICK, PacketPump, PacketResult } from "./PacketPump";
import { dropClient, type ReconnectStages, type SessionCloser } from "./reconnect";
import { type SchedulerSource, TickScheduler } from "./TickScheduler";
import { advanceAnimations, newTickTimerState, reportCamera, reportFocus } from "./tickTimers";

const LOGGED_IN_GAME_STATE = 30;

/** A login's connection and the key streams that mask its opcodes. */
interface ClientSession {
  /** Throws a `TransportError` once the connection is closed. */
  send(bytes: Uint8Array): void;
  /** False as soon as nothing more can be sent. */
  connected(): boolean;
  readonly inCipher: CipherStream;
  readonly outCipher: CipherStream;
  close?(): void;
}

export interface ClientHost extends Partial<LoopHost> {
  /** The wall clock, in milliseconds. */
  wall?(): number;
  /** The time at which the client's own scheduler starts. */
  nowNano?(): number;
  hasFocus?(): boolean;
  /** How to get back into the game after a lost connection. Without it the session just ends. */
  readonly reconnect?: ReconnectStages;
  /** How to get back to the login screen. Without it the session just ends. */
  readonly logout?: LogoutStages;
}

interface ClientOptions {
  readonly world: World;
  /** What the packets look up and whom they tell. */
  readonly definitions: Omit<InboundContext, "world">;
  /** What acts on the packets about interfaces. */
  readonly ui?: InboundHandlers;
  readonly content?: ClientContent;
  readonly host?: ClientHost;
  /** In 2048ths of a turn. */
  cameraAngles?(): { readonly pitch: number; readonly yaw: number };
  /** `kind` is the same for reports that differ in details only. */
  report?(message: string, kind?: string): void;
  readonly scheduler?: Partial<SchedulerSource>;
  /** The page's input; without it the client has its own, which nothing feeds. */
  readonly input?: { readonly keys: KeyState; readonly mouse: MouseState };
  /** For the client's own key state. */
  readonly keys?: Partial<KeyContext>;
  /** Takes what a tick throws; without it the tick throws on. */
  onError?(error: unknown): void;
}

export class VestrelClient {
  readonly clock: MillisClock;
  readonly scheduler: TickScheduler;
  readonly frameTimer = new FrameTimer();
  readonly keys: KeyState;
  readonly mouse: MouseState;
  readonly timers = newTickTimerState();
  readonly framer = new InboundFramer();
  readonly pump: PacketPump;
  readonly outbound: OutboundTick;
  readonly loop: GameLoop;
  readonly world: World;
  readonly state: LoopState = {
    loadingError: false,
    genericLoadingError: false,
    isLoading: false,
    loggedIn: false,
  };
  private writer: OutboundWriter | null = null;
  private session: ClientSession | null = null;
  private readonly content: ClientContent;
  private readonly host: ClientHost;
  private readonly inbound: InboundContext;
  private readonly handlers: InboundHandlers;
  private readonly options: ClientOptions;

  constructor(options: ClientOptions) {
    const { world, definitions, ui, content = {}, host = {}, scheduler, input, keys } = options;
    this.options = options;
    this.world = world;
    this.content = content;
    this.host = host;
    this.inbound = { ...definitions, world };
    this.handlers = { ...bindPackets(WORLD_PACKETS, this.inbound), ...ui };
    this.clock = new MillisClock(() => host.wall?.() ?? Date.now());
    this.scheduler = new TickScheduler(host.nowNano?.() ?? 0, {
      unlockedFps: () => scheduler?.unlockedFps?.() ?? false,
      gameState: () => scheduler?.gameState?.() ?? (this.state.loggedIn ? LOGGED_IN_GAME_STATE : 0),
      unlockedFpsTarget: () => scheduler?.unlockedFpsTarget?.() ?? 0,
    });
    this.keys =
      input?.keys ??
      new KeyState({
        cameraOrbState: () => keys?.cameraOrbState?.() ?? 0,
        contentShortcut: (...press) => keys?.contentShortcut?.(...press) ?? false,
      });
    this.mouse = input?.mouse ?? new MouseState();
    this.pump = this.newPump();
    this.outbound = this.newOutbound();
    this.loop = this.newLoop();
  }

  /** Where packets are written. Code that may run without a session asks `connected` first. */
  get out(): OutboundWriter {
    if (this.writer === null) throw new Error("no session: nothing to write with");
    return this.writer;
  }

  get connected(): boolean {
    return this.session?.connected() ?? false;
  }

  /** The names of the content hooks that the client has. */
  get contentHooks(): Readonly<Partial<Record<keyof ClientContent, true>>> {
    const hooks = Object.entries(this.content).filter(([, hook]) => hook !== undefined);
    return Object.fromEntries(hooks.map(([name]) => [name, true]));
  }

  /** Takes the session of a login; the next tick is a game tick. */
  attachSession(session: ClientSession): void {
    this.session = session;
    this.framer.reset();
    // Both ciphers in one go: with one alone, every opcode would be read against the wrong key word.
    this.framer.setCipher(session.inCipher);
    this.writer = new OutboundWriter(session.outCipher, (packet) => this.outbound.accept(packet));
    this.outbound.reset();
    this.pump.resetHistory();
    this.state.loggedIn = true;
  }

  /** Lets go of the session and of everything half read or not yet sent. */
  detachSession(): void {
    this.session = null;
    this.writer = null;
    this.framer.reset();
    this.outbound.reset();
    this.pump.resetHistory();
    this.state.loggedIn = false;
  }

  /** Takes bytes from the game connection; the next tick reads them. */
  receive(bytes: Uint8Array): void {
    // The connection may outlive its session, and nobody would ever read these.
    if (this.session !== null) this.framer.push(bytes);
  }

  /** One logged-in tick. What its steps write goes out together at its end. */
  mainGameProcessor(): void {
    const { world, timers, content } = this;
    world.tick = this.loop.loopCycle;
    content.beforePackets?.();
    advanceCountdowns(timers);
    this.pump.pump();
    if (!this.state.loggedIn) return;
    if (!this.connected) {
      // Nobody would hear what this tick says. What the server sent before the end, a farewell perhaps, counts.
      if (this.pump.lastCount < PACKETS_PER_TICK) this.pump.dropOrLogout();
      return;
    }
    content.spinAnimations?.();
    content.processShadow?.();
    this.reportToServer();
    content.processMaps?.();
    updateWorld(this.inbound);
    this.pump.tickWatchdog();
    content.delayedState?.();
    content.updateEntities?.();
    world.forgetReachedDestination();
    advanceAnimations(timers);
    content.processInteraction?.();
    this.outbound.flush();
  }

  handlePacket(opcode: number, payload: Uint8Array): PacketResult {
    const outcome = dispatchInbound(this.handlers, opcode, payload);
    switch (outcome.kind) {
      case "handled":
        return PacketResult.Handled;
      case "logout":
        return PacketResult.Logout;
      case "deferred":
        this.report(`deferred opcode ${opcode} (${outcome.owner}): ${outcome.what}`);
        return PacketResult.Deferred;
      case "unknown":
        return PacketResult.Unknown;
    }
  }

  /** The connection is lost: reconnects if the host can. */
  dropClient(): void {
    const previous = sessionCloser(this.session);
    const { reconnect } = this.host;
    if (reconnect === undefined) {
      this.report("dropClient: the session went quiet, and no reconnect is wired — dropping");
      this.detachSession();
      previous.close();
      return;
    }
    const stages: ReconnectStages = {
      ...reconnect,
      report: (message) => this.report(message),
      detach: () => {
        this.detachSession();
        reconnect.detach();
      },
    };
    dropClient(stages, previous);
  }

  /** The player is logged out: back to the login screen if the host can. */
  resetLogout(): void {
    const { logout } = this.host;
    if (logout === undefined) {
      this.detachSession();
      return;
    }
    const stages: LogoutStages = {
      ...logout,
      closeSession: () => {
        sessionCloser(this.session).close();
        logout.closeSession();
      },
      clearLoggedIn: () => {
        this.detachSession();
        logout.clearLoggedIn();
      },
    };
    resetLogout(stages);
  }

  private reportToServer(): void {
    const { timers, out, keys } = this;
    const { pitch, yaw } = this.options.cameraAngles?.() ?? { pitch: 0, yaw: 0 };
    reportCamera(timers, out, keys.keyArray, pitch, yaw);
    reportFocus(timers, out, this.host.hasFocus?.() ?? true);
  }

  private report(message: string, kind?: string): void {
    this.options.report?.(message, kind);
  }

  private newPump(): PacketPump {
    return new PacketPump({
      framer: this.framer,
      handle: (opcode, payload) => this.handlePacket(opcode, payload),
      dropClient: () => this.dropClient(),
      resetLogout: () => this.resetLogout(),
      logoutPending: () => this.timers.logoutCountdown > 0,
      report: (message, kind) => this.report(message, kind),
    });
  }

  private newOutbound(): OutboundTick {
    return new OutboundTick({
      queue: (bytes) => this.session?.send(bytes),
      writeKeepAlive: () => this.out.begin(KEEP_ALIVE_OPCODE).end(),
      attached: () => this.session !== null,
      dropClient: () => this.dropClient(),
      resetLogout: () => this.resetLogout(),
    });
  }

  private newLoop(): GameLoop {
    const { content, host } = this;
    return new GameLoop({
      scheduler: this.scheduler,
      frameTimer: this.frameTimer,
      clock: this.clock,
      keys: this.keys,
      mouse: this.mouse,
      state: this.state,
      stages: {
        ar5Process: () => content.ar5Process?.(),
        loadProcess: () => content.loadProcess?.(),
        loginScreenInput: () => content.loginScreenInput?.(),
        mainGameProcessor: () => this.mainGameProcessor(),
        drawFrame: (fullRedraw) => content.draw?.(fullRedraw),
        clearBackground: () => content.clearBackground?.(),
      },
      host: {
        canvasInvalid: () => host.canvasInvalid?.() ?? false,
        replaceCanvas: () => host.replaceCanvas?.(),
        resizeIfNeeded: () => host.resizeIfNeeded?.(),
        present: () => host.present?.(),
        reposition: () => host.reposition?.(),
      },
      onError: (error) => {
        if (this.options.onError === undefined) throw error;
        this.options.onError(error);
      },
    });
  }
}

/** Closes a session, if it can be; one that is broken already has nothing more to say. */
function sessionCloser(session: ClientSession | null): SessionCloser {
  return {
    close() {
      try {
        session?.close?.();
      } catch {
        // It is being given up either way.
      }
    },
  };
}
