// What players do with the things that they carry and wear.

import { WEAPON_NAME } from "../../../content/interfaces/fighting/combat";
import { INVENTORY, WORN } from "../../../content/interfaces/goods/belongings";
import { WORN_SLOTS } from "../../../content/interfaces/goods/wornSlots";
import { DEAL_CREDIT } from "../../../content/items/credits";
import { COINS, type ItemName, itemNumber, items } from "../../../content/items/items";
import { runes } from "../../../content/items/runes";
import { componentText } from "../../packets/components";
import type { ItemClick } from "../clicks";
import type { Player } from "../Player";
import { showDyes } from "./dyeing";
import { throwAhead } from "./throwing";
import { slotFor } from "./wardrobe";

/** How many hitpoints they bring back. */
const [MEAL, POTION] = [2, 4];
const POCKET_MONEY = 250;
const STARTER: readonly (readonly [ItemName, number])[] = [
  ["bread", 2],
  ["apple", 1],
  ["cheese", 1],
  ["sword", 1],
  ["shield", 1],
  ["strawHat", 1],
  ["cape", 1],
  ["boots", 1],
  ["healing", 1],
  ["hatchet", 1],
];

export const NO_ROOM = "You have no room for that.";

/**
 * Looks among items before runes; a number that neither knows is called a bank note.
 */
export const nameOf = (item: number): string =>
  item === DEAL_CREDIT
    ? "Deal credit"
    : (items.get(item)?.name ?? runes.get(item)?.name ?? "Bank note");
const inWords = (item: number) => `the ${nameOf(item).toLowerCase()}`;

export function packUp(player: Player): void {
  for (const [name, amount] of STARTER) player.carried.add(itemNumber(name), amount);
  player.carried.add(COINS, POCKET_MONEY);
}

export function useItem(player: Player, click: ItemClick): void {
  const { id, slot, item, option } = click;
  if (id === WORN) takeOff(player, slot);
  // The click names both slot and item. If the slot holds something else by now, the click is
  // ignored.
  if (id !== INVENTORY || player.carried.slots[slot]?.item !== item) return;
  // Turns "first" into index 0, "second" into 1 and "third" into 2. Other options give -1, and so
  // no verb.
  const verb = items.get(item)?.options?.[["first", "second", "third"].indexOf(`${option}`)];
  if (option === "drop") drop(player, slot);
  else if (verb === "Eat" || verb === "Drink") consume(player, slot, verb);
  else if (verb === "Wear" || verb === "Wield") putOn(player, slot);
  else if (verb === "Dye") showDyes(player);
  else if (verb === "Throw") throwAhead(player, slot);
  else if (verb === "Empty") player.say("You water the cobbles. Nothing grows.");
}

export function examine(player: Player, item: number): void {
  const name = nameOf(item).toLowerCase();
  // Boots become "Some boots.", an apple "An apple." and a sword "A sword."
  if (name.endsWith("s") || items.get(item)?.stacks) player.say(`Some ${name}.`);
  else player.say(`${/^[aeiou]/.test(name) ? "An" : "A"} ${name}.`);
}

function consume(player: Player, slot: number, verb: "Eat" | "Drink"): void {
  const item = player.carried.slots[slot]?.item;
  if (item === undefined) return;
  const isDrunk = verb === "Drink";
  // The vial takes the slot of the potion, so drinking needs no free one. The item was read
  // beforehand, as everything below still depends on it.
  player.carried.slots[slot] = isDrunk ? { item: itemNumber("vial"), amount: 1 } : null;
  if (isDrunk) player.effects.begin(item);
  const isPoisonous = item === itemNumber("redMushroom");
  if (item === itemNumber("healing")) player.health.cure();
  // Poison comes instead of the hitpoints, not on top of them. A healing potion cures first and
  // then gives its 4 as well.
  if (isPoisonous) player.health.poison();
  else player.health.change(verb === "Eat" ? MEAL : POTION);
  const taste = verb === "Drink" ? "It tingles." : isPoisonous ? "How bitter!" : "Delicious.";
  player.say(`You ${verb.toLowerCase()} ${inWords(item)}. ${taste}`);
  if (verb === "Eat") player.deeds.achieve("ate");
}

function putOn(player: Player, slot: number): void {
  const thing = player.carried.slots[slot];
  const place = thing ? slotFor(thing.item) : undefined;
  if (!thing || place === undefined) return;
  // A swap: what was worn there, or nothing, goes into the slot just left, so a full inventory is
  // no obstacle.
  player.carried.slots[slot] = player.worn.slots[place];
  player.worn.slots[place] = thing;
  changed(player);
  player.deeds.achieve("dressed");
}

function takeOff(player: Player, place: number): void {
  const thing = player.worn.slots[place];
  // The thing is added before its place is cleared, so without room it stays on the body.
  if (thing && player.carried.add(thing.item, thing.amount) > 0) {
    player.worn.slots[place] = null;
    changed(player);
  } else if (thing) player.say(NO_ROOM);
}

/** Others see it, and another weapon fights another way. */
export function changed(player: Player): void {
  // Boots or a hat leave the weapon as it was, so the fighting settings are set anew only when the
  // weapon differs. The looks are refreshed either way.
  if (player.worn.slots[WORN_SLOTS.weapon]?.item !== player.weapon) wield(player);
  player.dress();
}

/**
 * Undefined stands for bare hands, and is passed on too, so that special attacks and autocasting
 * learn that the weapon is gone.
 */
export function wield(player: Player): void {
  const weapon = player.worn.slots[WORN_SLOTS.weapon]?.item;
  player.weapon = weapon;
  player.send(componentText(WEAPON_NAME, weapon === undefined ? "Unarmed" : nameOf(weapon)));
  player.special.wield(weapon);
  player.autocast.wield(weapon);
}

function drop(player: Player, slot: number): void {
  const thing = player.carried.slots[slot];
  if (!thing) return;
  // Checked before the slot is emptied, so a deal credit never reaches the ground this way.
  if (thing.item === DEAL_CREDIT) {
    player.say("It rolls back into your hand.");
    return;
  }
  player.carried.slots[slot] = null;
  player.body.leave(thing.item, thing.amount);
  player.deeds.achieve("dropped");
}

export function pickUp(
  player: Player,
  item: number,
  at: { readonly x: number; readonly y: number },
): void {
  // Room is checked before anything is lifted, so what can't be carried stays on the ground. If
  // there is room but nothing was lifted, the player is told nothing.
  const amount = player.carried.hasRoomFor(item) ? player.body.pickUp(item, at) : 0;
  if (amount > 0) {
    player.carried.add(item, amount);
    player.deeds.achieve("pickedUp");
  } else if (!player.carried.hasRoomFor(item)) player.say(NO_ROOM);
}
