// What only another host than the page asks of an archive: it knows groups and files by their names, or
// by one id for both.
import { type Ar5, Ar5Error } from "./Ar5";

// ── What is listed ──

export function groupExistsByName(archive: Ar5, groupName: string): boolean {
  return archive.groupId(groupName) >= 0;
}

export function groupIdForHash(archive: Ar5, nameHash: number): number {
  const groupId = archive.table()?.groupIdForNameHash(nameHash) ?? -1;
  return archive.groupExists(groupId) ? groupId : -1;
}

export function fileId(archive: Ar5, groupId: number, fileName: string): number {
  return archive.table()?.fileIdForName(groupId, fileName) ?? -1;
}

export function fileIdByName(archive: Ar5, groupName: string, fileName: string): number {
  return fileId(archive, archive.groupId(groupName), fileName);
}

export function fileExistsByName(archive: Ar5, groupName: string, fileName: string): boolean {
  return fileIdByName(archive, groupName, fileName) >= 0;
}

export function fileExistsAmbiguous(archive: Ar5, id: number): boolean {
  return archive.fileExists(archive.groupOfAmbiguous(id), archive.fileOfAmbiguous(id));
}

/** Finds a file under its own name alone, be it that of a file in the group "" or of a group. */
export function fileExistsByEitherShape(archive: Ar5, name: string): boolean {
  return groupExistsByName(archive, "")
    ? loadFileByName(archive, "", name)
    : loadFileByName(archive, name, "");
}

/** Frees the names of groups or files; asking by name fails from then on. */
export function resetNames(archive: Ar5, groupNames: boolean, fileNames: boolean): void {
  archive.table()?.dropNames(groupNames, fileNames);
}

/** The checksum of the table's container. */
export function crc(archive: Ar5): number {
  const table = archive.table();
  if (!table) throw new Ar5Error("The ar5 index is not initialized yet!");
  return table.containerCrc ?? 0;
}

// ── Loading and reading ──

export function loadGroupByName(archive: Ar5, groupName: string): boolean {
  return archive.loadGroup(archive.groupId(groupName));
}

export function loadFileByName(archive: Ar5, groupName: string, fileName: string): boolean {
  const groupId = archive.groupId(groupName);
  return archive.loadFile(groupId, fileId(archive, groupId, fileName));
}

export function loadFileAmbiguous(archive: Ar5, id: number): boolean {
  return archive.loadFile(archive.groupOfAmbiguous(id), archive.fileOfAmbiguous(id));
}

export function getFileByName(
  archive: Ar5,
  groupName: string,
  fileName: string,
): Uint8Array | null {
  const groupId = archive.groupId(groupName);
  return archive.getFile(groupId, fileId(archive, groupId, fileName));
}

export function requestGroupByName(archive: Ar5, groupName: string): void {
  if (archive.isReady()) archive.requestGroup(archive.groupId(groupName));
}

/** From 0 to 100. */
export function groupProgressByName(archive: Ar5, groupName: string): number {
  return archive.groupProgress(archive.groupId(groupName));
}
