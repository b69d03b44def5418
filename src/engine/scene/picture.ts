/**
 * Whether the screen differs from what was drawn last. Every setter that touches a picture on the
 * screen sets it, the stage clears it; a frame without it costs nothing.
 */
export const picture = { changed: true };
