/*
 * Follows one file through `take` with a clock, an archive and a reader that the test controls. An
 * unreadable copy is discarded and the file stays late; a second bad copy makes it damaged.
 */
import { expect, test } from "vitest";
import { Arrivals } from "../../src/app/Arrivals";

test("a file is late until it comes, and damaged once a second copy can't be read either", () => {
  let now = 0;
  let isLoaded = false;
  let isGood = false;
  let copies = 1;
  const archive = {
    loadFile: () => isLoaded,
    discardGroup: () => {
      copies++;
    },
  };
  const arrivals = new Arrivals(
    () => now,
    () => true,
  );
  const take = () =>
    arrivals.take("map 7", archive, 7, () => {
      if (!isGood) throw new Error("torn");
    });

  expect(take()).toBe("late");
  isLoaded = true;
  expect([take(), copies]).toEqual(["late", 2]);
  // At an unmoved clock a further call discards nothing: copies stays 3 until now is 1000.
  expect([take(), copies]).toEqual(["damaged", 3]);
  // The next copy has a second to come.
  expect([take(), copies]).toEqual(["damaged", 3]);
  expect(arrivals.error("map 7")).toEqual(new Error("torn"));
  isGood = true;
  now = 1000;
  expect([take(), copies]).toEqual(["there", 3]);
  expect(arrivals.error("map 7")).toBeNull();
});
