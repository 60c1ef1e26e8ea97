// The login exchange: from a typed name and password to a session with the game server.
import { ByteBuf } from "../io/ByteBuf";
import { nameToLong } from "../io/base37";
import { createIsaacPair, type IsaacPair } from "../io/Isaac";
import { rsaBlock } from "../io/rsa";
import { Connection } from "../net/Connection";
import { type ConnectOptions, GAME_PORT, type Transport, TransportError } from "../net/transport";
import { loginResponseMessage, normaliseUsername, validateCredentials } from "./login";
import { buildLoginBlock, buildRsaPlaintext, isaacSeed, type LoginSeeds } from "./loginBlock";
import type { LoginProtocol } from "./loginProtocol";
import { PROOF_OF_WORK_BITS, proofOfWork } from "./proofOfWork";

const CLIENT_REVISION = 317;
const MAX_CAPTCHA_BYTES = 1_000_000;

const LOGIN_SUCCESS = 2;
export const LOGIN_RECONNECT = 15;
const LOGIN_TRANSFER_WAIT = 21;

const PROBE_TYPE = 1;
const PROBE_ACCEPTED = 0;
const NAME_TYPE = 14;
const NAME_ACCEPTED = 1;
const CAPTCHA_FOLLOWS = 1;

/** How long the server may take for each answer. */
const REPLY_TIMEOUT_MS = 30_000;
const MAX_RANDOM_SEED = 99_999_999;

export interface Credentials {
  readonly username: string;
  readonly password: string;
}

export interface LoginEnvironment {
  readonly protocol: LoginProtocol;
  /** Tells this browser from others. */
  readonly serial: string;
  readonly mac: string;
  /** Shows the PNG to the player; null when he gives no answer. */
  readonly solveCaptcha?: (image: Uint8Array) => Promise<string | null>;
  /** Without it the search runs here and holds the thread. */
  readonly solveProofOfWork?: (challenge: bigint, bits: number) => Promise<bigint>;
  readonly randomSeed?: () => number;
  readonly proofOfWorkBits?: number;
  readonly lowMemory?: boolean;
}

export interface LoginSession {
  readonly code: number;
  /** The player's rights; null when the server doesn't say, as for a reconnection. */
  readonly rights: number | null;
  readonly flagged: boolean | null;
  /** Open, with all that the server sent after its reply still to be read. */
  readonly connection: Connection;
  readonly cipher: IsaacPair;
}

interface LoginRejection {
  readonly status: "rejected";
  readonly code: number;
  readonly messages: readonly string[];
  readonly retryAfterSeconds?: number;
}

export type LoginOutcome = ({ readonly status: "success" } & LoginSession) | LoginRejection;

interface LoginTarget extends Omit<ConnectOptions, "port"> {
  readonly port?: number | undefined;
  readonly replyTimeoutMs?: number;
}

/** Refused on this side, with lines for the player. */
export class LoginRejectedError extends Error {
  override readonly name = "LoginRejectedError";
  readonly messages: readonly string[];

  constructor(messages: readonly string[]) {
    super(messages.join(" "));
    this.messages = messages;
  }
}

/** The stream is open, but nothing comes. */
export class NoAnswerError extends TransportError {
  override name = "NoAnswerError";
}

/** The server broke the exchange's rules, or asked for something that nobody here can answer. */
class LoginProtocolError extends Error {
  override readonly name = "LoginProtocolError";
}

/** Connects and logs in. Only a success leaves the connection open. */
export async function login(
  transport: Transport,
  { username, password }: Credentials,
  environment: LoginEnvironment,
  target: LoginTarget,
): Promise<LoginOutcome> {
  const refusal = validateCredentials(username, password);
  if (refusal) throw new LoginRejectedError(refusal);
  if (!/^\d+$/.test(environment.protocol.rsa.modulus)) {
    throw new LoginRejectedError(["This client has no key for the game server."]);
  }
  const { port = GAME_PORT, replyTimeoutMs = REPLY_TIMEOUT_MS, ...options } = target;
  const connection = new Connection(await transport.connect({ ...options, port }));
  try {
    const credentials = { username: normaliseUsername(username), password };
    return await handshake(new Server(connection, replyTimeoutMs), credentials, environment);
  } catch (error) {
    connection.close();
    throw error;
  }
}

/** Runs the exchange over an open connection; the user name is already the server's form of it. */
async function handshake(
  server: Server,
  credentials: Credentials,
  environment: LoginEnvironment,
): Promise<LoginOutcome> {
  const { protocol, serial, mac } = environment;
  const { connection } = server;

  server.send(new ByteBuf(9).writeByte(PROBE_TYPE).writeInt(CLIENT_REVISION).writeInt(1));
  const probeReply = await server.receiveByte();
  if (probeReply !== PROBE_ACCEPTED) return rejected(probeReply, server);

  const name = nameToLong(credentials.username);
  server.send(new ByteBuf(18).writeByte(NAME_TYPE).writeLong(name));
  const nameReply = await server.receiveByte();
  if (nameReply !== NAME_ACCEPTED) return rejected(nameReply, server);

  const serverSeed = BigInt.asIntN(64, new ByteBuf(await server.receive(8)).readLong());
  const captcha = await readCaptcha(server);
  // Room for later versions of the protocol.
  const extension = new ByteBuf(await server.receive(2)).readUShort();
  await server.receive(extension);

  const randomSeed = environment.randomSeed ?? defaultRandomSeed;
  const seeds: LoginSeeds = { clientSeed0: randomSeed(), clientSeed1: randomSeed(), serverSeed };
  const secret = buildRsaPlaintext({ ...credentials, serial, mac }, seeds, protocol);
  const encrypted = rsaBlock(secret, protocol.rsa);
  const solve = environment.solveProofOfWork ?? proofOfWork;
  const nonce = await solve(serverSeed, environment.proofOfWorkBits ?? PROOF_OF_WORK_BITS);
  connection.write(
    buildLoginBlock({
      rsaBlock: encrypted,
      proofOfWork: nonce,
      captchaAnswer: captcha && (await answerCaptcha(captcha, environment)),
      lowMemory: environment.lowMemory,
    }),
  );

  const cipher = createIsaacPair(isaacSeed(seeds), protocol.inboundSeedOffset);
  const code = await server.receiveByte();
  if (code === LOGIN_SUCCESS) {
    const [rights, flag] = await server.receive(2);
    return { status: "success", code, rights, flagged: flag === 1, connection, cipher };
  }
  if (code === LOGIN_RECONNECT) {
    return { status: "success", code, rights: null, flagged: null, connection, cipher };
  }
  return rejected(code, server);
}

/** The captcha's PNG, or null when the server asks for none. */
async function readCaptcha(server: Server): Promise<Uint8Array | null> {
  if ((await server.receiveByte()) !== CAPTCHA_FOLLOWS) return null;
  const length = new ByteBuf(await server.receive(4)).readInt() >>> 0;
  if (length > MAX_CAPTCHA_BYTES) {
    throw new LoginProtocolError(`captcha length ${length} is out of range`);
  }
  return server.receive(length);
}

async function answerCaptcha(image: Uint8Array, environment: LoginEnvironment): Promise<string> {
  if (!environment.solveCaptcha) {
    throw new LoginProtocolError("the server sent a captcha but no solver was supplied");
  }
  const answer = await environment.solveCaptcha(image);
  if (!answer) throw new LoginRejectedError(["Captcha cancelled or timed out."]);
  return answer;
}

/** Closes the connection and puts the server's refusal into words. */
async function rejected(code: number, server: Server): Promise<LoginRejection> {
  if (code !== LOGIN_TRANSFER_WAIT) {
    server.connection.close();
    return { status: "rejected", code, messages: loginResponseMessage(code) };
  }
  const seconds = await server.receiveByte();
  server.connection.close();
  return {
    status: "rejected",
    code,
    messages: [
      "You have only just left another world",
      `Your profile will be transferred in: ${seconds} seconds`,
    ],
    retryAfterSeconds: seconds,
  };
}

const defaultRandomSeed = (): number => Math.floor(Math.random() * MAX_RANDOM_SEED);

/** The far end of an exchange, with as much patience as it gets. */
class Server {
  readonly connection: Connection;
  private readonly replyTimeoutMs: number;

  constructor(connection: Connection, replyTimeoutMs: number) {
    this.connection = connection;
    this.replyTimeoutMs = replyTimeoutMs;
  }

  send(message: ByteBuf): void {
    this.connection.write(message.data);
  }

  async receiveByte(): Promise<number> {
    return (await this.receive(1))[0];
  }

  /** Waits for the server's bytes, but not for ever: the player could never try again. */
  async receive(count: number): Promise<Uint8Array> {
    const { connection, replyTimeoutMs } = this;
    let timedOut = false;
    const timer = setTimeout(() => {
      timedOut = true;
      connection.close();
    }, replyTimeoutMs);
    try {
      return await connection.read(count);
    } catch (error) {
      if (timedOut) throw new NoAnswerError(`no answer from the server in ${replyTimeoutMs}ms`);
      throw error;
    } finally {
      clearTimeout(timer);
    }
  }
}
