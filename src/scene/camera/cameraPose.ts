// Where the camera stands and how it looks.

/** In fine units of the scene: x and y across the ground, z a height, which grows downward. */
export interface CameraPose {
  x: number;
  y: number;
  z: number;
  /** In 2048ths of a turn. */
  pitch: number;
  yaw: number;
}

export const newCameraPose = (): CameraPose => ({ x: 0, y: 0, z: 0, pitch: 0, yaw: 0 });

export function writePose(into: CameraPose, from: Readonly<CameraPose>): void {
  into.x = from.x;
  into.y = from.y;
  into.z = from.z;
  into.pitch = from.pitch;
  into.yaw = from.yaw;
}
