// NPCs as the session's writer knows them, and the news that it makes up about them.
import type { NpcHit, NpcNews, ProgressBar, SmallCopy } from "../../../sample/server/packets/npcs";
import { anySharedNews, hearShared, hurt, newPerson, pick, type Random, someOf } from "./Person";

/** The only kind that may be a small copy of a player. */
const COPY = 7875;
/** A kind whose record the client can't read. */
export const DAMAGED = 666;
export const BAD_RECORD = "npc 666: missing terminator";
const KINDS = [1, 5000, COPY, 20_003, 150_000, DAMAGED];

/**
 * Kind 5000, for example, has level 53 (5000 = 51 * 97 + 53) and size 3 (1 + 2). The unreadable
 * kind gets fixed blank values instead.
 */
export const kindOf = (id: number) => ({
  kind: id,
  name: id === DAMAGED ? null : `Kind ${id}`,
  combatLevel: id === DAMAGED ? 0 : id % 97,
  size: id === DAMAGED ? 1 : 1 + (id % 3),
});

export const newNpc = () => ({
  ...newPerson(),
  kind: -1,
  name: null as string | null,
  combatLevel: 0,
  prayer: -1,
  bars: null as readonly ProgressBar[] | null,
  copy: null as SmallCopy | null,
});
export type NpcPerson = ReturnType<typeof newNpc>;

export const anyKind = (random: Random): number => pick(random, KINDS);

export function anyNpcNews(random: Random, npc: NpcPerson): NpcNews {
  const news: NpcNews = someOf(random, {
    ...anySharedNews(random),
    combatLevel: pick(random, [-1, 0, 2000]),
    name: pick(random, ["", "Somebody else"]),
    hit: anyHit(random),
    secondHit: anyHit(random),
    says: pick(random, ["Cluck.", ""]),
    becomes: pick(random, [1, 5000, COPY]),
    prayer: random(20) - 1,
    bars: Array.from({ length: random(3) }, () => anyBar(random)),
  });
  // The kind that counts is the one after this update. A copy is told of only along with a prayer,
  // and it may be null; hearNpc() then keeps the copy it had.
  const isCopy = (news.becomes ?? npc.kind) === COPY;
  if (!isCopy || news.prayer === undefined) return news;
  return { ...news, copies: random(3) === 0 ? null : anyCopy(random) };
}

const anyHit = (random: Random): NpcHit => ({
  damage: random(65536),
  type: random(256),
  icon: random(256),
  health: random(2 ** 31),
  fullHealth: random(2 ** 31),
  hidesBar: random(2) === 0,
});

const anyBar = (random: Random): ProgressBar => ({
  back: random(2 ** 24),
  progress: random(2 ** 24),
  border: random(2 ** 24),
  width: random(65536),
  height: random(65536),
  filled: random(65536),
  shown: random(2) === 0,
});

const anyCopy = (random: Random): SmallCopy => ({
  gender: random(2),
  equipment: Array.from({ length: 12 }, () => random(100_000)),
  colours: [24, 28, 28, 5, 7].map((last) => random(last + 1)),
  stands: random(2 ** 20),
  walks: random(2 ** 20),
  runs: -1,
  isOwn: random(2) === 0,
});

export function hearNpc(npc: NpcPerson, news: NpcNews, packet: number): void {
  const { combatLevel, name, becomes, says, prayer, copies, bars, hit, secondHit } = news;
  // Taken before the NPC becomes another kind, so an empty name or a level of -1 falls back to the
  // former kind.
  const usual = kindOf(npc.kind);
  if (combatLevel !== undefined) {
    npc.combatLevel = combatLevel === -1 ? usual.combatLevel : combatLevel;
  }
  if (name !== undefined) npc.name = name || usual.name;
  hearShared(npc, news, packet);
  if (says !== undefined) npc.speech = { ...npc.speech, text: says, ticks: 100 };
  // Comes after level and name and overwrites both, so an update that has all three ends with the
  // new kind's own.
  if (becomes !== undefined) Object.assign(npc, kindOf(becomes));
  if (prayer !== undefined) npc.prayer = prayer;
  if (copies) npc.copy = copies;
  // An empty list takes the bars away, while news without bars leaves them.
  if (bars) npc.bars = bars.length > 0 ? bars : null;

  const hits = [hit, secondHit].filter((one) => one !== undefined);
  hurt(
    npc,
    hits.map(({ type, damage, icon }) => ({ type, damage, icon, soaked: 0 })),
  );
  // Both hits write the same field, so the second decides the health and the bar. A hidden bar
  // gets 0 in place of a time.
  for (const { health, fullHealth, hidesBar } of hits) {
    const shownUntil = hidesBar ? 0 : { packet, later: 300 };
    npc.health = { now: health, full: fullHealth, shownUntil };
  }
}
