import { SDKManager } from '../../platform/sdk-manager';

/**
 * Reports a puzzle to the analytics. `choice` is 0 when a puzzle begins. Choices that the player
 * makes with a guide are numbered from 1.
 */
export function trackPuzzleProgress(choice: number): void {
  SDKManager.Analytics.trackEvent('AnimationTwoandOne').parameter('TwoandOne_id', choice).flush();
}
