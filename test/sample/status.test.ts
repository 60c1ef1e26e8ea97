import { beforeEach, describe, expect, it } from "vitest";
import { prayerVariable } from "../../sample/content/interfaces/fighting/prayers";
import { WORN_SLOTS } from "../../sample/content/interfaces/goods/wornSlots";
import { RUNNING } from "../../sample/content/interfaces/settings";
import { itemNumber } from "../../sample/content/items/items";
import { inWorld } from "../../sample/content/land/squares";
import { message } from "../../sample/server/packets/chat";
import type { GamePacket, Tile } from "../../sample/server/packets/packet";
import { endEffectTimer, poison, running, venom } from "../../sample/server/packets/status";
import { setting } from "../../sample/server/packets/variables";
import { changed } from "../../sample/server/play/goods/belongings";
import { Play } from "../../sample/server/play/Play";
import { standIn } from "./standIn";

const STRAW_MAN = { index: 14, at: inWorld({ x: 97, y: 95 }), blow: 830 };
const [THICK_HIDE, WIND_STRIKE, CONTROLLED, REST] = [37_901, 1152, 36_762, 1036];

let sent: GamePacket[];
let wentTo: Tile | undefined;
let play: Play;

beforeEach(() => {
  sent = [];
  wentTo = undefined;
  play = new Play(
    standIn({
      send: (packet) => sent.push(packet),
      teleport(tile) {
        wentTo = tile;
      },
      // Whatever index is asked for, a villager stands at the straw man's tile, so the play finds
      // its target.
      villagerAt: () => ({ kind: 0, at: STRAW_MAN.at }),
    }),
  );
  play.begin();
});

const press = (button: number) => {
  // The button goes in the last four bytes; the first four stay 255, which reads as -1.
  const body = Buffer.alloc(8, 255);
  body.writeInt32BE(button, 4);
  play.receive(185, body);
};
const live = (ticks: number) => {
  for (let tick = 0; tick < ticks; tick++) play.tick();
};
const wield = (weapon: "sword" | "staff") => {
  // The slot is written directly, so changed has to follow for the play to take note of the
  // weapon.
  play.player.worn.slots[WORN_SLOTS.weapon] = { item: itemNumber(weapon), amount: 1 };
  changed(play.player);
};

describe("a player of the sample world", () => {
  it("dies of too many mushrooms, and wakes up at home with nothing left of it", () => {
    const { player } = play;
    const potion = itemNumber("healing");
    // The potion's effect and the prayer are begun so that death has something to end; the checks
    // below look for both endings.
    player.effects.begin(potion);
    press(THICK_HIDE);
    player.health.poison();
    player.health.poison();
    live(50);
    expect(sent).toContainEqual(message("Alas, you have died!"));
    expect(sent).toContainEqual(endEffectTimer(potion));
    expect(sent).toContainEqual(setting(prayerVariable(0), 0));
    expect(wentTo).toBeDefined();
    expect(player.skills.health).toBe(10);
    // Health that is still 10 after 30 more ticks shows that the poison ended with the death.
    live(30);
    expect(player.skills.health).toBe(10);
  });

  it("is worse off with a second mushroom, until the potion helps", () => {
    const { health } = play.player;
    health.poison();
    health.poison();
    // The second dose takes the place of the first: poison is switched off in the same breath as
    // venom is switched on.
    expect(sent.slice(-2)).toEqual([poison(0), venom(1)]);
    health.cure();
    expect(sent.slice(-2)).toEqual([poison(0), venom(0)]);
  });

  it("runs until out of breath, and rests to run again", () => {
    const { player } = play;
    press(RUNNING);
    // The breath is ticked without the play, so 99 ticks of running leave some over and the
    // hundredth uses it up.
    for (let tick = 0; tick < 99; tick++) player.breath.tick(true);
    expect(player.runs).toBe(true);
    player.breath.tick(true);
    expect(player.runs).toBe(false);
    expect(sent).toContainEqual(running(0));
    // Without breath the button has no effect. One tick of rest below is enough for it to work
    // again.
    press(RUNNING);
    expect(player.runs).toBe(false);
    press(REST);
    player.breath.tick(false);
    press(RUNNING);
    expect(player.runs).toBe(true);
  });

  it("prays until the points are used up", () => {
    const { skills } = play.player;
    press(THICK_HIDE);
    // With a single point left, the prayer runs out well within the 20 ticks.
    skills.prayer = 1;
    live(20);
    expect(sent.slice(-2)).toEqual([setting(prayerVariable(0), 0), message("[QUICKPRAYEROFF]")]);
    press(THICK_HIDE);
    // The prayer is pressed again at zero points, which must not take them below zero.
    live(20);
    expect(skills.prayer).toBe(0);
  });

  it("learns from fights what the chosen style trains", () => {
    const { arms } = play;
    press(CONTROLLED);
    const [attack, defence, strength] = [0, 1, 2];
    expect(arms(STRAW_MAN).teaches).toEqual([attack, defence, strength]);
  });

  it("casts a spell in place of blows until the runes are used up", () => {
    const { player, arms } = play;
    // The bare-handed blow is kept for comparison: arms has to differ from it while the spell is
    // cast and equal it again afterwards.
    const punch = arms(STRAW_MAN);
    press(WIND_STRIKE);
    expect(sent.at(-1)).toEqual(message("@autocastoff"));
    wield("staff");
    press(WIND_STRIKE);
    expect(arms(STRAW_MAN)).not.toEqual(punch);
    // The slots are emptied behind the play's back and no tick follows, so it is the next call of
    // arms that finds the runes missing, falls back to the punch and sends the message.
    player.carried.slots.fill(null);
    expect(arms(STRAW_MAN)).toEqual(punch);
    expect(sent.at(-1)).toEqual(message("@autocastoff"));
  });
});
