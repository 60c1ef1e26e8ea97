// Writes src/rendering/models/poses/generated/floatMath.ts, the matrix arithmetic of skeletal animation:
// `npx tsx tools/generateFloatMath.ts`.
//
// Poses end in whole-number coordinates, so the last bit of a sum can move a vertex. Every step is
// therefore rounded to single precision, in the order in which the sums stand here; no two ways to
// write the same sum are equal.
import { execFileSync } from "node:child_process";
import { writeFileSync } from "node:fs";

/** For each element of a product: in which order its four products are added up. */
const PRODUCT_ORDER = [
  ["2103", "3201", "2103", "3201"],
  ["3012", "3012", "3102", "3210"],
  ["1023", "2013", "0123", "3210"],
  ["3102", "0123", "2103", "3012"],
];

/** The elements that turn a vector, from products of the quaternion's parts. */
const ROTATION: Readonly<Record<number, string>> = {
  0: "ww + xx - zz - yy",
  1: "wz + xy + xy + wz",
  2: "zx - yw - yw + zx",
  4: "xy + (xy - wz - wz)",
  5: "ww + yy - xx - zz",
  6: "wx + wx + zy + zy",
  8: "zx + yw + zx + yw",
  9: "zy + (zy - wx - wx)",
  10: "zz + ww - yy - xx",
};

// From here on a number stands for the element of that number.

const DETERMINANT = [
  "10*0*5*15 - 5*0*11*14 - 15*9*0*6",
  "13*6*0*11 + d + 14*0*7*9 - 13*7*0*10 - 15*4*1*10",
  "14*1*4*11 + d + 1*6*8*15 - 12*11*1*6 - 14*8*1*7",
  "15*4*2*9 + 12*1*7*10 + d - 13*11*2*4 - 15*5*2*8",
  "13*8*7*2 + 12*5*2*11 + d - 7*2*9*12 - 14*9*4*3",
  "10*4*3*13 + d + 14*3*5*8 - 12*3*5*10 - 8*6*3*13 + 12*3*6*9",
];

const COFACTORS = [
  "15*10*5 - 11*5*14 - 9*6*15 + 13*11*6 + 14*9*7 - 13*7*10",
  "13*3*10 + (14*1*11 - 1*10*15 + 2*9*15 - 13*2*11 - 14*9*3)",
  "13*2*7 + (1*6*15 - 14*7*1 - 5*2*15) + 3*5*14 - 13*6*3",
  "11*2*5 + 7*1*10 - 1*6*11 - 9*7*2 - 10*3*5 + 3*6*9",
  "15*6*8 - 4*10*15 + 11*4*14 - 11*6*12 - 14*8*7 + 12*10*7",
  "14*3*8 + 15*0*10 - 14*11*0 - 8*2*15 + 2*11*12 - 10*3*12",
  "6*3*12 + (15*2*4 + 14*7*0 - 15*0*6 - 2*7*12 - 3*4*14)",
  "4*3*10 + 0*6*11 - 0*7*10 - 4*2*11 + 8*7*2 - 3*6*8",
  "15*9*4 - 4*11*13 - 15*5*8 + 5*11*12 + 13*8*7 - 12*7*9",
  "9*3*12 + (-9*0*15 + 13*11*0 + 1*8*15 - 11*1*12 - 13*3*8)",
  "5*0*15 - 7*0*13 - 15*4*1 + 12*1*7 + 3*4*13 - 12*5*3",
  "8*5*3 + (9*7*0 - 11*0*5 + 11*1*4 - 7*1*8 - 9*4*3)",
  "6*9*12 + (14*8*5 - 14*4*9 + 13*10*4 - 10*5*12 - 13*8*6)",
  "2*8*13 + 12*10*1 + (9*0*14 - 13*0*10 - 8*1*14) - 9*2*12",
  "13*0*6 - 0*5*14 + 14*4*1 - 12*6*1 - 13*4*2 + 2*5*12",
  "5*0*10 - 6*0*9 - 4*1*10 + 8*1*6 + 2*4*9 - 5*2*8",
];

const elements = Array.from({ length: 16 }, (_, element) => element);
const lines = <T>(items: Iterable<T>, line: (item: T, at: number) => string): string =>
  Array.from(items, line).join("\n");
const load = (array: string): string =>
  lines(elements, (element) => `const ${array}${element} = ${array}[${element}];`);
/** A formula over the elements of `a`, each step rounded. */
const ofA = (formula: string): string => rounded(formula.replace(/\d+/g, "a$&"));

/** Wraps every operation of a formula in a rounding, from left to right. */
function rounded(formula: string): string {
  const tokens = formula.match(/\w+|[-+*()]/g) ?? [];
  const accept = (...wanted: string[]) =>
    wanted.includes(tokens[0] ?? "") ? tokens.shift() : undefined;

  const chain = (operand: () => string, ...operators: string[]): string => {
    let result = operand();
    for (let operator = accept(...operators); operator; operator = accept(...operators)) {
      result = `f(${result} ${operator} ${operand()})`;
    }
    return result;
  };
  const factor = (): string => {
    if (!accept("(")) return tokens.shift() ?? "";
    const inner = sum();
    accept(")");
    return inner;
  };
  const product = (): string => (accept("-") ? `-${product()}` : chain(factor, "*"));
  const sum = (): string => chain(product, "+", "-");
  return sum();
}

const productElement = (element: number): string => {
  const [row, column] = [element >> 2, element & 3];
  const terms = [...PRODUCT_ORDER[row][column]].map(
    (k) => `a${4 * row + Number(k)}*b${4 * Number(k) + column}`,
  );
  return rounded(terms.join(" + "));
};

const path = `${import.meta.dirname}/../src/rendering/models/poses/generated/floatMath.ts`;
writeFileSync(
  path,
  `// Written by tools/generateFloatMath.ts; change that and run it again.
//
// Matrices are rows of four for row vectors: the translation stands in elements 12 to 14.

const f = Math.fround;

interface Quaternion {
  x: number;
  y: number;
  z: number;
  w: number;
}

/** out = a × b, which does \`a\` first. \`out\` may be one of them. */
export function matrixMultiply(out: Float32Array, a: Float32Array, b: Float32Array): void {
  ${load("a")}
  ${load("b")}
  ${lines(elements, (element) => `out[${element}] = ${productElement(element)};`)}
}

/** Writes the quaternion's rotation and leaves the other seven elements alone. */
export function matrixFromQuaternion(
  out: Float32Array,
  { x, y, z, w }: Readonly<Quaternion>,
): void {
  ${lines(["ww", "wx", "yw", "wz", "xx", "xy", "zx", "yy", "zy", "zz"], (name) => `const ${name} = f(${name[0]} * ${name[1]});`)}
  ${lines(Object.entries(ROTATION), ([element, formula]) => `out[${element}] = ${rounded(formula)};`)}
}

export function matrixDeterminant(a: Float32Array): number {
  ${load("a")}
  ${lines(DETERMINANT, (formula, at) => `${at === 0 ? "let " : ""}d = ${ofA(formula)};`)}
  return d;
}

/** Without a look at the determinant: a matrix of determinant 0 gives infinities and NaNs. */
export function matrixInvert(out: Float32Array, a: Float32Array): void {
  const scale = f(1 / matrixDeterminant(a));
  ${load("a")}
  ${lines(COFACTORS, (formula, element) => `out[${element}] = f(${ofA(formula)} * scale);`)}
}

/** Turns \`t\` further by \`o\`: in the usual order of factors, t = o · t. */
export function quaternionMultiply(t: Quaternion, o: Readonly<Quaternion>): void {
  const { x: tx, y: ty, z: tz, w: tw } = t;
  const { x: ox, y: oy, z: oz, w: ow } = o;
  t.x = ${rounded("ox*tw + ow*tx + oy*tz - oz*ty")};
  t.y = ${rounded("oz*tx + tw*oy + (ty*ow - tz*ox)")};
  t.z = ${rounded("ox*ty + ow*tz - tx*oy + oz*tw")};
  t.w = ${rounded("ow*tw - ox*tx - ty*oy - oz*tz")};
}
`,
);
execFileSync("npx", ["biome", "check", "--write", path], { stdio: "inherit" });
