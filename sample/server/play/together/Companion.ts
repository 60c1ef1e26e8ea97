// The animal that goes along with the player, once it has been petted.
import { COMPANIONS } from "../../../content/interfaces/together/company";
import { CAT, PUPPY } from "../../../content/people/rounds";
import { villagerKind } from "../../../content/people/villagers";
import { componentNpc, componentText, hideComponent } from "../../packets/components";
import { NONE, type Tile } from "../../packets/packet";
import { distance } from "../../world/distance";
import type { Player } from "../Player";

/**
 * Decides which animal can be won over, and is also the number sent for the portrait and the orb.
 */
const KIND = villagerKind("puppy");
/** Has company already. */
const MILAS_DOG = villagerKind("dog");
const ZOOM = 700;
/** Further away it waits until it is called. */
const SIGHT = 20;
/** All over the land, but not below it. */
const EARSHOT = 200;

/**
 * Name and mood, in this order. show() takes them apart by position, so TOGETHER has to keep the
 * same order.
 */
const ALONE = ["Nobody follows you yet.", "Some animals like to be petted."] as const;
const TOGETHER = ["Puppy", "It has no name,\\nand answers to all of them."] as const;

/**
 * Remembers whether the puppy goes along and where the player was last. The animal itself belongs
 * to the world and is looked up through the body. tick() has to run once per server tick for the
 * steps to be followed, and show() after each change of isWithPlayer, or the panel falls behind.
 */
export class Companion {
  private readonly player: Player;
  private isWithPlayer = false;
  /** Where the player was a tick ago. */
  private last: Tile | undefined;

  constructor(player: Player) {
    this.player = player;
  }

  /** Answers whether it was an animal. */
  pet(index: number): boolean {
    const { player } = this;
    // Nobody may be at that index any more. The kind is then undefined, matches none of the
    // animals and ends in false.
    const kind = player.body.villagerAt(index)?.kind;
    if (kind === MILAS_DOG) {
      player.say("The dog leans against your leg. He is heavier than he looks.");
      return true;
    }
    if (kind === CAT) {
      player.say("The cat allows it. Some of her sparks now stick to you.");
      return true;
    }
    if (kind !== KIND) return false;
    if (this.isWithPlayer) player.say("The puppy wags all that it has.");
    else player.say("The puppy sniffs at your boots. That seems to settle it.");
    // Set only after the remark has been chosen, so the first petting gets the sniffing and later
    // ones the wagging.
    this.isWithPlayer = true;
    this.show();
    return true;
  }

  /** Answers whether the button was an order. */
  press(button: number): boolean {
    const { player, puppy } = this;
    if (COMPANIONS.some(({ call }) => call === button)) this.call();
    else if (COMPANIONS.some(({ sendHome }) => sendHome === button)) {
      player.say("The puppy looks back only twice.");
      // The puppy may be missing from the world just now. The player is parted from it all the
      // same, and the panel is brought up to date.
      puppy?.walkOn();
      this.isWithPlayer = false;
      this.show();
    } else return false;
    return true;
  }

  /** Runs to somebody, whom it can't frighten. */
  send(index: number, isPlayer: boolean): void {
    const { body } = this.player;
    const goal = isPlayer ? body.traveller(index)?.spot : body.villagerAt(index)?.at;
    // Without company, or when the target has gone meanwhile, nothing is said and nobody runs.
    if (!this.isWithPlayer || !goal) return;
    // A villager of the puppy's own kind counts as the puppy itself, which gets a remark instead
    // of a run.
    if (!isPlayer && body.villagerAt(index)?.kind === KIND) {
      this.player.say("The puppy attacks its tail. Neither side gives in.");
      return;
    }
    this.player.say("The puppy charges, barks once, and asks for a biscuit.");
    this.puppy?.join(goal);
  }

  private call(): void {
    const { player, puppy } = this;
    const spot = player.body.spot();
    // At exactly 200 tiles it still hears. Further off, or with no puppy in the world, the call
    // goes unanswered.
    if (puppy && distance(puppy.spot, spot) <= EARSHOT) {
      player.say("You whistle. Somewhere, two ears go up.");
      puppy.join(spot);
    } else player.say("You whistle. Down here, only the walls hear it.");
  }

  /** Lets it walk in the player's steps. */
  tick(): void {
    const { last, puppy } = this;
    const spot = this.player.body.spot();
    // Kept up to date even without company, so that the tile is just one tick old when the puppy
    // joins. The old value was taken out above, before this overwrites it.
    this.last = spot;
    if (!this.isWithPlayer || !puppy || !last || distance(last, spot) === 0) return;
    // The goal is the tile that the player has just left: after a step from x 10 to x 11 the puppy
    // is led to 10, and so stays behind instead of underfoot. At 20 tiles it still follows, at 21
    // it stays where it is.
    if (distance(puppy.spot, spot) <= SIGHT) puppy.lead(last);
  }

  /**
   * Fills every layout in COMPANIONS, whichever one the client is using. The sign shows only
   * without company, the portrait and the orders only with it.
   */
  show(): void {
    const { isWithPlayer, player } = this;
    const [name, mood] = isWithPlayer ? TOGETHER : ALONE;
    for (const parts of COMPANIONS) {
      player.send(
        hideComponent(parts.sign, isWithPlayer),
        componentNpc(parts.portrait, isWithPlayer ? KIND : NONE, ZOOM),
        hideComponent(parts.portrait, !isWithPlayer),
        componentText(parts.name, name),
        componentText(parts.mood, mood),
        hideComponent(parts.orders, !isWithPlayer),
      );
    }
    // The client lights the orb beside the minimap.
    player.say(`[SUMOO${isWithPlayer ? KIND : 0}`);
    // The flag goes out as a word, so this reads [SUMMOtrue or [SUMMOfalse, while the message
    // before it carries the kind or 0.
    player.say(`[SUMMO${isWithPlayer}`);
  }

  /**
   * Looked up afresh at each access and possibly undefined, so callers have to allow for its
   * absence.
   */
  private get puppy() {
    return this.player.body.villager(PUPPY);
  }
}
