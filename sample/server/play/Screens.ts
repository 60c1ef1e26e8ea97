// The interfaces that are open over the player's view, or in place of the tabs.
import { interfaces } from "../../content/interfaces";
import { colourComponent } from "../packets/components";
import type { GamePacket } from "../packets/packet";
import { closeScreens, openScreen, openScreenAndSide, openSide } from "../packets/screens";
import type { Player } from "./Player";

export class Screens {
  private readonly player: Player;
  private current: number | undefined;
  private makesRoom = false;

  constructor(player: Player) {
    this.player = player;
  }

  /** Shows an interface over the view, alone or with another one in place of the tabs. */
  open(screen: number, side?: number): void {
    this.current = screen;
    this.player.send(side === undefined ? openScreen(screen) : openScreenAndSide(screen, side));
  }

  /** Shows one whose colours the client doesn't know. */
  openStone(screen: number): void {
    for (const [id, colour] of interfaces.coloursOf(screen)) {
      this.player.send(colourComponent(id, colour));
    }
    this.open(screen);
  }

  /** Shows an interface in place of the tabs, and closes what else is open. */
  openAside(side: number): void {
    this.current = side;
    this.player.send(openSide(side));
  }

  /** Lets the client open one by itself, which closes all others before, and says so. */
  letOpen(screen: number, packet: GamePacket): void {
    this.current = screen;
    this.makesRoom = true;
    this.player.send(packet);
  }

  get isAnyOpen(): boolean {
    return this.current !== undefined;
  }

  isOpen(screen: number): boolean {
    return this.current === screen;
  }

  close(): void {
    if (this.isAnyOpen) this.closeAll();
  }

  /** Whatever the client has open, known or not. */
  closeAll(): void {
    this.current = undefined;
    this.player.send(closeScreens());
  }

  /** The player has closed it with its cross. */
  hasClosed(): void {
    if (!this.makesRoom) this.current = undefined;
    this.makesRoom = false;
  }
}
