// The screen at a floor's end once more, slow and plain: what its scripts make of the components, tick by
// tick. The client's own scripts are checked against it.
import type { Widget } from "../../../src/ui/components/widget";

/** What the scripts change of a component. */
export const PLAYED = [
  ...(["hide", "realHide", "trans", "text", "colour", "spriteGroup", "actions"] as const),
  ...(["layoutX", "layoutY", "xMode", "yMode", "aspectX", "aspectY", "width", "height"] as const),
  ...(["layoutWidth", "layoutHeight", "widthMode", "heightMode", "scrollX", "scrollY"] as const),
] satisfies readonly (keyof Widget)[];

type Part = Pick<
  Widget,
  | (typeof PLAYED)[number]
  | ("id" | "type" | "parentID" | "children" | "cc" | "scrollWidth" | "scrollHeight")
>;

/** A number divided towards zero. */
const idiv = (value: number, by: number): number => Math.trunc(value / by);
/**
 * Multiplies before it divides, so nothing is lost early, and drops the fraction: scale(7450,
 * 10000, 1267) is 943.
 */
const scale = (value: number, from: number, to: number): number => Math.trunc((value * to) / from);
const over10 = (value: number): number => idiv(value + 5, 10);
/**
 * Adding 50 and cutting towards zero treats negative numbers differently: 792 gives 8, but -760
 * gives -7.
 */
const over100 = (value: number): number => idiv(value + 50, 100);

/**
 * The place in the list is the number sent for a title, from 1 to 50; null holds place 0, so the
 * order must stay.
 */
const TITLES = [
  null,
  ..."M.V.P.|Leecher|Berserker|Sharpshooter|Battle-mage|Against All Odds|Least Harmful".split("|"),
  ..."Nine Lives|Spontaneous Combustion|Crafting Catastrophe|D.I.Y. Disaster".split("|"),
  ..."Fishing Folly|Meat-shield|Survivor|Most Deaths|Vengeance is Mine!|Double K.O.".split("|"),
  ..."Jack-of-all-trades|Kill Stealer|Knuckle Sandwich|Gatherer|David|Goliath".split("|"),
  ..."Master-of-none|Untouchable|Glutton|Master Chef|Party Magician|'A' for Effort".split("|"),
  ..."Culinary Disaster|Uneconomical Gilder|Pickaxe Gilder|Nothing Special".split("|"),
  ..."Clever Girl|Handyman|I Can Has Deep Crab|It's a Trap!|Medic!|Rest in Peace".split("|"),
  ..."Tele-fail|Too Little, Too Late|Least I Ain't Chicken|The Gate Escape|Balanced!".split("|"),
  ..."Ha-Trick!|I Choose You!|Beast Mode|The Chief|WoopWoopWoop!|It's Too Easy!".split("|"),
];

/** Of each member: the row, its name and first title, the line above, the arrow, and how they stand. */
const SLOTS = [
  { row: 265, name: 309, line: 0, arrow: 317, button: 322, mark: 323 },
  { row: 266, name: 267, line: 316, arrow: 275, button: 321, mark: 324 },
  { row: 276, name: 277, line: 274, arrow: 285, button: 320, mark: 325 },
  { row: 286, name: 287, line: 284, arrow: 295, button: 319, mark: 326 },
  { row: 296, name: 301, line: 294, arrow: 308, button: 318, mark: 327 },
];

/**
 * Ticks of the tally's 28 phases, 1650 together. `tally` finds the phase by adding them up from
 * the start, so changing one moves those after it, while the clock values written out there stay.
 */
const LENGTHS = [
  25, 25, 50, 25, 25, 50, 25, 25, 50, 100, 50, 25, 150, 25, 100, 25, 100, 25, 50, 25, 50, 25, 25,
  25, 150, 100, 200, 100,
];
/** What one death adds to the clock's end. */
const CLOCK_END = 1650 + 22;

/**
 * Hundredths of a percent by a two-digit code whose digits `writeCode` shows apart: 42 gives -760,
 * that is -7.6%. A code that isn't here adds nothing.
 */
const BONUSES: Readonly<Record<number, number>> = {
  11: 0,
  21: -760,
  22: 507,
  31: -1520,
  32: 190,
  33: 950,
  41: -2280,
  42: -760,
  43: 633,
  44: 1457,
  51: -3040,
  52: -1267,
  53: 380,
  54: 1140,
  55: 1900,
};

/**
 * Plays the screen on plain components. The caller fills `ints` and `texts`, calls `open` and then
 * `tick` for each step, with `clickRow` and `skip` in between. What must last from tick to tick is
 * in `ints`, as 1185 for the fade and 1186 for the clock, or in the components themselves, as
 * sizes and transparencies that change by steps.
 */
export class PlainFloorEnd {
  readonly parts: ReadonlyMap<number, Part>;
  private readonly idOf: (number: number) => number;
  /**
   * Variables from the caller and the player's own counters in one map; a missing one reads as 0.
   */
  readonly ints = new Map<number, number>();
  readonly texts = new Map<number, string>();

  constructor(parts: ReadonlyMap<number, Part>, idOf: (number: number) => number) {
    this.parts = parts;
    this.idOf = idOf;
  }

  int(variable: number): number {
    return this.ints.get(variable) ?? 0;
  }

  /**
   * Throws for a number without a component, so a wrong number stops the run instead of being
   * passed over.
   */
  part(number: number): Part {
    const part = this.parts.get(this.idOf(number));
    if (!part) throw new Error(`there is no #${number}`);
    return part;
  }

  // ── What scripts do to components ──

  private show(...numbers: readonly number[]): void {
    for (const number of numbers) {
      this.part(number).hide = false;
      this.part(number).realHide = false;
    }
  }

  private hide(...numbers: readonly number[]): void {
    for (const number of numbers) {
      this.part(number).hide = true;
      this.part(number).realHide = true;
    }
  }

  /**
   * Keeps transparency as a signed byte, so 255 is stored as -1 and 200 as -56; `transparency`
   * turns it back to 0 to 255.
   */
  private fade(number: number, transparency: number): void {
    this.part(number).trans = (transparency << 24) >> 24;
  }

  private transparency(number: number): number {
    return this.part(number).trans & 255;
  }

  private write(number: number, text: string | number | null): void {
    this.part(number).text = typeof text === "number" ? String(text) : text;
  }

  /**
   * One mode serves both axes unless a second is given. The position is worked out at once, as
   * later steps read `aspectX` and `aspectY`.
   */
  private place(number: number, x: number, y: number, mode = 0, yMode = mode): void {
    const part = this.part(number);
    Object.assign(part, { layoutX: x, layoutY: y, xMode: mode, yMode });
    this.layOut(part);
  }

  private size(
    number: number,
    width: number,
    height: number,
    widthMode = 0,
    heightMode = widthMode,
  ): void {
    const part = this.part(number);
    Object.assign(part, { layoutWidth: width, layoutHeight: height, widthMode, heightMode });
    this.layOut(part);
  }

  /** Works out a component in its parent, and all that is in it. */
  private layOut(part: Part): void {
    const parent = this.parts.get(part.parentID);
    this.fit(part, parent?.width ?? 512, parent?.height ?? 334);
    if (part.type === 0) this.layOutInside(part);
  }

  private layOutInside(layer: Part): void {
    if (layer.xMode === -1) return;
    for (const id of [...(layer.children ?? []), ...(layer.cc ?? [])]) {
      const child = this.parts.get(id);
      if (!child || child.xMode === -1) continue;
      // Children are fitted to the scrolled area if the layer has one, 0 meaning none. Their own
      // scroll is then held within its range, with 0 winning when the content is smaller than the
      // view.
      this.fit(child, layer.scrollWidth || layer.width, layer.scrollHeight || layer.height);
      child.scrollX = Math.max(Math.min(child.scrollX, child.scrollWidth - child.width), 0);
      child.scrollY = Math.max(Math.min(child.scrollY, child.scrollHeight - child.height), 0);
      if (child.type === 0) this.layOutInside(child);
    }
  }

  private fit(part: Part, width: number, height: number): void {
    // Mode 0 takes the wanted length, 1 leaves that much of the parent free, 2 takes a share in
    // 16384ths: 8192 is half. Another mode keeps the present length.
    const length = (own: number, mode: number, wanted: number, whole: number) =>
      [wanted, whole - wanted, idiv(whole * wanted, 16384)][mode] ?? own;
    // Modes 0 to 2 count from the near edge, the middle and the far edge; from 3 on, the same
    // three are used with a share of the parent.
    const at = (mode: number, wanted: number, own: number, whole: number) => {
      const share = Math.floor((whole * wanted) / 16384);
      const middle = idiv(whole - own, 2);
      const places = [wanted, middle + wanted, whole - own - wanted, share, middle + share];
      return places[mode] ?? whole - own - share;
    };
    // Sizes come first, because places from the middle or the far edge depend on them.
    part.width = length(part.width, part.widthMode, part.layoutWidth, width);
    part.height = length(part.height, part.heightMode, part.layoutHeight, height);
    part.aspectX = at(part.xMode, part.layoutX, part.width, width);
    part.aspectY = at(part.yMode, part.layoutY, part.height, height);
  }

  // ── The screen opens ──

  open(root: number, resized: boolean): void {
    const all = this.parts.get(root);
    // The layout runs before the set-up too, which reads sizes and places that must be worked out
    // by then.
    if (all) this.layOutInside(all);
    this.setUp(resized);
    if (all) this.layOutInside(all);
  }

  private setUp(resized: boolean): void {
    this.ints.set(1184, 0).set(1185, 255).set(1186, 0);
    this.hide(19, 18, 17, 187, 240, 241, 190, 188, 227, 228, 191, 189, 214, 215);
    this.hide(54, 68, 69, 70, 71, 72, 73, 82, 74);
    for (const marker of [68, 69, 70]) this.fade(marker, 200);
    this.hide(55, 64, 75, 56, 57, 78, 80, 59, 61, 76, 62, 58, 79, 81, 60, 63, 77, 66, 65, 67);
    for (let icon = 146; icon <= 160; icon++) this.hide(icon);
    this.size(112, 8192, 16384, 2);
    this.write(96, "100%");
    this.show(111);
    this.size(111, 183, 1);
    for (const veil of [297, 298, 299]) this.fade(veil, 0);
    this.hide(84);
    this.place(84, this.part(84).aspectX, 118);
    this.show(13, 16, 14, 15);
    for (let slot = 1; slot <= 5; slot++) this.fill(slot);
    this.ints.set(1189, 5);
    this.hide(192, 83);
    this.show(186, 53, 37);
    for (const highlight of [186, 53, 37]) this.fade(highlight, 255);
    // The flashes grow with each burst, so they need their first size back when the screen opens
    // again.
    for (const [burst, flash] of [
      [20, 25],
      [21, 24],
      [22, 23],
    ]) {
      this.hide(burst);
      this.size(flash, 90, 45);
      this.fade(flash, 0);
    }
    for (let state = 1397; state <= 1401; state++) this.ints.set(state, 0);
    this.hide(322, 323, 321, 324, 320, 325, 319, 326, 318, 327);
    this.show(330);
    this.write(331, "-Calculating-");
    if (resized) {
      const [around, screen] = [this.part(0), this.part(1)];
      // Mode 2 counts from the right and bottom edges, so at least 223 and 165 are kept free
      // there, even if the screen then reaches past the left or top.
      const x = Math.max(idiv(around.width - screen.width, 2), 223);
      const y = Math.max(idiv(around.height - screen.height, 2), 165);
      this.place(1, x, y, 2);
    } else this.place(1, 0, 0, 1);
  }

  /**
   * An arrow function, so that `find` in `moveRows` can take it without losing `this`. A state
   * other than 1, such as 2, counts as empty.
   */
  private isTaken = (slot: number): boolean => this.int(1197 + slot) === 1;

  private fill(slot: number): void {
    const { name } = SLOTS[slot - 1];
    for (let line = 0; line < 7; line++) {
      if (!this.isTaken(slot)) this.write(name + line, "");
      else if (line === 0) this.write(name, this.texts.get(309 + slot) ?? null);
      else this.write(name + line, TITLES[this.int(1202 + (slot - 1) * 6 + line)] ?? null);
    }
  }

  // ── Clicks ──

  clickRow(slot: number): void {
    // A click on the open row or on an empty one closes whichever is open.
    const isOpened = this.int(1184) !== slot && this.isTaken(slot);
    this.ints.set(1184, isOpened ? slot : 0);
  }

  skip(): void {
    // 2000 is past the last phase, so no phase runs any more; the next `tally` brings the clock
    // down to 1672.
    this.ints.set(1186, 2000);
    this.fadeScreen();
    for (const veil of [297, 298, 299]) this.fade(veil, 0);
    this.show(192, 17, 187, 240);
    this.writeFloor();
    this.show(22);
    this.burst(23);
    this.show(241);
    this.write(241, over10(this.int(1237)));
    this.show(190);
    this.fade(190, 0);
    this.show(188, 227);
    this.write(227, "Prestige 1");
    this.show(21);
    this.burst(24);
    this.fade(24, 255);
    this.show(228);
    this.write(228, over10(this.int(1238)));
    this.show(191);
    this.fade(191, 0);
    this.show(189, 214, 20);
    this.burst(25);
    this.fade(25, 0);
    this.show(215);
    this.write(215, over10(this.int(1239)));
    this.hide(186);
    this.show(19);
    this.write(39, over10(this.int(1239)));
    this.fade(37, 255);
    this.show(83, 18, 53, 54, 68, 69, 70, 71, 72, 73, 74);
    const tier = this.int(1188);
    this.fade(tier <= 1 ? 68 : tier === 2 ? 69 : 70, 0);
    this.write(74, tier <= 1 ? "+0%" : tier === 2 ? "+7%" : "+15%");
    const totals = this.totals();
    const label = (number: number, step: number) =>
      this.write(number, percent(totals[step] - totals[step - 1]));
    this.show(55, 64, 75);
    this.size(172, scale(this.int(1195), 10000, 16384), 16384, 2);
    label(75, 2);
    this.show(56, 57, 78, 80, 59);
    this.fade(78, 0);
    this.fade(80, 0);
    this.writeCode();
    label(59, 3);
    this.show(61, 76);
    label(76, 4);
    this.show(62, 58, 79, 81, 60);
    this.fade(79, 0);
    this.fade(81, 0);
    this.write(58, this.int(1320));
    label(60, 5);
    this.show(63, 77);
    label(77, 6);
    this.show(65, 66, 67, 146);
    this.part(146).spriteGroup = 2849;
    label(67, 7);
    this.hide(53);
    this.showPenalty();
    this.writeTotal(over100(totals[8]));
    this.hide(13, 16, 14, 15);
    this.lowerPenalty();
    this.size(111, 183, 80);
    const final = scale(totals[8], 10000, this.int(1239));
    this.write(39, `${over10(final)}%`);
    this.write(41, `${over100(final)}%`);
    this.hide(20, 21, 22);
    for (const [at, { button, mark }] of SLOTS.entries()) {
      if (this.isTaken(at + 1)) this.show(button, mark);
    }
  }

  // ── Each tick ──

  tick(): void {
    // The counter drops before the veils read it. The tally waits until the fade is over and 1192
    // is set; the rows move in any case.
    this.fadeScreen();
    for (const veil of [297, 298, 299]) this.fade(veil, 255 - this.int(1185));
    if (this.int(1185) === 0 && this.int(1192) !== 0) this.tally();
    this.moveRows();
  }

  private fadeScreen(): void {
    // Two a tick from 255: 1 after 127 ticks, 0 after 128.
    const counter = Math.max(this.int(1185) - 2, 0);
    this.ints.set(1185, counter);
    this.fade(251, counter);
  }

  private tally(): void {
    const clock = this.int(1186);
    if (clock === 350) this.fade(186, 255);
    if (clock === 400) this.fade(37, 255);
    if (clock === 1350) this.fade(53, 255);
    if (clock < 350) this.pulse(186);
    else if (clock < 400) this.pulse(37);
    else if (clock < 1350) this.pulse(53);
    else if (clock < 1600) this.pulse(37);

    let start = 0;
    let phase = 0;
    // Clock 500 is past the first twelve phases, which take 475, so it is 25 ticks into phase 13.
    while (phase < LENGTHS.length && clock >= start + LENGTHS[phase]) {
      start += LENGTHS[phase];
      phase++;
    }
    // Phase 13 lasts 150 ticks but counts 100% for 50 of them, so its `pct` runs on to 300, one
    // part for each tier.
    const done = phase === 12 ? 50 : LENGTHS[phase];
    let after = clock;
    if (phase < LENGTHS.length) {
      // The 1 added makes the last tick of a phase come to its full 100%, or 300% in phase 13, so
      // that counters end on their whole value.
      after += this.runPhase(phase + 1, scale(clock - start + 1, done, 100), clock - start);
    }
    this.ints.set(1186, Math.min(after + 1, CLOCK_END));
  }

  /** Answers by how much more the clock goes on. */
  private runPhase(phase: number, pct: number, at: number): number {
    const fadeIn = (number: number) => this.fade(number, 255 - idiv(pct * 255, 100));
    const countUp = (number: number, value: number) => this.write(number, scale(value, 100, pct));
    const totals = this.totals();
    // Moves the total from one entry of `totals` to the next and, given a label, writes the part
    // done so far. The plus depends on the whole change, so it doesn't come and go on the way.
    const step = (to: number, label?: number) => {
      const moved = scale(pct, 100, totals[to] - totals[to - 1]);
      if (label !== undefined) {
        const sign = totals[to] >= totals[to - 1] ? "+" : "";
        this.write(label, `${sign}${over100(moved)}%`);
      }
      this.writeTotal(over100(totals[to - 1] + moved));
    };
    const base = this.int(1239);
    const final = scale(totals[8], 10000, base);

    switch (phase) {
      case 1:
        this.show(192, 17);
        break;
      case 2:
        this.show(187, 240);
        this.writeFloor();
        this.show(22);
        this.burst(23);
        break;
      case 3:
        this.show(241);
        countUp(241, over10(this.int(1237)));
        break;
      case 4:
        this.show(190);
        fadeIn(190);
        break;
      case 5:
        this.show(188, 227);
        this.write(227, "Prestige 1");
        this.show(21);
        this.burst(24);
        break;
      case 6:
        this.show(228);
        countUp(228, over10(this.int(1238)));
        break;
      case 7:
        this.show(191);
        fadeIn(191);
        break;
      case 8:
        this.show(189, 214, 20);
        this.burst(25);
        break;
      case 9:
        this.show(215);
        countUp(215, over10(base));
        break;
      case 10:
        this.hide(186);
        this.show(19);
        countUp(39, over10(base));
        break;
      case 11:
        this.fade(37, 255);
        this.show(83, 18, 53);
        break;
      case 12:
        this.show(54);
        break;
      case 13:
        this.runTier(pct, at);
        break;
      case 14:
        this.show(55);
        break;
      case 15: {
        this.show(64, 75);
        const whole = scale(this.int(1195), 10000, 16384);
        this.size(172, scale(whole, 100, pct), 16384, 2);
        step(2, 75);
        break;
      }
      case 16:
        this.show(56);
        break;
      case 17:
        this.show(57, 78, 80, 59);
        fadeIn(78);
        fadeIn(80);
        this.writeCode();
        step(3, 59);
        break;
      case 18:
        this.show(61);
        break;
      case 19:
        this.show(76);
        step(4, 76);
        break;
      case 20:
        this.show(62);
        break;
      case 21:
        this.show(58, 79, 81, 60);
        fadeIn(79);
        fadeIn(81);
        countUp(58, this.int(1320));
        step(5, 60);
        break;
      case 22:
        this.show(63);
        break;
      case 23:
        this.show(77);
        step(6, 77);
        break;
      case 24:
        this.show(65);
        break;
      case 25:
        this.show(66, 67);
        if (at === 0) {
          this.show(146);
          this.part(146).spriteGroup = 2849;
        }
        step(7, 67);
        break;
      case 26:
        this.hide(53);
        this.show(37);
        this.showPenalty();
        step(8);
        // Without a penalty the clock goes on by 3 a tick instead of 1, so the phase takes 34
        // ticks and not 100.
        return this.int(1321) > 0 ? 0 : 2;
      case 27:
        this.hide(13, 16, 14, 15);
        // `pct` is a multiple of 5 in 40 of the 200 ticks; the first 20 of these take the note
        // from 118 to 138, where it stays.
        if (pct % 5 === 0) this.lowerPenalty();
        this.size(111, 183, scale(80, 100, pct));
        this.write(39, `${over10(base + scale(pct, 100, final - base))}%`);
        break;
      case 28:
        this.write(41, `${over100(base + scale(pct, 100, final - base))}%`);
        break;
    }
    return 0;
  }

  private runTier(pct: number, at: number): void {
    this.show(68, 69, 70, 71, 72, 73, 74);
    if (idiv(this.int(1191), 10) < 3) this.show(82);
    const tier = this.int(1188);
    const appear = (number: number) => this.fade(number, Math.min(200, 255 - idiv(pct * 255, 100)));
    const vanish = (number: number, part: number) =>
      this.fade(number, Math.min(200, idiv(idiv(pct, part) * 255, 100)));
    if (at < 50) {
      appear(68);
      this.write(74, "+0%");
    } else if (at < 100 && tier > 1) {
      vanish(68, 2);
      appear(69);
      // `pct` is at 102 to 200 here, hence the half: at 200 `more` is 792, shown as +8%.
      const more = idiv(scale(pct, 100, 792), 2);
      this.write(74, `+${over100(more)}%`);
      this.writeTotal(over100(10000 + more));
    } else if (at >= 100 && tier > 2) {
      vanish(69, 3);
      appear(70);
      this.write(74, `+${over100(idiv(scale(pct, 100, 1583), 3))}%`);
      this.writeTotal(over100(10000 + 792 + idiv(scale(pct, 100, 791), 3)));
    }
  }

  /** What the running total passes through. */
  private totals(): readonly number[] {
    const size = [0, 0, 792, 1583][this.int(1188)] ?? 0;
    const added = [
      size,
      scale(this.int(1195), 10000, 1267),
      BONUSES[this.int(1191)] ?? 0,
      this.int(1236),
    ];
    const factors = [
      [10000, 5000, 5500, 6000, 6500, 7000][this.int(1320)] ?? 10000,
      this.int(1196) === 1 ? 9500 : 10000,
      9000,
      10000 - this.int(1321),
    ];
    // Nine totals with 10000 for 100%. Additions come before factors and each product is cut to a
    // whole number, so the order counts. With tier 3, 7450 in 1195, code 42, 260 in 1236, 4 in
    // 1320, 1 in 1196 and 1500 in 1321 they are 10000, 11583, 12526, 11766, 12026, 7816, 7425,
    // 6682 and 5679.
    const totals = [10000];
    for (const more of added) totals.push(totals[totals.length - 1] + more);
    for (const factor of factors) totals.push(scale(totals[totals.length - 1], 10000, factor));
    return totals;
  }

  private writeTotal(shown: number): void {
    this.write(96, `${shown}%`);
    // 100% fills half the width, 8192 of 16384, which leaves room up to 200%.
    this.size(112, scale(8192, 100, shown), 16384, 2);
  }

  private writeFloor(): void {
    const [floor, most] = [this.int(1187), this.int(1319)];
    this.write(240, `Floor ${Math.min(floor, most)}:`);
    if (floor < most) this.part(240).colour = 0xa00000;
  }

  private writeCode(): void {
    const tens = idiv(this.int(1191), 10);
    this.write(57, `${tens} : ${this.int(1191) - 10 * tens}`);
  }

  private showPenalty(): void {
    if (this.int(1321) <= 0) return;
    this.show(84);
    this.write(94, `Unbalanced party penalty: x${over100(10000 - this.int(1321))}%`);
  }

  private lowerPenalty(): void {
    const { aspectX, aspectY } = this.part(84);
    if (aspectY !== 138) this.place(84, aspectX, aspectY + 1);
  }

  private burst(number: number): void {
    const { width, height } = this.part(number);
    this.size(number, width + 5, height + 5);
    // The cap at 255 keeps the sum from running over into a low transparency: 240 + 30 would be
    // read back as 14.
    this.fade(number, Math.min(this.transparency(number) + 30, 255));
  }

  private pulse(number: number): void {
    // Moves by 7 and turns at the bounds: 255 falls to 31 in 32 ticks, then rises to 227 and falls
    // again. The direction is kept in 1189, which the highlights share; one that starts at 255
    // sets it to falling.
    const now = this.transparency(number);
    if (now <= 31) this.ints.set(1189, 7);
    else if (now > 220) this.ints.set(1189, -7);
    this.fade(number, now + this.int(1189));
  }

  // ── The party ──

  private moveRows(): void {
    const open = this.int(1184);
    const members = [1, 2, 3, 4, 5].reduce((sum, slot) => sum + this.int(1197 + slot), 0);
    // An open row gets 255 less 18 for each member, at most 105: the cap holds for five, where 165
    // would be left.
    const tall = open === 0 ? 48 : Math.min(255 - 18 * members, 105);
    const short = open === 0 ? 48 : 18;
    // Two pixels a tick; a distance of 1 is closed at once, or the row would swing around its
    // goal.
    const towards = (now: number, goal: number) =>
      Math.abs(goal - now) < 2 ? goal : now + 2 * Math.sign(goal - now);

    if (open >= 0 && open <= 5) {
      let goal = 4;
      for (const [at, { row, line, arrow }] of SLOTS.entries()) {
        const slot = at + 1;
        this.place(row, 1, towards(this.part(row).aspectY, goal));
        // An empty slot adds nothing, so its row heads for the same place as the next one.
        if (this.isTaken(slot)) goal += 2 + (open === slot ? tall : short);
        if (open === slot) {
          this.name(row, "Shrink");
          this.part(arrow).spriteGroup = 2852;
        } else if (this.isTaken(slot)) {
          this.show(row);
          this.name(row, "Expand");
          this.part(arrow).spriteGroup = 2851;
        } else {
          this.hide(row);
          if (line > 0) this.hide(line);
          this.name(row, "");
        }
      }
      const gap = open === 0 ? 5 : 2;
      for (const [at, { row }] of SLOTS.entries()) {
        // The height runs to the next row as it was just placed, so the rows have to be moved
        // before they are sized.
        const end = at < 4 ? this.part(SLOTS[at + 1].row).aspectY : 255;
        const { aspectY, height } = this.part(row);
        this.size(row, 16384, towards(height, end - aspectY - gap), 2, 0);
      }
    }
    const last = [5, 4, 3, 2, 1].find(this.isTaken);
    if (last === undefined) return;
    const { row } = SLOTS[last - 1];
    // Once the rows have settled, the sizing above brings this one back to its full height first,
    // so it stays 1 short and doesn't shrink from tick to tick.
    this.size(row, 16384, this.part(row).height - 1, 2, 0);
  }

  private name(number: number, option: string): void {
    const part = this.part(number);
    // Makes a new list and keeps the options after the first; the old list may belong to another
    // component too.
    part.actions = [option, ...(part.actions ?? []).slice(1)];
  }
}

/**
 * A negative number brings its own sign, so -760 becomes "-7%", and 0 becomes "+0%".
 */
const percent = (change: number): string => `${change >= 0 ? "+" : ""}${over100(change)}%`;
