import { describe, expect, it } from "vitest";
import { interfaces } from "../../sample/content/interfaces";
import { SPELL_BY_WIDGET } from "../../src/ui/components/generated/spellDefinitions";
import { SETTING_TOGGLES } from "../../src/ui/settings/generated/settingsToggles";
import { sampleInterfaces } from "../ui/scripts/sampleInterfaces";

const { widgets } = interfaces.widgets();
const numbers = new Set(widgets.map(({ id }) => id));

describe("the sample world's interfaces", () => {
  it("have what the client looks for by number", () => {
    const wanted = [
      ...SETTING_TOGGLES.map(({ component }) => component),
      ...Object.keys(SPELL_BY_WIDGET).map(Number),
    ];
    expect(wanted.filter((id) => !numbers.has(id))).toEqual([]);
  });

  it("have every component that the client has scripts for", () => {
    expect(sampleInterfaces().attached).toEqual({ attached: 181, missingComponents: [] });
  });

  it("name only components that are there, each of them once", () => {
    const children = widgets.flatMap(({ children }) => (children ?? []) as number[]);
    expect(children.filter((id) => !numbers.has(id))).toEqual([]);
    expect(new Set(children).size).toBe(children.length);
  });

  it("name only pictures that are in the store", () => {
    const { refs } = interfaces.spriteReferences();
    for (const [, , picture] of Object.values(refs)) {
      expect(interfaces.art.has(Number(picture))).toBe(true);
    }
  });
});
