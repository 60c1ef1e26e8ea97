// The camera's zoom: the focal length of the 3D view in pixels, so a larger one brings things nearer.

/** Where the zoom stands before anybody changes it. */
export const RENDER_FIELD_OF_VIEW = 600;

const STEP = 45;
const FIXED_LIMITS = { far: 195, near: 800 };
const RESIZED_LIMITS = { far: 240, near: 900 };

/**
 * The zoom after a turn of the wheel, whose notches count towards the player. The last step may pass the
 * limit.
 */
export function stepZoom(zoom: number, notches: number, resized: boolean): number {
  const { far, near } = resized ? RESIZED_LIMITS : FIXED_LIMITS;
  if (notches > 0 && zoom > far) return zoom - STEP;
  if (notches < 0 && zoom < near) return zoom + STEP;
  return zoom;
}
