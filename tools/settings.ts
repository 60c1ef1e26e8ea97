// The build's settings: environment variables, turned into the page configuration. A value that can't
// work is refused here, where its name can be told, and not by the page in front of a player.
import { isIPv6 } from "node:net";
import type { PageConfig, PageLink } from "../src/client/pageConfig";

export type Environment = Readonly<Record<string, string | undefined>>;

/** A setting that can't work; its message is all that the builder needs. */
export class SettingError extends Error {
  override readonly name = "SettingError";
}

/** Ends a program that builds the page with a plain sentence, where a setting is to blame. */
export function endOnSettingError(error: unknown): never {
  if (!(error instanceof SettingError)) throw error;
  console.error(error.message);
  process.exit(1);
}

const LINKS: readonly PageLink[] = ["website", "forums", "community", "vote", "store", "report"];

const FORMS = {
  "a whole number": (value) => Number.isInteger(Number(value)),
  "a port number": (value) => /^[1-9]\d{0,4}$/.test(value) && Number(value) < 65536,
  "a host name or address": (value) => /^[^\s/:]+$/.test(value) || isIPv6(value),
  "a number in decimal": (value) => /^\d+$/.test(value),
  "a web address": (value) => hasProtocol(value, /^https?:$/),
  "a web address or a path": (value) => hasProtocol(value, /^(http|ws)s?:$/, "http://localhost"),
} as const satisfies Record<string, (value: string) => boolean>;

/** Reads the page configuration from the environment; the README lists the variables. */
export function pageConfig(env: Environment): PageConfig {
  const text = (name: string, form: keyof typeof FORMS, fallback = "") => {
    const given = env[name]?.trim();
    if (!given) return fallback;
    if (!FORMS[form](given)) throw new SettingError(`${name} is not ${form}: "${given}"`);
    return given;
  };
  const integer = (name: string, fallback: number) =>
    Number(text(name, "a whole number", String(fallback)));

  const cacheHost = text("VESTREL_CACHE_HOST", "a host name or address");
  const cachePort = text("VESTREL_CACHE_PORT", "a port number");
  return {
    bridgeUrl: text("VESTREL_BRIDGE", "a web address or a path", "/bridge"),
    host: text("VESTREL_HOST", "a host name or address", "localhost"),
    port: Number(text("VESTREL_PORT", "a port number", "43594")),
    ...(cacheHost !== "" && { ar5Host: cacheHost }),
    ...(cachePort !== "" && { ar5Port: Number(cachePort) }),
    allowProduction: env["VESTREL_ALLOW_PRODUCTION"]?.trim() === "yes",
    login: {
      rsa: { modulus: text("VESTREL_LOGIN_MODULUS", "a number in decimal"), exponent: 65537 },
      nameMask: integer("VESTREL_LOGIN_NAME_MASK", 0),
      seedTag: integer("VESTREL_LOGIN_SEED_TAG", 0),
      endTag: integer("VESTREL_LOGIN_END_TAG", 0),
      inboundSeedOffset: integer("VESTREL_CIPHER_OFFSET", 50),
    },
    links: Object.fromEntries(
      LINKS.map(
        (link) => [link, text(`VESTREL_LINK_${link.toUpperCase()}`, "a web address")] as const,
      ).filter(([, address]) => address !== ""),
    ),
  };
}

function hasProtocol(value: string, protocol: RegExp, base?: string): boolean {
  return URL.canParse(value, base) && protocol.test(new URL(value, base).protocol);
}
