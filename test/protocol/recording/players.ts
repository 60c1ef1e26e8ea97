// Players as the session's writer knows them, and the news that it makes up about them.
import { type Appearance, encodeAppearance } from "../../../sample/encode/appearance";
import type { PlayerHit, PlayerNews } from "../../../sample/server/packets/players";
import {
  anySharedNews,
  anyTile,
  hearShared,
  hurt,
  newPerson,
  pick,
  type Random,
  someOf,
} from "./Person";

const UNTOUCHED_CAPES = [65214, 65200, 65186, 62995, 65214, 65200, 65186, 62995];

/** What others see, with every field that the looks leave out filled in. */
const looksOf = (looks: Appearance | null) => ({
  name: looks?.name ?? null,
  title: looks?.title ?? "",
  combatLevel: looks?.combatLevel ?? 0,
  female: looks?.female ?? false,
  colours: looks?.colours ?? [0, 0, 0, 0, 0],
  movements: looks?.movements ?? [-1, -1, -1, -1, -1, -1, -1],
  vintageMovements: looks?.vintageMovements ?? false,
  tint: looks?.tint ?? -1,
  skull: looks?.skull ?? false,
  // What is sent for none, and what a player has who was never told of.
  prayerIcon: looks ? (looks.prayerIcon ?? 255) : 0,
  bountyIcon: looks ? (looks.bountyIcon ?? 255) : 0,
  capeColours: looks ? (looks.capeColours ?? Array(8).fill(0)) : UNTOUCHED_CAPES,
  disguise: looks?.disguise ?? -1,
});

/**
 * Shared by every new player, both as worn and as shown, so it must not be written to; wear() puts
 * new arrays in its place.
 */
const NO_WEAR: readonly number[] = Array(13).fill(0);

export const newPlayer = () => ({
  ...newPerson(),
  rights: 0,
  looks: looksOf(null),
  worn: NO_WEAR,
  shown: NO_WEAR,
});
export type PlayerPerson = ReturnType<typeof newPlayer>;

const LOOKS: readonly Appearance[] = [
  { name: "Ann", combatLevel: 3, kits: new Map([[4, 2]]) },
  {
    name: "Old Bob 7",
    title: "the Élder",
    combatLevel: 126,
    rights: 300,
    female: true,
    kits: new Map([
      [0, 255],
      [8, 0],
    ]),
    items: new Map([
      [3, 1333],
      [12, 70_000],
    ]),
    hidden: new Map([[3, 4151]]),
    colours: [24, 28, 16, 5, 7],
    movements: [808, -1, 819, 820, 821, 822, 824],
    vintageMovements: true,
    tint: -7,
    skull: true,
    prayerIcon: 3,
    bountyIcon: 4,
    capeColours: [1, 2, 3, 4, -5, 6, 7, 70_001],
  },
  { name: "Carl", combatLevel: 9, kits: new Map(), disguise: 4000 },
];
/**
 * Runs parallel to LOOKS. The looks of a block are found by its position here, and the search goes
 * by identity: only a block picked from this very list is found, an equal copy is not.
 */
const BLOCKS = LOOKS.map(encodeAppearance);

/** A call that the client makes on its host. */
export type Call = readonly [name: string, ...args: unknown[]];

export function anyPlayerNews(random: Random): PlayerNews {
  const shared = anySharedNews(random);
  return someOf(random, {
    ...shared,
    animation: { ...shared.animation, vintage: random(2) === 0 },
    exclaims: pick(random, ["Hello!", "~A loud one", ""]),
    says: {
      text: pick(random, ["Wave2: é€", "x"]),
      colour: random(12),
      effect: random(6),
      rights: random(4),
      ironman: random(3),
    },
    appearance: pick(random, BLOCKS),
    looksAt: anyTile(random, 30_000),
    hit: anyHit(random),
    secondHit: anyHit(random),
  });
}

const anyHit = (random: Random): PlayerHit => ({
  damage: random(65536),
  type: random(256),
  icon: random(256),
  soaked: random(65536),
  health: random(65536),
  fullHealth: random(65536),
});

/** Answers the lines for the chat box. */
export function hearPlayer(
  player: PlayerPerson,
  index: number,
  news: PlayerNews,
  packet: number,
): Call[] {
  hearShared(player, news, packet);
  const chat: Call[] = [];
  const { exclaims, says, appearance, hit, secondHit } = news;
  if (exclaims !== undefined) {
    // A leading ~ is cut off and sends the line to the chat box too: "~A loud one" is spoken as "A
    // loud one" and adds a call, while "Hello!" adds none.
    const text = exclaims.replace(/^~/, "");
    player.speech = { text, colour: 0, effect: 0, ticks: 150 };
    // The rights here are those from before this update; chat and looks set new ones further down.
    if (text !== exclaims) chat.push(["onPublicChat", index, text, true, player.rights, 0]);
  }
  if (says) {
    const { text, colour = 0, effect = 0, rights = 0, ironman = 0 } = says;
    // Replaces what was exclaimed in the same update.
    player.speech = { text, colour, effect, ticks: 150 };
    player.rights = rights;
    chat.push(["onPublicChat", index, text, false, rights, ironman]);
  }
  // Comes after the chat because looks bring rights of their own, 0 if they name none, and these
  // must stand at the end.
  if (appearance) wear(player, LOOKS[BLOCKS.indexOf(appearance)]);
  const hits = [hit, secondHit].filter((one) => one !== undefined);
  hurt(
    player,
    hits.map(({ type, damage, icon, soaked }) => ({ type, damage, icon, soaked })),
  );
  // Both hits write the same field, so with two of them the second one's health stands.
  for (const { health, fullHealth } of hits) {
    player.health = { now: health, full: fullHealth, shownUntil: { packet, later: 300 } };
  }
  return chat;
}

function wear(player: PlayerPerson, looks: Appearance): void {
  const { kits, items, hidden, rights = 0, disguise } = looks;
  player.looks = looksOf(looks);
  player.rights = rights;
  if (disguise !== undefined) {
    // A disguise changes the first slot only, in a new array. The other slots, and all of those
    // shown, keep what earlier looks left there.
    player.worn = [-1, ...player.worn.slice(1)];
    return;
  }
  const value = (item: number | undefined, kit: number | undefined) => {
    // The offsets keep the sorts apart: kit 2 becomes 258, item 1333 becomes 1845 and an empty
    // slot 0. Kit 0 becomes 256 and so differs from nothing. An item wins over a kit.
    if (item !== undefined) return 512 + item;
    return kit === undefined ? 0 : 256 + kit;
  };
  player.shown = NO_WEAR.map((_, slot) => value(items?.get(slot), kits.get(slot)));
  // Hidden items go before those shown. In the second of the LOOKS, slot 3 is 512 + 4151 = 4663
  // here but 1845 in what is shown.
  player.worn = NO_WEAR.map((_, slot) =>
    value(hidden?.get(slot) ?? items?.get(slot), kits.get(slot)),
  );
}
