// The rooms below the inn, as far as the client's map of a party tells of them.
import { expect, test } from "vitest";
import { inWorld } from "../../sample/content/land/squares";
import { inRoom, type RoomName, roomsOnMap } from "../../sample/content/land/vaults";
import type { GamePacket, Tile } from "../../sample/server/packets/packet";
import * as panels from "../../sample/server/packets/panels";
import { Play } from "../../sample/server/play/Play";
import { standIn } from "./standIn";

const LONGER_THAN_A_CANDLE = 1001;

test("a party's map follows the player, counts candles that went out, and is told anew without the beam", () => {
  // Replaced at the start of each step, so that a check sees just the packets of its own step,
  // while the play and what its map has shown carry on.
  let sent: GamePacket[] = [];
  let spot: Tile = inRoom("landing", 4, 4);
  const play = new Play(
    standIn({
      send: (packet) => sent.push(packet),
      spot: () => spot,
      // A teleport by the play really moves the player, which the step with the candle depends on.
      teleport(tile) {
        spot = tile;
      },
    }),
  );
  // The packets about the party's map share one opcode, so that of any one of them picks out the
  // whole group.
  const DUNGEON = panels.endDungeon().opcode;
  const told = (to: Tile, ticks = 1) => {
    sent = [];
    spot = to;
    for (let tick = 0; tick < ticks; tick++) play.tick();
    return sent.filter(({ opcode }) => opcode === DUNGEON);
  };
  const onMap = (name: RoomName) => {
    const room = roomsOnMap.get(name);
    if (!room) throw new Error(`${name} isn't on the map`);
    return room;
  };
  const [landing, passage] = [onMap("landing"), onMap("passage")];
  const { startDungeon, dungeonProgress, dungeonRoom, joinDungeon, moveInDungeon } = panels;

  expect(told(spot)).toEqual([
    startDungeon(0),
    dungeonProgress(0, []),
    dungeonRoom(landing),
    joinDungeon("Traveller", 0, landing.at),
  ]);
  // The landing is already on the map, so just the new room is added.
  expect(told(inRoom("passage", 3, 3))).toEqual([
    dungeonRoom(passage),
    moveInDungeon("Traveller", passage.at),
    panels.dungeonBar(100),
  ]);
  // The player is still in the passage here and returns to the landing by the play's own teleport.
  // The map is then told from the start, with both rooms seen so far and the count of one candle,
  // but no bar.
  expect(told(spot, LONGER_THAN_A_CANDLE)).toEqual([
    dungeonProgress(1, []),
    moveInDungeon("Traveller", landing.at),
    startDungeon(0),
    dungeonRoom(landing),
    dungeonRoom(passage),
    joinDungeon("Traveller", 0, landing.at),
    dungeonProgress(1, []),
  ]);
  expect(told(inWorld({ x: 96, y: 95 }))).toEqual([panels.endDungeon()]);
});
