import { DoubleBetTrackEventName } from '../../../../core/game-const';
import { SDKManager } from '../../../../platform/sdk-manager';
import { BoardFuncHelper } from '../../../model/board-func-helper';

/** Where the player has switched the double bet. The numbers are sent to the analytics. */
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
