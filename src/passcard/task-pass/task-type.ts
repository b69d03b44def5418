/** Kinds of daily tasks. The game and the content build share them. */
export enum TaskType {
  None = 0,
  /** A task that is replaced by another one as soon as it is finished. */
  FIXED = 1,
  /** A task that counts only after all normal tasks of the day are done. */
  HIGHLEVEL = 2,
  /** One of the nine normal tasks of a day: three things to do, each with three goals. */
  NORMAL = 3,
}
