/** Kinds of daily tasks. Shared with the content. */
export enum TaskType {
  None = 0,
  /** One that is replaced as soon as it is finished. */
  FIXED = 1,
  /** One that counts only after the day's normal ones. */
  HIGHLEVEL = 2,
  /** Three goals for each of three things to do. */
  NORMAL = 3,
}
