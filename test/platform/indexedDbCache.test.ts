/*
 * Checks what indexedDbCache keeps between visits, against an in-memory IndexedDB that is made
 * anew for each test. Where a test needs an earlier visit, `seed` writes raw records; the cache
 * loads them, and `storedKeys` shows which records it left behind. A file lies in chunks of
 * CACHE_CHUNK_BYTES under keys of the form name#number. A database that fails shows as an empty
 * map from load, false from save and a message to `report`.
 */
import { IDBFactory, IDBObjectStore } from "fake-indexeddb";
import { beforeEach, describe, expect, it, onTestFinished, vi } from "vitest";
import { CACHE_CHUNK_BYTES } from "../../src/cache/MemoryDataSink";
import { memoryCacheFiles } from "../../src/cache/persistence";
import { indexedDbCache } from "../../src/platform/browser/indexedDbCache";

const MIB = 1024 * 1024;

let factory: IDBFactory;
const report = vi.fn();

beforeEach(() => {
  factory = new IDBFactory();
  report.mockClear();
});

/**
 * Name, version and store must match the cache's own: whichever opens the database first creates
 * the store, and onupgradeneeded doesn't run again for the other.
 */
const open = () =>
  new Promise<IDBDatabase>((resolve) => {
    const request = factory.open("vestrel-cache", 1);
    request.onupgradeneeded = () => request.result.createObjectStore("files");
    request.onsuccess = () => resolve(request.result);
  });

/** Puts records straight into the database, as an earlier visit left them. */
async function seed(records: Record<string, unknown>) {
  const db = await open();
  const transaction = db.transaction("files", "readwrite");
  for (const [key, value] of Object.entries(records)) {
    transaction.objectStore("files").put(value, key);
  }
  // A successful put isn't committed yet; only oncomplete says that a later load will find the
  // records.
  await new Promise<void>((resolve) => {
    transaction.oncomplete = () => resolve();
  });
  db.close();
}

async function storedKeys() {
  const db = await open();
  const request = db.transaction("files").objectStore("files").getAllKeys();
  await new Promise((resolve) => {
    request.onsuccess = resolve;
  });
  db.close();
  return request.result;
}

const filled = (length: number, value: number) => new Uint8Array(length).fill(value);

describe("from one visit to the next", () => {
  it("brings back exactly the files as they were, over several saves and a delete", async () => {
    const store = indexedDbCache({ factory, report });
    const files = memoryCacheFiles();
    const save = async () => {
      const { batch, mark } = files.changed();
      expect(await store.save(batch)).toBe(true);
      files.markSaved(mark);
      return batch.chunks.map(({ name, index }) => `${name}#${index}`);
    };
    const data = files.hostFor("data").open();
    const index = files.hostFor("index").open();
    // 9 MiB in chunks of 4 MiB make three, of 4, 4 and 1 MiB; the second save has nothing to do.
    data.write(0, filled(9 * MIB, 1), 0, 9 * MIB);
    index.write(0, filled(6, 2), 0, 6);
    expect(await save()).toEqual(["data#0", "data#1", "data#2", "index#0"]);
    expect(await save()).toEqual([]);

    // The last byte of one chunk and the first of the next.
    data.write(CACHE_CHUNK_BYTES - 1, filled(2, 7), 0, 2);
    expect(await save()).toEqual(["data#0", "data#1"]);

    files.hostFor("index").deleteFile();
    files.hostFor("data").deleteFile();
    // The new file is shorter than the saved one, so this save must also delete data#1, data#2 and
    // index#0; left in place, they would come back at the next visit.
    data.write(0, filled(5, 3), 0, 5);
    await save();
    expect(await storedKeys()).toEqual(["data#0"]);
    expect(await store.load()).toEqual(new Map([["data", filled(5, 3)]]));
    expect(report).not.toHaveBeenCalled();
  });

  it("sorts chunks by number and leaves zeros for a missing one", async () => {
    // As text "a#10" sorts before "a#2", so the numbers have to be compared. a#1 holds no bytes
    // and 3 to 9 aren't there, which leaves zeros up to the last chunk; a plain ArrayBuffer counts
    // as bytes. b has no usable chunk and so isn't a file at all.
    await seed({
      "a#0": filled(CACHE_CHUNK_BYTES, 1),
      "a#1": "not bytes",
      "a#2": filled(CACHE_CHUNK_BYTES, 2),
      "a#10": filled(100, 10).buffer,
      "b#0": null,
    });
    const files = await indexedDbCache({ factory }).load();
    expect([...files.keys()]).toEqual(["a"]);
    const a = files.get("a") ?? filled(0, 0);
    expect(a.length).toBe(10 * CACHE_CHUNK_BYTES + 100);
    const firstBytes = [0, 1, 2, 3, 10].map((index) => a[index * CACHE_CHUNK_BYTES]);
    expect(firstBytes).toEqual([1, 0, 2, 0, 10]);
  });
});

it("cuts the end off the longest file when the budget is too small, in the database too", async () => {
  // The file is 12 MiB and 5 bytes. Whole chunks go from its end: without a#3 it is still over 10
  // MiB, without a#2 it is 8 MiB and fits. The report counts in millions of bytes, hence 8.4 and
  // 12.6.
  await seed({
    "a#0": filled(CACHE_CHUNK_BYTES, 1),
    "a#1": filled(CACHE_CHUNK_BYTES, 2),
    "a#2": filled(CACHE_CHUNK_BYTES, 3),
    "a#3": filled(5, 4),
    legacy: filled(3, 3),
  });
  const files = await indexedDbCache({ factory, report, budgetBytes: 10 * MIB }).load();
  expect(files.get("a")?.length).toBe(8 * MIB);
  expect(files.get("a")?.at(-1)).toBe(2);
  expect(files.size).toBe(1);
  expect(await storedKeys()).toEqual(["a#0", "a#1"]);
  expect(report.mock.calls.flat()).toEqual([
    "indexedDbCache: dropped 1 pre-chunk record(s) unread (restore is budgeted) — those files start cold",
    "indexedDbCache: restore capped at 8.4 MB — trimmed 2 chunk(s) (store held 12.6 MB)",
  ]);
});

it("takes over whole-file records of older visits, unless chunks of the file are newer", async () => {
  const old = filled(CACHE_CHUNK_BYTES + 3, 5);
  // Only a number after the last # makes a chunk, so "old#x" is a whole file of that name. `old`
  // is 3 bytes over one chunk and becomes two; of `both` the chunk wins, with its 1 byte, and the
  // whole record is deleted.
  await seed({ old, "old#x": filled(2, 6), both: filled(9, 9), "both#0": filled(1, 1) });
  const store = indexedDbCache({ factory, report });
  const restored = async () =>
    [...(await store.load())].map(([name, bytes]) => [name, bytes.length, bytes.at(-1)]);
  const expected = [
    ["both", 1, 1],
    ["old", old.length, 5],
    ["old#x", 2, 6],
  ];
  expect(await restored()).toEqual(expected);
  expect(report.mock.calls).toEqual([["indexedDbCache: migrated 3 whole-file records to chunks"]]);
  expect(await storedKeys()).toEqual(["both#0", "old#0", "old#1", "old#x#0"]);
  expect(await restored()).toEqual(expected);
});

it("loses only a record that can't be read, and deletes it", async () => {
  await seed({
    "a#0": filled(CACHE_CHUNK_BYTES, 1),
    "a#1": filled(CACHE_CHUNK_BYTES, 2),
    "a#2": filled(7, 3),
    "b#0": filled(3, 4),
    "b#1": filled(3, 5),
    old: filled(2, 6),
    older: filled(2, 7),
  });
  const unreadable = ["a#1", "b#1", "old"];
  // Taken before the spy replaces it, or the mock would call itself.
  const { get } = IDBObjectStore.prototype;
  const reading = vi.spyOn(IDBObjectStore.prototype, "get").mockImplementation(function (
    this: IDBObjectStore,
    key,
  ) {
    if (unreadable.includes(String(key))) throw new Error("Failed to read large IndexedDB value");
    return get.call(this, key);
  });
  onTestFinished(() => reading.mockRestore());

  const files = await indexedDbCache({ factory, report }).load();
  expect([...files].map(([name, bytes]) => [name, bytes.length])).toEqual([
    ["a", 2 * CACHE_CHUNK_BYTES + 7],
    ["b", 3],
    ["older", 2],
  ]);
  // A gap inside a file is filled with zeros to keep later bytes in their place, while losing b#1
  // at the end just makes b shorter.
  expect(files.get("a")?.[CACHE_CHUNK_BYTES]).toBe(0);
  expect(await storedKeys()).toEqual(["a#0", "a#2", "b#0", "older#0"]);
});

describe("when the database fails", () => {
  const batch = { chunks: [{ name: "a", index: 0, bytes: filled(1, 1) }], stale: [] };

  it("starts cold, says so, and admits that nothing was written", async () => {
    const broken = {
      open: () => {
        throw new Error("access denied");
      },
    } as unknown as IDBFactory;
    const store = indexedDbCache({ factory: broken, report });
    expect(await store.load()).toEqual(new Map());
    expect(await store.save(batch)).toBe(false);
    expect(report.mock.calls.flat()).toEqual([
      "indexedDbCache: could not read the cache (access denied) — starting cold",
      "indexedDbCache: could not write the cache (access denied) — it will refetch",
    ]);
  });

  it("doesn't wait for a database that never opens, nor keep one that opens too late", async () => {
    vi.useFakeTimers();
    onTestFinished(() => void vi.useRealTimers());
    const request = { result: { close: vi.fn() }, onsuccess: () => {} };
    const silent = { open: () => request } as unknown as IDBFactory;
    const loading = indexedDbCache({ factory: silent, report }).load();
    await vi.runAllTimersAsync();
    expect(await loading).toEqual(new Map());
    expect(report.mock.calls).toEqual([
      [
        "indexedDbCache: could not read the cache (the database did not open in 10000ms) — starting cold",
      ],
    ]);
    // By now load has given up; the connection that still arrives belongs to nobody and has to be
    // closed at once, or it would stay open.
    request.onsuccess();
    expect(request.result.close).toHaveBeenCalled();
  });

  it("writes all of a batch or nothing", async () => {
    await seed({ "a#0": filled(1, 9), "b#0": filled(1, 9) });
    const unreadable = {
      name: "a",
      index: 1,
      // Fails halfway through the batch. a#0 comes before it and b#0 is to be deleted, yet both
      // must keep their 9, which takes one transaction for the whole batch.
      get bytes(): Uint8Array {
        throw new Error("gone");
      },
    };
    const store = indexedDbCache({ factory, report });
    const stale = [{ name: "b", indices: [0] }];
    expect(await store.save({ chunks: [...batch.chunks, unreadable], stale })).toBe(false);
    expect(await store.load()).toEqual(
      new Map([
        ["a", filled(1, 9)],
        ["b", filled(1, 9)],
      ]),
    );
  });

  it.each([
    ["there is no database at all", () => undefined],
    [
      "the browser denies its databases",
      () => {
        throw new DOMException("The operation is insecure.", "SecurityError");
      },
    ],
  ])("keeps nothing where %s", async (_, get) => {
    // A getter, because a browser may refuse at the mere access of `indexedDB`; configurable, so
    // that it can be deleted again afterwards. One message is enough for load and save together.
    Object.defineProperty(globalThis, "indexedDB", { configurable: true, get });
    onTestFinished(() => void Reflect.deleteProperty(globalThis, "indexedDB"));
    const store = indexedDbCache({ report });
    expect(await store.load()).toEqual(new Map());
    expect(await store.save(batch)).toBe(false);
    expect(report.mock.calls).toEqual([
      ["indexedDbCache: no IndexedDB in this environment — the cache will not persist"],
    ]);
  });
});
