/** The items of the tab bar from the left; the value is the item's index. */
export enum TabStage {
  Cup = 0,
  Room = 1,
  Board = 2,
  Card = 3,
  Rank = 4,
}
