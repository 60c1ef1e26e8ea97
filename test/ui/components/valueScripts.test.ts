/*
 * Checks what widget scripts, level thresholds and interface animations yield for small made-up
 * states. A fixed context supplies player values, settings and widgets; scripts are lists of
 * numbers read from left to right, and selection compares their results with required values. The
 * animation tests pass a number of cycles down a tree of nested layers and read the frames back
 * from its leaves. Those leaves carry the state, so the calls within one test build on one
 * another.
 */
import { describe, expect, it } from "vitest";
import { newUiRootState } from "../../../src/app/uiRoot";
import { SequenceDefinition } from "../../../src/definitions/sequence";
import { VarbitDefinition } from "../../../src/definitions/varbit";
import {
  type AnimationContext,
  processInterfaceAnimation,
  resetInterfaceAnimation,
} from "../../../src/ui/components/interfaceAnimation";
import { getLevelForXP, LEVEL_XP } from "../../../src/ui/components/levels";
import { evaluateScript, isSelected } from "../../../src/ui/components/valueScripts";
import type { Widget } from "../../../src/ui/components/widget";
import { World } from "../../../src/world/World";
import { type Fields, layerOf, widgetOf } from "../widgetDrawing";

function contextOf(widgets: readonly Widget[] = []): AnimationContext {
  const ui = newUiRootState();
  const { settings, skills, status } = ui;
  skills.currentLevels[3] = 42;
  skills.maximumLevels[3] = 50;
  settings[7] = 46_875;
  settings[8] = 0b1010;
  Object.assign(status, { energy: 60, weight: -4 });
  const world = new World();
  Object.assign(world, { baseX: 3200, baseY: 3400 });
  Object.assign(world.localPlayer, { combatLevel: 99, x: 300, y: 128 });
  // Bits 1 to 3 of setting 8, which holds 1010 in binary, are 101, hence the 5 in the varbit case.
  const varbit = Object.assign(new VarbitDefinition(), { setting: 8, start: 1, end: 3 });
  return {
    ui,
    world,
    widget: (id) => widgets.find((widget) => widget.id === id) ?? null,
    varbit: () => varbit,
    sequence: () => null,
  };
}

const scripted = (...valueIndexArray: number[][]) => widgetOf(1, { valueIndexArray });

describe("value scripts", () => {
  // A slot holds the item id plus one, with 0 for empty, so scripts ask for these 996s as 995.
  // Both stacks count: 20 + 5 = 25.
  const inv = Int32Array.of(996, 0, 996);
  const invStackSizes = Int32Array.of(20, 0, 5);
  const context = contextOf([widgetOf(70, { inv, invStackSizes }), widgetOf(71, {})]);

  // Opcode 20 takes the next number as it stands, 15 to 17 choose how the following value is
  // joined on, and 0 ends the script. So 20, 45, 16, 20, 7, 0 is 45 / 7, cut to 6. The tile case
  // counts positions in units of 128: x 300 is 3200 + 2 and y 128 is 3400 + 1.
  it.each<[string, number[], number]>([
    ["current level", [1, 3, 0], 42],
    ["product", [20, 7, 17, 20, 6, 0], 42],
    ["quotient", [20, 45, 16, 20, 7, 0], 6],
    ["division by nothing", [20, 7, 16, 20, 0, 0], 7],
    ["difference", [20, 7, 15, 20, 9, 0], -2],
    ["an operator alone", [16, 0], 0],
    ["items of all slots", [4, 70, 995, 0], 25],
    ["an item that is there", [10, 70, 995, 0], 999_999_999],
    ["a container without slots", [4, 71, 995, 0], -1],
    ["a varp", [5, 8, 0], 10],
    ["a varp that isn't there", [5, 9500, 0], -1],
    ["experience of the next level", [6, 3, 0], 111_945],
    ["experience after no level", [6, 4, 0], -1],
    ["percent", [7, 7, 0], 100],
    ["a bit, counted anew from 32 on", [13, 8, 33, 0], 1],
    ["a varbit", [14, 1, 0], 5],
    ["the player's tile", [18, 15, 19, 0], 3202 - 3401],
    ["an unknown opcode", [99, 20, 3, 0], 3],
    ["a script that breaks off", [20, 3], -1],
    ["an operand that is missing", [20, 3, 5], -1],
  ])("%s", (_, script, value) => {
    expect(evaluateScript(scripted(script), 0, context)).toBe(value);
  });

  it("selects a component while all its comparisons hold", () => {
    const selected = (valueCompareType: number[], requiredValues: number[], fields: Fields = {}) =>
      isSelected(
        widgetOf(1, {
          valueIndexArray: [
            [20, 5, 0],
            [20, 9, 0],
          ],
          valueCompareType,
          requiredValues,
          ...fields,
        }),
        context,
      );
    // The value is 5 and so is the requirement, which fails the comparisons for less, greater and
    // unequal (2, 3 and 4).
    expect([1, 2, 3, 4, 10].map((type) => selected([type], [5]))).toEqual([
      ...[true, false, false, false, true],
    ]);
    // The second script yields 9, which is below 10 but not below 9; one failed comparison is
    // enough to deselect.
    expect([selected([1, 2], [5, 10]), selected([1, 2], [5, 9])]).toEqual([true, false]);
    expect(selected([4], [])).toBe(false);
    // Without a script the value is -2.
    expect(selected([4], [0], { valueIndexArray: null })).toBe(true);
  });
});

describe("levels", () => {
  it("begin where the table says", () => {
    expect([LEVEL_XP[0], LEVEL_XP[97], LEVEL_XP[98]]).toEqual([83, 13_034_431, 14_391_160]);
    // 83 is still level 1 and 84 is level 2, so that threshold has to be passed, whereas
    // 13,034,431 itself already gives 99.
    const experience = [0, 83, 84, 13_034_430, 13_034_431, 200_000_000];
    expect(experience.map(getLevelForXP)).toEqual([1, 1, 2, 98, 99, 99]);
  });
});

describe("animations", () => {
  const sequenceOf = (...delays: number[]) =>
    Object.assign(new SequenceDefinition(), {
      frameCount: delays.length,
      delays: Int32Array.from(delays),
      frameStep: 1,
    });
  const sequences = [sequenceOf(4, 4), sequenceOf(-1)];

  function animated(...models: Fields[]) {
    const children = models.map((fields, i) =>
      widgetOf(10 + i, { type: 6, disabledAnimation: 0, enabledAnimation: -1, ...fields }),
    );
    const inner = layerOf(
      2,
      children.map(({ id }) => [id, 0, 0]),
    );
    const context = contextOf([layerOf(1, [[2, 0, 0]]), inner, ...children]);
    return { children, context: { ...context, sequence: (id: number) => sequences[id] ?? null } };
  }

  it("go on in nested layers, and start over", () => {
    const { children, context } = animated({});
    expect(processInterfaceAnimation(11, 1, context)).toBe(true);
    // A step takes one cycle more than its delay of 4, so 11 cycles make two steps and leave 1 on
    // the timer. The second step would reach frame 2, past the end, and frameStep 1 sets it back
    // to frame 1.
    expect([children[0].currentFrame, children[0].frameTimer]).toEqual([1, 1]);
    expect(processInterfaceAnimation(1, 1, context)).toBe(false);
    resetInterfaceAnimation(1, context);
    expect([children[0].currentFrame, children[0].frameTimer]).toEqual([0, 0]);
  });

  it("that are missing stop no others", () => {
    // The first sequence has a delay of -1, so its step would use up no cycles, and the second id
    // has no sequence. Both stay at frame 0 while the third child moves on.
    const { children, context } = animated({ disabledAnimation: 1 }, { disabledAnimation: 7 }, {});
    expect(processInterfaceAnimation(5, 1, context)).toBe(true);
    expect(children.map(({ currentFrame }) => currentFrame)).toEqual([0, 0, 1]);
  });
});
