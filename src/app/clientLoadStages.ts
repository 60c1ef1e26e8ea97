// What the steps of the client load do, and the asset set that they fill: all that the client keeps of
// the data archive.
import { FileArchive } from "../cache/FileArchive";
import { ByteBuf } from "../io/ByteBuf";
import { CollisionMap } from "../map/CollisionMap";
import { decodeMapIndex, type MapIndex } from "../map/mapIndex";
import { PLANE_COUNT, SCENE_SIZE } from "../map/sceneSize";
import { keepPicture } from "../rendering/pixels/PixelKernel";
import { Raster2D } from "../rendering/pixels/Raster2D";
import { decodeArchiveSprite, type NamedFiles } from "../rendering/sprites/archiveSprite";
import { BACKGROUND_PIECES } from "../rendering/sprites/backgroundSprite";
import { decodePaletteSprite, type PaletteSprite } from "../rendering/sprites/paletteSprite";
import { keepSprite, type Sprite } from "../rendering/sprites/sprite";
import type { FontIcons } from "../rendering/text/BitmapFont";
import { Font } from "../rendering/text/font";
import type { CacheTextureSource } from "../rendering/textures/texture";
import { TextureProvider } from "../rendering/textures/textureProvider";
import { BRIGHTNESS_NORMAL } from "../rendering/triangles/palette";
import { SceneGraph } from "../scene/graph/SceneGraph";
import { type CensorConfig, loadCensorConfig } from "../ui/chat/censor";
import type { BuiltInterfacesDump, BuiltSpriteRefs } from "../ui/components/builtInterfaces";
import type { DynamicButtonsDump } from "../ui/components/DynamicButtons";
import { InterfaceStore } from "../ui/components/InterfaceStore";
import { decodeWidgets } from "../ui/components/interfaceArchive";
import type { Widget } from "../ui/components/widget";
import { VARP_COUNT } from "../ui/packets/varps";
import { CcIdPool } from "../ui/scripts/CcIdPool";
import { applySettings, applyShadow } from "../ui/settings/clientSettings";
import { applyDarkThemeMedia, type DarkThemeArt } from "../ui/settings/darkTheme";
import type { SettingFlags } from "../ui/settings/settingsFile";
import { ClientLoadError } from "./ClientLoadError";
import type { ClientLoadStages, FontField, LegacyArchiveName } from "./clientLoad";
import type { EdgeMasks } from "./edgeMasks";

/** What the page hands to the load; every part of it may be missing. */
export interface LoadHost {
  readonly builtInterfaces?: BuiltInterfacesDump;
  readonly builtSpriteRefs?: BuiltSpriteRefs;
  readonly dynamicButtons?: DynamicButtonsDump;
  readonly settings?: Partial<SettingFlags>;
  /** The live varps, so that the restored settings stand before the server's first varp. */
  varps?(): Int32Array;
  readonly darkTheme?: DarkThemeArt | null;
  readonly fontIcons?: FontIcons;
  readonly customTextureSprites?: ((fileId: number) => Sprite | null) | null;
  readonly cacheTextures?: CacheTextureSource | null;
  readonly shadowIndex?: number;
  reportLoadFailure?(error: unknown): void;
  prefetchSprites?(): void;
  setCursor?(custom: boolean): void;
  setBrightness?(brightness: number): void;
  restoreAccount?(): void;
}

/** The loaded asset set. What a step hasn't filled yet is null. */
export interface LoadedClient {
  /** The opened legacy archives; empty again when the load has ended. */
  archives: { [Name in LegacyArchiveName]?: FileArchive };
  interfaceData: Uint8Array | null;
  mediaData: Uint8Array | null;
  readonly fonts: Map<FontField, Font>;
  /** The sprites of the media archive by name and index, as "compass:0", in the dark skin. */
  readonly sprites: Map<string, Sprite>;
  /** The scrollbar pieces again, without the dark skin. */
  readonly classicSprites: Map<string, Sprite>;
  /** The pieces of a panel background, as `buildBackground` takes them. */
  backgroundSprites: Sprite[] | null;
  /** The frame around minimap and compass. */
  mapBack: PaletteSprite | null;
  edgeMasks: EdgeMasks | null;
  minimapRaster: Raster2D | null;
  /** An empty scene with the collision, flags and heights of its planes. */
  scene: SceneGraph | null;
  collision: CollisionMap[] | null;
  tileFlags: Int8Array[][] | null;
  tileHeights: Int32Array[][] | null;
  textures: TextureProvider | null;
  interfaces: InterfaceStore | null;
  censor: CensorConfig | null;
  mapIndex: MapIndex | null;
  /** The entry count of the vintage map index, of which nothing else is read. */
  discardedVarnLength: number | null;
  ccPool: CcIdPool | null;
  /** The varps that the stored settings turned on. */
  settingVarps: number[] | null;
  shadowBrightness: number | null;
}

const emptyLoadedClient = (): LoadedClient => ({
  archives: {},
  interfaceData: null,
  mediaData: null,
  fonts: new Map(),
  sprites: new Map(),
  classicSprites: new Map(),
  backgroundSprites: null,
  mapBack: null,
  edgeMasks: null,
  minimapRaster: null,
  scene: null,
  collision: null,
  tileFlags: null,
  tileHeights: null,
  textures: null,
  interfaces: null,
  censor: null,
  mapIndex: null,
  discardedVarnLength: null,
  ccPool: null,
  settingVarps: null,
  shadowBrightness: null,
});

/** Media sprites by name, with the number of images of each. */
const MEDIA_SPRITE_GROUPS = [
  ["compass", 2],
  ["scrollpart", 12],
  ["scrollbar", 6],
  ["orbs", 17],
  ["headicons_hint", 6],
  ["headicons_prayer", 18],
  ["headicons_pk", 3],
  ["mapedge", 1],
  ["mapmarker", 2],
  ["cross", 8],
  ["mapdots", 6],
  ["screenframe", 3],
] as const;

/** Those of them that are kept without the dark skin too. */
const CLASSIC_SPRITE_GROUPS = [
  ["scrollpart", 8],
  ["scrollbar", 4],
] as const;

const MINIMAP_RASTER_SIZE = 512;
/** Heights belong to the corners of tiles. */
const HEIGHT_MAP_SIZE = SCENE_SIZE + 1;

interface ClientLoad {
  readonly stages: ClientLoadStages;
  readonly assets: LoadedClient;
  /**
   * After the load: has the interfaces as they were before anybody played, under the settings of now, and
   * the textures at the standard brightness.
   */
  renewGameData(): void;
}

/** The load's steps over a host, and the still empty asset set that they fill. */
export function clientLoadStages(host: LoadHost): ClientLoad {
  const assets = emptyLoadedClient();
  const varps = host.varps ?? (() => new Int32Array(VARP_COUNT));
  const darkTheme = host.darkTheme ?? null;

  const archive = (name: LegacyArchiveName): FileArchive => {
    const opened = assets.archives[name];
    if (!opened) {
      throw new ClientLoadError(
        `${name} has not been opened yet; Client.load opens it earlier than this`,
      );
    }
    return opened;
  };
  let mediaFiles: NamedFiles | null = null;
  const decodeMedia = (name: string, index: number): Sprite => {
    mediaFiles ??= rememberFiles(archive("media.dat"));
    return decodeArchiveSprite(mediaFiles, name, index);
  };
  const decodeThemedMedia = (name: string, index: number): Sprite => {
    const sprite = decodeMedia(name, index);
    applyDarkThemeMedia(sprite, name, index, darkTheme);
    return sprite;
  };

  /** Outlives its archive: each game begins with interfaces that nobody has written into. */
  let widgetData: Uint8Array | null = null;
  const loadInterfaces = (): InterfaceStore => {
    widgetData ??= archive("interface.dat").getFile("data");
    if (!widgetData) throw new ClientLoadError('interface.dat has no "data" member');
    return InterfaceStore.load(
      decodeWidgets(widgetData),
      host.builtInterfaces ?? { widgets: [] },
      host.builtSpriteRefs,
      host.dynamicButtons,
    );
  };

  const stages = {
    decodeMapIndex(varn, hm667, hm742) {
      assets.discardedVarnLength = ByteBuf.wrap(varn).readUShort();
      assets.mapIndex = decodeMapIndex(
        ByteBuf.wrap(varn),
        ByteBuf.wrap(hm667),
        ByteBuf.wrap(hm742),
      );
    },
    openArchive(name, bytes) {
      assets.archives[name] = new FileArchive(bytes);
      if (name === "interface.dat") assets.interfaceData = bytes;
      if (name === "media.dat") assets.mediaData = bytes;
    },
    loadFont(field, member) {
      const title = archive("title.dat");
      const pixels = requireMember(title, "title.dat", `${member}.dat`);
      const index = requireMember(title, "title.dat", "index.dat");
      assets.fonts.set(field, new Font(member, pixels, index, host.fontIcons));
    },
    buildScene() {
      assets.tileFlags = onEachPlane(() => rows(SCENE_SIZE, Int8Array));
      assets.tileHeights = onEachPlane(() => rows(HEIGHT_MAP_SIZE, Int32Array));
      assets.scene = new SceneGraph();
      assets.collision = onEachPlane(() => new CollisionMap());
    },
    buildMinimapRaster() {
      const size = MINIMAP_RASTER_SIZE;
      assets.minimapRaster = new Raster2D(size, size, keepPicture(new Int32Array(size * size)));
    },
    prefetchSprites: () => host.prefetchSprites?.(),
    loadSprites() {
      for (const [name, index] of imagesOf(MEDIA_SPRITE_GROUPS)) {
        const sprite = decodeThemedMedia(name, index);
        assets.sprites.set(spriteKey(name, index), keepSprite(sprite));
      }
      for (const [name, index] of imagesOf(CLASSIC_SPRITE_GROUPS)) {
        assets.classicSprites.set(spriteKey(name, index), decodeMedia(name, index));
      }
      assets.backgroundSprites = attempt(() =>
        BACKGROUND_PIECES.map(([name, index]) => decodeThemedMedia(name, index)),
      );
    },
    mapBack() {
      const media = archive("media.dat");
      const picture = media.getFile("mapback.dat");
      const index = media.getFile("index.dat");
      assets.mapBack = picture && index && decodePaletteSprite(picture, index, 0);
      return assets.mapBack;
    },
    loadTextures(brightness, size) {
      const textures = new TextureProvider(
        archive("textures.dat"),
        size,
        host.customTextureSprites ?? null,
        host.cacheTextures ?? null,
      );
      textures.setBrightness(brightness);
      assets.textures = textures;
    },
    loadCensor() {
      assets.censor = loadCensorConfig(archive("wordenc.dat"));
    },
    unpackInterfaces() {
      assets.interfaces = loadInterfaces();
      for (const [name, index] of archiveSpritesOf(assets.interfaces.all())) {
        const key = spriteKey(name, index);
        if (assets.sprites.has(key)) continue;
        const sprite = attempt(() => decodeThemedMedia(name, index));
        if (sprite) assets.sprites.set(key, sprite);
      }
    },
    populateAspectPool() {
      assets.ccPool = new CcIdPool();
      assets.ccPool.populate();
    },
    applySettings() {
      if (!assets.interfaces) {
        throw new ClientLoadError("handleSettings runs after unpack and needs the interface cache");
      }
      assets.settingVarps = applySettings(host.settings ?? {}, assets.interfaces, varps());
    },
    setEdgeMasks(masks) {
      assets.edgeMasks = masks;
    },
    setCursor: (custom) => host.setCursor?.(custom),
    applyShadow() {
      assets.shadowBrightness = applyShadow(host.shadowIndex ?? 0, varps(), host);
    },
    restoreAccount: () => host.restoreAccount?.(),
    releaseArchives(keepInterfaceData) {
      assets.archives = {};
      mediaFiles = null;
      if (keepInterfaceData) return;
      assets.interfaceData = null;
      assets.mediaData = null;
    },
    reportLoadFailure: (error) => host.reportLoadFailure?.(error),
  } satisfies ClientLoadStages;

  return {
    stages,
    assets,
    renewGameData() {
      assets.interfaces = loadInterfaces();
      assets.textures?.setBrightness(BRIGHTNESS_NORMAL);
      stages.populateAspectPool();
      stages.applySettings();
      stages.applyShadow();
      stages.restoreAccount();
    },
  };
}

export const spriteKey = (name: string, index: number): string => `${name}:${index}`;

const onEachPlane = <T>(make: () => T): T[] => Array.from({ length: PLANE_COUNT }, make);

const rows = <T>(size: number, Row: new (length: number) => T): T[] =>
  Array.from({ length: size }, () => new Row(size));

function* imagesOf(
  groups: readonly (readonly [name: string, count: number])[],
): Generator<[name: string, index: number]> {
  for (const [name, count] of groups) {
    for (let index = 0; index < count; index++) yield [name, index];
  }
}

/** Every different image of the media archive that these widgets name. */
function archiveSpritesOf(widgets: readonly Widget[]): Iterable<[name: string, index: number]> {
  const images = new Map<string, [string, number]>();
  for (const widget of widgets) {
    const { disabledSprite, enabledSprite, sprite1, sprite2, displayedSprite, sprites } = widget;
    const own = [disabledSprite, enabledSprite, sprite1, sprite2, displayedSprite];
    for (const ref of sprites ? [...own, ...sprites] : own) {
      if (ref?.kind === "archive") {
        images.set(spriteKey(ref.name, ref.index), [ref.name, ref.index]);
      }
    }
  }
  return images.values();
}

/** Expands each file of an archive once: every sprite asks for its own and for the shared index. */
function rememberFiles(archive: NamedFiles): NamedFiles {
  const files = new Map<string, Uint8Array | null>();
  return {
    getFile(name) {
      let file = files.get(name);
      if (file === undefined) {
        file = archive.getFile(name);
        files.set(name, file);
      }
      return file;
    },
  };
}

function requireMember(archive: FileArchive, archiveName: string, file: string): Uint8Array {
  const bytes = archive.getFile(file);
  if (!bytes) throw new ClientLoadError(`${archiveName} has no ${file}`);
  return bytes;
}

/** For art that the client can do without. */
function attempt<T>(make: () => T): T | null {
  try {
    return make();
  } catch {
    return null;
  }
}
