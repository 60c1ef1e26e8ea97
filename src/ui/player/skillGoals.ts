// What the player wants to reach in his skills.
import { getXpForLevel } from "../components/levels";
import { PromptAction, type PromptHolders, raisePrompt } from "../state/chatPrompt";
import type { SkillState } from "../state/playerState";

export interface SkillGoals {
  /** The skill that the next goal is for, -1 for none. */
  selectedSkillId: number;
  /** By skill: where its goal began, the experience to reach and the percentage done. */
  readonly goalData: (number[] | undefined)[];
}

export const newSkillGoals = (): SkillGoals => ({
  selectedSkillId: -1,
  goalData: [],
});

/** Rows of a skill's menu; their identifier is the skill. */
export const GoalRow = { LEVEL: 1321, EXPERIENCE: 1322 } as const;

interface GoalPrompts extends PromptHolders {
  readonly goals: SkillGoals;
}

/** Answers whether it was one of the rows. */
export function askForGoal(ui: GoalPrompts, row: number, skill: number): boolean {
  if (row === GoalRow.LEVEL) {
    raisePrompt(ui, PromptAction.LEVEL_GOAL, "Which level would you like to reach?");
  } else if (row === GoalRow.EXPERIENCE) {
    raisePrompt(ui, PromptAction.EXPERIENCE_GOAL, "How much experience would you like to reach?");
  } else {
    return false;
  }
  ui.goals.selectedSkillId = skill;
  return true;
}

const MAX_LEVEL = 99;
const MAX_GOAL_EXPERIENCE = 1_000_000_000;
const MAX_INT = 2_147_483_647;
const FACTORS: Readonly<Record<string, number>> = { k: 1000, m: 1_000_000, b: 1_000_000_000 };

/** A text that is no level sets no goal, and neither does a level that the player has. */
export function levelGoal(goals: SkillGoals, skills: SkillState, text: string): void {
  if (!/^\d+$/.test(text)) return;
  const level = Math.min(Number(text), MAX_LEVEL);
  const isAhead = level > skills.maximumLevels[goals.selectedSkillId];
  setGoal(goals, skills, isAhead ? getXpForLevel(level) + 1 : null);
}

/** A text that is no amount sets no goal, and neither does experience that the player has. */
export function experienceGoal(goals: SkillGoals, skills: SkillState, text: string): void {
  const [, digits, letter = ""] = /^(\d+)([kmb]?)$/.exec(text.toLowerCase()) ?? [];
  if (digits === undefined) return;
  const experience = Number(digits) * (FACTORS[letter] ?? 1);
  const isAhead = experience <= MAX_INT && experience > skills.currentExp[goals.selectedSkillId];
  const target = isAhead ? Math.min(experience, MAX_GOAL_EXPERIENCE) : null;
  setGoal(goals, skills, target);
}

/** Sets the goal of the selected skill, unless there is none to set, and selects no skill any more. */
function setGoal(goals: SkillGoals, { currentExp }: SkillState, target: number | null): void {
  const skill = goals.selectedSkillId;
  goals.selectedSkillId = -1;
  if (target === null) return;
  goals.goalData[skill] = [currentExp[skill], target, 0];
}
