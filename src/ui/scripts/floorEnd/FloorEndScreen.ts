import { idiv } from "../../../core/vmMath";
import { type Cs2Runtime, rescale } from "../Cs2Runtime";
import { SETSIZE_2, SETSIZE_ABS } from "../cs2Constants";
import type { Cs2State } from "../cs2State";
import type { ComponentLookup } from "../scriptContext";
import { c, Part } from "./components";
import { IF_933 } from "./generated/if933";
import { Modifier, WHOLE, workOutTotals } from "./totals";
import { Varc } from "./variables";

const INVISIBLE = 255;
/** A parent's whole width or height. */
export const FULL_SIZE = 16_384;
/** The bar of the total is full at 200%. */
const BAR_AT_100 = FULL_SIZE / 2;

const UNCOVERING = 2;
const BURST_GROWTH = 5;
const BURST_FADING = 30;

/** Divides to the nearest whole number. */
export const tenths = (value: number): number => idiv((value + 5) | 0, 10);
export const hundredths = (value: number): number => idiv((value + 50) | 0, 100);

/** The pieces of a text that was made, and the text. */
interface Label {
  first: string | number;
  second: string | number;
  third: string | number;
  text: string;
}

/**
 * The screen at a floor's end, with the steps that its animation is made of. `percent` says how far a
 * step has come, up to 100.
 */
export class FloorEndScreen {
  readonly runtime: Cs2Runtime;
  readonly state: Cs2State;
  readonly widget: ComponentLookup;
  private readonly totals = new Int32Array(Object.keys(Modifier).length);
  private readonly labels = IF_933.map(
    (): Label => ({ first: "", second: "", third: "", text: "" }),
  );

  constructor(runtime: Cs2Runtime, state: Cs2State, widget: ComponentLookup) {
    this.runtime = runtime;
    this.state = state;
    this.widget = widget;
  }

  workOutTotals(): void {
    workOutTotals(this.state, this.totals);
  }

  varc(id: number): number {
    return this.state.getInt(id);
  }

  show(part: number): void {
    this.runtime.ifSetHide(c(this.widget, part), false);
  }

  hide(part: number): void {
    this.runtime.ifSetHide(c(this.widget, part), true);
  }

  /** 0 is opaque, 255 invisible. */
  trans(part: number): number {
    return this.runtime.ifGetTrans(c(this.widget, part));
  }

  setTrans(part: number, trans: number): void {
    this.runtime.ifSetTrans(c(this.widget, part), trans);
  }

  setSize(part: number, width: number, height: number, mode: number): void {
    this.runtime.ifSetSize(c(this.widget, part), width, height, mode, mode);
  }

  setGraphic(part: number, group: number): void {
    this.runtime.ifSetGraphic(c(this.widget, part), group);
  }

  /** Most numbers stand still for some ticks, so a text is made only when a piece of it has changed. */
  write(
    part: number,
    first: string | number,
    second: string | number = "",
    third: string | number = "",
  ): void {
    const label = this.labels[part];
    if (label.first !== first || label.second !== second || label.third !== third) {
      label.first = first;
      label.second = second;
      label.third = third;
      label.text = `${first}${second}${third}`;
    }
    this.runtime.ifSetText(c(this.widget, part), label.text);
  }

  /** Answers how much of the screen is still covered. */
  uncover(): number {
    const fade = Math.max(this.varc(Varc.Fade) - UNCOVERING, 0);
    this.state.setInt(Varc.Fade, fade);
    this.setTrans(Part.Content, fade);
    return fade;
  }

  countUp(part: number, amount: number, percent: number): void {
    this.write(part, rescale(amount, 100, percent));
  }

  fadeIn(part: number, percent: number): void {
    this.setTrans(part, INVISIBLE - idiv(percent * 255, 100));
  }

  /** Light that grows and fades. */
  burst(part: number): void {
    const light = c(this.widget, part);
    const width = this.runtime.ifGetWidth(light) + BURST_GROWTH;
    const height = this.runtime.ifGetHeight(light) + BURST_GROWTH;
    this.runtime.ifSetSize(light, width, height, SETSIZE_ABS, SETSIZE_ABS);
    const trans = this.runtime.ifGetTrans(light) + BURST_FADING;
    this.runtime.ifSetTrans(light, Math.min(trans, INVISIBLE));
  }

  /** Moves the total towards what it is after a modifier, whose text says how far it has come. */
  modifyTotal(modifier: number, percent: number, textPart?: number): void {
    const from = this.totals[modifier - 1];
    const change = (this.totals[modifier] - from) | 0;
    const reached = rescale(percent, 100, change);
    if (textPart !== undefined) {
      this.write(textPart, change >= 0 ? "+" : "", hundredths(reached), "%");
    }
    this.showTotal((from + reached) | 0);
  }

  showTotal(total: number): void {
    const percent = hundredths(total);
    this.write(Part.TotalText, percent, "%");
    this.setSize(Part.TotalBar, rescale(BAR_AT_100, 100, percent), FULL_SIZE, SETSIZE_2);
  }

  /** What the total has made of the base amount. */
  resultAmount(percent: number): number {
    const base = this.varc(Varc.BaseAmount);
    const result = rescale(this.totals[Modifier.Unbalanced], WHOLE, base);
    return (base + rescale(percent, 100, (result - base) | 0)) | 0;
  }
}

let last: FloorEndScreen | undefined;

/** Ticks follow each other on one screen, so it is kept for the next. */
export function floorEndScreen(
  runtime: Cs2Runtime,
  state: Cs2State,
  widget: ComponentLookup,
): FloorEndScreen {
  if (last?.runtime !== runtime || last.state !== state || last.widget !== widget) {
    last = new FloorEndScreen(runtime, state, widget);
  }
  return last;
}
