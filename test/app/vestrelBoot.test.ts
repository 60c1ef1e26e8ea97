/*
 * Boots the client against the small cache in memory and follows a load from the first tick to the
 * last. start makes a boot with a server and options, finish ticks it to the end and collects the
 * progress lines, and the tests look at the assets, varps and requests that remain. Cache files
 * live in memory too, so a second visit is a new boot given the same files. Further tests take a
 * file away or refuse the connection, to show which failures end a load and which let it finish.
 */
import { describe, expect, it, vi } from "vitest";
import { type BootOptions, VestrelBoot } from "../../src/app/VestrelBoot";
import { DATA_FILE_NAME } from "../../src/cache/cacheFiles";
import { memoryCacheFiles } from "../../src/cache/persistence";
import { imageSprite } from "../../src/rendering/sprites/sprite";
import { NON_CUSTOM_TEXTURES } from "../../src/rendering/textures/textureProvider";
import { ADJUST_TEXT } from "../../src/ui/components/DynamicButtons";
import { type CacheServer, cacheServer, smallDats } from "./smallCache";

const dats = smallDats();

/**
 * The 60 is the varp that the tests read after a load with FOG switched on.
 */
const CHECKBOX = { id: 41807, valueIndexArray: [[5, 60, 0]] };
const BUTTON_TEXT = {
  ...({ kind: "text", text: "Start", centered: true, shadow: false } as const),
  color: 1,
  toggledColor: -1,
  offsetX: 0,
  offsetY: 0,
  textStyle: 0,
};
const LOAD = { builtInterfaces: { widgets: [CHECKBOX] }, settings: { FOG: true } };

/** The data archive's files, four config groups and the prayer icons. */
const GROUPS = Object.keys(dats).length + 5;

/**
 * Options replace whole fields, so a test that passes its own load has to repeat what it needs of
 * LOAD.
 */
const start = (server: CacheServer, options: Partial<BootOptions> = {}) =>
  VestrelBoot.start({
    host: "cache",
    transport: server.transport,
    files: memoryCacheFiles(),
    load: LOAD,
    ...options,
  });

/** Ticks until loading has finished and lists every change of what the player reads. */
async function finish(boot: VestrelBoot): Promise<string[]> {
  const seen: string[] = [];
  for (let ticks = 0; !boot.finished; ticks++) {
    // A load that hangs ends here with its last progress in the message, not in a bare timeout.
    if (ticks === 2000) throw new Error(`still at ${JSON.stringify(boot.progress)}`);
    boot.tick();
    const { stage, text, percentage } = boot.progress;
    const line = `${stage} ${text} ${percentage}`;
    // Ticks that change nothing are skipped, so the list doesn't depend on how many ticks a
    // download takes.
    if (line !== seen.at(-1)) seen.push(line);
    // The server answers through setImmediate, so without this pause the loop would tick on and no
    // answer could arrive.
    await new Promise(setImmediate);
  }
  return seen;
}

describe("a whole load", () => {
  it("goes through its stages and leaves everything that the client needs", async () => {
    const server = await cacheServer(dats);
    const reports: string[] = [];
    const varps = new Int32Array(9000);
    // A leftover value, which the load is expected to set back to 0.
    varps[166] = 5;
    const boot = await start(server, {
      load: { ...LOAD, varps: () => varps },
      report: (line) => reports.push(line),
    });
    expect(reports).toEqual(["cache opened (0 files reset); AR5 socket open"]);
    expect(boot.progress).toEqual({
      stage: "0",
      text: "Initialising Systems",
      percentage: 0,
      gameState: -1,
      finished: false,
    });
    expect(boot.playerMenuHeads).toBe(-1);
    // The socket is open already, but the first request goes out with a tick: the urgent one for
    // group 255 of archive 255.
    boot.tick();
    expect(boot.ar5State).toMatchObject({ alive: true, pending: 1, inFlight: ["U 255:255"] });

    expect(await finish(boot)).toEqual([
      "0 Initialising Systems 0",
      "1 Initialising Archives 10",
      "2 Initialising Prefetches 94",
      "3 Initialising Sprites 94",
      "4 Initialising Sprites 116",
      "5 Initialising Misc 122",
      "6 Initialising Configs 127",
      "7 Cleaning Up 131",
    ]);
    expect(boot.progress).toMatchObject({ percentage: 131, gameState: 10, finished: true });
    expect(boot.loaded).toBe(true);
    expect(boot.playerMenuHeads).toBe(0);
    expect(boot.sizes).toMatchObject({
      itemsVarn: 5,
      itemsHm2: 7,
      itemsTotal: 105,
      entityData742: 2,
      npcsVarn: 0,
    });
    expect([varps[60], varps[166]]).toEqual([1, 0]);

    const { assets } = boot;
    // The raw archives are let go once their contents have been decoded into the assets below.
    expect(assets.archives).toEqual({});
    expect([assets.interfaceData, assets.mediaData]).toEqual([null, null]);
    expect(assets.fonts.size).toBe(6);
    // The 84 media sprites, and the one that an interface names and the archive has.
    expect([assets.sprites.size, assets.classicSprites.size]).toEqual([85, 12]);
    expect(assets.sprites.get("extra:1")?.pixels).toEqual(Int32Array.of(0x123456));
    expect(assets.backgroundSprites).toBeNull();
    expect(assets.edgeMasks?.compass.start[0]).toBe(4);
    // The hole in row 100 of mapback is entry 97, as the minimap's mask begins three rows down.
    expect(assets.edgeMasks?.minimap.length[97]).toBe(60);
    expect(assets.mapIndex?.hm667.regions).toEqual(Int32Array.of(12850));

    const done = boot.progress;
    // A tick after the end is allowed and changes nothing in the progress.
    boot.tick();
    expect(boot.progress).toEqual(done);
  });

  it("can give every game interfaces that nobody has written into, and no brightness but its own", async () => {
    const varps = new Int32Array(9000);
    const pixels = new Int32Array(128 * 128).fill(0xff808080);
    const grey = imageSprite({ width: 128, height: 128, pixels });
    const place = { id: 5, text: "nobody", childX: [3] };
    const button = { id: 5, components: [BUTTON_TEXT] };
    const boot = await start(await cacheServer(dats), {
      load: {
        settings: { FOG: true },
        varps: () => varps,
        dynamicButtons: { buttons: [button] },
        builtInterfaces: { widgets: [CHECKBOX, place] },
        customTextureSprites: () => grey,
      },
    });
    await finish(boot);
    // Fetches the pixels anew at each call, so that a change of brightness shows.
    const texel = () => boot.assets.textures?.getTexturePixels(NON_CUSTOM_TEXTURES)?.[0];
    const colour = texel();
    expect(colour).toBeGreaterThan(0);
    // From here to the emptied varps the test leaves the traces of a game: another brightness, a
    // text, an element inside a list, a button's caption and lost settings.
    boot.assets.textures?.setBrightness(0.6);
    expect(texel()).not.toBe(colour);
    const written = boot.assets.interfaces?.widget(5);
    if (!written?.childX) throw new Error("there is no component 5");
    written.text = "Bob";
    written.childX[0] = 9;
    boot.assets.interfaces?.applyAdjustment(5, 0, ADJUST_TEXT, "Bob's", 0, 0, 0);
    varps.fill(0);

    boot.renewGameData();
    expect(boot.assets.interfaces?.widget(5)).toMatchObject(place);
    expect(boot.assets.interfaces?.dynamicButton(5)).toEqual([BUTTON_TEXT]);
    // The varps array is still the one handed over at the start, so renewing has to write FOG into
    // it again.
    expect(varps[60]).toBe(1);
    expect(texel()).toBe(colour);
  });

  it("downloads only tables and damaged groups at the next visit", async () => {
    const files = memoryCacheFiles();
    const groupsAsked = async () => {
      // The server is new for each visit and its list of requests starts empty, while the cache
      // files carry over.
      const server = await cacheServer(dats);
      await finish(await start(server, { files }));
      // A group that the load needs while it comes in the background may be asked for once more.
      return new Set(server.requests.filter((name) => !name.startsWith("255:"))).size;
    };
    expect(await groupsAsked()).toBe(GROUPS);
    expect(await groupsAsked()).toBe(0);
    const data = files.hostFor(DATA_FILE_NAME).open();
    // Spoils 8 bytes in the middle of the data file, which hits one group. The next visit fetches
    // that group again and stores it, so the visit after that asks for none.
    data.write(Math.floor(data.size / 2), new Uint8Array(8).fill(0x55), 0, 8);
    expect(await groupsAsked()).toBe(1);
    expect(await groupsAsked()).toBe(0);
  });

  it("ends all the same when the client's part fails", async () => {
    // Without media.dat the downloads still succeed, but the client can't build its assets. The
    // load runs to 131 all the same, with loaded false and the error reported once.
    const { "media.dat": _, ...incomplete } = dats;
    const reportLoadFailure = vi.fn();
    const boot = await start(await cacheServer(incomplete), {
      load: { ...LOAD, reportLoadFailure },
    });
    expect((await finish(boot)).at(-1)).toBe("7 Cleaning Up 131");
    expect(boot.loaded).toBe(false);
    expect(boot.playerMenuHeads).toBe(-1);
    expect(reportLoadFailure.mock.calls.map(([error]) => String(error))).toEqual([
      "ClientLoadError: the dats archive has no media.dat",
    ]);
  });

  it("stops at a stage that can't go on, and keeps trying it", async () => {
    const { "sprites2.idx": _, ...incomplete } = dats;
    const boot = await start(await cacheServer(incomplete));
    await expect(finish(boot)).rejects.toThrow("Missing sprites data: sprites2.idx");
    // Another tick tries the same stage again and throws the same error, so the boot neither moves
    // on nor counts as finished.
    expect(() => boot.tick()).toThrow("Missing sprites data: sprites2.idx");
    expect(boot.progress).toMatchObject({ stage: "3", finished: false });
  });
});

describe("starting", () => {
  it("fails with the transport's error", async () => {
    // start waits for the connection, so a refusal rejects its promise and no boot is handed out.
    const transport = { connect: () => Promise.reject(new Error("refused")) };
    await expect(start({ transport, requests: [] })).rejects.toThrow("refused");
  });
});
