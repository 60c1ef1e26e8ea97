/*
 * Carries out component operations for client scripts by writing straight to widget fields, and
 * looks widgets up or registers new ones through the context it is given. Many cc operations fetch
 * a cursor and hand it to the matching if operation, so a rule kept there holds for both. The two
 * cursors are state that lasts between calls: a component has to be created or found before an
 * operation uses its cursor, or that operation throws. A new position or size is laid out at once.
 * The scaling function at the end stands apart and needs no runtime.
 */
import { toVmByte } from "../../core/vmMath";
import { layoutComponent, layoutLayer } from "../components/aspectLayout";
import { type HookHandler, newWidget, type Widget, WidgetType } from "../components/widget";
import { CcIdPool } from "./CcIdPool";
import { FONT_B12_FULL, FONT_P11_FULL, FONT_P12_FULL, FONT_Q8_FULL } from "./cs2Constants";

/**
 * Serves both as the pool's answer when it is empty and as the item id that shows nothing.
 */
const NONE = -1;
/** The fonts of scripts, in the order of the widgets' own font numbers. */
const FONTS: readonly number[] = [FONT_P11_FULL, FONT_P12_FULL, FONT_B12_FULL, FONT_Q8_FULL];

interface Cs2RuntimeContext {
  widget(id: number): Widget | null;
  /** Installs a component in place of one with its id. */
  register(widget: Widget): void;
  /** The base level of a skill, 0 when unknown. */
  maximumLevel(skill: number): number;
  item(id: number): {
    readonly name: string | null;
    readonly zoom: number;
    readonly rotationX: number;
    readonly rotationY: number;
  } | null;
  /** -1 when there is no such sprite. */
  spriteGroupIdForName(name: string): number;
}

/**
 * What client scripts do to components: `if…` operations take the component, `cc…` ones work on the one
 * that was created or found last. A search that finds nothing past a list's end leaves that one as it is.
 */
export class Cs2Runtime {
  private readonly context: Cs2RuntimeContext;
  private readonly pool = new CcIdPool();
  private currentCc: Widget | null = null;
  /**
   * A second cursor, moved only by ccFindSecondary, so that a script can place or size one
   * component while it still builds another.
   */
  private secondaryCc: Widget | null = null;

  constructor(context: Cs2RuntimeContext) {
    this.context = context;
    // The pool starts empty, so without this the first ccCreate would throw. Ids come off the end:
    // the first one handed out is 254999, then 254998.
    this.pool.populate();
  }

  // ── Components that scripts create. ──

  ccCreate(component: Widget, type: number, index: number): Widget {
    const id = this.pool.pop();
    // Checked before anything is registered or listed, so a failed creation leaves the component
    // and the cursor as they were.
    if (id === NONE) throw new RangeError("cc id pool exhausted");
    const created = newWidget(id, 0);
    this.context.register(created);
    component.cc ??= [];
    // Fills the gap up to the index with 0, which stands for an empty place and can't be mistaken
    // for a pool id, as those start at 250000. With one entry and index 3, the list grows to four
    // entries and the last of them takes the new id.
    while (component.cc.length <= index) component.cc.push(0);
    component.cc[index] = id;
    created.type = type;
    created.ccParentId = component.id;
    created.ccChildId = index;
    this.currentCc = created;
    return created;
  }

  ccDeleteAll(component: Widget): void {
    // Empty places must not reach the pool, or 0 would later be handed out as an id. Dropping the
    // list afterwards means that a second call returns nothing twice; an id pushed twice could go
    // to two components.
    for (const id of component.cc ?? []) if (id !== 0) this.pool.push(id);
    component.cc = null;
  }

  ccFind(component: Widget, index: number): boolean {
    const found = this.find(component, index);
    // The strict comparison matters: null, from an empty place, clears the cursor, while undefined
    // leaves the earlier component in it. The loose comparison below counts both as not found.
    if (found !== undefined) this.currentCc = found;
    return found != null;
  }

  ccFindSecondary(component: Widget, index: number): boolean {
    const found = this.find(component, index);
    if (found !== undefined) this.secondaryCc = found;
    return found != null;
  }

  /** Undefined past the end of the list, null for a place without a component. */
  private find({ cc }: Widget, index: number): Widget | null | undefined {
    // This comes before the check for negative numbers, so a component without a list answers
    // undefined for whatever index is asked.
    if (!cc || index >= cc.length) return undefined;
    if (index < 0) throw new RangeError(`cc index ${index}`);
    return cc[index] === 0 ? null : this.context.widget(cc[index]);
  }

  cursor(): Widget {
    // Also reached after a search that ended on an empty place, since that sets the cursor to
    // null.
    if (!this.currentCc) throw new TypeError("no component under construction");
    return this.currentCc;
  }

  secondaryCursor(): Widget {
    if (!this.secondaryCc) throw new TypeError("no secondary component");
    return this.secondaryCc;
  }

  // ── Place and size. ──

  ifGetX(component: Widget): number {
    // Reads the field that layout works with, not the layoutX that a script has asked for; the two
    // can differ, depending on xMode.
    return component.aspectX;
  }

  ifGetY(component: Widget): number {
    return component.aspectY;
  }

  ifGetWidth(component: Widget): number {
    return component.width;
  }

  ifGetHeight(component: Widget): number {
    return component.height;
  }

  ccGetX(): number {
    return this.cursor().aspectX;
  }

  ccGetY(): number {
    return this.cursor().aspectY;
  }

  ccGetWidth(): number {
    return this.cursor().width;
  }

  ccGetHeight(): number {
    return this.cursor().height;
  }

  ifSetPosition(component: Widget, x: number, y: number, xMode: number, yMode: number): void {
    component.layoutX = x;
    component.layoutY = y;
    component.xMode = xMode;
    component.yMode = yMode;
    // Has to follow all four assignments, since the coordinates are stored together with the modes
    // that belong to them.
    this.layout(component);
  }

  ccSetPosition(x: number, y: number, xMode: number, yMode: number): void {
    this.ifSetPosition(this.cursor(), x, y, xMode, yMode);
  }

  ccSetPositionSecondary(x: number, y: number, xMode: number, yMode: number): void {
    this.ifSetPosition(this.secondaryCursor(), x, y, xMode, yMode);
  }

  ifSetSize(
    component: Widget,
    width: number,
    height: number,
    widthMode: number,
    heightMode: number,
  ): void {
    component.layoutWidth = width;
    component.layoutHeight = height;
    component.widthMode = widthMode;
    component.heightMode = heightMode;
    this.layout(component);
  }

  ccSetSize(width: number, height: number, widthMode: number, heightMode: number): void {
    this.ifSetSize(this.cursor(), width, height, widthMode, heightMode);
  }

  ccSetSizeSecondary(width: number, height: number, widthMode: number, heightMode: number): void {
    this.ifSetSize(this.secondaryCursor(), width, height, widthMode, heightMode);
  }

  private layout(component: Widget): void {
    layoutComponent(component, this.context);
    // A layer gets a further pass, after its own layout is done.
    if (component.type === WidgetType.Layer) layoutLayer(component, this.context);
  }

  ifGetScrollY(component: Widget): number {
    return component.scrollY;
  }

  ifGetScrollHeight(component: Widget): number {
    return component.scrollHeight;
  }

  ifSetScrollSize(component: Widget, width: number, height: number): void {
    component.scrollWidth = width;
    component.scrollHeight = height;
  }

  ifSetScrollPos(component: Widget, x: number, y: number): void {
    const { scrollWidth, scrollHeight, width, height } = component;
    // The lower bound is applied last, so content smaller than the component gives 0 and not a
    // negative offset. With a scrollHeight of 300 and a height of 100, a y of 250 becomes 200;
    // with a scrollHeight of 80, the limit of -20 becomes 0.
    component.scrollX = Math.max(Math.min(x, scrollWidth - width), 0);
    component.scrollY = Math.max(Math.min(y, scrollHeight - height), 0);
  }

  // ── Looks. ──

  ccSetFill(filled: boolean): void {
    this.cursor().fill = filled;
  }

  ifSetTrans(component: Widget, trans: number): void {
    component.trans = toVmByte(trans);
  }

  ccSetTrans(trans: number): void {
    this.ifSetTrans(this.cursor(), trans);
  }

  /** 0 is opaque, 255 invisible. */
  ifGetTrans(component: Widget): number {
    // The mask undoes the sign of a stored byte: -56 reads as 200.
    return component.trans & 0xff;
  }

  ifSetColour(component: Widget, colour: number): void {
    component.colour = colour;
  }

  ccSetColour(colour: number): void {
    this.ifSetColour(this.cursor(), colour);
  }

  /** A script text that was never set is null. */
  ifSetText(component: Widget, text: string | null): void {
    component.text = text;
  }

  ccSetText(text: string | null): void {
    this.ifSetText(this.cursor(), text);
  }

  ccSetTextFont(fontId: number): void {
    // Stores the place in FONTS, not the script's font id: FONT_B12_FULL becomes 2. A font that
    // isn't listed becomes -1.
    this.cursor().font = FONTS.indexOf(fontId);
  }

  ccSetTextShadow(shadowed: boolean): void {
    this.cursor().textShadow = shadowed;
  }

  ccSetTextAlign(alignH: number, alignV: number, maxLines: number): void {
    const component = this.cursor();
    component.textAlignH = alignH;
    component.textAlignV = alignV;
    component.maxLines = maxLines;
  }

  ifSetGraphic(component: Widget, group: number): void {
    component.spriteGroup = group;
  }

  ccSetGraphic(group: number): void {
    this.ifSetGraphic(this.cursor(), group);
  }

  ccSetGraphicByName(name: string): void {
    // A name without a sprite stores -1 as the group.
    this.ccSetGraphic(this.context.spriteGroupIdForName(name));
  }

  ccSetTiling(tiling: boolean): void {
    this.cursor().tiling = tiling;
  }

  ifSetHide(component: Widget, hide: boolean): void {
    component.hide = hide;
    // Set along with hide because other code reads this one: the search for a list under a finger
    // passes over children whose realHide is set.
    component.realHide = hide;
  }

  ccSetHide(hide: boolean): void {
    this.ifSetHide(this.cursor(), hide);
  }

  /** Shows an item as its definition says; the id -1 shows none and leaves the rest. */
  ifSetObject(component: Widget, id: number, count: number): void {
    component.objectId = id;
    if (id === NONE) return;
    component.objectCount = count;
    const item = this.context.item(id);
    if (!item) throw new TypeError(`no item definition ${id}`);
    // The definition's rotation and zoom replace whatever the component had before.
    component.rotationX = item.rotationX;
    component.rotationY = item.rotationY;
    component.zoom = item.zoom;
  }

  ccSetObject(id: number, count: number): void {
    this.ifSetObject(this.cursor(), id, count);
  }

  // ── What scripts ask. ──

  statBase(skill: number): number {
    return this.context.maximumLevel(skill);
  }

  ocName(id: number): string {
    // An unknown item and an item without a name both give an empty string, so scripts never
    // receive null here.
    return this.context.item(id)?.name ?? "";
  }

  // ── Options and hooks. ──

  /** Options count from 1. */
  ifSetOp(component: Widget, option: number, name: string): void {
    if (option < 1) throw new RangeError(`option ${option}`);
    component.actions ??= [];
    // Options that were skipped are held by null. Setting option 3 on a component without options
    // gives two nulls and then the name, at index 2.
    while (component.actions.length < option) component.actions.push(null);
    component.actions[option - 1] = name;
  }

  ccSetOp(option: number, name: string): void {
    this.ifSetOp(this.cursor(), option, name);
  }

  ifSetOnOp(component: Widget, handler: HookHandler | null): void {
    // Null takes the hook away, since Cs2Hooks.add ignores a missing handler. The same goes for
    // the other hook setters.
    component.onOpHook = handler;
  }

  ifSetOnMouseOver(component: Widget, handler: HookHandler | null): void {
    component.onMouseOverHook = handler;
  }

  ifSetOnMouseLeave(component: Widget, handler: HookHandler | null): void {
    component.onMouseLeaveHook = handler;
  }

  ifSetOnMouseRepeat(component: Widget, handler: HookHandler | null): void {
    component.onMouseRepeatHook = handler;
  }

  ifSetOnScrollWheel(component: Widget, handler: HookHandler | null): void {
    // Matters for touch as well: findScriptedList picks a layer only if it has this hook and
    // content taller than itself.
    component.onMouseWheelHook = handler;
  }

  ifSetOnResize(component: Widget, handler: HookHandler | null): void {
    component.onResizeHook = handler;
  }

  ccSetOnOp(handler: HookHandler | null): void {
    this.ifSetOnOp(this.cursor(), handler);
  }

  ccSetOnMouseOver(handler: HookHandler | null): void {
    this.ifSetOnMouseOver(this.cursor(), handler);
  }

  ccSetOnMouseLeave(handler: HookHandler | null): void {
    this.ifSetOnMouseLeave(this.cursor(), handler);
  }

  ccSetOnMouseRepeat(handler: HookHandler | null): void {
    this.ifSetOnMouseRepeat(this.cursor(), handler);
  }

  ccSetOnMouseWheel(handler: HookHandler | null): void {
    this.ifSetOnScrollWheel(this.cursor(), handler);
  }
}

/** `value` times `to` over `from`, with a product of 64 bits; rounds towards zero. */
export function rescale(value: number, from: number, to: number): number {
  // Needed for the quick path, where dividing by zero would give Infinity or NaN and the bitwise
  // step would quietly turn that into 0.
  if (from === 0) throw new RangeError("division by zero");
  const product = value * to;
  // Big integers cost an allocation each; what the screens show is far smaller.
  if (Number.isSafeInteger(product)) return Math.trunc(product / from) | 0;
  // Reached when the product is too large for a double to hold exactly. BigInt division drops the
  // fraction, and asIntN keeps the low 32 bits as a signed number, just as the quick path does: a
  // quotient of 2147483648 comes out as -2147483648 on both.
  return Number(BigInt.asIntN(32, (BigInt(value) * BigInt(to)) / BigInt(from)));
}
