// The numbers that client scripts pass to their runtime.

export const IF_TYPE_RECTANGLE = 3;
export const IF_TYPE_TEXT = 4;
export const IF_TYPE_GRAPHIC = 5;

export const SETPOS_ABS_LEFT = 0;
export const SETPOS_ABS_TOP = 0;
export const SETPOS_ABS_BOTTOM = 2;

export const SETSIZE_ABS = 0;
export const SETSIZE_MINUS = 1;
/** In parts of 16384 of the parent. */
export const SETSIZE_2 = 2;

export const FONT_P11_FULL = 494;
export const FONT_P12_FULL = 495;
export const FONT_B12_FULL = 496;
export const FONT_Q8_FULL = 497;

export const CS2_RED = 0xff0000;
export const SKILL_DELVING = 24;
