/*
 * Starts the sample world's server on a local port and speaks to it from outside, over HTTP for
 * the page and over binary streams for the cache and the game. Each test gets a fresh world and a
 * temporary page folder; a test that needs other options closes that world and puts its own into
 * the shared variable, from where it is closed at the end. What clients do wrong gathers in
 * world.violations, which many tests check last, while world.faults makes the server misbehave on
 * purpose.
 */
import { mkdirSync, mkdtempSync, writeFileSync } from "node:fs";
import { request } from "node:http";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { setTimeout as wait } from "node:timers/promises";
import { afterEach, beforeEach, describe, expect, test, vi } from "vitest";
import { INVENTORY } from "../../sample/content/interfaces/goods/belongings";
import { itemNumber } from "../../sample/content/items/items";
import { inRoom } from "../../sample/content/land/vaults";
import { type SampleWorld, startSampleWorld } from "../../sample/SampleWorld";
import { GameSession } from "../../sample/server/GameSession";
import { login, packed, Stream, Traveller } from "./client";

/** How a stream to the cache server begins. */
const HELLO = "020000013d00000001";

let world: SampleWorld;
let folder: string;

// The text file lies beside the page folder, not in it, so that a path which climbs out of the
// folder would find something to serve.
beforeEach(async () => {
  folder = mkdtempSync(join(tmpdir(), "sample-page-"));
  mkdirSync(join(folder, "page"));
  writeFileSync(join(folder, "page", "index.html"), "the page");
  writeFileSync(join(folder, "page", "game.js"), "export {}");
  writeFileSync(join(folder, "secret.txt"), "not for the page");
  world = await startSampleWorld({ pageDir: join(folder, "page"), tick: 20 });
});
afterEach(() => world.close());

/** Sends the path as it stands; the usual clients tidy it up first. */
const get = (path: string) =>
  new Promise<{ status: number | undefined; type: string | undefined }>((resolve, reject) => {
    request({ host: "127.0.0.1", port: world.port, path }, (response) => {
      // Nobody reads the body, and an unread one would hold on to its connection.
      response.resume();
      resolve({ status: response.statusCode, type: response.headers["content-type"] });
    })
      .on("error", reject)
      .end();
  });

describe("the page server", () => {
  test("serves the page's files with their types, and nothing else", async () => {
    expect(await get("/?cold")).toEqual({ status: 200, type: "text/html; charset=utf-8" });
    expect(await get("/game.js")).toEqual({ status: 200, type: "text/javascript" });
    // These climb out of the folder plainly and with escaped dots or slash, or hold a zero byte, a
    // broken escape or a name of 400 characters. The last three can make decoding or the file
    // system throw, which must end in a plain 404 as well.
    for (const path of [
      "/missing.png",
      "/../secret.txt",
      "/%2e%2e/secret.txt",
      "/..%2fsecret.txt",
      "/%00",
      "/%zz",
      `/${"long".repeat(100)}`,
    ]) {
      expect((await get(path)).status, path).toBe(404);
    }
  });

  test("lets requests wait while the page is being built", async () => {
    await world.close();
    // Only a placeholder for the compiler. The function given to a promise runs at once, so the
    // real resolver is in place before the world starts.
    let isBuilt = (_: string) => {};
    const pageDir = new Promise<string>((resolve) => {
      isBuilt = resolve;
    });
    world = await startSampleWorld({ pageDir });
    const answer = get("/game.js");
    // The 50 milliseconds win only if the server holds the request open; an early 404 would win
    // instead.
    expect(await Promise.race([answer, wait(50, "waits")])).toBe("waits");
    isBuilt(join(folder, "page"));
    expect((await answer).status).toBe(200);
  });

  test("lets only its own page speak to the bridge", async () => {
    const own = await Stream.open(world, `http://localhost:${world.port}`);
    own.close();
    // Another host is refused, and so is the same host on the next port, since the port is part of
    // an origin.
    await expect(Stream.open(world, "http://elsewhere.example")).rejects.toThrow("401");
    await expect(Stream.open(world, `http://localhost:${world.port + 1}`)).rejects.toThrow("401");
  });
});

describe("a stream", () => {
  test("that ends between two messages is fine, one that ends within is not", async () => {
    // The greeting is complete both times. The second stream then sends 2 bytes of a frame that
    // has 6, and only this one may be reported.
    for (const rest of ["", "0600"]) {
      const stream = await Stream.open(world);
      stream.send(HELLO, rest);
      // Waiting for the 25 bytes of the welcome makes sure that the server has taken the greeting
      // before the stream closes.
      await stream.read(25);
      stream.close();
      await stream.ended();
    }
    // The client may see its stream end before the server has noted it, hence the polling.
    await expect.poll(() => world.violations).toEqual(["a stream that ended after 2 of 6 bytes"]);
  });

  test("takes no text", async () => {
    const stream = await Stream.open(world);
    stream.sendText("hello");
    // 1008 is the WebSocket code for a breach of the rules; the tests below expect it wherever a
    // client misbehaves.
    expect(await stream.ended()).toBe(1008);
    expect(world.violations).toEqual(["a text message, where all are binary"]);
  });

  test("takes no message that is longer than a client's", async () => {
    const stream = await Stream.open(world);
    stream.send(Buffer.alloc(1_000_000));
    // The reason may be lost with what the server leaves unread.
    expect([1006, 1009]).toContain(await stream.ended());
  });
});

describe("the cache server", () => {
  const CONNECTED = "060000030000020000000000";
  const MASTER_INDEX = "01ff000000ff";

  async function connect(): Promise<Stream> {
    const stream = await Stream.open(world);
    stream.send(HELLO, CONNECTED);
    const welcome = await stream.read(25);
    expect(welcome[0]).toBe(0);
    // After the first byte come six 32-bit numbers, at 1, 5, 9, 13, 17 and 21.
    for (let at = 1; at < 25; at += 4) expect(welcome.readInt32BE(at)).toBeGreaterThan(0);
    return stream;
  }

  test("answers in blocks, each lane marked, masked with the client's key", async () => {
    const stream = await connect();
    // A request is its kind, the archive in one byte and the group in four. The two here differ
    // only in their kind, 01 and 00, and so in the lane that answers.
    stream.send(MASTER_INDEX, "00ff000000ff");
    const answer = await stream.read(10 + 2081);
    // The header repeats the archive ff and the group 000000ff, then has a byte for the lane and
    // the length 00000821, which is 2081. In the other lane's answer the top bit of that byte is
    // set, which makes it 80.
    expect(answer.toString("hex", 0, 10)).toBe("ff000000ff0000000821");
    expect((await stream.read(10 + 2081)).toString("hex", 0, 10)).toBe("ff000000ff8000000821");
    // The frame of kind 04 brings the key 5a, which holds for what is sent after it. Applying the
    // same XOR once more has to give the first answer back byte for byte.
    stream.send("045a00000000", MASTER_INDEX);
    const masked = await stream.read(10 + 2081);
    expect(Buffer.from(masked.map((byte) => byte ^ 0x5a)).equals(answer)).toBe(true);
    stream.close();
    expect(world.violations).toEqual([]);
  });

  // The first frame asks for archive 0a, which is 10, and group 63, which is 99; the second starts
  // with a kind that the server doesn't know.
  test.each([
    ["a group that no table lists", "010a00000063", /archive 10 group 99/],
    ["a frame of an unknown kind", "070000000000", /unknown kind/],
  ])("ends the stream at %s, and says so", async (_, frame, message) => {
    const stream = await connect();
    stream.send(frame);
    expect(await stream.ended()).toBe(1008);
    expect(world.violations).toEqual([expect.stringMatching(message)]);
  });

  test("misbehaves when told to", async () => {
    const stream = await connect();
    // The server obeys changes to the faults while it runs, so each one is set just before the
    // request that it should spoil and taken back before the next.
    world.faults.singleBytes = true;
    stream.send(MASTER_INDEX);
    const whole = await stream.read(2091);
    expect(stream.messages).toBeGreaterThanOrEqual(2091);
    world.faults.singleBytes = false;
    world.faults.delay = 50;
    const asked = performance.now();
    stream.send(MASTER_INDEX);
    await stream.read(2091);
    // Slightly less than the delay of 50, as timers and the clock needn't agree to the
    // millisecond.
    expect(performance.now() - asked).toBeGreaterThan(45);
    world.faults.delay = 0;
    // The fault is used up by the first of the two answers, so the second must be whole again.
    world.faults.corrupt = { archive: 255, group: 255, times: 1 };
    stream.send(MASTER_INDEX, MASTER_INDEX);
    expect((await stream.read(2091)).equals(whole)).toBe(false);
    expect((await stream.read(2091)).equals(whole)).toBe(true);
    world.faults.cut = { stream: "cache", after: 100 };
    stream.send(MASTER_INDEX);
    await stream.read(100);
    expect(await stream.ended()).toBe(1011);
    expect(world.violations).toEqual([]);
  });
});

describe("the game server", () => {
  /** The player's place in the world; what the interfaces show comes in between. */
  const ARRIVAL: readonly number[] = [249, 73, 81, 253];
  /** Messages that the client obeys, and doesn't show. */
  const COMMAND = /^\[|##/;

  test("lets the traveller in, sends the village and follows its steps", async () => {
    const traveller = await Traveller.enter(world);
    const first: string[] = [];
    // The list only grows by arrival messages that aren't commands, so the loop ends at the first
    // 253 that players can read.
    while (!first.at(-1)?.startsWith("253")) {
      const { opcode, body } = await traveller.receive();
      if (ARRIVAL.includes(opcode) && !COMMAND.test(body.toString("latin1")))
        first.push(`${opcode} ${body.toString("hex", 0, 9)} ${body.length}`);
    }
    // Each entry is the opcode, the first 9 bytes in hex and the full length. In 0114 the low byte
    // 14 is 94 with 128 added, so the centre is 0194 and 0193, or 404 and 403. The last entry
    // begins with the letters "Welcome t".
    expect(first).toEqual([
      "249 818100 3",
      // The scene's centre, its second number plain and its first with 128 on the low byte.
      expect.stringMatching(/^73 0114019305.* 158$/),
      expect.stringMatching(/^81 .* 181$/),
      "253 57656c636f6d652074 20",
    ]);

    // To the plane 0, then to a tile two to the west of where the traveller stands.
    traveller.send(229, "00");
    // The tile is two 16-bit numbers, 0c9e for x = 3230 and 0c9f for y = 3231.
    traveller.send(164, "0c9e0c9f00");
    const moves: string[] = [];
    // Packets in which the player stands still are skipped. Two tiles take two steps, and both
    // begin with the same byte as they go the same way.
    while (moves.length < 2) {
      const { opcode, body } = await traveller.receive();
      // The first bit tells whether the player has moved.
      if (opcode === 81 && body[0] >= 128) moves.push(body.toString("hex", 0, 1));
    }
    expect(moves).toEqual(["ac", "ac"]);
    expect(world.received.map(({ opcode }) => opcode)).toEqual([229, 164]);

    traveller.send(1);
    expect(await traveller.ended()).toBe(1008);
    expect(world.violations).toEqual(["unknown client packet 1"]);
  });

  test("takes nobody up a ladder who only passes by", async () => {
    await world.close();
    const [before, ladder, beyond] = [3, 5, 6].map((y) => inRoom("landing", 5, y));
    world = await startSampleWorld({ tick: 20, arrival: { ...before, plane: 0 } });
    const traveller = await Traveller.enter(world);
    const isTold = async (words: string) => {
      // Reads on until the words turn up; if they never do, the test's time runs out.
      while (!(await traveller.receiveOf(253)).toString("latin1").includes(words));
    };
    await isTold("Welcome");
    traveller.runTo(beyond);
    // The first bit tells whether the player has moved.
    while ((await traveller.receiveOf(81))[0] < 128);
    // The walk is over with the first packet that reports no move. Only then is the ladder chosen
    // as the goal itself.
    while ((await traveller.receiveOf(81))[0] >= 128);
    // From upstairs, there would be no way.
    traveller.runTo(ladder);
    await isTold("You climb up");
  });

  test("lets players hear and see each other, and brings villagers to answer", async () => {
    const ann = await Traveller.enter(world, "Ann");
    const bob = await Traveller.enter(world, "Bob");
    // The leading byte counts what follows it, the closing 10 included: "psst" with its 8 bytes of
    // name gives 8 + 4 + 1 = 13.
    const line = (opcode: number, ...parts: (string | Buffer)[]) => {
      const body = Buffer.concat([...parts.map((part) => Buffer.from(part)), Buffer.of(10)]);
      return [opcode, Buffer.concat([Buffer.of(body.length), body])] as const;
    };
    const name = (text: string) => {
      const bytes = Buffer.alloc(8);
      bytes.writeBigInt64BE(packed(text));
      return bytes;
    };
    // What is read on the way is gone, so calls for the same player have to follow the order in
    // which the texts arrive.
    const hears = async (player: Traveller, opcode: number, text: string) => {
      while (!(await player.receiveOf(opcode)).toString("latin1").includes(text));
    };

    // The two bytes 1 and 2 before the text come back to the listeners in the opposite order.
    bob.send(...line(4, Buffer.of(1, 2), "Good morning"));
    await hears(ann, 81, "\x02\x01\0\0Good morning\n");
    // The smith stands a few steps to the east, and Bob greets him all the way.
    bob.runTo({ x: 3236, y: 3231 });
    for (let step = 0; step < 8; step++) bob.send(...line(4, Buffer.of(0, 0), "Hello"));
    await hears(bob, 65, "Can't hear you, I'm hammering!\n");

    ann.send(188, name("Bob"));
    // The last byte tells whether the friend is in the world: 10 while Bob plays, 0 once he has
    // left.
    expect((await ann.receiveOf(50)).at(-1)).toBe(10);
    bob.send(...line(126, name("Ann"), "psst"));
    expect((await ann.receiveOf(196)).toString("latin1")).toMatch(/psst/);
    // Nobody but friends may write to Bob.
    bob.send(95, Buffer.of(0, 1, 0));
    // Nothing orders what arrives over two connections, so Ann waits for a sign of the server to
    // Bob before she writes.
    await bob.receiveOf(81);
    ann.send(...line(126, name("Bob"), "yes?"));
    expect((await ann.receiveOf(253)).toString("latin1")).toMatch(/can't hear/);
    bob.leave();
    expect((await ann.receiveOf(50)).at(-1)).toBe(0);
    expect(world.violations).toEqual([]);
  });

  test("ends the game of whoever breaks it, and nobody else's", async () => {
    const ann = await Traveller.enter(world, "Ann");
    const bob = await Traveller.enter(world, "Bob");
    // The length 4 is right and the text ends properly; only the zero byte just before the end is
    // no letter.
    bob.send(4, Buffer.from("\x04\0\0\0\n"));
    expect(await bob.ended()).toBe(1008);

    // The longest text that one length byte allows: 255 bytes, of which 8 are Ann's name and the
    // last is the closing 10. Passing it on takes more than that, and the error must end Ben's
    // game, who sent it, not Ann's, who would get it.
    const whisper = Buffer.alloc(256, "a");
    whisper[0] = 255;
    whisper.writeBigInt64BE(packed("Ann"), 1);
    whisper[255] = 10;
    const ben = await Traveller.enter(world, "Ben");
    ben.send(126, whisper);
    expect(await ben.ended()).toBe(1008);

    const cat = await Traveller.enter(world, "Cat");
    // Kept before the spy takes its place, so that everybody but Cat still moves as usual.
    const { move } = GameSession.prototype;
    vi.spyOn(GameSession.prototype, "move").mockImplementation(function (this: GameSession) {
      if (this.name === "Cat") throw new Error("a stumble");
      return move.call(this);
    });
    expect(await cat.ended()).toBe(1008);
    vi.restoreAllMocks();
    for (let tick = 0; tick < 3; tick++) await ann.receiveOf(81);
    // Each culprit's end is awaited before the next one enters, which fixes the order of this
    // list.
    expect(world.violations).toEqual([
      "a text with a byte that is no letter",
      "sample world: RangeError: packet 196 has no room for 261 bytes",
      "sample world: Error: a stumble",
    ]);
  });

  test("lets arrivals stand side by side, and gives players back their things and their place", async () => {
    const arrive = async (name: string) => {
      const player = await Traveller.enter(world, name);
      const place = (await player.receiveOf(81)).toString("hex", 0, 3);
      return { player, place, bag: await player.receiveOf(53) };
    };
    const ann = await arrive("Ann");
    const ben = await arrive("Ben");
    expect(ben.place).not.toBe(ann.place);

    const bread = Buffer.alloc(8);
    // The interface goes into the first two bytes and the item into the last four; the two between
    // stay 0.
    bread.writeUInt16BE(INVENTORY);
    bread.writeInt32BE(itemNumber("bread"), 4);
    ben.player.send(122, bread);
    // Ben may only leave after the bread is gone, or his bag could come back unchanged.
    while (!(await ben.player.receiveOf(253)).toString("latin1").includes("You eat"));
    ben.player.leave();
    // The small letter is meant: it has to lead to the same player, with his old place and a bag
    // that lacks the bread.
    const again = await arrive("ben");
    expect(again.place).toBe(ben.place);
    expect(again.bag.equals(ben.bag)).toBe(false);
    expect(world.violations).toEqual([]);
  });

  test("shows everything to a page that was loaded anew after a lost connection", async () => {
    const ann = await Traveller.enter(world, "Ann");
    const bag = await ann.receiveOf(53);
    ann.loseConnection();
    // The server has to notice first.
    await new Promise((resolve) => setTimeout(resolve, 100));
    const again = await Traveller.enter(world, "Ann");
    const tabs = await again.receiveOf(71);
    expect(tabs.length).toBe(5);
    expect((await again.receiveOf(53)).equals(bag)).toBe(true);
  });

  test("refuses a wrong password, or anybody when told to", async () => {
    expect((await login(world, "wrong")).code).toBe(3);
    world.faults.refuse = 21;
    const busy = await login(world, world.account.password);
    // The password is right, so the code can only come from the fault. After one more byte the
    // stream closes with 1000, the normal end, and no breach is noted.
    expect(busy.code).toBe(21);
    expect((await busy.stream.read(1))[0]).toBe(10);
    expect(await busy.stream.ended()).toBe(1000);
    expect(world.violations).toEqual([]);
  });

  test("asks for a captcha when told to", async () => {
    world.faults.captcha = "village";
    const { code, captcha } = await login(world, world.account.password, "village");
    // A PNG image starts with one byte that is no letter, followed by these three.
    expect(captcha?.toString("latin1", 1, 4)).toBe("PNG");
    expect(code).toBe(2);
    expect((await login(world, world.account.password, "town")).code).toBe(13);
  });
});
