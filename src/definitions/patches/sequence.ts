/*
 * Overwrites the hands or the priority of a few animations, looked up by id. An id without an
 * entry leaves its record untouched, since Object.assign skips undefined. It must run after
 * decoding, which writes the same fields.
 */
import { HAND_ITEM_BASE, type SequenceDefinition } from "../sequence";

const KEEP_HAND = -1;

type SequencePatch = Readonly<
  Partial<Pick<SequenceDefinition, "forcedPriority" | "leftHandItem" | "rightHandItem">>
>;

/** Corrections of vintage animations. */
const SEQUENCE_PATCHES: ReadonlyMap<number, SequencePatch> = new Map([
  [5061, { leftHandItem: KEEP_HAND, rightHandItem: HAND_ITEM_BASE + 42_926 }],
  [2117, { leftHandItem: KEEP_HAND, rightHandItem: HAND_ITEM_BASE + 43_241 }],
  [426, { forcedPriority: 7, leftHandItem: KEEP_HAND, rightHandItem: KEEP_HAND }],
]);

export function applySequencePatches(definition: SequenceDefinition, id: number): void {
  Object.assign(definition, SEQUENCE_PATCHES.get(id));
}
