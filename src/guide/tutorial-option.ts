/** What the overlay shows of a step; a row's `display` combines them. */
export enum TutorialOption {
  None = 0,
  Click = 1,
  Drag = 2,
  /** The actions run at once, without a touch. */
  Auto = 4,
  Arrow = 8,
  NPC = 16,
  Prompt = 32,
}
