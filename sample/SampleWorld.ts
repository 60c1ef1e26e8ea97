// A world to play in: one local process that is the page's web server, the bridge, the cache server
// and the game server at once. It checks all that a client sends and can be made to misbehave.
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { setTimeout as wait } from "node:timers/promises";
import { type WebSocket, WebSocketServer } from "ws";
import type { Environment } from "../tools/settings";
import { sampleCache } from "./content/cache";
import { world as village } from "./content/world";
import { GUIDE_PAGE } from "./pageFiles";
import { Company } from "./server/Company";
import { type ClientPacket, GameSession } from "./server/GameSession";
import { ByteStream, StreamEnded, Violation } from "./server/network/ByteStream";
import { serveCache } from "./server/network/cacheServer";
import { type Faults, noFaults } from "./server/network/faults";
import { loginKey } from "./server/network/loginKey";
import { type Account, type Guest, serveLogin } from "./server/network/loginServer";
import { servePage } from "./server/network/pageServer";
import { buildSettings } from "./server/network/protocol";
import type { GamePacket } from "./server/packets/packet";
import { atRest } from "./server/world/Neighbours";
import type { World } from "./server/world/World";

export interface SampleWorldOptions {
  /** The built page; without it the world serves no files. While it is being built, requests wait. */
  readonly pageDir?: string | Promise<string>;
  /** 0, the default, takes any free one. */
  readonly port?: number;
  /** Milliseconds between two server ticks. */
  readonly tick?: number;
  readonly faults?: Partial<Faults>;
  /** Where players arrive; the village square, unless it is given. */
  readonly arrival?: World["arrival"];
  /** Villagers and travellers stay where their rounds begin, and speak only when spoken to. */
  readonly standStill?: boolean;
  /** Players find a window with news after the login, and close it to begin. */
  readonly greets?: boolean;
  /** Hears at once of everything that a client does wrong. */
  readonly onViolation?: (message: string) => void;
}

export interface SampleWorld {
  readonly url: string;
  readonly port: number;
  /** One of many: the password opens the world to players of any name. */
  readonly account: Account;
  /** The environment in which to build a client for this world. */
  readonly buildSettings: Environment;
  /** What clients did wrong so far; a test that finds any has failed. */
  readonly violations: readonly string[];
  /** What the client that logged in last has sent since. */
  readonly received: readonly ClientPacket[];
  readonly faults: Faults;
  /** Sends a packet to the client that logged in last. */
  send(packet: GamePacket): void;
  close(): Promise<void>;
}

const LOOPBACK = "127.0.0.1";
const BRIDGE = "/bridge";
/** In bytes. What a client sends in one tick is far shorter. */
const LONGEST_MESSAGE = 65_536;
const SERVER_TICK = 600;
/** How long, in milliseconds, a player who has lost the connection keeps the place in the game. */
const PATIENCE = 15_000;
const ACCOUNT: Account = { name: "Traveller", password: "village" };

// The first byte of a stream tells which server it wants.
const FOR_LOGIN = 1;
const FOR_CACHE = 2;

/** The first number from 1 on that isn't taken. */
function firstFree(taken: readonly number[]): number {
  let number = 1;
  while (taken.includes(number)) number++;
  return number;
}

export async function startSampleWorld(options: SampleWorldOptions = {}): Promise<SampleWorld> {
  const { pageDir, port = 0, tick = SERVER_TICK, arrival = village.arrival, onViolation } = options;
  const { villagers, travellers } = village;
  const world: World = {
    ...village,
    arrival,
    ...(options.standStill && {
      villagers: villagers.map(atRest),
      travellers: travellers.map(atRest),
    }),
  };
  const faults = { ...noFaults(), ...options.faults };
  const violations: string[] = [];
  const key = loginKey();
  const cache = await sampleCache();
  const company = new Company();
  /** Everybody who has ever come, by their names: they find their things where they left them. */
  const known = new Map<string, GameSession>();
  let players: readonly GameSession[] = [];
  let player: GameSession | undefined;

  const report = (message: string) => {
    violations.push(message);
    onViolation?.(message);
  };

  /** Whatever fails ends the stream that it came from, and says why. */
  const refuse = (stream: Pick<ByteStream, "refuse">, error: unknown) => {
    const message = error instanceof Violation ? error.message : `sample world: ${String(error)}`;
    report(message);
    stream.refuse(message);
  };

  async function serve(stream: ByteStream): Promise<void> {
    const first = await stream.readByte();
    if (first === FOR_CACHE) {
      stream.kind = "cache";
      return serveCache(stream, cache, faults);
    }
    if (first !== FOR_LOGIN) throw new Violation(`a stream that begins with the byte ${first}`);
    stream.kind = "game";
    const isAwaited = (name: string) => playerNamed(name)?.isAwaited ?? false;
    const guest = await serveLogin(stream, key, ACCOUNT.password, faults, isAwaited);
    if (guest !== undefined) await play(stream, guest);
  }

  const playerNamed = (name: string) => {
    const session = known.get(name.toLowerCase());
    return session && players.includes(session) ? session : undefined;
  };

  /** Lasts as long as the player stays. */
  async function play(stream: ByteStream, guest: Guest): Promise<void> {
    const lost = guest.goesOn ? playerNamed(guest.name) : undefined;
    const session = lost ?? welcome(stream, guest);
    player = session;
    if (lost) lost.resume(stream, guest);
    else session.enter();
    if (options.greets && !lost) session.greet(`${url}${GUIDE_PAGE}`);
    try {
      await session.listen();
    } finally {
      if (session.isAwaited) await wait(PATIENCE, undefined, { ref: false });
      // The player may be back by now.
      if (session.isOver(stream)) dismiss(session);
    }
  }

  /** Makes room for a player. Whoever comes once more takes the place of before. */
  function welcome(stream: ByteStream, guest: Guest): GameSession {
    const before = known.get(guest.name.toLowerCase());
    if (before) {
      if (players.includes(before)) {
        before.end();
        dismiss(before);
      }
      before.connect(stream, guest);
    }
    const session = before ?? new GameSession(stream, guest, freeIndex(), world, company);
    known.set(guest.name.toLowerCase(), session);
    players = [...players, session];
    return session;
  }

  const freeIndex = () =>
    firstFree([
      ...travellers.map(({ arrival }) => arrival.index),
      ...[...known.values()].map(({ presence }) => presence.index),
    ]);

  /** The player is gone for good, or until the next login. */
  function dismiss(session: GameSession): void {
    players = players.filter((other) => other !== session);
    company.leave(session);
    session.leave();
  }

  const server = createServer(async (request, response) => {
    // A browser may go away in the middle of a file.
    await servePage(await pageDir, request, response).catch(() => response.destroy());
  });
  await new Promise<void>((resolve, reject) => {
    server.once("error", reject).listen(port, LOOPBACK, resolve);
  });
  const { port: taken } = server.address() as AddressInfo;
  const url = `http://${LOOPBACK}:${taken}/`;

  // Only the page that this world serves may speak to it; what isn't a browser names no origin.
  const origins = [LOOPBACK, "localhost"].map((host) => `http://${host}:${taken}`);
  const bridge = new WebSocketServer({
    server,
    path: BRIDGE,
    perMessageDeflate: false,
    maxPayload: LONGEST_MESSAGE,
    verifyClient: ({ origin }: { origin?: string }) =>
      origin === undefined || origins.includes(origin),
  });
  bridge.on("connection", (socket: WebSocket) => {
    const stream = new ByteStream(socket, faults);
    serve(stream).catch((error: unknown) => {
      if (!(error instanceof StreamEnded)) refuse(stream, error);
    });
  });
  /** A tick that fails for one player goes on for the others. */
  const attempt = <T>(player: GameSession, act: () => T): T | undefined => {
    try {
      return act();
    } catch (error) {
      refuse(player, error);
      return undefined;
    }
  };
  const ticking = setInterval(() => {
    const turns = players.flatMap((one) => {
      const turn = one.open ? attempt(one, () => one.move()) : undefined;
      return turn ? [{ one, turn }] : [];
    });
    // Who has gone elsewhere is out of sight for a moment.
    const seen = turns.map(({ one }) => one.presence).filter(({ jumped }) => !jumped);
    for (const { one, turn } of turns) {
      attempt(one, () =>
        one.tell(
          turn,
          seen.filter((presence) => presence !== one.presence),
        ),
      );
    }
  }, tick);

  return {
    url,
    port: taken,
    account: ACCOUNT,
    buildSettings: buildSettings(),
    violations,
    get received() {
      return player?.received ?? [];
    },
    faults,
    send(packet) {
      if (!player?.open) throw new Error("nobody is logged in");
      player.send(packet);
    },
    async close() {
      clearInterval(ticking);
      for (const socket of bridge.clients) socket.terminate();
      bridge.close();
      server.closeAllConnections();
      await new Promise((resolve) => server.close(resolve));
    },
  };
}
