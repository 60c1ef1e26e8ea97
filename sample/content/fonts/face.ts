// Bitmap faces, drawn as sheets of text. A sheet's first line names its glyphs; in every line below,
// each of them has one group of dots and hashes. Rows that a sheet leaves out at the end are empty.

export interface Glyph {
  readonly width: number;
  /** From the top of the face down; "#" is ink. */
  readonly rows: readonly string[];
}

export interface Face {
  /** Rows above the line that letters stand on. */
  readonly above: number;
  readonly glyphs: ReadonlyMap<string, Glyph>;
}

export function face(above: number, sheets: readonly string[]): Face {
  const glyphs = new Map<string, Glyph>();
  for (const sheet of sheets) {
    const [names, ...lines] = sheet.split("\n").map((line) => line.trim().split(/\s+/));
    for (const line of lines) {
      if (line.length !== names.length) {
        throw new Error(`a row of the glyphs ${names.join("")} has ${line.length} groups`);
      }
    }
    names.forEach((name, column) => {
      const rows = lines.map((line) => line[column]);
      const width = rows[0].length;
      const odd = rows.find((row) => row.length !== width || /[^.#]/.test(row));
      if (odd !== undefined) throw new Error(`glyph "${name}" has a row "${odd}"`);
      if (glyphs.has(name)) throw new Error(`glyph "${name}" is drawn twice`);
      glyphs.set(name, { width, rows });
    });
  }
  return { above, glyphs };
}

/** A face with every stroke one pixel wider. */
export function thickened({ above, glyphs }: Face): Face {
  const widened = [...glyphs].map(([name, { width, rows }]) => {
    const wide = rows.map((row) =>
      Array.from({ length: width + 1 }, (_, x) =>
        row[x] === "#" || row[x - 1] === "#" ? "#" : ".",
      ).join(""),
    );
    return [name, { width: width + 1, rows: wide }] as const;
  });
  return { above, glyphs: new Map(widened) };
}

const UNTYPED = "\x7f";

/** The client sets lines as far apart as the tallest sign is high, so there is one that nobody can type. */
export function spaced({ above, glyphs }: Face, by: number): Face {
  const tall = { width: 1, rows: Array<string>(above + 1 + by).fill("#") };
  return { above, glyphs: new Map([...glyphs, [UNTYPED, tall]]) };
}

/** A face whose letters stand higher above their line. It has a tall sign for that, which nobody writes. */
export function lifted({ above, glyphs }: Face, by: number): Face {
  const height = above + by;
  const rows = Array.from({ length: height }, (_, row) => (row % (height - 1) === 0 ? "#" : "."));
  return { above: height, glyphs: new Map([...glyphs, ["!", { width: 1, rows }]]) };
}
