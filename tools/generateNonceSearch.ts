// Writes src/protocol/generated/searchNonce.ts, the inner loop of the login's proof of work:
// `npx tsx tools/generateNonceSearch.ts`.
//
// It runs an ordinary SHA-256 over texts instead of numbers and writes down each step. A step that
// doesn't depend on the nonce goes before the loop, so an attempt costs only what really changes,
// and all of it in a few local variables.
import { execFileSync } from "node:child_process";
import { writeFileSync } from "node:fs";
import { INIT, K } from "../src/io/sha256";

/** An expression of the generated code. */
interface Term {
  readonly text: string;
  /** Depends on the nonce. */
  readonly live: boolean;
}

const before: string[] = [];
const loop: string[] = [];
const variables = new Set<string>();

const fixed = (value: string | number): Term => ({ text: String(value), live: false });
const isNumber = ({ text }: Term) => !Number.isNaN(Number(text));

/** An expression over `inputs`, worked out here where they are all numbers. */
function term(text: string, ...inputs: readonly Term[]): Term {
  if (inputs.every(isNumber)) return fixed(new Function(`return ${text}`)());
  return { text: `(${text})`, live: inputs.some(({ live }) => live) };
}

/** Keeps a value: in a variable of the loop, or before it in a constant. */
function keep(variable: string, value: Term): Term {
  if (isNumber(value)) return value;
  if (!value.live) {
    const name = `k${before.length}`;
    before.push(`const ${name} = ${value.text};`);
    return fixed(name);
  }
  variables.add(variable);
  loop.push(`${variable} = ${value.text};`);
  return { text: variable, live: true };
}

/** A 32-bit sum; what stays the same in it is added up before the loop. */
function sum(...terms: readonly Term[]): Term {
  const add = (a: Term, b: Term) => term(`${a.text} + ${b.text} | 0`, a, b);
  const parts = terms.filter(({ text }) => text !== "0");
  if (parts.length === 0) return fixed(0);
  const still = parts.filter(({ live }) => !live);
  if (still.length < 2 || still.length === parts.length) return parts.reduce(add);
  const hoisted = keep("", still.reduce(add));
  return parts.filter(({ live }) => live).reduce(add, hoisted);
}

const rotr = (x: string, bits: number) => `(${x} >>> ${bits} | ${x} << ${32 - bits})`;
const rotations = (x: Term, a: number, b: number, c: number) =>
  term(`${rotr(x.text, a)} ^ ${rotr(x.text, b)} ^ ${rotr(x.text, c)}`, x);
const rotationsAndShift = (x: Term, a: number, b: number, c: number) =>
  term(`${rotr(x.text, a)} ^ ${rotr(x.text, b)} ^ ${x.text} >>> ${c}`, x);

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

/** The next word of the message schedule, in the place of the one that is used up. */
function expand(i: number): Term {
  const x = rotationsAndShift(words[i - 15], 7, 18, 3);
  const y = rotationsAndShift(words[i - 2], 17, 19, 10);
  return keep(`w${i % 16}`, sum(words[i - 16], words[i - 7], x, y));
}

let [a, b, c, d, e, f, g, h] = Array.from(INIT, fixed);
for (let i = 0; i < 64; i++) {
  if (i >= 16) words.push(expand(i));
  const choice = term(`${g.text} ^ ${e.text} & (${f.text} ^ ${g.text})`, e, f, g);
  const majority = term(`${a.text} & (${b.text} ^ ${c.text}) ^ ${b.text} & ${c.text}`, a, b, c);
  const t = keep("t", sum(h, words[i], fixed(K[i]), choice, rotations(e, 6, 11, 25)));
  // Only the first word of the digest is looked at, so the last round needs no new `e`.
  const nextE = i < 63 ? keep(`e${i % 4}`, sum(d, t)) : e;
  const nextA = keep(`a${i % 4}`, sum(t, majority, rotations(a, 2, 13, 22)));
  [a, b, c, d, e, f, g, h] = [nextA, a, b, c, nextE, e, f, g];
}

const path = `${import.meta.dirname}/../src/protocol/generated/searchNonce.ts`;
writeFileSync(
  path,
  `// Written by tools/generateNonceSearch.ts; change that and run it again.

/**
 * The smallest nonce from \`first\` to \`last\` (below 2^32) for which the SHA-256 digest of the
 * challenge and the nonce starts with \`bits\` (1 to 32) zero bits, or 0 when there is none.
 */
export function searchNonce(
  high: number,
  low: number,
  bits: number,
  first: number,
  last: number,
): number {
  const shift = 32 - bits;
  ${before.join("\n")}
  ${[...variables].map((name) => `let ${name} = 0;`).join("\n")}
  for (let nonce = first; nonce <= last; nonce++) {
    ${loop.join("\n")}
    if (${sum(a, fixed(INIT[0])).text} >>> shift === 0) return nonce;
  }
  return 0;
}
`,
);
execFileSync("npx", ["biome", "check", "--write", path], { stdio: "inherit" });
