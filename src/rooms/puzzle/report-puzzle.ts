import { SDKManager } from '../../platform/sdk-manager';

/**
 * Reports to the analytics how far the player is in a puzzle. `choiceNumber` is 0 when the puzzle
 * begins. Choices that the player makes with a guide are numbered from 1. Other choices aren't
 * reported.
 */
export function trackPuzzleProgress(choiceNumber: number): void {
  SDKManager.Analytics.trackEvent('AnimationTwoandOne')
    .parameter('TwoandOne_id', choiceNumber)
    .flush();
}
