// Reads files of the cache, and sends for those that aren't there.
import { fetchModel, modelDecodeStats } from "../../../src/rendering/models/files/modelBuild";
import { modelFormat } from "../../../src/rendering/models/files/modelDecode";
import {
  FORCED_VARN_MODELS,
  resolveModelSource,
} from "../../../src/rendering/models/files/modelSource";
import type { ModelSourceFlags } from "../../../src/rendering/models/model";
import type { PageHost } from "../../host";

/**
 * Answers what the cache holds for one model or one group, and asks for it where that helps.
 * `modelProbe` turns a model's number into an archive and a file, reads the bytes and decodes
 * them, while `modelGroup` takes the archive's name and the group as given. Partial, because an
 * archive may not be there: a lookup by name can then give undefined, and callers have to allow
 * for it.
 */
type Archives = Partial<NonNullable<PageHost["boot"]["archives"]>>;

export function modelProbe({ boot }: PageHost, file: number, editions: ModelSourceFlags = {}) {
  // Only a real `true` switches an edition on; undefined and everything else become false.
  const flags = {
    varn: editions.varn === true,
    is718: editions.is718 === true,
    custom: editions.custom === true,
    hm3: editions.hm3 === true,
  } satisfies ModelSourceFlags;
  const { archive, file: archiveFile } = resolveModelSource(file, flags);
  const archives: Archives | null = boot.archives;
  if (!archives) return { file, error: "no archives" };
  const source = archives[archive];
  const data = source?.getFile(archiveFile, 0) ?? null;
  if (!data) {
    // `requested` is also false if the archive itself is absent. The bytes aren't waited for: the
    // caller has to probe again later.
    const requested = source?.loadGroup(archiveFile) ?? false;
    return { file, archive, archiveFile, bytes: null, requested };
  }
  // Some models are varn whatever the flags say; they are listed by the number asked for, not by
  // the archive's file.
  const varn = flags.varn || FORCED_VARN_MODELS.has(file);
  // A number copied before the decoding: 3 here and 4 afterwards means that `failed` is true.
  const { failures } = modelDecodeStats;
  // The loader ignores what it is asked for and returns the bytes read above, so the decoded model
  // and the reported length have the same source.
  const model = fetchModel(file, flags, () => data);
  return {
    file,
    archive,
    archiveFile,
    length: data.length,
    header: data[0],
    trailer: [...data.slice(-2)],
    format: modelFormat(data, { varn, custom: flags.custom, hm3: false }),
    vertices: model?.verticesCount ?? null,
    triangles: model?.trianglesCount ?? null,
    failed: modelDecodeStats.failures > failures,
  };
}

export function modelGroup({ boot }: PageHost, name: string, id: number) {
  const archives = boot.archives ?? {};
  // Own keys only, so a name such as "toString" isn't taken for an archive. The cast below relies
  // on this check.
  if (!Object.hasOwn(archives, name)) return { archive: name, id, mounted: false };
  const archive = (archives as Required<Archives>)[name as keyof Archives];
  // Read before `loadGroup` is called below, so null here can stand beside a group that this very
  // call has asked for.
  const bytes = archive.getFile(id, 0)?.length ?? null;
  return {
    archive: name,
    id,
    mounted: true,
    ready: archive.isReady(),
    exists: archive.groupExists(id),
    loaded: archive.loadGroup(id),
    progress: archive.groupProgress(id),
    bytes,
  };
}
