// The build's settings: environment variables, turned into the page configuration.
import type { LoginLink, PageConfig } from "../src/core/pageConfig";

export type Environment = Readonly<Record<string, string | undefined>>;

const LINKS: readonly LoginLink[] = ["website", "forums", "community", "vote", "store"];

/** Reads the page configuration from the environment; the README lists the variables. */
export function pageConfig(env: Environment): PageConfig {
  const text = (name: string, fallback = "") => env[name]?.trim() || fallback;
  const integer = (name: string, fallback: number) => {
    const given = text(name);
    const value = given === "" ? fallback : Number(given);
    if (!Number.isInteger(value)) throw new Error(`${name} is not a whole number: "${given}"`);
    return value;
  };
  const cacheHost = text("VESTREL_CACHE_HOST");
  const cachePort = integer("VESTREL_CACHE_PORT", 0);
  return {
    bridgeUrl: text("VESTREL_BRIDGE", "/bridge"),
    host: text("VESTREL_HOST", "localhost"),
    port: integer("VESTREL_PORT", 43594),
    ...(cacheHost !== "" && { ar5Host: cacheHost }),
    ...(cachePort > 0 && { ar5Port: cachePort }),
    allowProduction: text("VESTREL_ALLOW_PRODUCTION") === "yes",
    login: {
      rsa: { modulus: text("VESTREL_LOGIN_MODULUS"), exponent: 65537 },
      nameMask: integer("VESTREL_LOGIN_NAME_MASK", 0),
      seedTag: integer("VESTREL_LOGIN_SEED_TAG", 0),
      endTag: integer("VESTREL_LOGIN_END_TAG", 0),
      inboundSeedOffset: integer("VESTREL_CIPHER_OFFSET", 50),
    },
    links: Object.fromEntries(
      LINKS.map((link) => [link, text(`VESTREL_LINK_${link.toUpperCase()}`)] as const).filter(
        ([, address]) => address !== "",
      ),
    ),
  };
}
