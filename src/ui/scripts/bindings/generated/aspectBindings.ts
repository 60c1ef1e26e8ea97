// Which script answers which hook of which component.
import type { HookHandler, Widget } from "../../../components/widget";
import { clearTopInterfaces } from "../../../state/interfaceStack";
import { IF_933 } from "../../floorEnd/generated/if933";
import { PARTY } from "../../floorEnd/party";
import { requireComponent, type ScriptContext } from "../../scriptContext";
import {
  graphicSwapper,
  graphicSwapperByName,
  partySlot,
  randRewardsPopulate,
  script2275,
  script3272,
  script3284,
  script4224,
  scrollbarVerticalGraphics2,
  TITLES_PER_MEMBER,
  textColourSwapper,
  v2StoneButton,
  v2StoneButtonIn,
} from "../cs2Scripts";
import { script3267, script3276, showName, showStatus, showTitle } from "../cs2Simulation";

/**
 * Keeps the keys of Widget whose type is a handler or null. All others map to `never` and drop out
 * of the union, so a misspelt hook or a plain property in the tables below is a type error.
 */
type HookField = {
  [Field in keyof Widget]: Widget[Field] extends HookHandler | null ? Field : never;
}[keyof Widget];

/** By component. */
type Bindings = Readonly<Record<number, ComponentBindings>>;
/**
 * A component names just the hooks it has. `attachAspectHooks` assigns and counts these keys, so a
 * hook left out here stays as it was on the component.
 */
export type ComponentBindings = Readonly<Partial<Record<HookField, HookHandler>>>;

/**
 * The cells' ids run on without a gap: floor 1 is 75039, floor 60 is 75098.
 */
const FIRST_FLOOR_CELL = 75039;
const FLOORS = 60;
/** Each member's button has one of its own, and the next while the pointer is over it. */
const FIRST_STATUS_SPRITE = 3893;

/**
 * A later group replaces an earlier one's whole entry for the same id and doesn't merge their
 * hooks, so an id must stand in one group only.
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
  // Holds the pointer's hooks without a click, so that 73020 can share them while the four above
  // it add `onOpHook`.
  const closeButton: ComponentBindings = {
    onMouseOverHook: ({ component }) =>
      graphicSwapperByName(component, "v2_stone_close_button,1", spriteGroupIdForName),
    onMouseLeaveHook: ({ component }) =>
      graphicSwapperByName(component, "v2_stone_close_button,0", spriteGroupIdForName),
  };
  const stone: ComponentBindings = { onLoadHook: ({ component }) => v2StoneButton(rt, component) };
  return {
    ...each([59223, 75024, 79621, 79819], {
      ...closeButton,
      // `context.out` is read at the click, while `stack` and `hooks` were taken when the table
      // was built. A copy of `out` made up there would miss a later replacement.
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
    onLoadHook: ({ component }) => textColourSwapper(component, 0xc80000),
  }),
});

function floorList({ rt, widget }: ScriptContext): Bindings {
  const cells = Array.from({ length: FLOORS }, (_, index): [number, ComponentBindings] => {
    // The three components are looked up when the pointer enters, so the table can be built before
    // they exist. Index 11, for example, is component 75050 and floor 12, whose row `script3284`
    // puts at y = 61 + 10 * 11 = 171.
    const onMouseOverHook = () =>
      script3284(
        rt,
        index + 1,
        requireComponent(widget, 75742),
        requireComponent(widget, 75747),
        requireComponent(widget, 75748),
      );
    return [FIRST_FLOOR_CELL + index, { onMouseOverHook }];
  });
  return {
    ...Object.fromEntries(cells),
    75749: {
      onLoadHook({ component }) {
        // Each opening builds the bar anew.
        rt.ccDeleteAll(component);
        // Both are widgets and are passed by position, so the type checker wouldn't notice if they
        // changed places.
        const [content, sibling] = [
          requireComponent(widget, 75037),
          requireComponent(widget, 75741),
        ];
        scrollbarVerticalGraphics2(
          ...[rt, component, content, sibling],
          ...[792, 789, 790, 791, 773, 788],
        );
      },
    },
  };
}

const floorEnd = ({ resized, rt, state, widget }: ScriptContext): Bindings => ({
  76004: {
    // `resized()` is asked at each load, not once for the table.
    onLoadHook: () => script2275(rt, state, widget, resized()),
    onTimerHook: () => script3267(rt, state, widget),
  },
  76024: { ...swapped(777, 1732), onClickHook: () => script3276(rt, state, widget) },
  76330: { onMouseLeaveHook: ({ component }) => script4224(rt, component, widget) },
  76331: { onMouseOverHook: ({ component }) => script4224(rt, component, widget) },
});

/** Of each member at a floor's end: the row, the name and the titles in it, and the button beside it. */
function party({ rt, state, widget }: ScriptContext): Bindings {
  const bindings: Record<number, ComponentBindings> = {};
  for (const [index, slot] of PARTY.entries()) {
    // PARTY holds the scripts' numbers, but the table needs cache ids, hence IF_933. For the first
    // member, row 265 becomes 76264 and status button 322 becomes 76323.
    bindings[IF_933[slot.row]] = {
      onClickHook: ({ component }) => script3272(state, component),
      onVarcTransmitHook: () => partySlot(rt, state, widget, slot),
    };
    // The name is a text variable, and texts have ids apart from the numbers', so it needs the
    // string hook.
    bindings[IF_933[slot.name]] = {
      onVarcstrTransmitHook: () => showName(rt, state, widget, slot),
    };
    for (let title = 0; title < TITLES_PER_MEMBER; title++) {
      // The offset is added to the number before the lookup, since ids don't follow the numbers
      // everywhere. The first member's titles, 310 to 315, are 76266 to 76271.
      bindings[IF_933[slot.name + 1 + title]] = {
        onVarcTransmitHook: () => showTitle(rt, state, widget, slot, title),
      };
    }
    // Two sprites per member: 3893 and 3894 for the first, 3901 and 3902 for the fifth.
    const sprite = FIRST_STATUS_SPRITE + 2 * index;
    bindings[IF_933[slot.statusButton]] = {
      ...swapped(sprite, sprite + 1),
      onVarcTransmitHook: () => showStatus(rt, state, widget, slot),
    };
  }
  return bindings;
}

function rewardsShop({ rt, widget }: ScriptContext): Bindings {
  return each([79829, 79832], { onLoadHook: () => randRewardsPopulate(rt, widget) });
}

/**
 * All ids share one bindings object. That works because the handlers get their component from the
 * event, and attaching copies the hooks out of the object.
 */
const each = (ids: readonly number[], bindings: ComponentBindings): Bindings =>
  Object.fromEntries(ids.map((id) => [id, bindings]));

const lit = (colour: number, litColour: number): ComponentBindings => ({
  onMouseOverHook: ({ component }) => textColourSwapper(component, litColour),
  onMouseLeaveHook: ({ component }) => textColourSwapper(component, colour),
});

/**
 * Neither sprite is set until the pointer first enters or leaves; before that the component keeps
 * its own graphic.
 */
const swapped = (sprite: number, litSprite: number): ComponentBindings => ({
  onMouseOverHook: ({ component }) => graphicSwapper(component, litSprite),
  onMouseLeaveHook: ({ component }) => graphicSwapper(component, sprite),
});
