/** An animation: a list of frames and how it gives way to other animations and to movement. */
export class SequenceDefinition {
  /** A new animation of lower priority doesn't replace this one. */
  forcedPriority = 5;
  /** How the animation behaves while its entity stands; 1: it ends as soon as the entity moves. */
  idleStyle = -1;
  /** What a repeated request does; 1: it starts over, 2: only its loops count anew. */
  replayMode = 2;
}
