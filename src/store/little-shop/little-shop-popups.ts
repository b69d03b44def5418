import { popups } from '../../activities/popups/ports';
import { ShowViewTask } from '../../activities/popups/show-view-task';
import { tunables } from '../../config/tunables';
import type { Scope } from '../../core/port';
import { TickManager } from '../../core/tick-manager';
import { PlayerPrefs } from '../../player/player-prefs';
import { paymentKind } from './goods';
import { LittleShopController } from './little-shop-controller';
import { LittleShopViewController } from './little-shop-view-controller';

const LAST_OPENING_KEY = 'LittleShopWaitTask';
const OPENINGS_KEY = 'LittleShopOpenNumber';

const shop = () => LittleShopController.instance;

/**
 * The shop is a live event. It opens without a tap when the game starts for the first time during a
 * run. Until the game is closed, it opens a few more times, as long as its first goods are free.
 */
export function installPopups(scope: Scope): void {
  let mayRemind = false;
  scope.provide(popups, {
    LittleShopGameStartTask: new ShowViewTask(LittleShopViewController, {
      urgency: 'offer',
      isDue: () =>
        shop().canShow() && !openedKeys().every((key) => PlayerPrefs.getBool(key, false)),
      onShown() {
        for (const key of openedKeys()) PlayerPrefs.setBool(key, true);
        saveOpening(1);
        mayRemind = true;
      },
    }),
    LittleShopWaitTask: new ShowViewTask(LittleShopViewController, {
      urgency: 'offer',
      isDue: () => mayRemind && shop().canShow() && isReminderDue(),
      onShown: () => saveOpening(openingCount() + 1),
    }),
  });
}

const openedKeys = () => ['little_shop_today_opened', `little_shop${shop().activity?.id}`];
const openingCount = (): number => PlayerPrefs.getInt(OPENINGS_KEY, 0);

function saveOpening(count: number): void {
  PlayerPrefs.setInt(LAST_OPENING_KEY, TickManager.timestamp);
  PlayerPrefs.setInt(OPENINGS_KEY, count);
}

function isReminderDue(): boolean {
  const [first] = shop().chain;
  return (
    first !== undefined &&
    paymentKind(first) === 'free' &&
    TickManager.timestamp - PlayerPrefs.getInt(LAST_OPENING_KEY, 0) >= tunables.littleShopPause &&
    openingCount() < tunables.littleShopOpenings
  );
}
