// The packets that guide the player's eye: the game view's shadow, hints and arrows, and the camera.
import type { PacketTable } from "../../protocol/inboundDispatcher";
import {
  type CameraControl,
  type CameraShake,
  decodeCameraFollow,
  decodeCameraLock,
  decodeCameraShake,
  releaseCamera,
} from "../../world/cameraControl";
import { decodeHintArrow, type HintTarget } from "../../world/hintTarget";
import { decodeScreenHint, newScreenHint, type ScreenHint } from "../state/screenHint";
import type { ScreenShadow } from "../state/screenShadow";

const FULL_SHADOW = 255;
/** Both stand for the full shadow too. */
const FULL_SHADOW_VALUES: readonly number[] = [0, 250];

export interface GuidancePacketContext {
  readonly ui: {
    readonly shadow: Pick<ScreenShadow, "destination">;
    readonly screenHint: ScreenHint;
    readonly hintTarget: HintTarget;
    readonly camera: CameraControl;
  };
  /** Null ends every shake. */
  applyCameraShake(shake: CameraShake | null): void;
  /** Turns a locked camera to its point. */
  runCameraLookAt(): void;
}

export const GUIDANCE_PACKETS: PacketTable<GuidancePacketContext> = {
  29: (buf, { ui }) => {
    const value = buf.readUByte();
    ui.shadow.destination = FULL_SHADOW_VALUES.includes(value) ? FULL_SHADOW : value;
  },
  179: (buf, { ui }) => {
    const hint = newScreenHint({ type2: -1 });
    decodeScreenHint(buf, hint);
    // Its type is somebody else's too, so the record stays.
    Object.assign(ui.screenHint, hint);
  },
  254: (buf, { ui }) => {
    decodeHintArrow(buf, ui.hintTarget);
    // Whatever it points at, the packet has the same length.
    buf.pos = buf.capacity;
  },

  // The camera
  35: (buf, context) => context.applyCameraShake(decodeCameraShake(buf)),
  107: (_, context) => {
    releaseCamera(context.ui.camera);
    context.applyCameraShake(null);
  },
  174: (buf, { ui }) => decodeCameraFollow(buf, ui.camera),
  177: (buf, context) => {
    if (decodeCameraLock(buf, context.ui.camera)) context.runCameraLookAt();
  },
};
