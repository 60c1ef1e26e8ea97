import { expect, test } from "vitest";
import { RegionForecast } from "../../src/world/RegionForecast";

/** A player on a tile of the scene around chunk (400, 400). */
const at = (x: number, y: number) => ({
  regionX: 400,
  regionY: 400,
  localPlayer: { pathX: [x], pathY: [y] },
});

test("the scene will move to where the player is going, as far as it did the last time", () => {
  const forecast = new RegionForecast();
  expect(forecast.next(at(52, 52))).toBeNull();
  expect(forecast.next(at(70, 60))).toEqual({ regionX: 403, regionY: 401 });
  expect(forecast.next(at(50, 33))).toEqual({ regionX: 400, regionY: 397 });

  // This server lets players come nearer to the edge.
  forecast.note({ regionX: 395, regionY: 401 });
  forecast.note({ regionX: 400, regionY: 400 });
  expect(forecast.next(at(70, 60))).toBeNull();
  expect(forecast.next(at(80, 60))).toEqual({ regionX: 405, regionY: 401 });

  // A journey tells nothing.
  forecast.note({ regionX: 300, regionY: 400 });
  expect(forecast.next(at(80, 60))).toEqual({ regionX: 405, regionY: 401 });
});
