import { BehaviorSubject } from 'rxjs';
import { tunable } from '../../config/tunables';
import { GamePreferenceKey } from '../../core/game-const';
import { PrefUtils } from '../../core/pref-utils';
import { player } from './ports';

/** The double bet: twice the energy for a product that is one level higher. */
export class BoardFuncHelper {
  static readonly doubleBetSignal = new BehaviorSubject(false);

  static get isDoubleBetFuncOpen(): boolean {
    return player.level() >= tunable('30202', 10);
  }
  static get isDoubleBetEnable(): boolean {
    return BoardFuncHelper.doubleBetSignal.value;
  }
  static get energyCostFactor(): number {
    return BoardFuncHelper.isDoubleBetEnable ? 2 : 1;
  }

  /** Takes up what the player chose before. */
  static init(): void {
    BoardFuncHelper.doubleBetSignal.next(PrefUtils.getBool(GamePreferenceKey.DoubleBet, false));
  }

  static toggleDoubleBet(): void {
    const isOn = !BoardFuncHelper.isDoubleBetEnable;
    PrefUtils.setBool(GamePreferenceKey.DoubleBet, isOn);
    PrefUtils.setBool(GamePreferenceKey.DoubleBetUsed, true);
    BoardFuncHelper.doubleBetSignal.next(isOn);
  }
}
