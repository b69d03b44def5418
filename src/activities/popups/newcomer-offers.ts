import { tunables } from '../../config/tunables';
import { GamePreferenceKey } from '../../core/game-const';
import { PlayerManager } from '../../player/player-manager';
import { PlayerPrefs } from '../../player/player-prefs';

const { newcomerOffers: LEFT } = GamePreferenceKey;

/**
 * Returns how many such offers may still open today. Each new day resets this preference. A new
 * device doesn't have it yet, and begins with the full number.
 */
const offersLeftToday = (): number => PlayerPrefs.getInt(LEFT, tunables.newcomerOffersADay);

/**
 * Limits the pop-ups that ask for money or a video, until the player reaches the level of the first
 * live events. Only a few open each day, so that new players can play.
 */
export const newcomerOffers = {
  areUsedUp: (): boolean =>
    PlayerManager.instance.userData.level < tunables.eventLevel && offersLeftToday() <= 0,
  countOffer: (): void => PlayerPrefs.setInt(LEFT, offersLeftToday() - 1),
};
