// The whole road of cached data: from the server over the protocol, the checks and the cache files to
// the archives, and back from the files at the next visit.
import { beforeEach, describe, expect, it } from "vitest";
import { Ar5MasterIndex } from "../../src/cache/Ar5MasterIndex";
import { Ar5NetResourceProvider } from "../../src/cache/Ar5NetResourceProvider";
import { type MemoryCacheFileSystem, memoryCacheFiles } from "../../src/cache/persistence";
import { TransportError } from "../../src/net/transport";
import { CacheServer } from "./cacheServer";
import { visit } from "./cacheVisit";

/** Bytes that don't compress, so that a large group takes several blocks on the wire. */
function noise(length: number, seed: number): Uint8Array {
  // A linear congruential generator modulo 2^32, so the same seed gives the same bytes in every
  // run. Math.imul keeps the product exact in 32 bits, and the top byte is taken because the low
  // bits of such a state repeat after short periods. With seed 0 the first state is 1,013,904,223,
  // whose top byte is 60.
  let state = seed;
  return Uint8Array.from({ length }, () => {
    state = (Math.imul(state, 1_664_525) + 1_013_904_223) | 0;
    return state >>> 24;
  });
}

const MODELS = 4;
const TEXTURES = 3;
/**
 * Group 1 is odd and so travels unpacked: 250,010 bytes with its header, which take three blocks
 * and two separators.
 */
const BIG = noise(250_000, 1);
/**
 * The gaps between the ids matter: group 1 of the textures is asked for later and mustn't exist.
 */
const SAMPLE = {
  [TEXTURES]: { groups: { 0: noise(2000, 2), 3: noise(20, 3), 4: new Uint8Array(0) } },
  [MODELS]: { groups: { 1: BIG, 2: noise(102_390, 4), 7: noise(500, 5) } },
};

let server: CacheServer;
let files: MemoryCacheFileSystem;

beforeEach(() => {
  server = new CacheServer(SAMPLE);
  files = memoryCacheFiles();
});

/** A first visit that brings the whole cache into the files. */
async function fillFiles() {
  const { until, mount, tick } = await visit(server, files);
  const { models_vn, textures } = await mount();
  await until(() => models_vn.isComplete() && textures.isComplete());
  await tick();
  // Emptied in place, so that a later look at the requests sees nothing of the first visit.
  server.messages.length = 0;
}

/**
 * Gives false for data that isn't there yet, so callers need no check for null.
 */
const same = (actual: Uint8Array | null, expected: Uint8Array) =>
  actual !== null && Buffer.from(actual).equals(expected);

describe("a first visit", () => {
  it("downloads what is asked for, blocks, empty groups and all", async () => {
    const { until, mount } = await visit(server, files);
    const { models_vn, textures } = await mount();
    expect(models_vn.getFile(1, 0)).toBeNull();
    // The set keeps distinct values: more than three of them mean that progress moves while the
    // blocks arrive, not just from 0 to 100.
    const progress = new Set<number>();
    await until(() => {
      progress.add(models_vn.groupProgress(1));
      return models_vn.loadFile(1, 0);
    }, 60_000);
    expect(progress.size).toBeGreaterThan(3);
    expect(same(models_vn.getFile(1, 0), BIG)).toBe(true);
    await until(() => textures.isComplete());
    expect(textures.getFile(0, 0)).toEqual(SAMPLE[TEXTURES].groups[0]);
    expect(textures.getFile(4, 0)).toEqual(new Uint8Array(0));
    expect(textures.getFile(1, 0)).toBeNull();
  });

  it("goes on to bring the whole cache in the background", async () => {
    const { until, mount, tick } = await visit(server, files);
    await mount();
    await until(() => server.requested.length === 6);
    // Long enough for the sweeps that look for forgotten requests.
    await tick(200);
    // The order of the requests doesn't matter here, hence the sort; a group asked for twice would
    // show as a seventh entry.
    expect(server.requested.sort()).toEqual(["3:0", "3:3", "3:4", "4:1", "4:2", "4:7"]);
  });

  it("keeps a slow download for the reader who waits for it", async () => {
    // So many groups that the background download hasn't come to the last one.
    const groups = Array.from({ length: 31 }, (_, i) => [2 * i + 1, noise(150, i)]);
    server = new CacheServer({ [MODELS]: { groups: Object.fromEntries(groups) } });
    const { until, mount, clock } = await visit(server, files);
    const { models_vn } = await mount();
    await until(() => models_vn.isReady());
    const isLoaded = () => {
      clock.time += 1000; // Forgotten requests are looked for in every tick.
      return models_vn.loadFile(61, 0);
    };
    await until(isLoaded, 100);
    // One entry means that the sweeps left the running download alone instead of asking again.
    expect(server.requested.filter((group) => group === "4:61")).toHaveLength(1);
  });

  it("tells how far it is, and fetches a table anew once it has changed", async () => {
    const { until, mount, masterIndex, tick } = await visit(server, files);
    const { models_vn } = await mount();
    const provider = masterIndex.providers?.[MODELS];
    const entry = masterIndex.index?.entry(MODELS);
    if (!(provider instanceof Ar5NetResourceProvider) || !entry) throw new Error("not mounted");
    // The second number counts the group in work too, so it runs ahead of the last: 1 against 0
    // when the table has come, 3 against 3 at the end.
    const progress = () => [
      provider.tableProgress(),
      provider.groupsProgressCurrent(),
      provider.groupsTotal(),
      provider.groupsReceived(),
    ];
    // The message is opcode 1, archive 255 for tables, and the archive number 4 in the place of
    // the group.
    const tablesAsked = () => server.messages.filter((text) => text === "01ff00000004").length;
    expect(progress()).toEqual([0, 0, 0, 0]);
    await until(() => models_vn.isReady());
    // The first group is being checked.
    expect(progress()).toEqual([100, 1, 3, 0]);
    await until(() => provider.groupsReceived() === 3);
    expect(progress()).toEqual([100, 3, 3, 3]);

    // Checksum, digest and version are those of the table it holds, so nothing is thrown away or
    // asked for.
    provider.requestTable(entry.crc, entry.whirlpool, entry.version);
    expect([provider.tableProgress(), tablesAsked()]).toEqual([100, 1]);
    const news = noise(300, 6);
    // Group 1 keeps its bytes, 2 changes and 7 is gone, so one group download is enough below and
    // 7 gives null.
    server.serve({ [MODELS]: { groups: { 1: BIG, 2: news } } });
    const changed = Ar5MasterIndex.decode(server.containerOf(255, 255)).entry(MODELS);
    provider.requestTable(changed.crc, changed.whirlpool, changed.version);
    expect(progress()).toEqual([0, 0, 0, 0]);
    // Readers know the former table, and wait.
    expect(models_vn.getFile(2, 0)).toBeNull();
    // The request for the changed table hasn't gone out yet at this point, so it is still counted
    // as the one below.
    server.messages.length = 0;
    await until(() => provider.groupsReceived() === 2);
    expect([models_vn.getFile(2, 0), models_vn.getFile(7, 0)]).toEqual([news, null]);
    await tick();
    expect([tablesAsked(), server.requested]).toEqual([1, ["4:2"]]);
  });

  it("brings a group that it was given a hint of before the others", async () => {
    const groups = Array.from({ length: 60 }, (_, id) => [id, noise(150, id)]);
    server = new CacheServer({ [MODELS]: { groups: Object.fromEntries(groups) } });
    const { until, mount } = await visit(server, files);
    const { models_vn } = await mount();
    // Of these ids the archive has just 59, its last one; 60 and -1 must pass without effect.
    for (const group of [59, 60, -1]) models_vn.requestGroup(group);
    await until(() => server.requested.includes("4:59"));
    // 59 comes last by number, so fewer than 30 requests up to it mean that the hint moved it
    // forward.
    expect(server.requested.length).toBeLessThan(30);
    await until(() => server.requested.length === 60);
  });

  it("resumes when the connection is cut in the middle of a download", async () => {
    const { until, mount, session, queue } = await visit(server, files);
    const { models_vn } = await mount();
    await until(() => models_vn.groupProgress(1) > 30, 60_000);
    server.session.cut(new TransportError("the bridge connection failed"));
    await until(() => models_vn.loadFile(1, 0));
    expect(same(models_vn.getFile(1, 0), BIG)).toBe(true);
    expect(session.connectCount).toBe(2);
    expect(queue.connectAttempts).toBe(0);
  });

  it("drops a stream that brings bad data and asks again under a mask", async () => {
    // Both are spoilt at their first sending alone, the table and then the group. Each costs a
    // stream, which makes three connections with the first.
    for (const group of ["255:4", "4:2"]) server.damaged.add(group);
    const { until, mount, session, crashes } = await visit(server, files);
    const { models_vn } = await mount();
    await until(() => models_vn.loadFile(2, 0));
    expect(same(models_vn.getFile(2, 0), SAMPLE[MODELS].groups[2])).toBe(true);
    expect(session.connectCount).toBe(3);
    // A message with opcode 4 sets the mask of the new stream.
    expect(server.messages.some((message) => message.startsWith("04"))).toBe(true);
    expect(crashes).toEqual([]);
  });

  it("asks for another master index after a damaged one", async () => {
    server.damaged.add("255:255");
    const { mount, session } = await visit(server, files);
    // The failure goes to the caller of mount, and a second call succeeds on another stream.
    await expect(mount()).rejects.toThrow("master index whirlpool mismatch");
    await mount();
    expect(session.connectCount).toBe(2);
  });

  it.each([
    ["at once", 0],
    ["over several ticks", 5],
  ])("survives a burst of bad data that is checked %s", async (_, msPerLook) => {
    const ids = [0, 1, 2, 3, 4, 5, 6, 7];
    const groups = Object.fromEntries(ids.map((id) => [id, noise(500, id)]));
    server = new CacheServer({ [MODELS]: { groups } });
    // Eight bad groups from one stream cost one reconnection: two connections in all, not nine.
    for (const id of ids) server.damaged.add(`4:${id}`);
    const { until, mount, session, crashes, clock } = await visit(server, files);
    const { models_vn } = await mount();
    await until(() => models_vn.isReady());
    clock.msPerLook = msPerLook;
    await until(() => models_vn.isComplete());
    expect([session.connectCount, crashes]).toEqual([2, []]);
  });

  it("gives up on a server that sends nothing but bad data", async () => {
    const { until, mount, crashes } = await visit(server, files);
    const { models_vn } = await mount();
    await until(() => {
      // The server forgets a damage once it is sent, so it is set again at every look.
      server.damaged.add("4:7");
      models_vn.loadFile(7, 0);
      return crashes.length > 0;
    });
    expect(crashes).toEqual(["ar5crc"]);
  });
});

describe("a later visit", () => {
  // Runs after the outer hook, which has made the server and the empty files.
  beforeEach(fillFiles);

  it("takes every group from the files and downloads only the tables", async () => {
    const { until, mount, tick } = await visit(server, files);
    const { models_vn } = await mount();
    await until(() => models_vn.isReady());
    // Held in the files, a group is there in the call that first asks for it.
    expect(same(models_vn.getFile(1, 0), BIG)).toBe(true);
    await tick(50);
    expect(server.requested).toEqual([]);
  });

  it.each(["by the background walk", "by a reader"])(
    "fetches a damaged and an outdated group again, found %s",
    async (how) => {
      const data = files.hostFor("cache_data.bin");
      // Group 7 is odd and stored unpacked, so its own first bytes can be found in the data file.
      // Flipping one bit there keeps the length and breaks the checksum.
      const at = Buffer.from(data.contents()).indexOf(SAMPLE[MODELS].groups[7].subarray(0, 8));
      data.open().write(at + 3, Uint8Array.of(data.contents()[at + 3] ^ 1), 0, 1);
      // The bytes stay the same, but the version goes into the table for every group, so all three
      // groups count as outdated.
      const changed = { ...SAMPLE[TEXTURES], version: 2 };
      server = new CacheServer({ ...SAMPLE, [TEXTURES]: changed });

      const { until, mount, tick } = await visit(server, files);
      const { models_vn, textures } = await mount();
      if (how === "by a reader") {
        await until(() => models_vn.loadFile(7, 0) && textures.isComplete());
        expect(same(models_vn.getFile(7, 0), SAMPLE[MODELS].groups[7])).toBe(true);
      }
      await tick(50);
      expect(server.requested.sort()).toEqual(["3:0", "3:3", "3:4", "4:7"]);
    },
  );

  it("spreads the checks of a load over its ticks, but not those of a reader in need", async () => {
    const { until, mount, tick, clock } = await visit(server, files);
    const { models_vn } = await mount();
    await until(() => models_vn.isReady());
    // Each look at the clock takes as long as hashing 64 KB might on a slow phone.
    clock.msPerLook = 5;
    // This first look can't finish the checks on such a clock; the loop below counts how many
    // ticks they take.
    expect(models_vn.isComplete()).toBe(false);
    const ticks = await until(() => models_vn.isComplete());
    expect(ticks).toBeGreaterThan(1);
    expect(same(models_vn.getFile(1, 0), BIG)).toBe(true);
    await tick(50);
    // Slow checks mustn't be taken for missing groups.
    expect(server.requested).toEqual([]);
  });
});
