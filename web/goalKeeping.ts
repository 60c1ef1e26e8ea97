// What each account wants to reach in its skills, kept in this browser between visits.
import { normaliseUsername } from "../src/protocol/login";
import type { SkillGoals } from "../src/ui/player/skillGoals";
import type { PageHost } from "./host";
import type { PlayerStorage } from "./playerFiles";

type Report = (message: string) => void;

const GOALS_KEY = "vestrel_goals";

/** Whose goals they are. */
export const accountOf = ({ login }: Pick<PageHost, "login">): string =>
  normaliseUsername(login?.credentials.username ?? "");

export function saveGoals(
  storage: PlayerStorage,
  account: string,
  { goalData }: Pick<SkillGoals, "goalData">,
  report: Report,
): void {
  try {
    const kept = { ...storedGoals(storage), [account]: { goalData } };
    storage.setItem(GOALS_KEY, JSON.stringify(kept));
  } catch {
    report("goals could not be saved");
  }
}

/** Gives a game that begins the goals of its account. */
export function restoreGoals(storage: PlayerStorage, account: string, goals: SkillGoals): void {
  const kept = storedGoals(storage)[account];
  if (!isGoals(kept)) return;
  kept.goalData.forEach((goal, skill) => {
    if (isGoal(goal)) goals.goalData[skill] = goal;
  });
}

/** By account, as they were written; nothing when they can't be read. */
function storedGoals(storage: PlayerStorage): Readonly<Record<string, unknown>> {
  try {
    const kept: unknown = JSON.parse(storage.getItem(GOALS_KEY) ?? "{}");
    return typeof kept === "object" && kept !== null ? { ...kept } : {};
  } catch {
    return {};
  }
}

const isGoals = (kept: unknown): kept is { goalData: unknown[] } =>
  typeof kept === "object" && kept !== null && "goalData" in kept && Array.isArray(kept.goalData);

const isGoal = (goal: unknown): goal is number[] =>
  Array.isArray(goal) && goal.length === 3 && goal.every(Number.isFinite);
