// The reels of the slot machine and of the Keshwheel. A reel is a component whose children move; each spin
// moves them by the same distance in the same ticks, so what stops in the window is what the server has
// put there.
import type { Widget } from "../components/widget";
import type { InterfaceStackState } from "../state/interfaceStack";

type WidgetLookup = (id: number) => Widget | null;

interface Reel {
  /** The layer with the strip, and the one with the boxes around it. */
  readonly items: number;
  readonly boxes: number;
  /** The pixels of each tick, until as many ticks have passed. */
  readonly steps: readonly (readonly [limit: number, step: number])[];
}

interface ReelState {
  spinning: boolean;
  /** Ticks of this spin that have moved the reel. */
  spins: number;
  /** It could not be put back when the server asked for it, and is so when its next spin begins. */
  isOutOfPlace: boolean;
}

const newReelState = (): ReelState => ({ spinning: false, spins: 0, isOutOfPlace: false });

const SLOT_MACHINE_INTERFACE = 47000;
const SLOT_MACHINE_BOXES = 28;
const SLOT_MACHINE_BOX_SPACING = 2880;
const SLOT_MACHINE_REELS: readonly Reel[] = [
  {
    items: 47100,
    boxes: 47200,
    steps: [
      [100, 8],
      [200, 3],
      [212, 2],
      [213, 1],
    ],
  },
  {
    items: 87100,
    boxes: 87200,
    steps: [
      [100, 8],
      [200, 3],
      [280, 2],
    ],
  },
  {
    items: 87300,
    boxes: 87400,
    steps: [
      [100, 8],
      [200, 3],
      [295, 2],
      [355, 1],
    ],
  },
];

const KESHWHEEL_INTERFACE = 143000;
const KESHWHEEL_STRIP = 143100;
const KESHWHEEL_STEPS: Reel["steps"] = [
  [40, 10],
  [100, 6],
  [153, 2],
  [169, 1],
];
const KESHWHEEL_PAIRS = 50;
const KESHWHEEL_PITCH = 63;
const KESHWHEEL_LAST_X = 17;
const KESHWHEEL_COMPONENTS = 2 * KESHWHEEL_PAIRS + 1;

/** Whether the reel has to be put back before it moves, as a spin ends rightly only from the start. */
const startsOutOfPlace = ({ isOutOfPlace, spinning, spins }: ReelState): boolean =>
  isOutOfPlace && spinning && spins === 0;

/** How far the reel moves in this tick; 0 when it stands still or has just stopped. */
function nextStep(state: ReelState, steps: Reel["steps"]): number {
  if (!state.spinning) return 0;
  for (const [limit, step] of steps) {
    if (state.spins < limit) {
      state.spins++;
      return step;
    }
  }
  state.spinning = false;
  state.spins = 0;
  return 0;
}

function moveBack(places: number[] | null | undefined, count: number, step: number): void {
  if (!places) return;
  for (let child = 0; child < count; child++) places[child] = (places[child] ?? 0) - step;
}

export class SlotMachine {
  private readonly reels = SLOT_MACHINE_REELS.map(newReelState);

  requestSpin(reel: number): void {
    this.reels[reel].spinning = true;
  }

  /** One tick. A reel that can't be seen waits. */
  spin(openInterfaceId: number, widget: WidgetLookup): void {
    if (openInterfaceId !== SLOT_MACHINE_INTERFACE) return;
    for (let reel = 0; reel < this.reels.length; reel++) {
      const { boxes, items, steps } = SLOT_MACHINE_REELS[reel];
      if (startsOutOfPlace(this.reels[reel])) this.putBack(reel, widget);
      const step = nextStep(this.reels[reel], steps);
      if (step === 0) continue;
      moveBack(widget(items)?.childY, 1, step);
      moveBack(widget(boxes)?.childY, SLOT_MACHINE_BOXES, step);
    }
  }

  /** Puts a reel back to its start. While any of them spins, all stay where the player sees them. */
  reset(reel: number, widget: WidgetLookup): void {
    if (this.reels.some(({ spinning }) => spinning)) this.reels[reel].isOutOfPlace = true;
    else this.putBack(reel, widget);
  }

  private putBack(reel: number, widget: WidgetLookup): void {
    this.reels[reel].isOutOfPlace = false;
    const { boxes, items } = SLOT_MACHINE_REELS[reel];
    const strip = widget(items)?.childY;
    if (strip) strip[0] = 0;
    const places = widget(boxes)?.childY;
    if (!places) return;
    for (let box = 0; box < SLOT_MACHINE_BOXES; box++) places[box] = SLOT_MACHINE_BOX_SPACING * box;
  }
}

/** A prize that finds no place. */
class KeshwheelFailure extends Error {
  override readonly name = "KeshwheelFailure";

  constructor(detail: string) {
    super(`Keshwheel: ${detail}`);
  }
}

export class Keshwheel {
  private readonly state = newReelState();

  requestSpin(): void {
    this.state.spinning = true;
  }

  spin(openInterfaceId: number, widget: WidgetLookup): void {
    if (openInterfaceId !== KESHWHEEL_INTERFACE) return;
    if (startsOutOfPlace(this.state)) this.putBack(widget);
    const step = nextStep(this.state, KESHWHEEL_STEPS);
    if (step > 0) moveBack(widget(KESHWHEEL_STRIP)?.childX, KESHWHEEL_COMPONENTS, step);
  }

  /** Puts the prizes back to their start, unless they move. */
  reset(widget: WidgetLookup): void {
    if (this.state.spinning) this.state.isOutOfPlace = true;
    else this.putBack(widget);
  }

  private putBack(widget: WidgetLookup): void {
    this.state.isOutOfPlace = false;
    const places = widget(KESHWHEEL_STRIP)?.childX;
    if (!places) return;
    for (let pair = 0; pair < KESHWHEEL_PAIRS; pair++) {
      places[2 * pair] = 5 + KESHWHEEL_PITCH * pair;
      places[2 * pair + 1] = 8 + KESHWHEEL_PITCH * pair;
    }
    places[2 * KESHWHEEL_PAIRS] = KESHWHEEL_LAST_X;
  }

  /** Puts a prize into a slot. As in every container, `itemId` is one more than the item's. */
  handledPacket34(
    componentId: number,
    itemId: number,
    amount: number,
    slot: number,
    openInterfaceId: number,
    widget: WidgetLookup,
  ): void {
    if (openInterfaceId !== KESHWHEEL_INTERFACE) return;
    const container = widget(componentId);
    if (!container) throw new KeshwheelFailure(`interface ${componentId} is missing`);
    const { inv, invStackSizes } = container;
    if (!inv) throw new KeshwheelFailure(`interface ${componentId} has no inventory`);
    if (slot < 0 || slot >= inv.length) return;
    inv[slot] = itemId;
    if (!invStackSizes) throw new KeshwheelFailure(`interface ${componentId} has no stack sizes`);
    invStackSizes[slot] = amount;
  }
}

export interface ReelContext {
  readonly state: {
    readonly slotMachine: SlotMachine;
    readonly keshwheel: Keshwheel;
    readonly stack: Pick<InterfaceStackState, "openInterfaceId">;
  };
  widget: WidgetLookup;
}

/** One tick of all reels. */
export function spinReels({ state, widget }: ReelContext): void {
  const { openInterfaceId } = state.stack;
  state.slotMachine.spin(openInterfaceId, widget);
  state.keshwheel.spin(openInterfaceId, widget);
}
