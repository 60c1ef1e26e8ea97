// Which script answers which hook of which component.
import { clearTopInterfaces } from "../../components/interfaceStack";
import type { HookHandler, Widget } from "../../components/widget";
import {
  graphicSwapper,
  graphicSwapperByName,
  randRewardsPopulate,
  script2275,
  script3272,
  script3284,
  script4224,
  scrollbarVerticalGraphics2,
  textColourSwapper,
  v2StoneButton,
  v2StoneButtonIn,
} from "../cs2Scripts";
import { c2, type ScriptContext } from "../scriptContext";

/**
 * Maps a field to its own name if its type fits a hook handler or null, and to never otherwise.
 * Indexing by the keys then drops the never entries, which leaves a union of the hook names.
 */
type HookField = {
  [Field in keyof Widget]: Widget[Field] extends HookHandler | null ? Field : never;
}[keyof Widget];

/** By component. */
type Bindings = Readonly<Record<number, ComponentBindings>>;
/**
 * Partial, since a component answers only some hooks. A misspelt hook name in a literal fails to
 * compile.
 */
export type ComponentBindings = Readonly<Partial<Record<HookField, HookHandler>>>;

const FIRST_FLOOR_CELL = 75039;
const FLOORS = 60;

/**
 * The groups use separate component numbers. If two shared one, the later spread would replace the
 * whole entry, and the earlier group's hooks would be lost, not merged.
 */
export const aspectBindings = (context: ScriptContext): Bindings => ({
  ...buttons(context),
  ...texts(),
  ...floorList(context),
  ...floorEnd(context),
  ...party(context),
  ...rewardsShop(context),
});

function buttons(context: ScriptContext): Bindings {
  const { hooks, rt, spriteGroupIdForName, stack } = context;
  const closeButton: ComponentBindings = {
    onMouseOverHook: ({ component }) =>
      graphicSwapperByName(component, "v2_stone_close_button,1", spriteGroupIdForName),
    onMouseLeaveHook: ({ component }) =>
      graphicSwapperByName(component, "v2_stone_close_button,0", spriteGroupIdForName),
  };
  // Also used alone for 59295, which is drawn on load but doesn't react to the pointer.
  const stone: ComponentBindings = { onLoadHook: ({ component }) => v2StoneButton(rt, component) };
  return {
    ...each([59223, 75024, 79621, 79819], {
      ...closeButton,
      onOpHook: () => clearTopInterfaces(stack, hooks, context.out),
    }),
    73020: closeButton,
    ...each([59293, 59296, 59299, 75762, 79712, 79854], {
      ...stone,
      onMouseOverHook: ({ component }) => v2StoneButtonIn(rt, component),
      onMouseLeaveHook: ({ component }) => v2StoneButton(rt, component),
    }),
    59295: stone,
  };
}

const texts = (): Bindings => ({
  ...each([75764, 79714], lit(0xcc9900, 0xbb8800)),
  ...each([79640, 79645, 79650, 79655, 79660, 79665], lit(0x000000, 0xe2e2a2)),
  ...each([79831, 79853], {
    // Sets one colour on load; without mouse hooks it stays whatever the pointer does.
    onLoadHook: ({ component }) => textColourSwapper(component, 0xc80000),
  }),
});

function floorList({ rt, widget }: ScriptContext): Bindings {
  // Cells are numbered without gaps, floors from 1: index 0 is 75039 for floor 1, index 59 is
  // 75098 for floor 60.
  const cells = Array.from({ length: FLOORS }, (_, index): [number, ComponentBindings] => {
    // The three lookups run at each hover, not when the table is built, so they find the widgets
    // of that moment.
    const onMouseOverHook = () =>
      script3284(rt, index + 1, c2(widget, 75742), c2(widget, 75747), c2(widget, 75748));
    return [FIRST_FLOOR_CELL + index, { onMouseOverHook }];
  });
  return {
    ...Object.fromEntries(cells),
    75749: {
      onLoadHook({ component }) {
        // Each opening builds the bar anew.
        rt.ccDeleteAll(component);
        const [content, sibling] = [c2(widget, 75037), c2(widget, 75741)];
        scrollbarVerticalGraphics2(
          ...[rt, component, content, sibling],
          ...[792, 789, 790, 791, 773, 788],
        );
      },
    },
  };
}

function floorEnd({ resized, rt, state, widget }: ScriptContext): Bindings {
  return {
    76004: {
      // The answer of resized() is taken once per load; the resize hook that script2275 installs
      // keeps using that value.
      onLoadHook: () => script2275(rt, state, widget, resized()),
    },
    76024: swapped(777, 1732),
    76319: swapped(3901, 3902),
    76320: swapped(3899, 3900),
    76321: swapped(3897, 3898),
    76322: swapped(3895, 3896),
    76323: swapped(3893, 3894),
    76330: { onMouseLeaveHook: ({ component }) => script4224(rt, component, widget) },
    76331: { onMouseOverHook: ({ component }) => script4224(rt, component, widget) },
  };
}

function party({ state }: ScriptContext): Bindings {
  return {
    ...each([76264, 76274, 76284, 76294, 76304], {
      // The five components share this handler, so the component passed on is what tells them
      // apart.
      onClickHook: ({ component }) => script3272(state, component),
    }),
  };
}

function rewardsShop({ rt, widget }: ScriptContext): Bindings {
  // The call doesn't say which component has loaded, so the load of either one runs the same work.
  return each([79829, 79832], { onLoadHook: () => randRewardsPopulate(rt, widget) });
}

/**
 * The ids all get the same bindings object, so its handlers must take the component from their
 * argument and keep nothing for a single one.
 */
const each = (ids: readonly number[], bindings: ComponentBindings): Bindings =>
  Object.fromEntries(ids.map((id) => [id, bindings]));

/**
 * The resting colour comes first, the one under the pointer second.
 */
const lit = (colour: number, litColour: number): ComponentBindings => ({
  onMouseOverHook: ({ component }) => textColourSwapper(component, litColour),
  onMouseLeaveHook: ({ component }) => textColourSwapper(component, colour),
});

/**
 * Nothing is set on load: until the pointer first enters, the component shows the sprite it came
 * with.
 */
const swapped = (sprite: number, litSprite: number): ComponentBindings => ({
  onMouseOverHook: ({ component }) => graphicSwapper(component, litSprite),
  onMouseLeaveHook: ({ component }) => graphicSwapper(component, sprite),
});
