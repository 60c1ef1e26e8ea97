/*
 * Fills widgets by their content type and checks the text, size or model that they receive. The
 * social tests work on three friends and one ignored name, the skill tests on messages with
 * thresholds and goals. The preview tests swap the model sources for stubs and record which model
 * is cached and which status is set. Most checks read the widget itself, because filling it
 * changes its fields in place.
 */
import { describe, expect, it, vi } from "vitest";
import { nameToLong } from "../../../src/io/base37";
import { newSocialState } from "../../../src/ui/chat/socialLists";
import { type ContentTypeContext, processContentType } from "../../../src/ui/drawing/contentTypes";
import { fitNpcModel, type ModelPreviews } from "../../../src/ui/drawing/previewWidgets";
import { setMessage } from "../../../src/ui/drawing/skillMessage";
import { newSkillState } from "../../../src/ui/state/playerState";
import { modelOf } from "../../rendering/modelOf";
import { type Fields, widgetOf } from "../widgetDrawing";

function contextOf(inputTextType = 2): ContentTypeContext {
  const social = newSocialState();
  social.friendsList.splice(0, 3, "Ann", "Bob", "Cy");
  // The numbers belong to the friends by position: 9 makes Ann read as offline and 10 makes Cy
  // read as online.
  social.friendsNodeIDs.set([9, 0, 10]);
  social.friendsCount = 3;
  // The ignore list keeps names as encoded numbers, so the row has to decode this one, and it
  // comes back as "Bad Man".
  social.ignoreListAsLongs[0] = nameToLong("bad_man");
  social.ignoreCount = 1;
  return {
    social,
    inputTextType,
    skills: { ...newSkillState(), goalData: [] },
    itemModelView: () => ({ rotationX: 1, rotationY: 2, zoom: 999 }),
    drawDelvingMap: () => {},
  };
}

function fill(contentType: number, context = contextOf(), fields: Fields = {}) {
  // The action type starts at 7, which no row expects, so both the 1 of a filled row and the 0 of
  // an empty one must have been written.
  const widget = widgetOf(1, { contentType, atActionType: 7, ...fields });
  processContentType(widget, 0, 0, context);
  return widget;
}

describe("social lists", () => {
  const rows = (types: readonly number[], inputTextType = 2) =>
    types.map((type) => {
      const { text, atActionType } = fill(type, contextOf(inputTextType));
      return [text, atActionType];
    });

  it("have a row for everyone", () => {
    // Types 3 and 103 are the name and the state of the third friend; 4 and 104 lie just past the
    // count and are blanked.
    expect(rows([3, 4, 701, 103, 101, 104, 401, 402])).toEqual([
      ["Cy", 1],
      ["", 0],
      ["", 0],
      ["<col=65280>Online", 1],
      ["<col=ff0000>Offline", 1],
      ["", 0],
      ["Bad Man", 1],
      ["", 0],
    ]);
    expect([901, 902].map((type) => fill(type).text)).toEqual(["3 / 200", "1 / 100"]);
  });

  it("say that they are on their way", () => {
    expect(rows([1, 2, 3, 401, 402, 403], 0)).toEqual([
      ["Loading friend list", 0],
      ["Please wait...", 0],
      ["", 0],
      ["Loading ignore list", 0],
      ["Please wait...", 0],
      ["", 0],
    ]);
    // The ignore list is already shown at stage 1, while the friends still wait for stage 2.
    expect(rows([1, 401], 1)).toEqual([
      ["Connecting to friendserver", 0],
      ["Bad Man", 1],
    ]);
  });

  it("are always longer than their layer", () => {
    // Three friends need 65, which is enough for a height of 10. At 170 the list would be shorter
    // than its layer, so it becomes 170 + 1.
    const heights = [10, 170].map((height) => fill(203, contextOf(), { height }).scrollHeight);
    expect(heights).toEqual([65, 171]);
  });
});

describe("skills", () => {
  const skillsOf = (skill: number, level: number, experience: number) => {
    const skills = newSkillState();
    skills.currentLevels[skill] = level;
    skills.maximumLevels[skill] = level;
    skills.currentExp[skill] = experience;
    return { ...skills, goalData: [] as number[][] };
  };

  it("tell how far the next level is", () => {
    // Lines are parted by a backslash and an n, two characters, not by a real line break. The
    // remainder is 111,945 - 101,333 = 10,612.
    expect(setMessage(0, skillsOf(0, 50, 101_333)).split("\\n")).toEqual([
      "Attack: 50/50",
      "Current Exp:  101,333",
      "Next level:  111,945",
      "Remainder:  10,612",
    ]);
    // At level 120 there is no next level, so the message ends after the experience.
    expect(setMessage(24, skillsOf(24, 120, 5))).toBe("Delving: 120/120\\nCurrent Exp:  5\\n");
    expect(setMessage(26, skillsOf(3, 1, 1234))).toBe("Total XP:  1,234");
  });

  it("tell how far a goal is", () => {
    const skills = skillsOf(0, 99, 200);
    // A goal holds its start, its target and the percentage reached. Building the message also
    // writes that last entry: (200 - 100) / (389 - 100) is 34.6%, cut to 34. The remainder of 188
    // counts up to 388, one below the stored target.
    skills.goalData[0] = [100, 389, 0];
    expect(setMessage(0, skills).split("\\n").slice(2)).toEqual([
      "Target Level: 5",
      "Remainder: 188",
    ]);
    expect(skills.goalData[0][2]).toBe(34);
    // The number given to setMessage is not the goal's index: 3 reads the goal at 2.
    skills.goalData[2] = [0, 1500, 0];
    expect(setMessage(3, skills)).toMatch(/Target Exp: 1,500\\nRemainder: 1,500$/);
  });
});

describe("previews", () => {
  const model = modelOf(
    [
      [50, -200, 0],
      [0, 0, 30],
    ],
    [],
  );
  // Both lists keep growing through the tests of this block, so the test that expects their exact
  // contents has to run first.
  const statuses: string[] = [];
  const shown: unknown[] = [];
  const modelPreview: ModelPreviews = {
    objectModel: (id) => (id === 5 ? model : null),
    gfx: () => ({ model: null, clampedFrame: 3, error: "Graphic ID out of bounds" }),
    npcModel: () => model,
    localMiniMePet: () => null,
    playerModel: () => model,
    designModel: () => null,
    cache: (found) => shown.push(found),
    setStatus: (text) => statuses.push(text),
    loopCycle: () => 80,
  };
  const context = { ...contextOf(), modelPreview };

  it("turn things, and say what can't be shown", () => {
    const { rotationY, disabledMediaType } = fill(2716, context, { npcDisplay: 5 });
    expect([rotationY, disabledMediaType, shown]).toEqual([512, 5, [model]]);
    fill(2716, context, { npcDisplay: 6 });
    expect(fill(2184, context).currentFrame).toBe(3);
    // Success clears the status with an empty text, so an older message doesn't stay beside a
    // model that was found.
    expect(statuses).toEqual(["", "Couldn't draw selected object", "Graphic ID out of bounds"]);
  });

  it.each([
    ["a thing", 2716, {}],
    ["a graphic", 2184, {}],
    ["an NPC", 3291, { npcDisplay: 6 }],
    ["no NPC", 3291, { npcDisplay: -1 }],
    ["a pet", 3298, {}],
    ["the player", 328, {}],
  ])("show nobody else in the place of %s that isn't there", (_, contentType, fields) => {
    const last = vi.fn();
    const nothing = { npcModel: () => null, playerModel: () => null, cache: last };
    // The widget already shows media type 5, as if something had been drawn before. Caching null
    // exactly once is what takes the earlier model out of its place.
    const widget = { npcDisplay: 6, ...fields, disabledMediaType: 5 };
    fill(contentType, { ...context, modelPreview: { ...modelPreview, ...nothing } }, widget);
    expect(last.mock.calls).toEqual([[null]]);
  });

  it("fit an NPC into its component once", () => {
    const size = { npcDisplay: 8, autoFitModel: true, width: 100, height: 100 };
    const { zoom, modelOffsetY, fittedNpc } = fill(3291, context, size);
    expect([zoom, modelOffsetY, fittedNpc]).toEqual([1280, 40, 8]);
    // A fittedNpc equal to the shown NPC means that the fit was done, so the zoom keeps its 0.
    expect(fill(3291, context, { ...size, fittedNpc: 8 }).zoom).toBe(0);
    expect(fill(3291, context, { npcDisplay: 5090, rotationX: 9 }).rotationX).toBe(9);
    // This box is far taller than the one above yet needs much more zoom, because its width of 10
    // is now the tighter side.
    const wide = widgetOf(1, { width: 10, height: 1000 });
    fitNpcModel(wide, model);
    expect(wide.zoom).toBe(5688);
  });
});
