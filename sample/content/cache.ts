// Everything the cache server hands out, archive by archive. The client asks for all 28 tables, so
// archives that this world leaves empty are there, too.
import { type Archive, type Group, oneFile } from "../encode/archive";
import { ByteWriter } from "../encode/ByteWriter";
import { type Cache, encodeCache } from "../encode/cache";
import { animation, boneAnimation, loc, overlay, underlay } from "../encode/configs";
import { encodeIndexedPicture } from "../encode/indexedPicture";
import { effect, item, note } from "../encode/items";
import {
  encodeBonedModel,
  encodeMiddleModel,
  encodeModel,
  encodeNewestModel,
  encodePicturedModel,
  type Mesh,
} from "../encode/model";
import { encodeNamedArchive } from "../encode/namedArchive";
import { gait, identityKit, npc, varbit } from "../encode/people";
import { encodeSpriteGroup } from "../encode/spriteGroup";
import { encodeSpriteStore } from "../encode/spriteStore";
import { encodeTexture } from "../encode/texture";
import { png } from "../paint/files";
import type { Painting } from "../paint/Painting";
import { archivedInterfaces } from "./archivedInterfaces";
import { accountPieces } from "./art/accountPieces";
import { dungeonPieces } from "./art/dungeon";
import { fightPieces } from "./art/fighting";
import { mapPictures, mapSigns } from "./art/mapSigns";
import { prayerSign } from "./art/marks";
import { searchPieces } from "./art/search";
import { namedStonePieces, stonePieces } from "./art/stone";
import { clientArt } from "./art/store";
import { fonts } from "./fonts/fonts";
import { interfaces } from "./interfaces";
import { combatVarbits } from "./interfaces/fighting/combat";
import { spellArt } from "./interfaces/fighting/spells";
import { creditModels, credits } from "./items/credits";
import { floors, soils } from "./land/floors";
import { middleMapIndex, middleMaps, middleModels, middleThings, vintageMaps } from "./maps";
import { media } from "./media";
import { thingModels, things, WINDMILL_TURNS } from "./models/things";
import { windmillFrames, windmillJoints, windmillTurns } from "./models/windmill";
import { patternFiles } from "./patterns";
import { CAT_BODY, laterPeople, people, vintagePeople } from "./people/records";
import { textures } from "./textures";

/**
 * Gathers the content of the world, encodes each record, model and picture in the layout its
 * edition needs, and passes the result to encodeCache. Encoded bytes become files, files are
 * collected in groups, and groups in archives, which are listed by number. The helpers models,
 * records and together do the collecting, while dataFiles and newestItems build the two archives
 * with their own numbering. All of it runs when a cache is asked for, not while the module loads,
 * and sampleCache keeps the outcome for later callers.
 */
const ARCHIVES = 28;

/** The archives that this world fills. */
const ID = {
  middleFrames: 1,
  textures: 3,
  models: 4,
  middleModels: 5,
  pictures: 9,
  maps: 10,
  middleMaps: 11,
  configs: 13,
  middleConfigs: 14,
  laterConfigs: 15,
  data: 16,
  frames: 17,
  joints: 18,
  sprites: 19,
  newestModels: 21,
  newestItems: 22,
} as const;

// Groups of the config archives.
const UNDERLAYS_GROUP = 1;
/**
 * Filled in middleConfigs alone, as are the gaits.
 */
const IDENTITY_KITS_GROUP = 3;
const OVERLAYS_GROUP = 4;
const LOCS_GROUP = 6;
/**
 * The one group that all three config archives have, each with its own people; laterConfigs holds
 * nothing else.
 */
const NPCS_GROUP = 9;
const ITEMS_GROUP = 10;
const ANIMATIONS_GROUP = 12;
const EFFECTS_GROUP = 13;
const VARBITS_GROUP = 14;
const GAITS_GROUP = 32;

/** An edition's models are as old as its game: the later ones have another layout. */
const FIRST_PICTURED_MODEL = 150;
/** Bodies are older than what is worn over them. */
const FIRST_LATER_PART = 200;

/** After all pictures that the client knows by number. */
const FIRST_NAMED_PICTURE = 6000;

/**
 * Holds the promise and not the finished cache, so callers that come while the encoding is still
 * running share it. A rejected promise is kept as well and handed to later callers.
 */
let made: Promise<Cache> | undefined;

/** The cache, encoded once for all worlds of this process. */
export function sampleCache(): Promise<Cache> {
  made ??= encodeSampleCache();
  return made;
}

/**
 * Builds a new cache at each call and leaves the remembered one alone. An error while the archives
 * are put together is thrown straight away, not through the promise.
 */
export function encodeSampleCache(): Promise<Cache> {
  const filled = archives();
  // The place in the list is the archive's number, so gaps such as 0 and 2 get an empty map to
  // keep the rest in position. An archive numbered 28 or higher would be left out without an
  // error.
  return encodeCache(Array.from({ length: ARCHIVES }, (_, id) => filled[id] ?? new Map()));
}

/**
 * Where several lists are spread into one Map, they share its ids, and a later entry silently
 * replaces an earlier one with the same id; keep their ranges apart. Named stone pieces are
 * numbered from 6000 by their place in namedStonePieces, so the 24 of them take 6000 to 6023, and
 * one inserted in the middle moves the ids of those behind it.
 */
const archives = (): Readonly<Record<number, Archive>> => ({
  [ID.middleFrames]: new Map([...people.frames].map(([id, file]) => [id, oneFile(file)])),
  [ID.textures]: new Map([...textures].map(([id, texture]) => [id, encodeTexture(texture)])),
  [ID.models]: new Map([
    ...models(thingModels, (mesh, id) =>
      id < FIRST_PICTURED_MODEL ? encodeBonedModel(mesh) : encodePicturedModel(mesh),
    ),
    ...models(vintagePeople.models, encodeModel),
    // The body is of the later layout, the tail of the one before.
    ...models(vintagePeople.bonedModels, (mesh, id) =>
      id === CAT_BODY ? encodePicturedModel(mesh) : encodeBonedModel(mesh),
    ),
  ]),
  [ID.middleModels]: new Map([
    ...models(people.models, (mesh, id) =>
      id < FIRST_LATER_PART ? encodeModel(mesh) : encodeMiddleModel(mesh),
    ),
    ...models(middleModels, encodeModel),
  ]),
  [ID.maps]: vintageMaps,
  [ID.middleMaps]: middleMaps,
  [ID.configs]: new Map([
    [UNDERLAYS_GROUP, records(soils, underlay)],
    [OVERLAYS_GROUP, records(floors, overlay)],
    [LOCS_GROUP, records(things, (thing) => loc(thing))],
    [NPCS_GROUP, records(vintagePeople.npcs, (one) => npc(one))],
    [ITEMS_GROUP, records(vintagePeople.items, (one) => item(one, "vintage"))],
    [
      ANIMATIONS_GROUP,
      together(
        records([[WINDMILL_TURNS, windmillTurns], ...vintagePeople.motions], animation),
        records(vintagePeople.boneMotions, boneAnimation),
      ),
    ],
    [VARBITS_GROUP, records(combatVarbits, varbit)],
    [EFFECTS_GROUP, records(vintagePeople.effects, effect)],
  ]),
  [ID.middleConfigs]: new Map([
    [UNDERLAYS_GROUP, records(soils, underlay)],
    [IDENTITY_KITS_GROUP, records(people.kits.entries(), identityKit)],
    [OVERLAYS_GROUP, records(floors, overlay)],
    [LOCS_GROUP, records(middleThings, (thing) => loc(thing, "middle"))],
    [NPCS_GROUP, records(people.npcs, (one) => npc(one))],
    [
      ITEMS_GROUP,
      together(
        records(people.items, (one) => item(one)),
        records(people.notes, note),
      ),
    ],
    [ANIMATIONS_GROUP, records(people.motions, animation)],
    [EFFECTS_GROUP, records(people.effects, effect)],
    [VARBITS_GROUP, records(people.varbits, varbit)],
    [GAITS_GROUP, records(people.gaits, gait)],
  ]),
  [ID.laterConfigs]: new Map([[NPCS_GROUP, records(laterPeople, (one) => npc(one, "later"))]]),
  [ID.data]: new Map(dataFiles().map((group, id) => [id, group])),
  [ID.frames]: new Map(
    [...windmillFrames, ...vintagePeople.frames].map(([id, files]) => [id, { files }]),
  ),
  [ID.joints]: new Map(
    [...windmillJoints, ...vintagePeople.joints].map(([id, file]) => [id, oneFile(file)]),
  ),
  [ID.pictures]: new Map(
    [...fightPieces(), ...accountPieces(), ...searchPieces()].map(([id, piece]) => [
      id,
      oneFile(png(piece)),
    ]),
  ),
  [ID.newestModels]: new Map(models(creditModels, encodeNewestModel)),
  [ID.newestItems]: newestItems(),
  // Group 0 stays free: the client takes the ids of an archive that has no other for file ids.
  [ID.sprites]: new Map([
    [
      1,
      { ...oneFile(encodeSpriteGroup([prayerSign(0)]), "headicons_prayer"), compression: "bzip2" },
    ],
    ...[...dungeonPieces].map(([id, piece]) => [id, oneFile(encodeIndexedPicture(piece))] as const),
    ...[...stonePieces].map(([id, piece]) => [id, oneFile(encodeSpriteGroup([piece]))] as const),
    ...[...namedStonePieces].map(
      ([name, piece], at) =>
        [FIRST_NAMED_PICTURE + at, oneFile(encodeSpriteGroup([piece]), name)] as const,
    ),
  ]),
});

/** The newest edition keeps its items in groups of so many. */
const ITEMS_IN_GROUP = 256;

/**
 * Splits an item's number into a group and a file within it: number 1000 goes to group 3, since
 * 1000 / 256 is 3.9, and to file 232, since 1000 - 3 * 256 is 232. Groups without any item are not
 * made.
 */
function newestItems(): Archive {
  const groups = new Map<number, Map<number, Uint8Array>>();
  for (const [number, one] of credits) {
    const at = Math.floor(number / ITEMS_IN_GROUP);
    const files = groups.get(at) ?? new Map<number, Uint8Array>();
    // Map.set returns the map itself, so one line adds the file and stores the group, whether it
    // is new or already there.
    groups.set(at, files.set(number % ITEMS_IN_GROUP, item(one)));
  }
  return new Map([...groups].map(([id, files]) => [id, { files }]));
}

/**
 * Returns pairs and not a Map, so that several calls can be spread into one archive. The encoder
 * also gets the id, by which callers choose a layout: of thingModels, 149 is written as a boned
 * model and 150 as a pictured one.
 */
const models = (
  meshes: ReadonlyMap<number, Mesh>,
  encode: (mesh: Mesh, id: number) => Uint8Array,
): readonly (readonly [number, Group])[] =>
  [...meshes].map(([id, mesh]) => [id, oneFile(encode(mesh, id))] as const);

/** A group of config records: one file each, under the record's number. */
const records = <T>(sources: Iterable<[number, T]>, encode: (source: T) => Uint8Array): Group => ({
  files: new Map([...sources].map(([id, source]) => [id, encode(source)])),
});

/**
 * Puts the files of several groups into one. Numbers must differ between the groups, as with items
 * and their notes, because the last file with a number wins. Only files are carried over; a
 * group's other properties, such as its compression, are dropped.
 */
const together = (...groups: readonly Group[]): Group => ({
  files: new Map(groups.flatMap(({ files }) => [...files])),
});

/**
 * Fills a store without pictures, which is still written so that the groups after it keep their
 * numbers.
 */
const noArt = (): ReadonlyMap<number, Painting> => new Map();

/**
 * Each store yields two groups, so its place here fixes their numbers: sprites0 takes 0 and 1,
 * sprites1 takes 2 and 3, and so on up to 11. The art is given as functions, to be called only
 * when dataFiles runs. In sprites0 a picture from interfaces.art replaces one of clientArt with
 * the same number.
 */
const SPRITE_STORES: readonly (readonly [string, () => ReadonlyMap<number, Painting>])[] = [
  ["sprites0", () => new Map([...clientArt(), ...interfaces.art])],
  ["sprites1", mapPictures],
  ["sprites2", noArt],
  ["sprites3", spellArt],
  ["mapfunctions", mapSigns],
  ["texturescustom", noArt],
];

/**
 * The order of this list is what numbers the groups of the data archive: after the stores' twelve,
 * the map indexes take 12 to 14 and title.dat 15, up to wordenc.dat at 19. Add new files at the
 * end, or all that follow are renumbered.
 */
function dataFiles(): Group[] {
  // Lists without entries are written as a bare zero and not as a file of no bytes: an int for the
  // four word lists, a short for two of the map indexes.
  const empty = new ByteWriter().int(0).toBytes();
  const noRows = new ByteWriter().short(0).toBytes();
  return [
    ...SPRITE_STORES.flatMap(([name, art]) => {
      const images = [...art()].map(([id, painting]) => [id, png(painting)] as const);
      // Data and index come from one encoding and belong together, so both are taken from the same
      // call and stored side by side.
      const { data, index } = encodeSpriteStore(new Map(images));
      return [oneFile(data, `${name}.dat`), oneFile(index, `${name}.idx`)];
    }),
    oneFile(noRows, "map_index_varn.dat"),
    oneFile(middleMapIndex(), "map_index_667.dat"),
    oneFile(noRows, "map_index_742.dat"),
    oneFile(encodeNamedArchive(fonts()), "title.dat"),
    oneFile(encodeNamedArchive({ data: archivedInterfaces() }), "interface.dat"),
    oneFile(encodeNamedArchive(media(), "one by one"), "media.dat"),
    oneFile(encodeNamedArchive(patternFiles(), "one by one"), "textures.dat"),
    oneFile(
      encodeNamedArchive({
        "fragmentsenc.txt": empty,
        "badenc.txt": empty,
        "domainenc.txt": empty,
        "tldlist.txt": empty,
      }),
      "wordenc.dat",
    ),
  ];
}
