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

test("folders don't import in a circle", () => {
  // Tables belong to the room that they lie in.
  const circle = shortestCircle(readRooms((path) => dirname(path).replace(/\/generated$/, "")));
  expect(circle, "something that is imported here lies in the wrong folder").toEqual([]);
});

test("the folders of src import only those above them in the list of its README", () => {
  const readme = readFileSync("src/README.md", "utf8");
  const list = Array.from(readme.matchAll(/^- \[?`(\w+)\/`/gm), ([, name]) => join("src", name));
  const rooms = readRooms((path) => path.split("/", 2).join("/"));
  expect([...rooms.keys()].sort()).toEqual([...list].sort());
  const upwards = [...rooms].flatMap(([room, arrows]) =>
    [...arrows].filter(([next]) => list.indexOf(next) > list.indexOf(room)).map(([, way]) => way),
  );
  expect(upwards, "these import from a room further down the list").toEqual([]);
});
