/**
 * The things that the overlay can show for a step. `display` in the guides' table combines them.
 */
export enum TutorialOption {
  None = 0,
  Click = 1,
  Drag = 2,
  /** Runs the actions at once, without a touch. */
  Auto = 4,
  Arrow = 8,
  NPC = 16,
  Prompt = 32,
}
