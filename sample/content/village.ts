// Where players arrive.
import type { Place } from "../server/GameSession";

export const village: Place = {
  centre: { x: 406, y: 406 },
  squares: [{ key: [0, 0, 0, 0] }],
  arrival: { x: 32, y: 32 },
  isFree: ({ x, y }) => x >= 12 && y >= 12 && x < 60 && y < 60,
  appearance: () => new Uint8Array(),
};
