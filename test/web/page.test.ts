import { expect, test } from "vitest";
import { pageConfig } from "../../tools/settings";
import { cacheUpstream, productionRefusal } from "../../web/page";
import { bridgeAddress } from "../../web/transport";

const config = pageConfig({});

test.each([
  ["vestrel.example", undefined, "vestrel.example"],
  [" EU.Vestrel.Example ", undefined, " EU.Vestrel.Example "],
  ["203.0.113.10", undefined, "203.0.113.10"],
  ["localhost", "cache.vestrel.example", "cache.vestrel.example"],
  ["notvestrel.example", undefined, null],
  ["localhost", " ", null],
])("host %j with cache host %j is refused for %j", (host, ar5Host, refused) => {
  const page = { ...config, host, ...(ar5Host !== undefined && { ar5Host }) };
  const refusal = productionRefusal(page);
  if (refused === null) expect(refusal).toBeNull();
  else expect(refusal).toContain(`PRODUCTION (${refused}) without production consent.`);
  expect(productionRefusal({ ...page, allowProduction: true })).toBeNull();
  // Only the boolean is a consent, whatever a hand-written page says.
  const claimed = JSON.parse('{"allowProduction":"true"}');
  expect(productionRefusal({ ...page, ...claimed })).toBe(refusal);
});

test("the cache server is the game server where none is named", () => {
  const game = { ...config, host: "game.test", port: 5 };
  expect(cacheUpstream({ ...game, ar5Host: " ", ar5Port: 0 })).toEqual({
    ar5Host: "game.test",
    ar5Port: 5,
  });
  expect(cacheUpstream({ ...game, ar5Host: "cache.test", ar5Port: 6 })).toEqual({
    ar5Host: "cache.test",
    ar5Port: 6,
  });
});

test("a bridge given as a path is on the page's own server", () => {
  expect(bridgeAddress("/bridge", "https://play.test/game/?x")).toBe("wss://play.test/bridge");
  expect(bridgeAddress("ws://other.test:1/b", "https://play.test/")).toBe("ws://other.test:1/b");
  // The cache server's path goes behind it.
  expect(bridgeAddress("wss://other.test", "https://play.test/")).toBe("wss://other.test");
});

test("a setting that is no number is refused by its name", () => {
  expect(() => pageConfig({ VESTREL_PORT: "many" })).toThrow(
    'VESTREL_PORT is not a whole number: "many"',
  );
});
