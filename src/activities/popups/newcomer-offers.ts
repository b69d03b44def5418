import { tunables } from '../../config/tunables';
import { GamePreferenceKey } from '../../core/game-const';
import { PlayerManager } from '../../player/player-manager';
import { PlayerPrefs } from '../../player/player-prefs';

const { newcomerOffers: LEFT } = GamePreferenceKey;

/**
 * Returns how many pop-ups that ask for money or a video may still open today. The saved number is
 * reset each day. A new device has no saved number yet, and begins with the full one.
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
