// Looks through the components of all interfaces.
import { hasAspect } from "../../../src/ui/components/aspectLayout";
import { type Widget, WidgetType } from "../../../src/ui/components/widget";
import type { Games } from "../../games";
import { buttonStats } from "../../wiring/widgetInputs";
import { widgetLookup } from "../../wiring/widgetLookup";

/**
 * Searches the store of interfaces and answers with short lists that are cut to the limits below,
 * while the totals beside them count everything found. `allWidgets` gives null until there is a
 * store, and each search has its own answer for that. Parents are known only from their lists of
 * children, so whoever needs the way up has to build it from those lists first.
 */
const NONE = -1;
const FRAME_ROOTS = 12;
const FRAME_WIDGETS = 6;
const ASPECT_ROOTS = 40;
const HOOK_OWNERS = 30;
const HIGHEST_CLIMB = 64;

const allWidgets = ({ page }: Games): Widget[] | null => page.boot.assets.interfaces?.all() ?? null;

/** A list of children ends at the first -1. */
function childrenOf({ children }: Widget): readonly number[] {
  // Without a list, `end` is 0 and the result is empty; without a -1 in it, the whole list counts.
  // [5, 9, -1, 7] gives [5, 9].
  const end = children?.indexOf(NONE) ?? 0;
  return (end < 0 ? children : children?.slice(0, end)) ?? [];
}

export const dynamicButtons = ({ host, page }: Games) => ({
  loaded: page.boot.assets.interfaces?.dynamicButtonCount ?? 0,
  ...buttonStats,
  openInterfaceId: host.ui.stack.openInterfaceId,
});

export function widgetChildren({ page }: Games, rootId: number) {
  const widget = widgetLookup(page);
  const root = widget(rootId);
  if (!root) return { rootId, found: false };
  if (!root.children) return { rootId, found: true, children: null };
  // `at` also indexes `childX` and `childY`. That holds because the list is only cut at its end,
  // and a missing child keeps its place.
  const children = childrenOf(root).map((id, at) => {
    const child = widget(id);
    if (!child) return { id, missing: true };
    const { currentFrame, disabledAnimation, enabledAnimation, type, xOffset, yOffset } = child;
    // The place in the parent plus the child's own offset: 10 and -2 give 8.
    return {
      id,
      type,
      childX: (root.childX?.[at] ?? 0) + xOffset,
      childY: (root.childY?.[at] ?? 0) + yOffset,
      disabledAnimation,
      enabledAnimation,
      currentFrame,
    };
  });
  return { rootId, found: true, children };
}

/** The models that move, of all or of one animation. */
export function widgetFrames(games: Games, wanted?: number) {
  const widgets = allWidgets(games);
  if (!widgets) return { found: false };
  const animated = widgets.flatMap((widget) => {
    const { currentFrame, disabledAnimation, enabledAnimation, frameTimer, id, type } = widget;
    // The disabled animation goes first, and the enabled one counts only if there is no other. A
    // model with 100 and 200 is listed and searched for as 100.
    const animation = disabledAnimation === NONE ? enabledAnimation : disabledAnimation;
    const isMoving = type === WidgetType.Model && animation !== NONE;
    // Compared with undefined, so that animation 0 can be asked for too.
    if (!isMoving || (wanted !== undefined && animation !== wanted)) return [];
    return [{ id, animation, currentFrame, frameTimer }];
  });
  // Taken from all matches before the list is cut, so `roots` also covers models that `animated`
  // leaves out.
  const ids = new Set(animated.map(({ id }) => id));
  // These are the direct parents of the models, not the tops of their interfaces.
  const roots = widgets.filter((widget) => childrenOf(widget).some((id) => ids.has(id)));
  return {
    found: true,
    storeSize: widgets.length,
    count: animated.length,
    roots: roots.slice(0, FRAME_ROOTS).map(({ id }) => id),
    animated: animated.slice(0, FRAME_WIDGETS),
  };
}

/** The largest components that scripts lay out. */
export function aspectRoots(games: Games) {
  const widgets = allWidgets(games) ?? [];
  // Filtering and mapping make new arrays, so the sorting doesn't reorder the store.
  const roots = widgets
    .filter((widget) => hasAspect(widget) && widget.children?.length)
    .map(({ id, children }) => ({ id, children: children?.length ?? 0 }))
    .sort((a, b) => b.children - a.children);
  return { total: widgets.length, roots: roots.slice(0, ASPECT_ROOTS) };
}

export function aspectHookOwners(games: Games) {
  const widgets = allWidgets(games);
  if (!widgets) return { error: "no interface store" };
  // From child to parent. A child that several components list keeps the last of them.
  const parents = new Map<number, number>();
  for (const { children, id } of widgets) {
    for (const child of children ?? []) parents.set(child, id);
  }
  const owners = widgets
    .filter(({ onLoadHook }) => onLoadHook !== null)
    .map(({ id }) => ({ component: id, root: rootOf(id, parents) }));
  // Only `owners` is cut; the count and the roots take in all of them, each root once.
  return {
    withLoadHook: owners.length,
    owners: owners.slice(0, HOOK_OWNERS),
    roots: [...new Set(owners.map(({ root }) => root))],
  };
}

/**
 * Climbs from child to parent until nobody lists the component: with 7 in 5 and 5 in 2, the root
 * of 7 is 2. A component without a parent is its own root.
 */
function rootOf(id: number, parents: ReadonlyMap<number, number>): number {
  let root = id;
  // The limit ends the climb even if parents form a circle; the component reached by then is the
  // answer.
  for (let step = 0; step < HIGHEST_CLIMB; step++) {
    const parent = parents.get(root);
    if (parent === undefined) break;
    root = parent;
  }
  return root;
}
