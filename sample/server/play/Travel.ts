// The teleports beside the minimap: a list of where they lead, and the way back.
import {
  DESTINATIONS,
  destinationOf,
  FIRST_ROW,
  LAST_ROW,
  TRAVEL,
} from "../../content/interfaces/square/travel";
import { inWorld } from "../../content/land/squares";
import { BURST } from "../../content/people/effects";
import { hideComponents } from "../packets/components";
import type { Player } from "./Player";

const TELEPORTS = 30_064;
const PREVIOUS_TELEPORT = 30_065;

type Destination = (typeof DESTINATIONS)[number];

export class Travel {
  private last: Destination = DESTINATIONS[0];

  /** Answers whether the button was one of the teleports. */
  press(player: Player, button: number): boolean {
    const chosen = button === PREVIOUS_TELEPORT ? this.last : destinationOf(button);
    if (chosen) {
      player.screens.close();
      this.go(player, chosen);
      return true;
    }
    if (button !== TELEPORTS) return false;
    // The client forgets what was searched for last time, and lists all.
    player.send(hideComponents(FIRST_ROW, LAST_ROW, false));
    player.screens.open(TRAVEL);
    return true;
  }

  private go(player: Player, destination: Destination): void {
    this.last = destination;
    player.body.teleport(inWorld(destination));
    player.news = { ...player.news, graphic: { id: BURST } };
  }
}
