// What the skill tab says about the skill under the pointer.
import { getLevelForXP, getXpForLevel } from "../components/levels";
import { groupThousands, groupThousandsSpaced } from "../components/numberFormat";
import { DELVING, SKILL_SLOTS, SLAYER } from "../components/skillSlots";
import type { SkillState } from "../state/playerState";

export interface SkillTexts extends SkillState {
  /** By skill: where its goal began, the experience to reach and the percentage done; -1 for none. */
  readonly goalData: readonly (number[] | undefined)[];
}

const TOTAL_XP_SLOT = 26;
/** From here on a skill has no goals. */
const GOAL_LIMIT = 1_000_000_000;

/** The text of a place on the skill tab, in which "\n" is written out as text widgets expect it. */
export function setMessage(slot: number, skills: SkillTexts): string {
  const { currentExp, currentLevels, maximumLevels } = skills;
  if (slot === TOTAL_XP_SLOT) {
    const total = currentExp.reduce((sum, experience) => sum + experience, 0);
    return `Total XP: ${groupThousandsSpaced(total)}`;
  }
  const [name, skill] = SKILL_SLOTS[slot];
  const experience = currentExp[skill];
  const level = maximumLevels[skill];
  const lines = [
    `${name}: ${currentLevels[skill]}/${level}`,
    `Current Exp: ${groupThousandsSpaced(experience)}`,
  ];
  const cap = skill === DELVING || skill === SLAYER ? 120 : 99;
  if (level < cap) {
    const next = getXpForLevel(level + 1);
    lines.push(`Next level: ${groupThousandsSpaced(next)}`);
    lines.push(`Remainder: ${groupThousandsSpaced(next - experience)}`);
  }
  const goal = skills.goalData[skill];
  if (goal && experience < GOAL_LIMIT && goal[0] > -1 && goal[1] > -1) {
    lines.push(...goalLines(goal, experience));
  }
  // Without a line below it, the experience still ends in a break.
  return lines.length === 2 ? `${lines.join("\\n")}\\n` : lines.join("\\n");
}

/** The experience to reach for a level is one more than the level takes. */
function goalLines(goal: number[], experience: number): string[] {
  const [start, target] = goal;
  const done = start === target ? 100 : ((experience - start) * 100) / (target - start);
  goal[2] = Math.min(Math.trunc(done), 100);
  const level = getLevelForXP(target);
  const isLevel = level > 1 && target === getXpForLevel(level) + 1;
  const left = Math.max(target - experience - (isLevel ? 1 : 0), 0);
  return [
    isLevel ? `Target Level: ${level}` : `Target Exp: ${groupThousands(target)}`,
    `Remainder: ${groupThousands(left)}`,
  ];
}
