// The frames and skeletons of animations, decoded once for everybody who shows them.
import type { Ar5 } from "../cache/Ar5";
import { SeqFrameStore } from "../definitions/seqFrameStore";
import { FRAME_FORMAT_742 } from "../rendering/models/poses/seqFrame";
import { SkeletonStore } from "../rendering/models/poses/skeleton";

type AnimationArchive = Pick<Ar5, "getFile" | "getFileAmbiguous" | "groupExists">;

export type AnimationArchives = Readonly<
  Record<"anims_667" | "anims_742" | "vn_frames" | "vn_bases", AnimationArchive>
>;

/** Both stores work from the start, and have nothing until the archives are mounted. */
export function newFrameStore(archives: () => AnimationArchives | null): SeqFrameStore {
  return new SeqFrameStore({
    groupFile(format, group) {
      const held = archives();
      const archive = format === FRAME_FORMAT_742 ? held?.anims_742 : held?.anims_667;
      return archive?.getFile(group, 0) ?? null;
    },
    vnFrame: (group, file) => archives()?.vn_frames.getFile(group, file) ?? null,
    vnBase: (base) => archives()?.vn_bases.getFileAmbiguous(base) ?? null,
  });
}

export function newSkeletonStore(archives: () => AnimationArchives | null): SkeletonStore {
  return new SkeletonStore({
    frame: (group, file) => archives()?.vn_frames.getFile(group, file) ?? null,
    base: (group) => archives()?.vn_bases.getFileAmbiguous(group) ?? null,
    frameGroupExists: (group) => archives()?.vn_frames.groupExists(group) ?? false,
  });
}
