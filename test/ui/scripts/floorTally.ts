// The screen at a floor's end as the tests and the benchmark play it: its 332 components, made up, in one
// tree, with a party of five.
import { type Widget, WidgetType } from "../../../src/ui/components/widget";
import { processAspect } from "../../../src/ui/pointer/aspectProcess";
import { script3267, script3276 } from "../../../src/ui/scripts/bindings/cs2Simulation";
import { Cs2State } from "../../../src/ui/scripts/cs2State";
import { IF_933 } from "../../../src/ui/scripts/floorEnd/generated/if933";
import { PARTY } from "../../../src/ui/scripts/floorEnd/party";
import { script2275 } from "../../../src/ui/scripts/floorEnd/setUp";
import { widgetOf } from "../widgetDrawing";
import { pointingAt, scriptsOf } from "./scripting";

const [ROOT, SCREEN, CONTENT] = [0, 1, 2];
const CANVAS = { width: 765, height: 503 };

/** What the server sends by number of the variable, unless a test says otherwise. */
const VARCS: Readonly<Record<number, number>> = {
  1187: 12,
  1188: 3,
  1191: 42,
  1192: 1,
  1195: 7450,
  1196: 0,
  1236: 260,
  1237: 48_210,
  1238: 61_350,
  1239: 109_560,
  1319: 30,
  1320: 4,
  1321: 1500,
  ...Object.fromEntries(PARTY.map(({ occupied }) => [occupied, 1])),
  ...Object.fromEntries(Array.from({ length: 30 }, (_, i) => [1203 + i, 1 + i])),
};

/** Component numbers of what a row of the party holds. */
const inRow = PARTY.map(({ name, arrow }) => [
  ...Array.from({ length: 7 }, (_, i) => name + i),
  arrow,
]);

function newComponents(): Widget[] {
  const idsOf = (numbers: readonly number[]) => numbers.map((number) => IF_933[number]);
  const placed = new Set([ROOT, SCREEN, CONTENT, ...inRow.flat()]);
  const others = Array.from(IF_933.keys()).filter((number) => !placed.has(number));
  const children = new Map([
    [ROOT, idsOf([SCREEN])],
    [SCREEN, idsOf([CONTENT])],
    [CONTENT, idsOf(others)],
    ...PARTY.map(({ row }, slot) => [row, idsOf(inRow[slot])] as const),
  ]);
  const parents = new Map(
    Array.from(children, ([parent, ids]) => ids.map((id) => [id, IF_933[parent]] as const)).flat(),
  );
  return IF_933.map((id, number) => {
    const isFrame = number <= CONTENT;
    const size = isFrame ? CANVAS : { width: 30 + (number % 90), height: 12 };
    const place = isFrame
      ? { layoutX: 0, layoutY: 0 }
      : { layoutX: (number * 37) % 480, layoutY: (number * 23) % 300 };
    return widgetOf(
      id,
      {
        type: children.has(number) ? WidgetType.Layer : WidgetType.Text,
        children: children.get(number) ?? null,
        ...size,
        layoutWidth: size.width,
        layoutHeight: size.height,
        ...place,
        aspectX: place.layoutX,
        aspectY: place.layoutY,
        xMode: 0,
        yMode: 0,
        widthMode: 0,
        heightMode: 0,
      },
      parents.get(id) ?? -1,
    );
  });
}

/** The screen as it opens. A component's place in `components` is its number. */
export function floorEndOf(varcs: Readonly<Record<number, number>> = {}) {
  const components = newComponents();
  const { runtime, widget } = scriptsOf(components);
  const state = new Cs2State();
  for (const [id, value] of Object.entries({ ...VARCS, ...varcs })) state.setInt(Number(id), value);
  for (const [slot, { nameVarc }] of PARTY.entries()) state.setString(nameVarc, `Member ${slot}`);
  script2275(runtime, state, widget, true);
  components[CONTENT].onTimerHook = () => script3267(runtime, state, widget);

  const context = pointingAt(widget);
  const root = [IF_933[ROOT]];
  return {
    components,
    runtime,
    state,
    widget,
    /** One hit-test with the pointer on the screen, and the scripts that it sets off. */
    tick(): void {
      context.menu.reset();
      processAspect(root, context, 0, 0, CANVAS.width, CANVAS.height, 0, 0, 400, 250);
      context.hooks.executeQueue(context.report);
    },
    /** A click on the button that skips the tally. */
    skip: () => script3276(runtime, state, widget),
  };
}
