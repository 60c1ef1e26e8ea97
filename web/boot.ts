// Starts the boot object, through which everything comes that the client needs from the cache.
import { type BootOptions, VestrelBoot } from "../src/app/VestrelBoot";
import { type Transport, TransportError } from "../src/net/transport";
import type { Sprite } from "../src/rendering/sprites/sprite";
import type { FontIcons } from "../src/rendering/text/BitmapFont";
import { BuiltSpriteRefs } from "../src/ui/components/builtInterfaces";
import type { DarkThemeArt } from "../src/ui/settings/darkTheme";
import type { SettingsValues } from "../src/ui/settings/settingsFile";
import { type ArchiveSprite, archiveSpriteLookup } from "./archiveSprites";
import type { CacheKeeper } from "./cacheKeeping";
import { UNREACHABLE } from "./cacheTrouble";
import { chatIcons } from "./chatIcons";
import { reportLoadFailure } from "./loadFailure";
import { bootSurface, type Page, status } from "./page";
import type { AccountKeeper } from "./playerFiles";
import type { StartFiles } from "./startFiles";
import { onlyStored, type StoreSprite, storeSpriteLookup } from "./storeSprites";

const CONNECT_TIMEOUT_MILLIS = 12_000;
const CONNECT_PAUSE_MILLIS = 5000;
/** The sprite store whose images are textures. */
const TEXTURE_STORE = 6;

interface BootSources {
  readonly page: Page;
  readonly transport: Transport;
  readonly cache: CacheKeeper;
  readonly startFiles: StartFiles;
  readonly settings: SettingsValues;
  readonly accounts: AccountKeeper;
  /** Those of the game that is played. */
  varps(): Int32Array;
  readonly darkTheme: DarkThemeArt;
  /** The full picture of one item, null while it isn't there. */
  itemIcon(itemId: number): Sprite | null;
}

interface StartedBoot {
  readonly boot: VestrelBoot;
  readonly archiveSprite: ArchiveSprite;
  readonly storeSprite: StoreSprite;
  readonly textIcons: Required<FontIcons>;
}

/** Opens the cache and connects to its server; the lookups read the sprites that the boot loads. */
export async function startBoot(sources: BootSources): Promise<StartedBoot> {
  const { page, startFiles, accounts } = sources;
  // The load's ports read the boot, which exists only once it has been started.
  let started: VestrelBoot | null = null;
  const stores = () => started?.sprites ?? null;
  const storeSprite = storeSpriteLookup(stores);
  const archiveSprite = archiveSpriteLookup(() => started?.archives?.sprites ?? null);
  const textIcons = chatIcons(onlyStored(stores, storeSprite), sources.itemIcon);
  const textures = () => started?.archives?.textures;

  bootSurface()?.stage("cache opening");
  bootSurface()?.stage(`AR5 connecting to ${page.ar5Host}:${page.ar5Port}…`);
  const options: BootOptions = {
    host: page.ar5Host,
    port: page.ar5Port,
    connectTimeoutMs: CONNECT_TIMEOUT_MILLIS,
    transport: sources.transport,
    files: sources.cache.files,
    load: {
      builtInterfaces: startFiles.builtInterfaces,
      builtSpriteRefs: new BuiltSpriteRefs(startFiles.builtSpriteRefs),
      dynamicButtons: startFiles.dynamicButtons,
      settings: sources.settings.flags,
      varps: sources.varps,
      darkTheme: sources.darkTheme,
      fontIcons: textIcons,
      customTextureSprites: (fileId) => storeSprite(TEXTURE_STORE, fileId),
      cacheTextures: {
        groupCapacity: () => textures()?.groupCapacity() ?? -1,
        fileExists: (group, file) => textures()?.fileExists(group, file) ?? false,
        file: (group, file) => textures()?.getFile(group, file) ?? null,
      },
      reportLoadFailure,
    },
    accounts: () => accounts.slots,
    report: status,
    crash: onceEach((reason) => {
      const text = `the client crashed: ${reason}`;
      status(text);
      // Nothing more will arrive: without the cache the loading bar would stand still for ever.
      if (!started?.finished) bootSurface()?.fail(text);
    }),
  };
  const boot = await connected(options);
  started = boot;
  return { boot, archiveSprite, storeSprite, textIcons };
}

/** The first connection. Later ones are the session's own business; all are tried until one succeeds. */
async function connected(options: BootOptions): Promise<VestrelBoot> {
  for (;;) {
    try {
      return await VestrelBoot.start(options);
    } catch (error) {
      if (!(error instanceof TransportError)) throw error;
      status(`no connection: ${error.message}`);
      bootSurface()?.stage(UNREACHABLE);
    }
    await new Promise((resolve) => setTimeout(resolve, CONNECT_PAUSE_MILLIS));
  }
}

/** The cache session repeats a fatal reason on every tick; the player needs it once. */
function onceEach(tell: (reason: string) => void): (reason: string) => void {
  let told: string | null = null;
  return (reason) => {
    if (reason === told) return;
    told = reason;
    tell(reason);
  };
}
