/*
 * Shows the sign-in calendar, the gift boxes, the little shop or the campaign gift. Each entry of
 * `states` prepares the player's data and returns the class of the window to open. The scene sets
 * the clock and opens the main screen first, and runs the entry only then, so the preparation
 * works with the fixed time.
 */
import { setTestActivities } from '../../../src/activities/set-test-activities';
import { Entry } from '../../../src/core/entry';
import { TickManager } from '../../../src/core/tick-manager';
import { PlayerManager } from '../../../src/player/player-manager';
import { pbMsg } from '../../../src/protocol/messages';
import { AdGiftBoxController } from '../../../src/store/ad-gift-box/ad-gift-box-controller';
import { AdGiftBoxViewController } from '../../../src/store/ad-gift-box/ad-gift-box-view-controller';
import { NewYearGiftViewController } from '../../../src/store/campaign-gift/new-year-gift-view-controller';
import { LittleShopController } from '../../../src/store/little-shop/little-shop-controller';
import { LittleShopViewController } from '../../../src/store/little-shop/little-shop-view-controller';
import { SignInViewController } from '../../../src/store/sign-in/sign-in-view-controller';
import type { AnyViewController } from '../../../src/ui';
import {
  openGameWithStatusBar,
  openMainScreen,
  openWindow,
  playSeconds,
  waitForWindow,
} from '../open-game';
import type { Scene } from '../scene';

const { ACTIVITY_TYPE_LITTLESHOP, ACTIVITY_TYPE_SIGN_IN } = pbMsg.EnActivityType;
const DAY = 86_400;

/**
 * `today` is the number of days since the calendar opened, and `signed` lists the days already
 * signed, counted from 0. `signIn(3, [0, 2])` opens it 3 × 86,400 = 259,200 seconds ago and leaves
 * days 1 and 3 unsigned.
 */
function signIn(today: number, signed: readonly number[]) {
  setTestActivities({ type: ACTIVITY_TYPE_SIGN_IN, opensIn: -today * DAY });
  for (const day of signed) PlayerManager.instance.userData.signInData.signStates[day] = true;
  return SignInViewController;
}

function littleShop(taken: number) {
  setTestActivities(ACTIVITY_TYPE_LITTLESHOP);
  const shop = LittleShopController.instance;
  // Reads the first offer again in each step, because advancing the chain changes what comes
  // first. With `taken` at 0 the shop stays as it starts.
  for (let step = 0; step < taken; step++) shop.advanceChain(shop.chain[0]?.id ?? '');
  return LittleShopViewController;
}

const states: Readonly<Record<string, () => new () => AnyViewController>> = {
  'sign-in': () => signIn(3, [0, 2]),
  signed: () => signIn(5, [0, 1, 2, 4, 5]),
  giftBoxes() {
    // Must come before the rewards are read, since the boxes below take their IDs from
    // `randomRewards`.
    AdGiftBoxController.instance.refresh();
    const { boxs, randomRewards } = PlayerManager.instance.userData.adGiftBoxData;
    for (const index of [4, 0]) {
      // Each box gets the reward at its own index, so box 4 keeps matching reward 4.
      boxs[index] = pbMsg.AdGiftBoxData.create({ id: randomRewards[index], state: true });
    }
    return AdGiftBoxViewController;
  },
  shop: () => littleShop(0),
  'shop-later': () => littleShop(7),
  launch: () => NewYearGiftViewController,
};

/**
 * The sign-in calendar, the gift boxes, the little shop and the campaign gift. `--state` is a key
 * of `states`.
 */
export const scene: Scene = async (context) => {
  await openGameWithStatusBar(context);
  // The game clock counts in seconds, while `Date.parse` gives milliseconds. With a fixed time the
  // pictures do not depend on the day on which they are taken.
  TickManager.syncTimestamp(Date.parse('2025-03-05T10:00:00+08:00') / 1000);
  await openMainScreen(context);
  const prepare = states[context.state || 'sign-in'];
  // An empty state falls back to `sign-in`, but an unknown name stops here with the list of valid
  // ones.
  if (!prepare) throw new Error(`The states are: ${Object.keys(states).join(', ')}.`);
  await openWindow(context, Entry.require(prepare()));
  await waitForWindow(context);
  await playSeconds(context, 0.6);
};

scene.shots = Object.keys(states);
