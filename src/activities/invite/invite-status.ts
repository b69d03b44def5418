/** `rewardStatus` of a step, for the game and the server. */
export enum InviteStatus {
  Open = 0,
  Reached = 1,
  Taken = 2,
}
