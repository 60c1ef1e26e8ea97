/*
 * Looks up the loc that an examine request means, by its id and the data type noted for that id in
 * the actions. A loc with children stands for one of them, picked by a setting.
 */
import { expect, test } from "vitest";
import { newUiRootState } from "../../src/app/uiRoot";
import { ObjectDefinition } from "../../src/definitions/object";
import { newActionState } from "../../web/wiring/actions";
import { examineLoc } from "../../web/wiring/worldLookup";

const HM742 = 2;

test("an examined loc is the one that the menu has named", () => {
  const locs: Record<string, Partial<ObjectDefinition>> = {
    "7 in 0": { name: "Statue" },
    "7 in 2": { setting: 5, children: Int32Array.of(8, -1) },
    "8 in 2": { name: "Door" },
  };
  const definitions = {
    varbit: () => null,
    objectDefinition(id: number, dataType: number) {
      const loc = locs[`${id} in ${dataType}`];
      if (!loc) throw new Error("no such loc");
      return Object.assign(new ObjectDefinition(), { file: id, dataType, ...loc });
    },
  };
  const host = { actions: newActionState(), definitions, ui: newUiRootState() };
  // No data type has been noted for 7 yet, so it is looked for in type 0.
  expect(examineLoc(host, 7)?.name).toBe("Statue");
  host.actions.locDataTypes.set(7, HM742);
  // Setting 5 is still 0 and picks child 8, the door. The name is the child's, while the setting
  // comes from loc 7 itself.
  expect(examineLoc(host, 7)).toEqual({ name: "Door", setting: 5, bit: -1 });
  // Now child 1 is picked, which is -1: nothing is there to examine.
  host.ui.settings[5] = 1;
  expect(examineLoc(host, 7)).toBeNull();
  // The definitions throw for an unknown id, and the lookup must turn that into null.
  expect(examineLoc(host, 9)).toBeNull();
});
