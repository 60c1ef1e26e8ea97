// The player's own choices (display toggles, dropdown choices, key binds) and the small file that
// keeps them between visits. The file holds bare values in the order of one schema, which the reader
// and the writer both walk; integers are big-endian, a text is a short length and its bytes.
import { decodeModifiedUtf8, encodeModifiedUtf8 } from "../../io/modifiedUtf8";

/**
 * Written at the head of each new file. A file with another number is still read by the same
 * schema; the difference is only reported in `versionMismatch`.
 */
const SETTINGS_VERSION = 9;
/** Files older than this carry one more byte after the version. */
const LEGACY_VERSION = 9;
/**
 * Must match the length of both default lists below (7 + 7) and the number of dropdowns in
 * keyBinds.ts, since a bind is known by its index alone.
 */
const KEY_BIND_COUNT = 14;

/**
 * The keys of this object define SettingName. A new flag is kept between visits only if
 * SETTINGS_FIELDS names it too; otherwise each decoded file gives it the default from here.
 */
const SETTING_DEFAULTS = {
  ANIMATE_TEXTURES: true,
  CHAT_CENSOR: false,
  CUSTOM_CURSORS: false,
  DISPLAY_SKILL_ORBS: false,
  DISPLAY_STATUS_ORBS: false,
  FOG: false,
  GROUND_BLENDING: true,
  GROUND_DECORATIONS: true,
  HD_MINI_MAP: false,
  HD_TEXTURES: false,
  MIP_MAP: false,
  NAMES_ABOVE_ITEMS: false,
  NAMES_ABOVE_HEAD_NPCS: false,
  NAMES_ABOVE_HEAD_PLAYERS: false,
  PARTICLES: true,
  REMEMBER_ME: true,
  ROOFS: false,
  SAVE_INPUT: false,
  SHIFT_CLICK_DROP: true,
  SMILIES: false,
  SMOOTH_SHADING: true,
  SPECIAL_BUTTON: false,
  TOOLTIP_HOVER: true,
  TWEENING: true,
  X10_HITS: false,
  XP_COUNTER_VARN: true,
  HP_OVERLAY: true,
  VIEW_STATS: true,
  COMPARE_ITEMS: false,
  ESC_EXIT_INTERFACE: true,
  SUMMON_NPC_OPTION: true,
  RESIZABLE_CLOSE_TABS: true,
  IDLE_PLAYER_ANIMATIONS: true,
  IDLE_NPC_ANIMATIONS: true,
  IDLE_OBJECT_ANIMATIONS: true,
  RESIZABLE: false,
  EXTRA_DRAW_DISTANCE: false,
  STATUS_BARS: true,
  SKYBOX: false,
  RENDER_PLAYERS: true,
  loginMusic: false,
  TRANSPARENT_CHATBOX: true,
  HM3_HITSPLATS: false,
  // These two live for the visit only.
  SLAYER_OVERLAY: true,
  CAMERA_GLIDE: false,
};

export type SettingName = keyof typeof SETTING_DEFAULTS;
export type SettingFlags = Record<SettingName, boolean>;

const NUMBER_DEFAULTS = {
  CAMERA_SPEED: 0,
  FOG_COLOR: 0,
  FOG_DISTANCE: 0,
  CONTEXT_MENU_REVISION: 0,
  GAME_FRAME_REVISION: 0,
  HIT_MARKS_REVISION: 0,
  PLAYER_OPTIONS_ORDER: 0,
  NPC_OPTIONS_ORDER: 0,
  XP_BAR: 0,
  XP_COUNTER: 0,
  XP_COLOR: 0,
  XP_POSITION: 0,
  XP_SIZE: 0,
  XP_SPEED: 0,
  soundEffectVolume: 0,
  soundEffectAreaVolume: 0,
  musicVolume: 0,
};

export type SettingNumber = keyof typeof NUMBER_DEFAULTS;

/**
 * Runs parallel to the key codes below: index 3 is "F11" with 122, index 7 is "None" with -1. A
 * change in one list needs the same change in the other.
 */
const KEY_BIND_DEFAULT_LABELS: readonly string[] = [
  ...["F1", "F4", "F8", "F11", "F2", "F5", "F9"],
  ...["None", "F3", "F6", "F12", "Esc", "F7", "F10"],
];
/** Virtual key codes; -1 for no key. */
const KEY_BIND_DEFAULT_KEYS: readonly number[] = [
  ...[112, 115, 119, 122, 113, 116, 120],
  ...[-1, 114, 117, 123, 27, 118, 121],
];

/**
 * `readonly` only keeps the four containers from being replaced. Their contents are changed in
 * place, by `carryChanges` for instance.
 */
export interface SettingsValues {
  readonly flags: SettingFlags;
  readonly numbers: Record<SettingNumber, number>;
  /** For each side tab the code of its key, and the label shown for it. */
  readonly keyBindKeys: number[];
  readonly keyBindLabels: string[];
}

/**
 * The names of "int" and "boolean" fields are the keys under which their values are found. Those
 * of the two array kinds aren't used for that: reader and writer go straight to `keyBindKeys` and
 * `keyBindLabels`.
 */
type SettingsField =
  | {
      readonly kind: "boolean";
      readonly name: SettingName;
      /** Files from before this field end here; it is then off. */
      readonly optional?: true;
    }
  | { readonly kind: "int"; readonly name: SettingNumber }
  | { readonly kind: "intArray"; readonly name: "keyBindKeys"; readonly length: number }
  | { readonly kind: "utfArray"; readonly name: "keyBindStrings"; readonly length: number };

const flags = (...names: SettingName[]): SettingsField[] =>
  names.map((name) => ({ kind: "boolean", name }));
const ints = (...names: SettingNumber[]): SettingsField[] =>
  names.map((name) => ({ kind: "int", name }));

/** What follows the version in the file, in this order. */
const SETTINGS_FIELDS: readonly SettingsField[] = [
  ...flags("ANIMATE_TEXTURES", "CHAT_CENSOR", "CUSTOM_CURSORS", "DISPLAY_SKILL_ORBS"),
  ...flags("DISPLAY_STATUS_ORBS", "FOG", "GROUND_BLENDING", "GROUND_DECORATIONS", "HD_MINI_MAP"),
  ...flags("HD_TEXTURES", "MIP_MAP", "NAMES_ABOVE_ITEMS", "NAMES_ABOVE_HEAD_NPCS"),
  ...flags("NAMES_ABOVE_HEAD_PLAYERS", "PARTICLES", "REMEMBER_ME", "ROOFS", "SAVE_INPUT"),
  ...flags("SHIFT_CLICK_DROP", "SMILIES", "SMOOTH_SHADING", "SPECIAL_BUTTON", "TOOLTIP_HOVER"),
  ...flags("TWEENING", "X10_HITS", "XP_COUNTER_VARN", "HP_OVERLAY", "VIEW_STATS"),
  ...flags("COMPARE_ITEMS", "ESC_EXIT_INTERFACE", "SUMMON_NPC_OPTION", "RESIZABLE_CLOSE_TABS"),
  { kind: "intArray", name: "keyBindKeys", length: KEY_BIND_COUNT },
  { kind: "utfArray", name: "keyBindStrings", length: KEY_BIND_COUNT },
  ...ints("CAMERA_SPEED", "FOG_COLOR", "FOG_DISTANCE", "CONTEXT_MENU_REVISION"),
  ...ints("GAME_FRAME_REVISION", "HIT_MARKS_REVISION", "PLAYER_OPTIONS_ORDER"),
  ...ints("NPC_OPTIONS_ORDER", "XP_BAR", "XP_COUNTER", "XP_COLOR", "XP_POSITION", "XP_SIZE"),
  ...ints("XP_SPEED"),
  ...flags("IDLE_PLAYER_ANIMATIONS", "IDLE_NPC_ANIMATIONS", "IDLE_OBJECT_ANIMATIONS", "RESIZABLE"),
  ...flags("EXTRA_DRAW_DISTANCE", "STATUS_BARS", "SKYBOX", "RENDER_PLAYERS", "loginMusic"),
  ...ints("soundEffectVolume", "soundEffectAreaVolume", "musicVolume"),
  ...flags("TRANSPARENT_CHATBOX"),
  { kind: "boolean", name: "HM3_HITSPLATS", optional: true },
];

/**
 * Raised while encoding, when a flag or number of the schema has no value. Reading never raises
 * it.
 */
class SettingsFileError extends Error {
  override readonly name = "SettingsFileError";
}

/** Raised and caught in here when a file ends early. */
class EndOfSettings extends Error {}

/**
 * Every container is a new copy, because callers change the values in place and would otherwise
 * change the defaults for all later calls.
 */
export function defaultSettings(): SettingsValues {
  return {
    flags: { ...SETTING_DEFAULTS },
    numbers: { ...NUMBER_DEFAULTS },
    keyBindKeys: [...KEY_BIND_DEFAULT_KEYS],
    keyBindLabels: [...KEY_BIND_DEFAULT_LABELS],
  };
}

/**
 * Copying one level is enough, as the containers hold nothing but booleans, numbers and strings.
 */
export function copySettings(values: SettingsValues): SettingsValues {
  return {
    flags: { ...values.flags },
    numbers: { ...values.numbers },
    keyBindKeys: [...values.keyBindKeys],
    keyBindLabels: [...values.keyBindLabels],
  };
}

/** Changes in `target` what differs between `before` and `after`, and nothing else. */
export function carryChanges(
  target: SettingsValues,
  before: SettingsValues,
  after: SettingsValues,
): void {
  // If PARTICLES went from true to false between `before` and `after`, it becomes false in
  // `target`; a FOG that is equal in both stays as `target` has it, whatever that is.
  carryFields(target.flags, before.flags, after.flags);
  carryFields(target.numbers, before.numbers, after.numbers);
  carryFields(target.keyBindKeys, before.keyBindKeys, after.keyBindKeys);
  carryFields(target.keyBindLabels, before.keyBindLabels, after.keyBindLabels);
}

function carryFields<Fields extends object>(target: Fields, before: Fields, after: Fields): void {
  // Works for the arrays as well, whose indices are walked as keys, so a single changed key bind
  // is carried without touching the other slots. A field that `after` lacks is left alone.
  for (const field in after) {
    if (after[field] !== before[field]) target[field] = after[field];
  }
}

interface DecodedSettings {
  values: SettingsValues;
  version: number;
  versionMismatch: boolean;
  /** The additional byte of an old file was skipped. */
  legacySkip: boolean;
  /** Every field was there. */
  complete: boolean;
}

/** Reads a settings file; what it doesn't hold keeps its default. */
export function decodeSettings(data: Uint8Array): DecodedSettings {
  // Filled in while reading, so a file that breaks off keeps the fields read up to there and the
  // defaults for the rest. An empty file leaves `version` 0 and `versionMismatch` false, since not
  // even the version could be read.
  const result: DecodedSettings = {
    values: defaultSettings(),
    version: 0,
    versionMismatch: false,
    legacySkip: false,
    complete: true,
  };
  try {
    readSettings(new SettingsReader(data), result);
  } catch (error) {
    // Only the early end counts as an incomplete file; any other error goes on to the caller.
    if (!(error instanceof EndOfSettings)) throw error;
    result.complete = false;
  }
  return result;
}

function readSettings(reader: SettingsReader, result: DecodedSettings): void {
  const { values } = result;
  result.version = reader.int();
  result.versionMismatch = result.version !== SETTINGS_VERSION;
  if (result.version < LEGACY_VERSION) {
    // The value is dropped, but the byte has to be consumed, or every field after it would be read
    // one byte too early.
    reader.boolean();
    result.legacySkip = true;
  }
  for (const field of SETTINGS_FIELDS) {
    switch (field.kind) {
      case "int":
        values.numbers[field.name] = reader.int();
        break;
      case "boolean":
        // At the end of the data an optional field becomes false and the file still counts as
        // complete. A required one raises EndOfSettings there. This works only while optional
        // fields stand last in the schema.
        values.flags[field.name] = field.optional && reader.atEnd ? false : reader.boolean();
        break;
      case "intArray":
        // Writes over the defaults slot by slot, so a file that ends after three keys changes
        // slots 0 to 2 only.
        for (let i = 0; i < field.length; i++) values.keyBindKeys[i] = reader.int();
        break;
      case "utfArray":
        for (let i = 0; i < field.length; i++) values.keyBindLabels[i] = reader.text();
        break;
    }
  }
}

/**
 * A cursor over the file. All reading goes through `take`, which checks the bounds and alone moves
 * `pos`.
 */
class SettingsReader {
  private readonly data: Uint8Array;
  private readonly view: DataView;
  private pos = 0;

  constructor(data: Uint8Array) {
    this.data = data;
    // The array may be a window into a larger buffer. Without its offset the view would count from
    // the start of that buffer, while `data` counts from the window.
    this.view = new DataView(data.buffer, data.byteOffset, data.byteLength);
  }

  get atEnd(): boolean {
    return this.pos >= this.data.length;
  }

  int(): number {
    // DataView reads big-endian unless told otherwise, and signed, so the bytes 255, 255, 255, 255
    // give back the -1 of a tab without a key.
    return this.view.getInt32(this.take(4));
  }

  boolean(): boolean {
    return this.data[this.take(1)] !== 0;
  }

  text(): string {
    const length = this.view.getUint16(this.take(2));
    // The length counts encoded bytes, not characters. `take` runs before the decoder is called,
    // so a text that is cut short raises EndOfSettings first.
    return decodeModifiedUtf8(this.data, this.take(length), length);
  }

  /** Moves past `count` bytes and answers where they begin. */
  private take(count: number): number {
    const start = this.pos;
    // Checked before the move: with 10 bytes and `pos` at 8, four more would end at 12, so this
    // throws and `pos` stays 8. Ending exactly at the length is allowed.
    if (start + count > this.data.length) throw new EndOfSettings();
    this.pos = start + count;
    return start;
  }
}

/** The settings file of these values. */
export function encodeSettings(values: SettingsValues): Uint8Array<ArrayBuffer> {
  const bytes: number[] = [];
  // Pushes four numbers that may exceed a byte; the conversion at the end keeps their low 8 bits.
  // 258 is pushed as 0, 0, 1, 258 and stored as 0, 0, 1, 2.
  const int = (value: number) => bytes.push(value >>> 24, value >>> 16, value >>> 8, value);
  int(SETTINGS_VERSION);
  for (const field of SETTINGS_FIELDS) {
    switch (field.kind) {
      case "int":
        int(present(values.numbers[field.name], field));
        break;
      case "boolean":
        bytes.push(present(values.flags[field.name], field) ? 1 : 0);
        break;
      case "intArray":
        // Always writes the schema's count, filling a missing key with -1 and a missing label with
        // an empty text. A shorter list would shift everything that follows when the file is read.
        for (let i = 0; i < field.length; i++) int(values.keyBindKeys[i] ?? -1);
        break;
      case "utfArray":
        for (let i = 0; i < field.length; i++) {
          const label = encodeModifiedUtf8(values.keyBindLabels[i] ?? "");
          bytes.push(label.length >>> 8, label.length);
          for (const byte of label) bytes.push(byte);
        }
        break;
    }
  }
  return Uint8Array.from(bytes);
}

/**
 * Stops a missing value from being written as 0 or false without notice. Only undefined is
 * refused; 0 and false are proper values.
 */
function present<T>(value: T | undefined, field: SettingsField): T {
  if (value === undefined) {
    throw new SettingsFileError(`no value for the ${field.kind} field ${field.name}`);
  }
  return value;
}
