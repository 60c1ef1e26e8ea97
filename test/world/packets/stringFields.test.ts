/*
 * Packets built by the sample server's encoders go through the client's decoders, and the byte
 * ranges the decoders report to `onStringField` are checked. The observer cuts each range out of
 * the same bytes that were decoded, so a start or end that is off by one shows up as wrong text.
 * The expected lists also fix the order in which the texts are reported.
 */
import { expect, it } from "vitest";
import { encodeAppearance } from "../../../sample/encode/appearance";
import { npcUpdate } from "../../../sample/server/packets/npcs";
import { playerUpdate } from "../../../sample/server/packets/players";
import { NpcDefinition } from "../../../src/definitions/npc";
import { Npc } from "../../../src/entities/Npc";
import { Player } from "../../../src/entities/Player";
import { ByteBuf } from "../../../src/io/ByteBuf";
import { decodeNpcUpdate } from "../../../src/world/packets/npcUpdate";
import { decodePlayerUpdate } from "../../../src/world/packets/playerUpdate";

/** Notes what an observer finds where the texts are said to lie. */
function observing(payload: Uint8Array) {
  const texts: string[] = [];
  // Latin-1 gives one character per byte, so Ü is read from a single byte and the bytes of a
  // packed name stay comparable.
  const onStringField = (field: string, start: number, end: number) =>
    void texts.push(`${field}: ${Buffer.from(payload.subarray(start, end)).toString("latin1")}`);
  return { texts, onStringField };
}

/** The packed name: a is 1, n is 14, to the base 37. */
const ANN = "\0\0\0\0\0\0\x07m";

it.each([
  ["clothes", { items: new Map([[3, 4151]]), tint: 0xff0000 }],
  ["a disguise", { disguise: 50 }],
])("an observer finds the texts about a player in %s", (_, looks) => {
  const appearance = encodeAppearance({
    name: "ann",
    title: "Sir ",
    combatLevel: 3,
    kits: new Map(),
    ...looks,
  });
  const news = { exclaims: "Übung!", says: { text: "Hello" }, appearance };
  const { body } = playerUpdate({ self: { news } });
  const { texts, onStringField } = observing(body);
  decodePlayerUpdate(ByteBuf.wrap(body), {
    tick: 0,
    players: [],
    indices: [],
    localPlayer: new Player(),
    onStringField,
    createPlayer: () => new Player(),
  });
  // The name is reported as its eight raw bytes: 1 * 37 * 37 + 14 * 37 + 14 = 1901, or 0x076d,
  // whose last byte reads as "m".
  expect(texts).toEqual(["forcedChat: Übung!", "chat: Hello", `name: ${ANN}`, "title: Sir "]);
});

it("an observer finds the texts about NPCs, and what pets are told", () => {
  const away = { x: 0, y: 0 };
  const { body } = npcUpdate({
    added: [
      { index: 1, kind: 1, away, news: { name: "Old Bob", says: "Hi" } },
      { index: 2, kind: 9005, away, news: { says: "U:808##819##824" } },
    ],
  });
  const { texts, onStringField } = observing(body);
  decodeNpcUpdate(ByteBuf.wrap(body), {
    tick: 0,
    npcs: [],
    indices: [],
    localPathX: 0,
    localPathY: 0,
    npcViewBits: 5,
    createNpc: () => new Npc(),
    definition: (id) => Object.assign(new NpcDefinition(), { id }),
    onStringField,
  });
  // Both NPCs are sent `says`, but for kind 9005 it is reported as a pet command instead of chat.
  expect(texts).toEqual(["name: Old Bob", "chat: Hi", "petCommand: U:808##819##824"]);
});
