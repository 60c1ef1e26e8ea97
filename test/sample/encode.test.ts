/*
 * Compares the sample encoders with byte strings worked out by hand, so that a change of format
 * shows up without a client. Each case feeds one encoder a tiny input and compares its whole
 * output in hex; the remaining tests cover refused values, name hashes and a fixed block length.
 */
import { describe, expect, test } from "vitest";
import { encodeAppearance } from "../../sample/encode/appearance";
import { nameHash } from "../../sample/encode/archive";
import { ByteWriter } from "../../sample/encode/ByteWriter";
import { container, joinFiles } from "../../sample/encode/container";
import { encodePlacements } from "../../sample/encode/mapSquare";
import { encodeModel } from "../../sample/encode/model";
import { encodeNamedArchive, upperNameHash } from "../../sample/encode/namedArchive";
import { encodePictures } from "../../sample/encode/pictures";
import { playerUpdate } from "../../sample/server/packets/players";

const hex = (bytes: Uint8Array) => Buffer.from(bytes).toString("hex");
const bytes = (...values: number[]) => Uint8Array.from(values);

test("values that don't fit their field are refused", () => {
  expect(() => new ByteWriter().byte(256)).toThrow("256 does not fit 1 byte(s)");
  expect(() => new ByteWriter().short(1.5)).toThrow(RangeError);
  expect(() => new ByteWriter().text("日")).toThrow(RangeError);
  // Signed values are allowed too, so -1 becomes ffff. The euro sign is the single byte 80, and 0a
  // ends the text.
  expect(hex(new ByteWriter().short(-1).text("€").toBytes())).toBe("ffff800a");
});

// In the group, the files' bytes come first, then the sizes as differences, 3 and 1 - 3 = -2, and
// last a 1. In the placement, 01 steps from -1 to thing 0, 02 is position 1 plus one, 09 is type 2
// times 4 plus one turn, and two zeros end the lists.
describe("byte strings worked out by hand", () => {
  test.each<[string, () => Uint8Array, string]>([
    ["a plain container", () => container(bytes(7, 8)), "00 00000002 0708"],
    [
      "two files of a group",
      () => joinFiles([bytes(1, 2, 3), bytes(4)]),
      "01020304 00000003 fffffffe 01",
    ],
    [
      "an archive of no named files",
      () => encodeNamedArchive({}, "one by one"),
      "000002 000002 0000",
    ],
    [
      "one placement: thing 0 at column 0, row 1, type 2, turned once",
      () => encodePlacements([{ loc: 0, x: 0, y: 1, type: 2, turned: 1 }]),
      "01 02 09 00 00",
    ],
    [
      "a triangle",
      () =>
        encodeModel({
          vertices: [
            [0, 0, 0],
            [10, 0, 0],
            [10, -200, 0],
          ],
          faces: [{ corners: [0, 1, 2], colour: 0x1234 }],
        }),
      // Axes moved; kind of face; layer; corners; colour; the three columns of distances.
      "070102 01 00 404141 1234 404a 40bf38 40 0003 0001 00 00 ff 00 00 00 0002 0003 0001 0003",
    ],
    ["a tick in which nothing happened", () => playerUpdate({}).body, "0000"],
    [
      "a step to the east",
      () => playerUpdate({ self: { steps: [4] } }).body,
      "b000", // 1, 01, 100, 0, then no players
    ],
  ])("%s", (_, encode, expected) => {
    // The spaces in the expected strings only set the fields apart.
    expect(hex(encode())).toBe(expected.replaceAll(" ", ""));
  });

  test("a picture of two colours", () => {
    // Pixel 0 is no colour and 2 is the second of the list, which is why the index counts three
    // colours for two.
    const frame = { left: 1, top: 2, width: 2, height: 1, pixels: [0, 2] };
    const files = encodePictures({
      dot: { width: 4, height: 5, colours: [0xaabbcc, 0x010203], frames: [frame] },
    });
    // Two bytes of offset into the index come first, then the pixels 00 and 02.
    expect(hex(files["dot.dat"])).toBe("00000002");
    // Read it as size 4 by 5, three colours, the two colour values, then left 1, top 2, width 2,
    // height 1 and a closing 0.
    expect(hex(files["index.dat"])).toBe("0004000503aabbcc01020301020002000100");
  });
});

test("names hash as their archives list them", () => {
  expect(nameHash("M50_50")).toBe(-1123920270);
  expect(nameHash("headicons_prayer")).toBe(1170407052);
  // This hash takes a lower-case name, unlike the one above it has its own function for named
  // archives.
  expect(upperNameHash("title.dat")).toBe(-566502255);
});

test("a player's looks take their whole block", () => {
  const block = encodeAppearance({ name: "Ann", combatLevel: 3, kits: new Map([[4, 2]]) });
  expect(block).toHaveLength(174);
});
