// How far something has come, in commands that travel as messages. Each names the component that shows it.
import { message } from "./chat";
import type { GamePacket } from "./packet";

const command = (name: string, ...values: readonly number[]): GamePacket =>
  message([name, ...values].join("##"));

export const diaryProgress = (id: number, done: number, all: number): GamePacket =>
  command("Diary", id, done, all);

export const dailyProgress = (id: number, done: number, all: number): GamePacket =>
  command("Daily", id, done, all);

/** Of all the day's tasks together, in percent. */
export const dailyLevel = (id: number, percent: number): GamePacket =>
  command("DailyLevel", id, percent);

export const progressBar = (id: number, percent: number): GamePacket =>
  command("ProgressBar", id, percent);

/** Of the one well that the client knows. */
export const wellFilled = (percent: number): GamePacket => command("WELLOFGOODWILL", percent);

/** An NPC, seen from so far away. */
export const showNpc = (id: number, npc: number, distance: number): GamePacket =>
  command("NpcDisplay", id, npc, distance);
