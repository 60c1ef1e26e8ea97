/*
 * Has a Presence follow a change of appearance and then a plain step, and checks that a later
 * arrival is told the newer appearance and not the first.
 */
import { expect, test } from "vitest";
import { Presence } from "../../sample/server/world/Presence";

test("whoever comes later sees players in what they wear by then", () => {
  const spot = { x: 10, y: 10, plane: 0 };
  const [bareheaded, inHat] = [Uint8Array.of(1), Uint8Array.of(2)];
  const presence = new Presence(1, { appearance: bareheaded }, spot);
  presence.follow(spot, { news: { appearance: inHat } }, undefined);
  presence.follow(spot, { steps: [] }, undefined);
  expect(presence.arriveNear(spot).news).toEqual({ appearance: inHat });
});
