// What a session does for a player, as far as a test of their play needs it.
import { inWorld } from "../../sample/content/land/squares";
import { Company } from "../../sample/server/Company";
import type { Body } from "../../sample/server/play/Body";

/**
 * Builds a body whose methods do nothing or give a plain answer, so that a Play can run without a
 * session. Whatever a test passes in is spread last and replaces the default.
 */
export function standIn(changes: Partial<Body> = {}): Body {
  const { choirs, crowd } = new Company();
  const spot = inWorld({ x: 96, y: 95 });
  return {
    name: "Traveller",
    index: 1,
    choirs,
    crowd,
    send: () => undefined,
    // The same tile is given at any time; a test whose player moves has to replace this.
    spot: () => spot,
    inScene: (tile) => tile,
    goTo: () => undefined,
    stepAside: () => undefined,
    hasArrived: () => true,
    teleport: () => undefined,
    show: () => undefined,
    villagerAt: () => undefined,
    traveller: () => undefined,
    villager: () => undefined,
    lead: (_, to) => to,
    detain: () => undefined,
    awaitSpell: () => undefined,
    pointOn: () => undefined,
    findVillager: () => undefined,
    leave: () => undefined,
    pickUp: () => 1,
    alter: () => false,
    restore: () => false,
    climb: () => undefined,
    ahead: () => ({ ...spot, plane: 0 }),
    onlookers: () => [],
    tidy: () => [],
    looks: () => new Uint8Array(),
    ...changes,
  };
}
