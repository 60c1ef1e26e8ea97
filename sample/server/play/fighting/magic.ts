// Spells that players cast: at villagers, who don't mind, and to get home.
import { type RuneName, runeNumber } from "../../../content/items/runes";
import { inWorld } from "../../../content/land/squares";
import { BURST, SPARK } from "../../../content/people/effects";
import { sequence } from "../../../content/people/sequences";
import { packColour } from "../../../encode/colour";
import type { Tile } from "../../packets/packet";
import { areaGraphic, colouredProjectile, shapedGraphic } from "../../packets/zone";
import type { Player } from "../Player";

/**
 * Turns spell numbers from the spell book into missiles that fly at villagers, or into a trip
 * home. A cast looks up the missile and the villager, takes the runes out of what the player
 * carries, and only then shows the flight and the burst. Both are timed from one arrival, so the
 * burst begins as the missile lands. Going home needs neither target nor runes.
 */
type Runes = Partial<Readonly<Record<RuneName, number>>>;

interface Missile {
  readonly runes: Runes;
  readonly colour: number;
  /** Its burst is larger. */
  readonly isStrong: boolean;
}

const COLOUR = { air: 0xdfeef6, water: 0x3f7fe0, earth: 0x7a9a3c, fire: 0xe0582c } as const;
/**
 * The strength is fixed first and the element afterwards, so each row of the table names just its
 * element and runes.
 */
const missile =
  (isStrong: boolean) =>
  (element: keyof typeof COLOUR, runes: Runes): Missile => ({
    runes,
    colour: packColour(COLOUR[element]),
    isStrong,
  });
const [strike, bolt] = [missile(false), missile(true)];

/** Those that fly at somebody, by their numbers in the spell book. */
const MISSILES: ReadonlyMap<number, Missile> = new Map([
  [1152, strike("air", { air: 1, mind: 1 })],
  [1154, strike("water", { water: 1, air: 1, mind: 1 })],
  [1156, strike("earth", { earth: 2, air: 1, mind: 1 })],
  [1158, strike("fire", { fire: 3, air: 1, mind: 1 })],
  [1160, bolt("air", { air: 2, chaos: 1 })],
  [1163, bolt("water", { water: 2, air: 2, chaos: 1 })],
  [1166, bolt("earth", { earth: 3, air: 2, chaos: 1 })],
  [1169, bolt("fire", { fire: 4, air: 3, chaos: 1 })],
]);
const HOME_TELEPORT = 1195;
/**
 * Not yet a tile of the world: goHome passes it through inWorld before teleporting.
 */
const HOME = { x: 97, y: 95 };

/** In client ticks. */
const STARTS = 24;
const TICKS_PER_TILE = 6;

/** How a strong burst differs from others; 128 is its own size. */
const STRONG = { turned: 0, firstFrame: 0, extraHeight: 10, scale: 220 };

/**
 * The 20 chaos runes last for 20 bolts at one each, but 60 fire runes for only 15 fire bolts at
 * four each.
 */
const STARTER: Runes = { chaos: 20, air: 120, mind: 80, water: 60, earth: 60, fire: 60 };

export function packRunes(player: Player): void {
  for (const [name, amount] of Object.entries(STARTER)) {
    player.carried.add(runeNumber(name as RuneName), amount);
  }
}

export const isMissile = (spell: number): boolean => MISSILES.has(spell);

/** Answers whether the spell is on its way. */
export function castAt(player: Player, spell: number, index: number): boolean {
  const missile = MISSILES.get(spell);
  const target = player.body.villagerAt(index)?.at;
  // Without a villager the cast ends silently, before any runes are spent.
  if (!target) return false;
  const isCast = missile !== undefined && spend(player, missile.runes);
  if (isCast) hurl(player, missile, index, target);
  else if (missile) player.say("You don't have the runes for that spell.");
  else player.say("You don't know that spell well enough.");
  return isCast;
}

function spend(player: Player, runes: Runes): boolean {
  const needed = Object.entries(runes).map(([name, amount]) => ({
    item: runeNumber(name as RuneName),
    amount,
  }));
  // All kinds are counted before one is removed, so a player who lacks a single rune keeps the
  // others.
  const has = needed.every(({ item, amount }) => player.carried.count(item) >= amount);
  if (has) for (const { item, amount } of needed) player.carried.remove(item, amount);
  return has;
}

function hurl(player: Player, { colour, isStrong }: Missile, npc: number, target: Tile): void {
  const from = player.body.spot();
  const to = { x: target.x - from.x, y: target.y - from.y };
  // The longer axis counts as the distance, since a diagonal step covers both. For a villager 3
  // tiles east and 5 north that is 24 + 10 + 5 * 6 = 64 ticks.
  const arrives = STARTS + 10 + Math.max(Math.abs(to.x), Math.abs(to.y)) * TICKS_PER_TILE;
  const flight = { from: { x: 0, y: 0 }, to, target: { npc }, starts: STARTS, arrives };
  // Spreading the old news keeps whatever else is already to be told about the player.
  player.news = { ...player.news, turnsTo: { npc }, animation: { id: sequence("casting") } };
  player.body.show(
    from,
    colouredProjectile(SPARK, { ...flight, startHeight: 36, endHeight: 25 }, colour),
  );
  const burst = { id: BURST, height: 60, delay: arrives };
  const here = { x: 0, y: 0 };
  // Shown from the villager's tile, so its offset is zero, whereas the missile is shown from the
  // caster's.
  player.body.show(
    target,
    isStrong ? shapedGraphic(here, { ...burst, ...STRONG }) : areaGraphic(here, burst),
  );
}

/** Answers whether the button was a spell that needs nobody else. */
export function castAlone(player: Player, button: number): boolean {
  if (button === HOME_TELEPORT) goHome(player);
  return button === HOME_TELEPORT;
}

export function goHome(player: Player): void {
  player.body.teleport(inWorld(HOME));
  player.news = { ...player.news, graphic: { id: BURST } };
}
