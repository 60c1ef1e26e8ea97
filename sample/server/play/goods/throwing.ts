// Sticks fly straight on, and lie where they have come down.
import { villagerKind } from "../../../content/people/villagers";
import { turnNpc } from "../../packets/npcs";
import { throwItem } from "../../packets/zone";
import type { Player } from "../Player";
import { middleOf } from "../square/commons";

/** In tiles. */
const REACH = 6;
/** In client ticks, and in those of the server. */
const FLIGHT = { starts: 10, arrives: 70, lands: 2 } as const;
const FULL_SIZE = 128;

/**
 * Takes one of the item out of the slot and shows its flight. The item reaches the ground only in
 * the delayed step, and until then it is neither carried nor lying anywhere.
 */
export function throwAhead(player: Player, slot: number): void {
  const { body, carried, later } = player;
  const item = carried.slots[slot]?.item;
  // An empty slot ends the throw before anything is taken or shown.
  if (item === undefined) return;
  carried.remove(item, 1, slot);
  player.gestures.show("punch");
  // The flight wants its end as an offset: from x 10 to x 16 is sent as 6. The landing below
  // reuses this target.
  const [from, target] = [body.spot(), body.ahead(REACH)];
  body.show(
    from,
    throwItem(
      {
        from: { x: 0, y: 0 },
        to: { x: target.x - from.x, y: target.y - from.y },
        startHeight: 30,
        endHeight: 0,
        starts: FLIGHT.starts,
        arrives: FLIGHT.arrives,
      },
      { item, slope: 24, distance: 20, scale: FULL_SIZE, spin: [0, 0, 40], colour: -1 },
    ),
  );
  later.after(FLIGHT.lands, () => {
    body.leave(item, 1, target);
    const dog = body.findVillager(villagerKind("dog"));
    // The item lies there already, so without a dog only his turn and the remark are left out.
    if (dog === undefined) return;
    player.send(turnNpc(dog, middleOf(target)));
    player.say("The dog watches it come down. He is off duty.");
  });
}
