/*
 * Runs the client's login against the GameServer in memory and checks both sides: the outcome that
 * the client gets and what the server read. A ServerScript picks the step at which a login is
 * refused or cut off, while the environment supplies the key, the seeds and the solvers. After a
 * successful login, the same connection carries packets both ways to show that the two cipher
 * streams agree.
 */
import { createHash } from "node:crypto";
import { afterEach, expect, test, vi } from "vitest";
import { ByteBuf } from "../../src/io/ByteBuf";
import { nameToLong } from "../../src/io/base37";
import { createIsaacPair } from "../../src/io/Isaac";
import { ConnectionClosedError } from "../../src/net/transport";
import { type LoginEnvironment, type LoginOutcome, login } from "../../src/protocol/LoginClient";
import { GameServer, PROTOCOL, type ServerScript } from "./gameServer";

const ENVIRONMENT: LoginEnvironment = {
  protocol: PROTOCOL,
  serial: "0123abcd",
  mac: "MAC USER",
  proofOfWorkBits: 8,
};
/**
 * The underscore shows that the name is rewritten, and the pound sign that the password survives
 * its encoding.
 */
const BOB = { username: "bob_smith", password: "hunter2£" };

const logIn = (server: GameServer, environment: Partial<LoginEnvironment> = {}, who = BOB) =>
  login(server, who, { ...ENVIRONMENT, ...environment }, { host: "game", idleTimeoutMs: 0 });

function success(outcome: LoginOutcome) {
  if (outcome.status !== "success") throw new Error(`rejected: ${outcome.messages}`);
  return outcome;
}

afterEach(() => vi.useRealTimers());

test("logs in, and both ciphers mask from the first packet on", async () => {
  const seed = -0x123456789abcdefn;
  // The client has to get past 300 bytes of extension, a length that needs both of its bytes,
  // before it finds the reply.
  const server = new GameServer({ seed, extension: new Uint8Array(300), reply: [2, 7, 1] });
  const seeds = [-5, 99_999_998];
  const session = success(await logIn(server, { randomSeed: () => seeds.shift() ?? 0 }));
  expect(session).toMatchObject({ code: 2, rights: 7, flagged: true });
  expect(server.connects).toEqual([{ host: "game", port: 43594 }]);

  const [seen] = server.logins;
  expect([...seen.probe]).toEqual([1, 0, 0, 1, 61, 0, 0, 0, 1]);
  expect(seen.name[0]).toBe(14);
  expect(new ByteBuf(seen.name.subarray(1)).readLong()).toBe(nameToLong("Bob Smith"));
  // The proof is the SHA-256 of the seed and the nonce, 8 bytes each. A first byte of 0 is the 8
  // zero bits that ENVIRONMENT asks for.
  const work = new ByteBuf(16).writeLong(seed).writeLong(seen.nonce).data;
  expect(createHash("sha256").update(work).digest()[0]).toBe(0);
  expect(seen.captchaAnswer).toBeNull();

  const { secret } = seen;
  expect(secret.readUByte()).toBe(10);
  // This is the upper half of the name's 64-bit number, mixed with the mask. The ^ gives a signed
  // 32-bit result, to match readInt.
  expect(secret.readInt()).toBe(Number(nameToLong("Bob Smith") >> 32n) ^ PROTOCOL.nameMask);
  // The first two words come from randomSeed, in the order drawn. All four seed the cipher pair
  // below.
  const words = Array.from({ length: 4 }, () => secret.readInt());
  expect(words.slice(0, 2)).toEqual([-5, 99_999_998]);
  expect(secret.readInt()).toBe(PROTOCOL.seedTag);
  const texts = Array.from({ length: 4 }, () => secret.readStringLF());
  expect(texts).toEqual(["Bob Smith", BOB.password, "0123abcd", "MAC USER"]);
  expect(secret.readUShort()).toBe(PROTOCOL.endTag);

  // The server masks its packets with the stream that the client calls inbound.
  const cipher = createIsaacPair(words, PROTOCOL.inboundSeedOffset);
  // The byte array keeps the low 8 bits of the sum, so the reader subtracts its own word and masks
  // with 255. That gives 81 as long as both sides have drawn equally many words; one drawn during
  // the login would break it.
  server.connection?.write(Uint8Array.of(81 + cipher.in.nextInt()));
  const received = await session.connection.readByte();
  expect((received - session.cipher.in.nextInt()) & 255).toBe(81);
  const packet = new ByteBuf(1);
  packet.cipher = session.cipher.out;
  session.connection.write(packet.writeOpcode(4).data);
  const sent = (await server.connection?.readByte()) ?? 0;
  expect((sent - cipher.out.nextInt()) & 255).toBe(4);
});

test("leaves what follows a reconnection's reply to the packets", async () => {
  // Code 15 ends the reply, whereas code 2 is followed by the rights and a flag. The bytes 1, 2, 3
  // must still be there to read.
  const session = success(await logIn(new GameServer({ reply: [15, 1, 2, 3] })));
  expect(session).toMatchObject({ code: 15, rights: null, flagged: null });
  expect([...(await session.connection.read(3))]).toEqual([1, 2, 3]);
});

const WAIT_LINES = [
  "You have only just left another world",
  "Your profile will be transferred in: 10 seconds",
];

// The replies that a row leaves out let the login go on, so each refusal comes at the step named.
// Code 21 takes one more byte, here the 10 seconds of WAIT_LINES.
test.each<[string, ServerScript, number, string[]]>([
  ["probe", { probeReply: [6] }, 6, ["Vestrel is currently being updated."]],
  ["probe", { probeReply: [21, 10] }, 21, WAIT_LINES],
  ["name", { nameReply: [22] }, 22, ["This computer has been banned."]],
  ["login", { reply: [21, 10] }, 21, WAIT_LINES],
  ["login", { reply: [7] }, 7, ["Vestrel is currently busy.", "Please try again."]],
  [
    "login",
    { reply: [43] },
    43,
    ["Unexpected server response.", "Please try using a different world."],
  ],
])("tells why the server refuses the %s", async (_, script, code, messages) => {
  const server = new GameServer(script);
  expect(await logIn(server)).toMatchObject({ status: "rejected", code, messages });
  expect(server.connection?.closed).toBe(true);
});

test("asks for the captcha once the work is done, and sends the answer", async () => {
  const steps: string[] = [];
  const captcha = Uint8Array.of(1, 2, 3);
  const server = new GameServer({ captcha });
  success(
    await logIn(server, {
      solveProofOfWork: async () => {
        steps.push("work");
        return 77n;
      },
      solveCaptcha: async (image) => {
        steps.push(`captcha ${image}`);
        return "a b";
      },
    }),
  );
  expect(steps).toEqual(["work", "captcha 1,2,3"]);
  // The nonce arrives just as the solver returned it.
  expect(server.logins[0]).toMatchObject({ captchaAnswer: "a b", nonce: 77n });
});

// An empty captcha is still announced by the server. The third row has no solver either, so its
// message shows that the length is checked first.
test.each<[string, ServerScript, Partial<LoginEnvironment>, string | typeof ConnectionClosedError]>(
  [
    [
      "a cancelled captcha",
      { captcha: new Uint8Array(0) },
      { solveCaptcha: async () => null },
      "Captcha cancelled or timed out.",
    ],
    [
      "a captcha that nobody can solve",
      { captcha: new Uint8Array(0) },
      {},
      "the server sent a captcha but no solver was supplied",
    ],
    [
      "a captcha of absurd size",
      { captcha: new Uint8Array(0), captchaLength: 1_000_001 },
      {},
      "captcha length 1000001 is out of range",
    ],
    ["a server that hangs up", { hangUp: true }, {}, ConnectionClosedError],
  ],
)("fails and closes the connection after %s", async (_, script, environment, error) => {
  const server = new GameServer(script);
  await expect(logIn(server, environment)).rejects.toThrow(error);
  // The server's end may learn of the close a little after the client's promise fails, so this
  // waits for it.
  await vi.waitFor(() => expect(server.connection?.closed).toBe(true));
});

test("gives up on a server that stops answering, however long the player took", async () => {
  vi.useFakeTimers();
  const solveProofOfWork = async () => {
    // Lets 100 seconds pass during the work, more than the limit of 30, which must not be running
    // meanwhile.
    await vi.advanceTimersByTimeAsync(100_000);
    return 1n;
  };
  // An empty list isn't nullish, so the default reply isn't used and nothing is sent.
  const server = new GameServer({ reply: [] });
  // The expectation is attached before the clock moves on, so that the rejection finds a handler.
  const failure = expect(logIn(server, { solveProofOfWork })).rejects.toThrow(
    "no answer from the server in 30000ms",
  );
  // The server must have the whole login before the 30 seconds are let pass, as the wait for the
  // reply is what is tested.
  await vi.waitFor(() => expect(server.logins).toHaveLength(1));
  await vi.advanceTimersByTimeAsync(30_000);
  await failure;
});

test("refuses bad credentials, and to log in without a key, before it connects", async () => {
  const server = new GameServer();
  await expect(logIn(server, {}, { username: "x", password: "" })).rejects.toThrow("too short");
  const protocol = { ...PROTOCOL, rsa: { modulus: "", exponent: 65537 } };
  await expect(logIn(server, { protocol })).rejects.toThrow("no key for the game server");
  // Neither attempt may have reached the server, not even to open a connection.
  expect(server.connects).toEqual([]);
});
