import { SDKManager } from '../../platform/sdk-manager';

/** 0 stands for a question; the choices that a guide makes count from 1. */
export function trackPuzzleChoice(choice: number): void {
  SDKManager.Analytics.trackEvent('AnimationTwoandOne').parameter('TwoandOne_id', choice).flush();
}
