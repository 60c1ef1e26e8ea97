// The cape that players dye. The client speaks of it in text commands, numbers after underscores.
import { DYE_WINDOW, RECIPES } from "../../../content/interfaces/goods/dye";
import { capeColours } from "../../packets/screens";
import type { Player } from "../Player";

/** As others see it, in the colours of models, and as the player's client shows it in boxes. */
const IN_MODELS = "sendmaxcaperecolour";
const IN_BOXES = "maxcapergbcolours";
/** A recipe that the player has changed, with its row. */
const RECIPE = "setMaxPreset";
const COLOURS = 4;

export function showDyes(player: Player): void {
  const recipes = RECIPES.flatMap(({ colours }, row) => player.recipes.get(row) ?? colours);
  // Opening the window paints the cape in what its boxes hold.
  player.send(capeColours(true, player.cape.boxes, recipes));
  player.screens.open(DYE_WINDOW);
}

export function dye(player: Player, command: string): void {
  const [what, ...numbers] = command.split("_");
  if (what === RECIPE) keepRecipe(player, numbers.map(Number));
  const colours = numbers.slice(0, COLOURS).map(Number);
  if (colours.length < COLOURS || colours.some(Number.isNaN)) return;
  if (what === IN_BOXES) player.cape = { ...player.cape, boxes: colours };
  if (what !== IN_MODELS) return;
  player.cape = { ...player.cape, colours };
  player.dress();
  player.say("The colours take at once.");
}

function keepRecipe(player: Player, [row, ...colours]: readonly number[]): void {
  const recipe = RECIPES[row];
  if (!recipe || colours.length !== COLOURS || colours.some(Number.isNaN)) return;
  player.recipes.set(row, colours);
  player.say(`From now on that is what you call ${recipe.name}.`);
}
