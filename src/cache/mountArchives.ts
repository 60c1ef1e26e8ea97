/*
 * Mounts one Ar5 for each entry of ARCHIVE_MOUNTS, in table order, and returns them keyed by
 * field. All mounts share the same ports, and each provider is started before an Ar5 wraps it.
 */
import { ARCHIVE_MOUNTS, type ArchiveField } from "../core/generated/archiveMounts";
import { Ar5, type StoreType } from "./Ar5";
import type { Ar5DiskStore } from "./Ar5DiskStore";
import { getProvider, type MasterIndexState } from "./Ar5MasterIndex";
import { Ar5NetResourceProvider, type ProviderPorts } from "./Ar5NetResourceProvider";

/** What the boot gives the archives. */
export interface Ar5Ports extends ProviderPorts {
  readonly masterIndex: MasterIndexState;
  dataStoreFor(archive: number): Ar5DiskStore;
  onArchiveMounted?(): void;
}

export type Ar5Archives = Readonly<Record<ArchiveField, Ar5>>;

export function createAr5(
  ports: Ar5Ports,
  archive: number,
  releaseGroups: boolean,
  storeType: StoreType,
): Ar5 {
  const dataStore = ports.dataStoreFor(archive);
  const provider = getProvider(
    ports.masterIndex,
    archive,
    (entry) => new Ar5NetResourceProvider(archive, entry, dataStore, ports),
  );
  provider.start();
  // Runs once per archive, before its Ar5 is constructed, so the callback can count mounts but not
  // use the archive.
  ports.onArchiveMounted?.();
  return new Ar5(provider, storeType, releaseGroups);
}

export function mountArchives(ports: Ar5Ports): Ar5Archives {
  const mounted = ARCHIVE_MOUNTS.map(({ field, id, releaseGroups, storeType }) => [
    field,
    createAr5(ports, id, releaseGroups, storeType),
  ]);
  // The cast is unchecked: a field absent from the table would be undefined here, and a repeated
  // one keeps its last mount.
  return Object.fromEntries(mounted) as Ar5Archives;
}
