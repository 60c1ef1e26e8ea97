// The ways in which a test can make the world misbehave. All may change while it runs.

export type StreamKind = "cache" | "game";

export interface Faults {
  /** Sends every byte as a message of its own. */
  singleBytes: boolean;
  /** Milliseconds that every message waits before it goes out. */
  delay: number;
  /** Breaks off the first stream of this kind that has sent so many more bytes; happens once. */
  cut: { readonly stream: StreamKind; readonly after: number } | null;
  /** Damages a group in the next so many answers that carry it. */
  corrupt: { readonly archive: number; readonly group: number; readonly times: number } | null;
  /** Answers every login with this code, whatever the password. */
  refuse: number | null;
  /** Turns every client away from the cache with this status. */
  refuseCache: number | null;
  /** Asks for this text with a picture of it before every login. */
  captcha: string | null;
  /** Asks for a real proof of work, which takes a client seconds, in place of the easiest one. */
  hardWork: boolean;
}

export const noFaults = (): Faults => ({
  singleBytes: false,
  delay: 0,
  cut: null,
  corrupt: null,
  refuse: null,
  refuseCache: null,
  captcha: null,
  hardWork: false,
});
