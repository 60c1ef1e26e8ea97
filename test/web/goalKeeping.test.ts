/*
 * Saves the goals of two accounts into one stored text and restores them, then feeds in texts that
 * hold no usable goals.
 */
import { expect, test } from "vitest";
import { newSkillGoals } from "../../src/ui/player/skillGoals";
import { restoreGoals, saveGoals } from "../../web/goalKeeping";

function storage(content: string | null = null) {
  return {
    // There is one value whatever the key, so both accounts have to share it.
    getItem: () => content,
    setItem(_: string, text: string) {
      content = text;
    },
  };
}

test("each account finds its own goals again", () => {
  // Text that can't be parsed counts as empty and doesn't stop the save.
  const kept = storage("{damaged");
  const goals = newSkillGoals();
  // Leaves holes at 0 to 2, which JSON writes as null; they must come back as undefined.
  goals.goalData[3] = [1154, 4471, 0];
  saveGoals(kept, "Ann", goals, () => {});
  saveGoals(kept, "Bob", newSkillGoals(), () => {});
  const [ann, bob] = ["Ann", "Bob"].map((account) => {
    const restored = newSkillGoals();
    restoreGoals(kept, account, restored);
    return restored;
  });
  expect([ann.goalData[3], ann.goalData[0]]).toEqual([[1154, 4471, 0], undefined]);
  expect(bob).toEqual(newSkillGoals());
});

test.each(["null", '{"Ann": 5}', '{"Ann": {"goalData": [[1, "x", 2], 7, null]}}'])(
  "what can't be goals is none: %s",
  (content) => {
    const goals = newSkillGoals();
    restoreGoals(storage(content), "Ann", goals);
    expect(goals.goalData).toEqual([]);
  },
);
