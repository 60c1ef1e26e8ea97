// Linear algebra by the book, in double precision: rows of four, for row vectors.
import type { Random } from "./random";

export type Rows = readonly (readonly number[])[];

export const rowsOf = (values: ArrayLike<number>): Rows =>
  [0, 1, 2, 3].map((row) => Array.from(values).slice(4 * row, 4 * row + 4));

export const product = (a: Rows, b: Rows): Rows =>
  a.map((row) => b[0].map((_, column) => row.reduce((sum, v, k) => sum + v * b[k][column], 0)));

export const identity: Rows = [0, 1, 2, 3].map((row) => [0, 1, 2, 3].map((k) => +(k === row)));

export function determinant(rows: Rows): number {
  if (rows.length === 1) return rows[0][0];
  return rows[0].reduce((sum, value, column) => {
    const minor = rows.slice(1).map((row) => row.filter((_, k) => k !== column));
    return sum + (column % 2 === 0 ? value : -value) * determinant(minor);
  }, 0);
}

/** The rotation about one of the axes x, y and z. */
export function turn(axis: number, radians: number): Rows {
  const [from, to] = [(axis + 1) % 3, (axis + 2) % 3];
  const rows = identity.map((row) => [...row]);
  rows[from][from] = Math.cos(radians);
  rows[to][to] = Math.cos(radians);
  rows[from][to] = Math.sin(radians);
  rows[to][from] = -Math.sin(radians);
  return rows;
}

export const stretch = (x: number, y: number, z: number): Rows =>
  identity.map((row, k) => row.map((value) => value * [x, y, z, 1][k]));

export function moved(rows: Rows, [x, y, z]: readonly number[]): Rows {
  return [...rows.slice(0, 3), [x, y, z, 1]];
}

/** From -range to range. */
export const realBetween = ({ word }: Random, range: number): number =>
  (word() / 2 ** 31 - 1) * range;

/** The greatest difference between elements, as a share of the greatest element (or of 1). */
export function deviation(values: ArrayLike<number>, rows: Rows): number {
  const expected = rows.flat();
  const size = Math.max(1, ...expected.map(Math.abs));
  return Math.max(...expected.map((value, k) => Math.abs(values[k] - value))) / size;
}
