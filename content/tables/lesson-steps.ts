export interface Step {
  /** Locations: a tap on the first, or a drag from the first to the second. */
  readonly at?: readonly string[];
  /** An action. */
  readonly does: string;
  /** In a lesson *this* is stressed, and "|" parts two lines of up to 13 characters. */
  readonly says?: string;
  readonly drag?: boolean;
  /** For a small target at the edge of the screen. */
  readonly arrow?: boolean;
  /** The npc speaks from the upper half, because the lower one has something to read. */
  readonly above?: boolean;
  /** The step that follows the last one of a lesson, where two lessons end alike. */
  readonly goesTo?: number;
  /** The step that follows when its effect says so, in place of the usual one. */
  readonly orElse?: number;
}

/** A step's place that the guide's checker fills in. */
export const chosenByChecker: readonly string[] = [];

export const cellWithItem = (itemId: string) => [`BoardGridItem_${itemId}`];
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
