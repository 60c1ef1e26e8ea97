// Loads animations of the vintage and the middle editions, and those that the client brings along.
import {
  CONFIG_VN,
  type ConfigSizes,
  type ConfigSource,
  GROUP_SEQUENCE,
  middleFile,
} from "../ConfigSource";
import { CREATURE_SEQUENCES } from "../generated/creatureSequences";
import { applySequencePatches } from "../patches/sequence";
import { SequenceDefinition, UNSET_STYLE } from "../sequence";
import { decodeSequenceNew, decodeSequenceVarn } from "../sequenceFormats";

const STYLE_STALL = 0;
const STYLE_FREE = 2;

/** An animation that is missing has one empty frame. */
export function loadSequence(
  id: number,
  varn: boolean,
  source: ConfigSource,
  sizes: Pick<ConfigSizes, "seqHm2">,
): SequenceDefinition {
  if (varn) return loadVintage(id, source);
  const builtIn = hm3CreatureSequence(id);
  if (builtIn) return builtIn;
  const definition = newSequence(id);
  const { bytes } = middleFile(source, GROUP_SEQUENCE, id, sizes.seqHm2);
  if (bytes) decodeSequenceNew(definition, bytes);
  postSequenceNew(definition);
  return definition;
}

function loadVintage(id: number, source: ConfigSource): SequenceDefinition {
  const definition = newSequence(id);
  const bytes = source.file(CONFIG_VN, GROUP_SEQUENCE, id);
  if (bytes) decodeSequenceVarn(definition, bytes);
  applySequencePatches(definition, id);
  postSequenceVarn(definition);
  definition.varnic = true;
  return definition;
}

function newSequence(id: number): SequenceDefinition {
  const definition = new SequenceDefinition();
  definition.id = id;
  return definition;
}

/** The animations that the client brings along. */
function hm3CreatureSequence(id: number): SequenceDefinition | null {
  const sequence = CREATURE_SEQUENCES.find((candidate) => candidate.id === id);
  if (!sequence) return null;
  const { frameGroup, frameFiles, delays, forcedPriority, frameStep } = sequence;
  const definition = newSequence(id);
  definition.frameCount = delays.length;
  definition.delays = Int32Array.from(delays);
  definition.primaryFrameIds = Int32Array.from(frameFiles, (file) => (frameGroup << 16) | file);
  definition.secondaryFrameIds = new Int32Array(delays.length).fill(-1);
  definition.forcedPriority = forcedPriority ?? definition.forcedPriority;
  definition.frameStep = frameStep ?? definition.frameStep;
  postSequenceNew(definition);
  return definition;
}

function postSequenceVarn(definition: SequenceDefinition): void {
  fillEmptyFrames(definition);
  const unset = defaultStyle(definition);
  if (definition.moveStyle === UNSET_STYLE) definition.moveStyle = unset;
  // A vintage record may only say that the walk waits, whatever its value.
  definition.idleStyle = definition.idleStyle === UNSET_STYLE ? unset : STYLE_STALL;
}

function postSequenceNew(definition: SequenceDefinition): void {
  fillEmptyFrames(definition);
  const unset = defaultStyle(definition);
  if (definition.moveStyle === UNSET_STYLE) definition.moveStyle = unset;
  if (definition.idleStyle === UNSET_STYLE) definition.idleStyle = unset;
}

/** An animation of a part of the body leaves the walk alone. */
const defaultStyle = ({ masks }: SequenceDefinition): number => (masks ? STYLE_FREE : STYLE_STALL);

/** Players may count on a first frame. */
function fillEmptyFrames(definition: SequenceDefinition): void {
  if (definition.frameCount !== 0) return;
  definition.frameCount = 1;
  definition.primaryFrameIds = Int32Array.of(-1);
  definition.secondaryFrameIds = Int32Array.of(-1);
  definition.delays = Int32Array.of(-1);
}
