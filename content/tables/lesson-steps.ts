export interface Step {
  /**
   * Names of places on the screen. The player taps the first, or drags from the first to the
   * second. None of these places is dimmed.
   */
  readonly at?: readonly string[];
  /** Name of the action that completes the step. */
  readonly does: string;
  /**
   * What the NPC or the hint says. In a lesson, words between asterisks are emphasised, and "|"
   * separates two lines of up to 13 characters.
   */
  readonly says?: string;
  readonly drag?: boolean;
  /** Adds an arrow, for a small target at the edge of the screen. */
  readonly arrow?: boolean;
  /**
   * The NPC speaks in the upper half, because the lower half shows something that the player has to
   * read.
   */
  readonly above?: boolean;
  /**
   * Id of the step that follows the last step of this lesson. It lets two lessons share their end.
   */
  readonly goesTo?: number;
  /** Id of the step that follows instead of the next one if the action's effect returns 'child'. */
  readonly orElse?: number;
}

/** Value of `at` for a step whose place is chosen by the guide's checker when the lesson starts. */
export const chosenByChecker: readonly string[] = [];

export const cellWithItem = (itemId: string): string[] => [`BoardGridItem_${itemId}`];
export const produceStep = (producer: string, itemId: string, says: string): Step => ({
  at: cellWithItem(producer),
  does: `BoardBorn_${itemId}`,
  says,
});
export const mergeStep = (itemId: string, says: string): Step => ({
  at: [`BoardGridPair_${itemId}`],
  does: 'BoardMerge',
  drag: true,
  says,
});
