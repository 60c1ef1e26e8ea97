// Packets that arrive damaged, each with the error that must name the damage. They change nothing, or
// only what stood before the damage.
import { message } from "../../../sample/server/packets/chat";
import { componentText } from "../../../sample/server/packets/components";
import { npcUpdate } from "../../../sample/server/packets/npcs";
import {
  fields,
  type GamePacket,
  large,
  small,
  type Tile,
} from "../../../sample/server/packets/packet";
import { playerUpdate } from "../../../sample/server/packets/players";
import { buildRegion, loadRegion } from "../../../sample/server/packets/region";
import { setting } from "../../../sample/server/packets/variables";
import { zoneUpdates } from "../../../sample/server/packets/zone";
import { type Outcome, TEXT } from "./screens";

export interface Damage {
  readonly packet: GamePacket;
  /**
   * What follows the body length in the report, so it holds the error's name as well as its words.
   */
  readonly error: string;
  readonly outcome?: Outcome;
  /** The corner of the zone that it has set nevertheless. */
  readonly corner?: Tile;
}

const KEY = { key: [1, 2, 3, 4] } as const;

const shorter = (packet: GamePacket): GamePacket => ({ ...packet, body: packet.body.slice(0, -1) });
/**
 * The added zero is a byte that the reader leaves over: a text packet of 13 bytes gets a body of
 * 14, and the error names both numbers.
 */
const longer = (packet: GamePacket): GamePacket => ({
  ...packet,
  body: Uint8Array.of(...packet.body, 0),
});

/**
 * Built afresh for the sizes given, as two of the errors name them: with 4 players the update
 * claims 5. Two key blocks of 17 bytes less one byte make the 33 of the third. The eleven source
 * chunks stand 8 apart, so each lies in a square of its own. The last packet gives its corner, 3
 * and 3, before it runs out of bytes, so that corner is expected to stay. The caller goes through
 * the list by position, so its order decides which tick gets what.
 */
export const damages = (players: number, npcs: number): readonly Damage[] => [
  {
    packet: playerUpdate({ known: Array(players + 1).fill({}) }),
    error: `PlayerUpdateError: existing-player count ${players + 1} exceeds the list size ${players}`,
  },
  {
    packet: npcUpdate({ known: Array(npcs + 2).fill({}) }),
    error: `NpcUpdateError: NPC count ${npcs + 2} exceeds the list size ${npcs}`,
  },
  {
    packet: shorter(loadRegion({ x: 9, y: 9 }, [KEY, KEY])),
    error: "RegionUpdateError: 33 bytes of key blocks is not a multiple of 17",
  },
  {
    packet: buildRegion(
      { x: 9, y: 9 },
      Array.from({ length: 11 }, (_, x) => ({
        to: { x, y: 0, plane: 0 },
        from: { x: x * 8, y: 0, plane: 0 },
      })),
      () => KEY,
    ),
    error:
      "VmHashOrderError: bucket of 11 at capacity 64 would become a tree bin, whose iteration order this does not model",
  },
  {
    packet: zoneUpdates({ x: 1, y: 1 }, [{ opcode: 7, length: "fixed", body: new Uint8Array(3) }]),
    error: "ZoneUpdateError: unknown zone sub-opcode 7",
  },
  {
    packet: shorter(message("No end")),
    error: "RangeError: unterminated string from offset 0",
  },
  {
    packet: longer(componentText(TEXT, "Too long")),
    error: "InboundError: opcode 126 consumed 13 of 14 bytes",
    outcome: { look: ({ component }) => component(TEXT).text, expected: "Too long" },
  },
  {
    packet: small(214, fields().text("x")),
    error: 'SyntaxError: opcode 214 ignore count is not a decimal integer: "x"',
  },
  {
    packet: setting(65_000, 70_000),
    error: "RangeError: varp 65000 is outside the 9000 varps",
  },
  {
    packet: large(60, fields().byte(3).byte(3).byte(84)),
    error: "InboundError: opcode 60 consumed 10 of 3 bytes",
    corner: { x: 3, y: 3 },
  },
];
