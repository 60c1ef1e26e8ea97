// The client's own part of loading: reads the data archive's files and has everything built from them
// that the client needs before anybody logs in. What each step does is the stage table's business;
// here is their order.
import type { PaletteSprite } from "../rendering/sprites/paletteSprite";
import { ClientLoadError } from "./ClientLoadError";
import { type EdgeMasks, edgeMasks } from "./edgeMasks";

export interface LoadSettings {
  /** Textures of half the size. */
  readonly lowDetail: boolean;
  readonly customCursors: boolean;
  /** Keeps the raw interface and media data. */
  readonly localGameServer: boolean;
}

/** The steps; one that is missing does nothing. */
export interface ClientLoadStages {
  decodeMapIndex?(varn: Uint8Array, hm667: Uint8Array, hm742: Uint8Array): void;
  openArchive?(name: LegacyArchiveName, bytes: Uint8Array): void;
  loadFont?(field: FontField, member: string): void;
  buildScene?(): void;
  buildMinimapRaster?(): void;
  prefetchSprites?(): void;
  loadSprites?(): void;
  mapBack?(): PaletteSprite | null;
  loadTextures?(brightness: number, size: number): void;
  loadCensor?(): void;
  unpackInterfaces?(): void;
  populateAspectPool?(): void;
  applySettings?(): void;
  setEdgeMasks?(masks: EdgeMasks): void;
  setCursor?(custom: boolean): void;
  applyShadow?(): void;
  restoreAccount?(): void;
  releaseArchives?(keepInterfaceData: boolean): void;
  reportLoadFailure?(error: unknown): void;
}

/** The archive that holds the files, each as file 0 of a group of its name. */
interface DataArchive {
  getFileFromNamedGroup(groupName: string, fileId: number): Uint8Array | null;
}

/** The legacy archives inside the data archive. */
export type LegacyArchiveName =
  "title.dat" | "interface.dat" | "media.dat" | "textures.dat" | "wordenc.dat";

/** The client's fonts and the names of their files. */
const LOAD_FONTS = [
  ["newSmallFont", "p11_full"],
  ["newRegularFont", "p12_full"],
  ["newBoldFont", "b12_full"],
  ["newFancyFont", "q8_full"],
  ["newSmallHit", "hit_full"],
  ["newBigHit", "critical_full"],
] as const;
export type FontField = (typeof LOAD_FONTS)[number][0];

/** The fonts that interfaces choose by number. */
export const UNPACK_FONTS = [
  "newSmallFont",
  "newRegularFont",
  "newBoldFont",
  "newFancyFont",
] as const satisfies readonly FontField[];

const TEXTURE_BRIGHTNESS = 0.8;
const TEXTURE_SIZE_LOW = 64;
const TEXTURE_SIZE_HIGH = 128;

/** Runs every step once; the first that fails is reported and ends the load, which answers false. */
export function loadClient(
  dats: DataArchive,
  settings: LoadSettings,
  stages: ClientLoadStages,
): boolean {
  try {
    runStages(dats, settings, stages);
    return true;
  } catch (error) {
    stages.reportLoadFailure?.(error);
    return false;
  }
}

function runStages(dats: DataArchive, settings: LoadSettings, stages: ClientLoadStages): void {
  const read = (name: string): Uint8Array => {
    const file = dats.getFileFromNamedGroup(name, 0);
    if (!file) throw new ClientLoadError(`the dats archive has no ${name}`);
    return file;
  };
  const open = (name: LegacyArchiveName) => {
    const bytes = read(name);
    stages.openArchive?.(name, bytes);
  };

  const varnIndex = read("map_index_varn.dat");
  const hm667Index = read("map_index_667.dat");
  const hm742Index = read("map_index_742.dat");
  stages.decodeMapIndex?.(varnIndex, hm667Index, hm742Index);
  open("title.dat");
  for (const [field, member] of LOAD_FONTS) stages.loadFont?.(field, member);
  open("interface.dat");
  open("media.dat");
  open("textures.dat");
  open("wordenc.dat");

  stages.buildScene?.();
  stages.buildMinimapRaster?.();
  stages.prefetchSprites?.();
  stages.loadSprites?.();
  const mapBack = stages.mapBack?.();
  stages.loadTextures?.(
    TEXTURE_BRIGHTNESS,
    settings.lowDetail ? TEXTURE_SIZE_LOW : TEXTURE_SIZE_HIGH,
  );
  stages.loadCensor?.();
  stages.unpackInterfaces?.();
  stages.populateAspectPool?.();
  stages.applySettings?.();
  if (mapBack) stages.setEdgeMasks?.(edgeMasks(mapBack));
  stages.setCursor?.(settings.customCursors);
  stages.applyShadow?.();
  stages.restoreAccount?.();
  stages.releaseArchives?.(settings.localGameServer);
}
