/** The items of the tab bar, from left to right. Each value is the index of the item. */
export enum TabStage {
  Cup = 0,
  Room = 1,
  Board = 2,
  Card = 3,
  Rank = 4,
}
