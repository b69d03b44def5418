import { tunables } from '../../config/tunables';
import { countAsPlay } from '../../core/acts';
import { GamePreferenceKey } from '../../core/game-const';
import { PlayerPrefs } from '../../player/player-prefs';
import { boardHooks, player } from './ports';

/** The double bet: a tap costs twice the energy and gives a product that is one level higher. */
export class BoardFuncHelper {
  private static isOn = false;

  static get isDoubleBetFuncOpen(): boolean {
    return player.level() >= tunables.doubleBetLevel;
  }
  /** Whether the player has switched the double bet on. */
  static get isDoubleBetEnable(): boolean {
    return BoardFuncHelper.isOn;
  }
  static get energyCostFactor(): number {
    return BoardFuncHelper.isDoubleBetEnable ? 2 : 1;
  }

  /** Restores the player's last choice for the double bet. */
  static init(): void {
    const choice = player.doubleBetChoice();
    if (!choice.doubleBetUsed) {
      // Earlier versions saved the choice only on the device.
      choice.doubleBet = PlayerPrefs.getBool(GamePreferenceKey.DoubleBet, false);
      choice.doubleBetUsed = PlayerPrefs.getBool(GamePreferenceKey.DoubleBetUsed, false);
    }
    BoardFuncHelper.applyDoubleBet(choice.doubleBet && BoardFuncHelper.isDoubleBetFuncOpen);
  }

  static toggleDoubleBet(): void {
    countAsPlay();
    const isOn = !BoardFuncHelper.isOn;
    Object.assign(player.doubleBetChoice(), { doubleBet: isOn, doubleBetUsed: true });
    player.save();
    BoardFuncHelper.applyDoubleBet(isOn);
  }

  static applyDoubleBet(isOn: boolean): void {
    if (isOn === BoardFuncHelper.isOn) return;
    BoardFuncHelper.isOn = isOn;
    boardHooks.doubleBetChanged.emit(isOn);
  }
}
