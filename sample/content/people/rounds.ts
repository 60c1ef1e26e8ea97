// What the villagers do all day, and who comes by. Tiles are those of the land.
import { setting } from "../../server/packets/variables";
import { projectile, zoneCorner } from "../../server/packets/zone";
import type { Scene } from "../../server/world/Scene";
import type { World } from "../../server/world/World";
import { inWorld, middleOf } from "../land/squares";
import { CAT_CALLS } from "./cat";
import { BURST, SPARK } from "./effects";
import { pipAtTheStall } from "./pip";
import { sequence } from "./sequences";
import { companion } from "./travellers";
import { ENCHANTMENT, type VillagerName, villagerKind } from "./villagers";

/**
 * Both types are read off World, so a round that no longer fits what the server takes fails to
 * compile here.
 */
type Villager = World["villagers"][number];
type Stop = Villager["round"][number];

/**
 * Places in the rounds are written as tiles of the land and go through here. The pairs given to
 * somebody don't: they go to middleOf as they are.
 */
const at = (x: number, y: number) => inWorld({ x, y });

/** Where the client keeps the kinds of the oldest edition. */
export const HEN = 20000;
export const CAT = 20002;
/** One of the client's own kinds: a giant in armour. */
export const ARMOUR = 18970;

/**
 * Numbers of villagers, several of which are named again elsewhere: by keepsTimeWith, by turnsTo,
 * as the target of the spark and in training. The list below writes the others out, from 1 to 18,
 * and companion has 12, so a new villager needs a number that none of them has taken.
 */
const INDEX = { wizard: 4, apprentice: 5, fencer: 6, mila: 8, trainer: 13, strawMan: 14 };

/**
 * Without looksAt the arrival has no news at all, since spreading undefined adds no key.
 */
const somebody = (index: number, kind: VillagerName, looksAt?: [number, number]) => ({
  index,
  kind: villagerKind(kind),
  ...(looksAt && { news: { looksAt: middleOf(...looksAt) } }),
});

/** Waits are one tick shorter than the time that a stop takes. */
const lasting = (ticks: number, stop: Omit<Stop, "waits">): Stop => ({ ...stop, waits: ticks - 1 });

// ── The wizard turns his apprentice into a frog and back. Both need as long for it. ──

const WIZARD = at(91, 88);
/**
 * The flight of the spark is worked out from these two tiles, but the looksAt pairs in wizardry
 * repeat them as plain numbers. Whoever moves one of the two has to change those as well.
 */
const APPRENTICE = at(94, 88);

/**
 * A list of one stop, so that the round can spread it in twice. It takes two ticks, which the
 * apprentice's waits count on.
 */
const spell = (says: string): Stop[] => [
  lasting(2, {
    at: WIZARD,
    news: { says, animation: { id: sequence("casting") } },
    // The corner comes before the projectile. Both ends of the flight are counted from the
    // wizard's tile: it starts at 0, 0 and ends at the difference between the two tiles.
    shows: (scene) => [
      zoneCorner(scene.tile(WIZARD)),
      projectile(
        SPARK,
        {
          from: { x: 0, y: 0 },
          to: { x: APPRENTICE.x - WIZARD.x, y: APPRENTICE.y - WIZARD.y },
          target: { npc: INDEX.apprentice },
          startHeight: 36,
          endHeight: 25,
          starts: 24,
          arrives: 58,
        },
        { slope: 12, distance: 40 },
      ),
    ],
  }),
];

/**
 * An enchanted of 1 picks the frog from the apprentice's guises, and 0 the student. The burst
 * comes with the same stop, and so covers the change.
 */
const hit = (ticks: number, enchanted: 0 | 1, says: string): Stop =>
  lasting(ticks, {
    at: APPRENTICE,
    news: { says, graphic: { id: BURST } },
    shows: () => [setting(ENCHANTMENT.variable, enchanted)],
  });

/**
 * Both rounds take 48 ticks: 12 + 2 + 16 + 2 + 16 for the wizard, 14 + 18 + 16 for the apprentice.
 * The first hit comes after 14 ticks, when the first spell has had its two, and the second after
 * 32, which is 12 + 2 + 16 + 2. Change a wait on one side and the other has to follow, or the
 * words and the frog drift apart.
 */
const wizardry: Villager[] = [
  {
    arrival: somebody(INDEX.wizard, "wizard", [94, 88]),
    keepsTimeWith: INDEX.apprentice,
    round: [
      lasting(12, { at: WIZARD, news: { says: "Now hold still." } }),
      ...spell("Transfiguro!"),
      lasting(16, { at: WIZARD, news: { says: "Oh dear." } }),
      ...spell("Hominem redde!"),
      lasting(16, { at: WIZARD }),
    ],
  },
  {
    arrival: somebody(INDEX.apprentice, "apprentice", [91, 88]),
    keepsTimeWith: INDEX.wizard,
    round: [
      lasting(14, { at: APPRENTICE }),
      hit(18, 1, "Ribbit?"),
      hit(16, 0, "Not again, please."),
    ],
  },
];

// ── The fencer practises upon an old suit of armour: a lunge forwards, and back on guard. ──

const GUARD = at(106, 99);
/**
 * One tile from GUARD towards the armour, which stands at 103, 99.
 */
const REACHED = at(105, 99);
const WEST = 3;

/**
 * Gives a function, because the tiles can only be had from a scene. The direction is west both
 * ways, so that he steps back with his face to the armour. The motion has to have at least as many
 * frames as the push is long: lunge has 28 for an end of 12, retreat 18 for an end of 18.
 */
const pushed = (motion: "lunge" | "retreat", ends: number) => (scene: Scene) => ({
  push: {
    from: scene.tile(motion === "lunge" ? GUARD : REACHED),
    to: scene.tile(motion === "lunge" ? REACHED : GUARD),
    starts: 0,
    ends,
    animation: sequence(motion),
    direction: WEST,
  },
});

/**
 * Each lunge takes one tick, which is a wait of 0, and the retreat follows at once. The stops all
 * name GUARD: it is the push alone that shows him at REACHED. A round is 4 + 1 + 5 + 1 + 3 = 14
 * ticks.
 */
const fencing: Villager[] = [
  {
    arrival: somebody(INDEX.fencer, "fencer", [103, 99]),
    round: [
      lasting(4, { at: GUARD, news: { looksAt: middleOf(103, 99) } }),
      lasting(1, { at: GUARD, news: pushed("lunge", 12) }),
      lasting(5, { at: GUARD, news: pushed("retreat", 18) }),
      lasting(1, { at: GUARD, news: pushed("lunge", 12) }),
      lasting(3, { at: GUARD, news: pushed("retreat", 18) }),
    ],
  },
  {
    arrival: {
      index: 7,
      kind: ARMOUR,
      news: { name: "Old armour", combatLevel: 20, looksAt: middleOf(106, 99) },
    },
    round: [{ at: at(103, 99) }],
  },
];

// ── The trainer shows newcomers how to fight. The straw man holds still for it. ──

const TRAINER = at(96, 92);
const STRAW_MAN = at(98, 93);

/**
 * Neither of the two ever leaves his tile, and training relies on that, as it names the same
 * tiles. The trainer calls out once in 44 ticks.
 */
const trainer: Villager[] = [
  {
    arrival: somebody(INDEX.trainer, "trainer", [98, 93]),
    round: [
      lasting(30, { at: TRAINER }),
      lasting(14, { at: TRAINER, news: { says: "Keep your left up!" } }),
    ],
  },
  { arrival: somebody(INDEX.strawMan, "strawMan", [97, 95]), round: [{ at: STRAW_MAN }] },
];

/**
 * Index and tile come from the constants that the rounds use, so that the two can't come to
 * differ.
 */
export const training: World["training"] = {
  trainer: {
    index: INDEX.trainer,
    at: TRAINER,
    says: "Try your fists on the straw man!",
  },
  target: { index: INDEX.strawMan, at: STRAW_MAN, blow: sequence("punch") },
};

// ── Mila walks her dog. ──

const errands: Stop[] = [
  { at: at(95, 101), waits: 3 },
  { at: at(100, 95), waits: 5 },
  { at: at(97, 91), waits: 2 },
  { at: at(92, 97), waits: 6 },
];

/** Waits for a friend. */
export const PUPPY = 15;

/**
 * Mila and her dog share one list of errands, so a change to it moves both. The hens at the end
 * share a round too, the second one two tiles lower in x and y. Their waits are 5 plus a remainder
 * of 7, which keeps them out of step: hen 10 waits 8, 11, 7 and 10 ticks, hen 11 waits 9, 5, 8 and
 * 11.
 */
export const villagers: readonly Villager[] = [
  {
    arrival: somebody(1, "baker"),
    round: [
      { at: at(88, 99), waits: 6 },
      {
        at: at(95, 93),
        waits: 12,
        news: {
          says: "Fresh bread, still warm!",
          looksAt: middleOf(97, 95),
          animation: { id: sequence("waving") },
        },
      },
      { at: at(99, 97), waits: 12, news: { says: "Who wants a bun?" } },
    ],
  },
  {
    arrival: somebody(2, "gardener"),
    round: [
      { at: at(92, 100), waits: 16, news: { looksAt: middleOf(91, 100) } },
      { at: at(90, 92), waits: 16, news: { says: "These need water.", looksAt: middleOf(90, 91) } },
      { at: at(101, 92), waits: 10, news: { looksAt: middleOf(102, 91) } },
    ],
  },
  {
    arrival: somebody(3, "smith", [100, 93]),
    round: [
      lasting(40, { at: at(102, 95) }),
      lasting(30, { at: at(102, 95), news: { says: "Strike while it's hot!" } }),
    ],
  },
  ...wizardry,
  ...fencing,
  ...trainer,
  { arrival: somebody(INDEX.mila, "girl"), round: errands },
  {
    arrival: { index: 9, kind: villagerKind("dog"), news: { turnsTo: { npc: INDEX.mila } } },
    round: errands,
    follows: true,
    keepsTimeWith: INDEX.mila,
  },
  { arrival: somebody(PUPPY, "puppy"), round: [{ at: at(97, 101) }] },
  companion,
  pipAtTheStall,
  {
    arrival: { index: 18, kind: CAT },
    round: [
      { at: at(94, 93), waits: 16 },
      { at: at(95, 88), news: { says: "Meow.", animation: { id: CAT_CALLS } } },
      { at: at(90, 86), waits: 20 },
    ],
  },
  { arrival: somebody(16, "kesh", [113, 96]), round: [{ at: at(113, 98) }] },
  { arrival: somebody(17, "dealCredit", [115, 96]), round: [{ at: at(115, 98) }] },
  ...[10, 11].map((index) => ({
    arrival: { index, kind: HEN },
    round: [at(98, 91), at(100, 90), at(97, 89), at(99, 93)].map((place, turn) => ({
      at: index === 10 ? place : { x: place.x - 2, y: place.y - 2 },
      waits: 5 + ((turn * 3 + index) % 7),
      ...(turn === 1 && { news: { says: "Cluck." } }),
    })),
  })),
];
