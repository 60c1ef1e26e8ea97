/**
 * A record of stages or ports that lacks nothing but what this page has no use for. The client leaves out what
 * is missing without a word, so that here, what was forgotten must not compile. What only another host gives is
 * named as unused.
 */
export type Complete<Ports, Unused extends keyof Ports = never> = Required<Omit<Ports, Unused>>;
