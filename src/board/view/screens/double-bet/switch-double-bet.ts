import { DoubleBetTrackEventName } from '../../../../core/game-const';
import { SDKManager } from '../../../../platform/sdk-manager';
import { BoardFuncHelper } from '../../../model/board-func-helper';

/**
 * The place where the player has switched the double bet on or off. The numbers are sent to
 * analytics.
 */
export enum DoubleBetScene {
  StatusBar = 1,
  BuyEnergy = 2,
  Window = 3,
}

export function toggleAndReportDoubleBet(scene: DoubleBetScene): void {
  BoardFuncHelper.toggleDoubleBet();
  SDKManager.Analytics.trackEvent(DoubleBetTrackEventName)
    .parameter('double_bet_switch', BoardFuncHelper.isDoubleBetEnable)
    .parameter('scene', scene)
    .flush();
}
