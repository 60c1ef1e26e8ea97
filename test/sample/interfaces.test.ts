/*
 * Checks the finished interfaces of the sample world as data: the numbers that the client expects,
 * the links between components, the pictures, and where the buttons lie. The checks on numbers use
 * the flat list of widgets. The checks on layout share one list of visible buttons, worked out
 * from the boxes that placesIn gives for each root. Most checks gather the offenders and compare
 * them with an empty list, so that a failure names them.
 */
import { describe, expect, it } from "vitest";
import { interfaces } from "../../sample/content/interfaces";
import { WINDOW, WRITTEN_OVER } from "../../sample/content/interfaces/window";
import { SPELL_BY_WIDGET } from "../../src/ui/components/generated/spellDefinitions";
import { ActionType } from "../../src/ui/components/widget";
import { SETTING_TOGGLES } from "../../src/ui/settings/generated/settingsToggles";
import { sampleInterfaces } from "../ui/scripts/sampleInterfaces";
import { area, common, placesIn, ROOTS } from "./boxes";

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
    // The exact count also catches an attachment that is lost or added without any component
    // missing. It has to change along with the interfaces.
    expect(sampleInterfaces().attached).toEqual({ attached: 181, missingComponents: [] });
  });

  it("name only components that are there, each of them once", () => {
    const children = widgets.flatMap(({ children }) => (children ?? []) as number[]);
    expect(children.filter((id) => !numbers.has(id))).toEqual([]);
    // The set is smaller than the list as soon as a child is named twice, be it by one parent or
    // by two.
    expect(new Set(children).size).toBe(children.length);
  });

  it("name only pictures that are in the store", () => {
    const { refs } = interfaces.spriteReferences();
    for (const [, , picture] of Object.values(refs)) {
      expect(interfaces.art.has(Number(picture))).toBe(true);
    }
  });

  /** What answers clicks and can be seen, with the interface that it lies in. */
  const buttons = ROOTS.flatMap((root) => {
    const all = placesIn(root);
    // The first place stands for the whole interface, which counts as a window if its area equals
    // that of WINDOW.
    const isWindow = area(all[0].box) === area({ x: 0, y: 0, ...WINDOW });
    return all
      .filter(({ answers, box }) => answers && area(box) > 0)
      .map((button) => ({ ...button, all, isWindow, name: `${root}: ${button.component.id}` }));
  });

  it("have crosses that a finger can hit", () => {
    const crosses = buttons.filter(
      ({ component: { atActionType, actions } }) =>
        atActionType === ActionType.Close || actions?.includes("Close"),
    );
    // Keeps the test from passing because the filter found no crosses at all.
    expect(crosses.length).toBeGreaterThan(30);
    const small = crosses.filter(({ box }) => box.width < 30 || box.height < 24);
    expect(small.map(({ name }) => name)).toEqual([]);
  });

  it("have no button in their windows where the client writes over them", () => {
    // A shared area above 0 is an overlap; boxes that merely touch are fine.
    const hidden = buttons.filter(
      ({ box, isWindow }) => isWindow && area(common(box, WRITTEN_OVER)) > 0,
    );
    expect(hidden.map(({ name }) => name)).toEqual([]);
  });

  it("answer clicks wherever the picture of a button is", () => {
    /** Larger pictures lie behind several buttons. */
    const LARGEST = { width: 380, height: 60 };
    /** The frame around a field doesn't count. */
    const EDGE = 4;
    const narrow = buttons.filter(({ all, box, picture }) => {
      // One pixel at the button's centre, to find the pictures that lie under it.
      const middle = { x: box.x + box.width / 2, y: box.y + box.height / 2, width: 1, height: 1 };
      const behind = all.flatMap(({ picture }) =>
        picture &&
        picture.width <= LARGEST.width &&
        picture.height <= LARGEST.height &&
        area(common(picture, middle)) > 0
          ? picture
          : [],
      );
      // A button's own picture decides. Only without one do the pictures behind its centre count,
      // and one that sticks out is enough to fail.
      return (picture ? [picture] : behind).some((one) => {
        const { width, height } = common(one, box);
        // The button has to cover the picture but for 8 in width and 4 in height: a picture of 100
        // by 30 needs a shared box of at least 92 by 26.
        return one.width > width + 2 * EDGE || one.height > height + EDGE;
      });
    });
    expect(narrow.map(({ name }) => name)).toEqual([]);
  });
});
