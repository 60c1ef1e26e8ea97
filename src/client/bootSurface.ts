import type { PageConfig } from "./pageConfig";

/** Which build a page runs; fixed when the page is made. */
export interface BuildStamp {
  readonly commit: string;
  readonly dirty: boolean;
  readonly number: number;
  readonly builtAt: string;
  readonly label: string;
  readonly id: string;
}

/** The page's start-up screen, which works before the client bundle has loaded. */
export interface BootSurface {
  failed: boolean;
  ready_: boolean;
  readonly stages: string[];
  readonly host: string;
  readonly config: PageConfig | null;
  /** Adds a line to the log and shows it. */
  stage(text: string): void;
  /** Moves the bar; with a text, shows that too. Cheap enough for every tick. */
  progress(percent: number, text?: string): void;
  /** Brings the surface back for good, with the reason. */
  fail(text: string): void;
  /** Hides the surface: the game can be played. */
  ready(): void;
}

declare global {
  interface Window {
    VESTREL_CONFIG?: PageConfig;
    __VESTREL_BUILD__?: BuildStamp;
    __vestrelBoot?: BootSurface;
  }
}
