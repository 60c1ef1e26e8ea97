/*
 * Checks record decoders against tables that say what data each field number carries. A case pairs
 * such a table with a closing field and a function that decodes bytes and returns the value of
 * that closing field. For each number from 1 to 255 a record is built from that field, its data as
 * the table has it, and the closing field. A decoder that takes too few or too many bytes loses
 * its place, so the closing value doesn't come back.
 */
import { expect, test } from "vitest";
import type { ByteWriter } from "../../sample/encode/ByteWriter";
import { decodeEntityData, EntityDataDefinition } from "../../src/definitions/entityData";
import { FloorOverlay, FloorUnderlay } from "../../src/definitions/floors";
import { ItemDefinition } from "../../src/definitions/item";
import { decodeItem, decodeItem876 } from "../../src/definitions/itemFormats";
import {
  decodeMapFunctionSpriteVarn,
  decodeMapSceneSprite,
} from "../../src/definitions/mapSprites";
import { NpcDefinition } from "../../src/definitions/npc";
import { decodeNpc } from "../../src/definitions/npcFormats";
import { ObjectDefinition } from "../../src/definitions/object";
import { decodeObjectNew, decodeObjectVarn } from "../../src/definitions/objectFormats";
import { SequenceDefinition } from "../../src/definitions/sequence";
import { decodeSequenceNew, decodeSequenceVarn } from "../../src/definitions/sequenceFormats";
import { decodeSpotAnimation, SpotAnimationDefinition } from "../../src/definitions/spotAnimation";
import { VarbitDefinition } from "../../src/definitions/varbit";
import {
  fieldData,
  MAP_FUNCTION,
  MAP_SCENE,
  MIDDLE_SEQUENCE,
  middleItem,
  middleNpc,
  middleSpotAnimation,
  NEWER_LOC,
  NEWEST_ITEM,
  narrowId,
  OLDER_LOC,
  OVERLAY,
  type RecordFormat,
  renderAnimation,
  UNDERLAY,
  VARBIT,
  VINTAGE_ITEM,
  VINTAGE_LOC,
  VINTAGE_NPC,
  VINTAGE_SEQUENCE,
  VINTAGE_SPOT_ANIMATION,
  wideId,
} from "./recordFormats";
import { field, record } from "./records";

/**
 * Must differ from what the property holds when the closing field goes unread, or a misread would
 * pass unnoticed. It fits a byte as well as a short.
 */
const LAST = 77;
const lastByte = (number: number) => field(number).byte(LAST);
const lastShort = (number: number) => field(number).short(LAST);

/**
 * The flag is set before the definition reaches its decoder, so that it already holds while the
 * fields are read.
 */
const made = <T extends { is718: boolean }>(definition: T, is718: boolean): T =>
  Object.assign(definition, { is718 });

/** Items of these formats take no field that they don't know; elsewhere such a field carries no data. */
const REFUSES_UNKNOWN = /^(vintage|older|newer) item$/;

/** A format, how a record of it is read, and a field that tells whether all before it was read whole. */
type Case = [string, RecordFormat, last: ByteWriter, read: (bytes: Uint8Array) => number];

const middleEditions = (is718: boolean): Case[] => {
  // The flag and the width of ids must change together: a newer definition is fed four-byte ids,
  // an older one two-byte ids.
  const [build, id] = is718 ? ["newer", wideId] : ["older", narrowId];
  return [
    [
      `${build} item`,
      middleItem(id),
      lastByte(115),
      (bytes) => decodeItem(made(new ItemDefinition(), is718), bytes, true).team,
    ],
    [
      `${build} loc`,
      is718 ? NEWER_LOC : OLDER_LOC,
      lastByte(69),
      (bytes) => decodeObjectNew(made(new ObjectDefinition(), is718), bytes).face,
    ],
    [
      `${build} NPC`,
      middleNpc(id),
      lastShort(95),
      (bytes) => decodeNpc(made(new NpcDefinition(), is718), bytes, true).combatLevel,
    ],
    [
      `${build} render animation`,
      renderAnimation(id),
      lastShort(40),
      (bytes) => decodeEntityData(made(new EntityDataDefinition(), is718), bytes).back,
    ],
    [
      `${build} spot animation`,
      middleSpotAnimation(id),
      lastShort(6),
      (bytes) =>
        decodeSpotAnimation(made(new SpotAnimationDefinition(), is718), bytes, true).rotation,
    ],
  ];
};

test.each<Case>([
  ...middleEditions(false),
  ...middleEditions(true),
  [
    "vintage item",
    VINTAGE_ITEM,
    lastByte(115),
    (bytes) => decodeItem(new ItemDefinition(), bytes, false).team,
  ],
  [
    "newest item",
    NEWEST_ITEM,
    lastByte(115),
    (bytes) => decodeItem876(new ItemDefinition(), bytes).team,
  ],
  [
    "vintage loc",
    VINTAGE_LOC,
    lastByte(69),
    (bytes) => decodeObjectVarn(new ObjectDefinition(), bytes).face,
  ],
  [
    "vintage NPC",
    VINTAGE_NPC,
    lastShort(95),
    (bytes) => decodeNpc(new NpcDefinition(), bytes, false).combatLevel,
  ],
  [
    "vintage sequence",
    VINTAGE_SEQUENCE,
    lastByte(5),
    (bytes) => decodeSequenceVarn(new SequenceDefinition(), bytes).forcedPriority,
  ],
  [
    "middle sequence",
    MIDDLE_SEQUENCE,
    lastByte(5),
    (bytes) => decodeSequenceNew(new SequenceDefinition(), bytes).forcedPriority,
  ],
  [
    "vintage spot animation",
    VINTAGE_SPOT_ANIMATION,
    lastShort(6),
    (bytes) => decodeSpotAnimation(new SpotAnimationDefinition(), bytes, false).rotation,
  ],
  ["underlay", UNDERLAY, field(1).medium(LAST), (bytes) => FloorUnderlay.decode(bytes).color],
  ["overlay", OVERLAY, lastByte(2), (bytes) => FloorOverlay.decode(bytes).texture],
  [
    "varbit",
    VARBIT,
    field(1).short(LAST).short(0),
    (bytes) => VarbitDefinition.decode(bytes).setting,
  ],
  ["map scene", MAP_SCENE, lastShort(1), decodeMapSceneSprite],
  ["map function", MAP_FUNCTION, lastShort(1), decodeMapFunctionSpriteVarn],
])("%s: each field is read to its last byte, and no further", (name, format, last, read) => {
  // 0 is left out, as it ends a record instead of starting a field.
  const numbers = Array.from({ length: 255 }, (_, i) => i + 1);
  // Collects the numbers that fail instead of stopping at the first, so a failed run lists them
  // all.
  const misread = numbers.filter((number) => {
    try {
      // The number may be that of the closing field itself, such as 115 for items. The field then
      // occurs twice, first with 0 and then with 77, and the later value has to win.
      return read(record(field(number), fieldData(format, number), last)) !== LAST;
    } catch {
      // A decoder that throws, be it at a field it refuses or at bytes that run out, has misread
      // the record too.
      return true;
    }
  });
  // Fields listed without data, such as 11 of an item, count as known and must not be refused.
  const known = format.flatMap(([fields]) => fields);
  const refused = numbers.filter((number) => !known.includes(number));
  // The lists must match exactly. For the formats that refuse, an unknown field that gets accepted
  // fails the test just as a known one that is misread. The choice hangs on the name of the case,
  // so renaming one can change what is expected of it.
  expect(misread).toEqual(REFUSES_UNKNOWN.test(name) ? refused : []);
});
