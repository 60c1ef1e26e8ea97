// Fills the bars of interfaces.
import type { Bar } from "../../content/interfaces/bars";
import { resizeComponent } from "../packets/components";
import type { GamePacket } from "../packets/packet";

/**
 * Sends the bar's size as its share of the full width, rounded: 30 of 40 at width 200 gives 150.
 */
export const fillBar = ({ id, width, height }: Bar, done: number, all: number): GamePacket =>
  resizeComponent(id, Math.round((width * Math.min(done, all)) / all), height);
