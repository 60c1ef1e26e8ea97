/** What the client knows about one type of NPC. */
export class NpcDefinition {
  id = 0;
  name: string | null = null;
  bodyModels: number[] | null = null;
  /** Tiles on each side. */
  size = 1;
  /** -1 for none. */
  combatLevel = -1;
  /** The most that it turns in a tick. */
  turnSpeed = 32;
  /** Movement animations, -1 for none. */
  idle = -1;
  walk = -1;
  back = -1;
  left = -1;
  right = -1;
  runAnim = 0;
}
