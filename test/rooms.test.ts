// The rooms of the client, its folders, import one way: who stands below doesn't know who builds on him.
import { readdirSync, readFileSync } from "node:fs";
import { dirname, join } from "node:path";
import { expect, test } from "vitest";

type Rooms = ReadonlyMap<string, ReadonlyMap<string, string>>;

/** By room, the rooms that it imports from, each with one of those imports. */
function readRooms(roomOf: (path: string) => string): Rooms {
  const rooms = new Map<string, Map<string, string>>();
  for (const name of readdirSync("src", { recursive: true, encoding: "utf8" })) {
    if (!name.endsWith(".ts")) continue;
    const path = join("src", name);
    const room = roomOf(path);
    const arrows = rooms.get(room) ?? new Map<string, string>();
    rooms.set(room, arrows);
    for (const [, module] of readFileSync(path, "utf8").matchAll(/\bfrom "(\.[^"]+)"/g)) {
      const imported = join(dirname(path), module);
      if (roomOf(imported) !== room) arrows.set(roomOf(imported), `${path} imports ${imported}`);
    }
  }
  return rooms;
}

/** The imports along the shortest way from one room to another; null when there is none. */
function wayBetween(rooms: Rooms, from: string, to: string): string[] | null {
  const ways = new Map<string, string[]>([[from, []]]);
  for (const [room, way] of ways) {
    if (room === to) return way;
    for (const [next, example] of rooms.get(room) ?? []) {
      if (!ways.has(next)) ways.set(next, [...way, example]);
    }
  }
  return null;
}

/** The imports of the shortest circle, which says best what lies in the wrong room. */
function shortestCircle(rooms: Rooms): string[] {
  const circles: string[][] = [];
  for (const [room, arrows] of rooms) {
    for (const [next, example] of arrows) {
      const wayBack = wayBetween(rooms, next, room);
      if (wayBack) circles.push([example, ...wayBack]);
    }
  }
  return circles.sort((a, b) => a.length - b.length)[0] ?? [];
}

test.each([
  // Tables belong to the room that they lie in.
  { what: "folders", roomOf: (path: string) => dirname(path).replace(/\/generated$/, "") },
  { what: "folders of src", roomOf: (path: string) => path.split("/", 2).join("/") },
])("$what don't import in a circle", ({ roomOf }) => {
  const circle = shortestCircle(readRooms(roomOf));
  expect(circle, "something that is imported here lies in the wrong folder").toEqual([]);
});
