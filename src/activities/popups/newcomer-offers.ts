import { tunables } from '../../config/tunables';
import { GamePreferenceKey } from '../../core/game-const';
import { PlayerManager } from '../../player/player-manager';
import { PlayerPrefs } from '../../player/player-prefs';

const { newcomerOffers: LEFT } = GamePreferenceKey;

/** Each new day sets the preference; a new device has none yet. */
const offersLeftToday = (): number => PlayerPrefs.getInt(LEFT, tunables.newcomerOffersADay);

/**
 * What comes uninvited and wants money or a video, before the first events open: a few a day, so that
 * these days belong to what can be played.
 */
export const newcomerOffers = {
  areUsedUp: (): boolean =>
    PlayerManager.instance.userData.level < tunables.eventLevel && offersLeftToday() <= 0,
  countOffer: (): void => PlayerPrefs.setInt(LEFT, offersLeftToday() - 1),
};
