// Skeletal animation of models.
export type { SkeletalWeights } from "./skeletalWeights";
export { readSkeletalWeights, SkeletalWeightBuilder } from "./skeletalWeights";
