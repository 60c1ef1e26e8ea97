// A region on its way into the game: what it is built from, and how far its scene is.
import type { Assembly, BuiltRegion, RegionLayout } from "./regionAssembly";
import type { RegionFiles } from "./regionFiles";

export class RegionBuild {
  readonly files: RegionFiles;
  /** How much had arrived when the scene was begun. */
  builtFrom = 0;
  private readonly assemble: (layout: RegionLayout) => Assembly;
  private assembly: Assembly | null = null;
  private built: BuiltRegion | null = null;
  private hasFailed = false;

  constructor(files: RegionFiles, assemble: (layout: RegionLayout) => Assembly) {
    this.files = files;
    this.assemble = assemble;
  }

  /** Reads what has arrived, then builds as much as there is time for, once nothing is missing. */
  prepare(hasTime: () => boolean): void {
    if (this.built !== null || this.hasFailed) return;
    const { late, damaged } = this.files.askForMissing();
    if (late + damaged === 0) this.advance(hasTime);
  }

  /** Builds on as long as there is time; answers whether nothing is left to do before `finish`. */
  advance(hasTime: () => boolean): boolean {
    try {
      while (this.built === null && !this.hasFailed && hasTime()) this.step();
    } catch {
      // It will fail again where it is needed, and be reported.
      this.hasFailed = true;
    }
    return this.built !== null || this.hasFailed;
  }

  /** Builds what is left of the scene and hands it over. The next time it begins anew. */
  finish(): BuiltRegion {
    while (this.built === null) this.step();
    const { built } = this;
    this.built = null;
    return built;
  }

  private step(): void {
    const assembly = this.assembly ?? this.begin();
    // An assembly that fails is over.
    this.assembly = null;
    const { done, value } = assembly.next();
    if (done) this.built = value;
    else this.assembly = assembly;
  }

  private begin(): Assembly {
    this.builtFrom = this.files.arrived;
    return this.assemble(this.files.layout);
  }
}
