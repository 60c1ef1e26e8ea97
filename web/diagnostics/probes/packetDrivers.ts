// Has the client take packets as if the server had sent them: those that move the camera, and the hint.
import { type DispatchOutcome, dispatchInbound } from "../../../src/protocol/inboundDispatcher";
import { minimapHint } from "../../../src/ui/minimap/minimapMarks";
import { HINT_NPC, HINT_PLAYER } from "../../../src/world/hintTarget";
import type { Games } from "../../games";
import type { Host } from "../../host";
import { interfacePackets } from "../../wiring/interfaceHandlers";
import { hintSprite } from "../../wiring/minimapDraw";
import { overheadCamera } from "../viewReaders";

/**
 * Builds the bytes of a packet, passes them to the client's own dispatcher and then reads what
 * they have changed. Both drivers need a client and answer `NO_SESSION` without one. The order
 * matters: state to compare is read first, then the packet is dispatched, and only then are the
 * results collected. Nothing here goes out to the server.
 */
const SHAKE_OPCODE = 35;
const END_SHAKES_OPCODE = 107;
const HINT_OPCODE = 254;
const NO_SESSION = { error: "no session" };

/**
 * The typed array keeps the low eight bits of each number, so 300 arrives as 44.
 */
const receive = (host: Host, opcode: number, bytes: readonly number[]): DispatchOutcome =>
  dispatchInbound(interfacePackets(host), opcode, Uint8Array.from(bytes));

/** Shakes the camera on an axis; a negative one ends all shakes. */
export function shake({ host }: Games, axis: number, magnitude = 40, amplitude = 60, period = 20) {
  const { camera, game } = host;
  if (!game.client) return NO_SESSION;
  // Has to be read before the dispatch; `cameraAfter` is read once the packet has been handled.
  const cameraBefore = overheadCamera(host);
  // Ending takes a packet of its own without any fields, so the other arguments don't matter then.
  const ends = axis < 0;
  const outcome = ends
    ? receive(host, END_SHAKES_OPCODE, [])
    : receive(host, SHAKE_OPCODE, [axis, magnitude, amplitude, period]);
  return {
    sent: ends ? "opcode 107 — stop every axis" : { axis, magnitude, amplitude, period },
    outcome,
    stats: { ...camera.stats },
    armed: [...camera.quake.active],
    amplitudes: [...camera.quake.amplitude],
    cameraBefore,
    cameraAfter: overheadCamera(host),
  };
}

/**
 * High byte first. The low one isn't masked here, because the typed array cuts it: 3222 becomes 12
 * and 3222, and arrives as 12 and 150.
 */
const short = (value: number): [high: number, low: number] => [value >> 8, value];

/** Points at a tile, or at an NPC or a player by his slot. */
export function hintArrow({ host }: Games, type: number, a = 0, b = 0, c = 0) {
  const { client } = host.game;
  if (!client) return NO_SESSION;
  const isSlot = type === HINT_NPC || type === HINT_PLAYER;
  // Either way five bytes follow the type. A slot needs only two of them, and zeros fill the rest
  // to keep the packet's length; `b` and `c` are ignored then.
  const fields = isSlot ? [...short(a), 0, 0, 0] : [...short(a), ...short(b), c];
  // Converted already here, so that `sent` shows the bytes as they are delivered, not the numbers
  // before they were cut.
  const bytes = Uint8Array.from([type, ...fields]);
  const outcome = receive(host, HINT_OPCODE, [...bytes]);
  const { hintTarget } = host.ui;
  const { loopCycle } = client.loop;
  // Worked out after the dispatch, from the target that the packet has left behind and the loop's
  // present cycle.
  const marker = minimapHint(host.world, hintTarget, loopCycle, hintSprite(host)());
  return {
    sent: [...bytes],
    outcome,
    state: { ...hintTarget },
    overlay: {
      hintArrowType: hintTarget.type,
      hintX: hintTarget.x,
      hintY: hintTarget.y,
      hintHeight: hintTarget.height,
      hintOffsetX: hintTarget.offsetX,
      hintOffsetY: hintTarget.offsetY,
    },
    overhead: {
      hintArrowType: hintTarget.type,
      hintArrowNpc: hintTarget.npc,
      hintArrowPlayer: hintTarget.player,
    },
    minimap: marker && { x: marker.x, y: marker.y, sprite: marker.sprite !== null },
    loopCycle,
  };
}
