import type { LoginProtocol } from "../protocol/loginProtocol";
import type { LoginLink } from "../ui/login/loginArt";

/** The same, and the one under the chat box. */
export type PageLink = LoginLink | "report";

/** Beside the client's page: what to do about abuse, where no address says it better. */
export const REPORT_PAGE = "report.html";

/** What the build writes into the page as `VESTREL_CONFIG`. */
export interface PageConfig {
  readonly bridgeUrl: string;
  readonly host: string;
  readonly port: number;
  /** The cache server, where it isn't the game server. */
  readonly ar5Host?: string;
  readonly ar5Port?: number;
  /** Consent to play on a production host: nothing but `true` counts. */
  readonly allowProduction?: boolean;
  /** `false` says that the page ships no pictures of the dark skin, and spares asking for each. */
  readonly darkTheme?: boolean;
  /** The name under which a tester gate admitted the page. */
  readonly tester?: string;
  readonly login: LoginProtocol;
  /** Addresses behind the buttons; a button without one does nothing. */
  readonly links: Partial<Record<PageLink, string>>;
}
