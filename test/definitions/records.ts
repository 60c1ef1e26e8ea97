// Config records, written field by field, and the archives that hold them.
import { ByteWriter } from "../../sample/encode/ByteWriter";
import type { ConfigSizes, ConfigSource } from "../../src/definitions/ConfigSource";

/** A field's number, to be followed by its data. */
export const field = (number: number): ByteWriter => new ByteWriter().byte(number);

/** A whole record; leave out the end by joining fields with `open`. */
export const record = (...fields: readonly ByteWriter[]): Uint8Array =>
  open(...fields, new ByteWriter().byte(0));

export const open = (...fields: readonly ByteWriter[]): Uint8Array =>
  fields.reduce((all, next) => all.bytes(next.toBytes()), new ByteWriter()).toBytes();

/** Files by archive, group and id. */
export type Configs = Readonly<
  Record<number, Readonly<Record<number, Readonly<Record<number, Uint8Array>>>>>
>;

export interface TestSource extends ConfigSource {
  /** What has been asked for, such as "14:9:5" for file 5 of group 9 of archive 14. */
  readonly asked: string[];
}

export function configSource(configs: Configs = {}): TestSource {
  const asked: string[] = [];
  return {
    asked,
    file(archive, group, file) {
      asked.push(`${archive}:${group}:${file}`);
      return configs[archive]?.[group]?.[file] ?? null;
    },
  };
}

/** Archives of the older build in which each kind has so many definitions. */
export const olderCounts = (count: number): ConfigSizes => ({
  floorOverlayVarn: 0,
  floorOverlayHm2: count,
  floorUnderlayVarn: 0,
  floorUnderlayHm2: count,
  itemsVarn: 0,
  itemsHm2: count,
  itemsTotal: 0,
  npcsVarn: 0,
  npcsHm2: count,
  objectsVarn: 0,
  objectsHm2: count,
  seqVarn: 0,
  seqHm2: count,
  spotAnimVarn: 0,
  spotAnimHm2: count,
  varbitVarn: 0,
  varbitHm2: count,
  entityData667: count,
  entityData742: 0,
});
