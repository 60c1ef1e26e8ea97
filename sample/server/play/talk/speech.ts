// The steps that conversations are written in.
import type { Step } from "./Talk";

export const they = (says: string): Step => ({ who: "villager", says });
export const you = (says: string): Step => ({ who: "player", says });
export const choice = (asks: string, ...answers: readonly string[]): Step => ({ asks, answers });
