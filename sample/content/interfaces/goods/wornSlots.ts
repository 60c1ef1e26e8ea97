/** Where each thing is worn; the numbers are those of the places on the body. */
export const WORN_SLOTS = {
  head: 0,
  cape: 1,
  neck: 2,
  weapon: 3,
  body: 4,
  shield: 5,
  legs: 7,
  hands: 9,
  feet: 10,
  ring: 12,
  ammunition: 13,
} as const;

export type WornSlot = keyof typeof WORN_SLOTS;
