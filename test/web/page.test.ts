/*
 * Checks the settings a page is built with and the rules drawn from them: which hosts need
 * consent, where the cache and the bridge are found, what the security policy lets the page reach,
 * and which values are turned down. Each test starts from the default settings and changes only
 * what it is about.
 */
import { expect, test } from "vitest";
import { securityPolicy } from "../../tools/securityPolicy";
import { pageConfig } from "../../tools/settings";
import { cacheUpstream, productionRefusal } from "../../web/page";
import { bridgeAddress } from "../../web/transportChoice";

const config = pageConfig({});
const PAGE = "http://localhost:8080/";

// Capitals, spaces around the name and a dot at its end don't hide a production host, and the
// message quotes the name as it was written. A cache host counts too. A name that merely ends in
// the same letters isn't a match, and a blank cache host is none.
test.each([
  ["vestrel.example", undefined, "vestrel.example"],
  [" EU.Vestrel.Example ", undefined, " EU.Vestrel.Example "],
  ["203.0.113.10", undefined, "203.0.113.10"],
  ["localhost", "cache.vestrel.example", "cache.vestrel.example"],
  ["play.vestrel.example.", undefined, "play.vestrel.example."],
  ["notvestrel.example", undefined, null],
  ["localhost", " ", null],
])("host %j with cache host %j is refused for %j", (host, ar5Host, refused) => {
  // Leaves the property out where there is no cache host, instead of setting it to undefined.
  const page = { ...config, host, ...(ar5Host !== undefined && { ar5Host }) };
  const refusal = productionRefusal(page, PAGE);
  if (refused === null) expect(refusal).toBeNull();
  else expect(refusal).toContain(`PRODUCTION (${refused}) without production consent.`);
  expect(productionRefusal({ ...page, allowProduction: true }, PAGE)).toBeNull();
  // Only the boolean is a consent, whatever a hand-written page says.
  const claimed = JSON.parse('{"allowProduction":"true"}');
  expect(productionRefusal({ ...page, ...claimed }, PAGE)).toBe(refusal);
});

// A path is judged by the page's own address, so "/bridge" is refused on the production site and
// accepted on localhost.
test.each([
  ["wss://play.vestrel.example/bridge", PAGE, true],
  ["/bridge", "https://play.vestrel.example/", true],
  ["/bridge", PAGE, false],
])("a page whose bridge is %j at %j is refused: %j", (bridgeUrl, pageUrl, refused) => {
  expect(productionRefusal({ ...config, bridgeUrl }, pageUrl) !== null).toBe(refused);
});

test("the cache server is the game server where none is named", () => {
  const game = { ...config, host: "game.test", port: 5 };
  // A blank name and port 0 both mean that none was given.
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
  // The scheme turns from https into wss, and the page's folder and query are dropped, since the
  // path starts at the root.
  expect(bridgeAddress("/bridge", "https://play.test/game/?x")).toBe("wss://play.test/bridge");
  expect(bridgeAddress("ws://other.test:1/b", "https://play.test/")).toBe("ws://other.test:1/b");
  // The cache server's path goes behind it.
  expect(bridgeAddress("wss://other.test", "https://play.test/")).toBe("wss://other.test");
});

// The policy names the bridge's origin without its path, with https turned into wss. It has no
// form for an IPv6 host, so there the whole ws scheme is allowed.
test.each([
  ["/bridge", "connect-src 'self';"],
  ["https://play.test:5/bridge", "connect-src 'self' wss://play.test:5;"],
  ["ws://[::1]:5/bridge", "connect-src 'self' ws:;"],
])("the page may reach its own server and the bridge at %s", (bridgeUrl, rule) => {
  expect(securityPolicy({ bridgeUrl })).toContain(rule);
});

// The ports 0 and 65536 lie just outside the range. Hexadecimal is refused for the modulus and
// accepted for the seed tag.
test.each([
  ["VESTREL_PORT", "a port number", ["many", "0", "65536"], "65535"],
  // An address would get past the list of production hosts.
  ["VESTREL_HOST", "a host name or address", ["http://vestrel.example/", "game.test:5"], "::1"],
  ["VESTREL_BRIDGE", "a web address or a path", ["bridge.test:8080", "http://"], "wss://a.test/b"],
  ["VESTREL_LOGIN_MODULUS", "a number in decimal", ["0xabc"], "1234"],
  ["VESTREL_LOGIN_SEED_TAG", "a whole number", ["1.5"], "0xabc"],
  ["VESTREL_LINK_VOTE", "a web address", ["vote.test", "javascript:alert()"], "https://vote.test"],
])("%s must be %s", (name, form, wrong, right) => {
  for (const value of wrong) {
    expect(() => pageConfig({ [name]: value })).toThrow(`${name} is not ${form}: "${value}"`);
  }
  // Passes by not throwing.
  pageConfig({ [name]: right });
});
