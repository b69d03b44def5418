/**
 * Whether the screen must be drawn again. Setters that change something visible set this to true,
 * and the stage resets it. Frames in which nothing has changed aren't drawn.
 */
export const picture = { changed: true };
