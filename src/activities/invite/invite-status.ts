/** The `rewardStatus` of a step, used by the game and the server. */
export enum InviteStatus {
  Open = 0,
  Reached = 1,
  Taken = 2,
}
