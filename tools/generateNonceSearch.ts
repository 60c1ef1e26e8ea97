// Writes src/protocol/generated/searchNonce.ts, the inner loop of the login's proof of work:
// `npx tsx tools/generateNonceSearch.ts`.
//
// It runs an ordinary SHA-256 over names instead of numbers and writes down each step. A step that
// doesn't depend on the nonce goes before the loop, so an attempt costs only what really changes,
// and all of it in local variables. That is over twice as fast as hashing the block anew.
import { execFileSync } from "node:child_process";
import { writeFileSync } from "node:fs";
import { INIT, K } from "../src/io/sha256";

interface Term {
  /** A name, or the number itself where it is always the same. */
  readonly text: string;
  /** Depends on the nonce. */
  readonly live: boolean;
}

const before: string[] = [];
const loop: string[] = [];

const fixed = (text: string | number): Term => ({ text: String(text), live: false });

/** Names the value of an expression over `inputs`, or works it out where they are all numbers. */
function name(label: string, text: string, inputs: readonly Term[]): Term {
  if (inputs.every((input) => !Number.isNaN(Number(input.text)))) {
    return fixed(new Function(`return ${text}`)());
  }
  const live = inputs.some((input) => input.live);
  (live ? loop : before).push(`const ${label} = ${text};`);
  return { text: label, live };
}

/** A 32-bit sum; what stays the same in it is added up once. */
function sum(label: string, ...terms: readonly Term[]): Term {
  const chain = (list: readonly Term[]) =>
    list.map((term) => term.text).reduce((total, text) => `((${total} + ${text}) | 0)`);
  const still = terms.filter((term) => !term.live && term.text !== "0");
  const live = terms.filter((term) => term.live);
  if (live.length === 0) return name(label, chain(terms), terms);
  if (still.length < 2) return name(label, chain([...still, ...live]), live);
  return name(label, chain([name(`${label}Fixed`, chain(still), still), ...live]), live);
}

const rotr = (x: string, bits: number) => `((${x} >>> ${bits}) | (${x} << ${32 - bits}))`;

/** Three rotations XORed; a fourth number makes the last one a shift. */
function sigma(label: string, x: Term, a: number, b: number, c: number, shift = false): Term {
  const last = shift ? `(${x.text} >>> ${c})` : rotr(x.text, c);
  return name(label, `${rotr(x.text, a)} ^ ${rotr(x.text, b)} ^ ${last}`, [x]);
}

// The message: the challenge, the nonce (its upper half is always 0) and the padding.
const words: Term[] = [
  fixed("high"),
  fixed("low"),
  fixed(0),
  { text: "nonce", live: true },
  fixed(0x80000000 | 0),
  ...Array<Term>(10).fill(fixed(0)),
  fixed(16 * 8),
];

/** The next word of the message schedule. */
function expand(i: number): Term {
  const x = sigma(`x${i}`, words[i - 15], 7, 18, 3, true);
  const y = sigma(`y${i}`, words[i - 2], 17, 19, 10, true);
  return sum(`w${i}`, words[i - 16], words[i - 7], x, y);
}

let [a, b, c, d, e, f, g, h] = Array.from(INIT, fixed);
for (let i = 0; i < 64; i++) {
  if (i >= 16) words.push(expand(i));
  const s1 = sigma(`p${i}`, e, 6, 11, 25);
  const choice = name(`q${i}`, `${g.text} ^ (${e.text} & (${f.text} ^ ${g.text}))`, [e, f, g]);
  const t1 = sum(`t${i}`, h, fixed(K[i]), words[i], choice, s1);
  const s0 = sigma(`r${i}`, a, 2, 13, 22);
  const majority = name(
    `s${i}`,
    `${b.text} ^ ((${a.text} ^ ${b.text}) & (${b.text} ^ ${c.text}))`,
    [a, b, c],
  );
  const next = sum(`a${i}`, t1, majority, s0);
  // Only the first word of the digest is looked at, so the last round needs no new `e`.
  [a, b, c, d, e, f, g, h] = [next, a, b, c, i < 63 ? sum(`e${i}`, d, t1) : e, e, f, g];
}

const path = `${import.meta.dirname}/../src/protocol/generated/searchNonce.ts`;
writeFileSync(
  path,
  `// Written by tools/generateNonceSearch.ts; change that and run it again.

/**
 * The first nonce from 1 to \`budget\` (below 2^32) for which the SHA-256 digest of the challenge
 * and the nonce starts with \`bits\` (1 to 32) zero bits, or 0 when there is none.
 */
export function searchNonce(high: number, low: number, bits: number, budget: number): number {
  const shift = 32 - bits;
  ${before.join("\n")}
  for (let nonce = 1; nonce <= budget; nonce++) {
    ${loop.join("\n")}
    if (((${a.text} + ${INIT[0]}) | 0) >>> shift === 0) return nonce;
  }
  return 0;
}
`,
);
execFileSync("npx", ["biome", "check", "--write", path], { stdio: "inherit" });
