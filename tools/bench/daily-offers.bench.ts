/*
 * Starts a game, sets the player's level and the activities, and then times how long each of three
 * windows takes to be built. The slowest window is the result, so the goal has to be met by all of
 * them.
 */
import '../../src/engine/host/node/environment';
import { runActivities } from '../../src/activities/run-activities';
import { PlayerManager } from '../../src/player/player-manager';
import { pbMsg } from '../../src/protocol/messages';
import { AdGiftBoxController } from '../../src/store/ad-gift-box/ad-gift-box-controller';
import { AdGiftBoxViewController } from '../../src/store/ad-gift-box/ad-gift-box-view-controller';
import { LittleShopViewController } from '../../src/store/little-shop/little-shop-view-controller';
import { SignInViewController } from '../../src/store/sign-in/sign-in-view-controller';
import type { AnyViewController } from '../../src/ui';
import { GameRun } from '../../tests/game/start-game';
import { timeToBuild } from './game-figures';
import { type Measurements, ms } from './measure';

const { ACTIVITY_TYPE_LITTLESHOP, ACTIVITY_TYPE_SIGN_IN } = pbMsg.EnActivityType;

/** Milliseconds from asking for each window until it is built, with its bundle loaded. */
async function openAll(): Promise<number[]> {
  const run = await GameRun.start();
  PlayerManager.instance.userData.playerData.level = 12;
  runActivities(ACTIVITY_TYPE_LITTLESHOP, ACTIVITY_TYPE_SIGN_IN);
  AdGiftBoxController.instance.refresh();

  const times: number[] = [];
  for (const type of [SignInViewController, AdGiftBoxViewController, LittleShopViewController]) {
    const window = run.controller<AnyViewController>(type);
    // Awaited inside the loop, so that no two windows are built at the same time and slow each
    // other down.
    times.push(await timeToBuild(run, window));
    // The view is destroyed before the next window is timed, and before the game is closed.
    window.destroyView();
  }
  await run.close();
  return times;
}

const times = await openAll();

/**
 * Times of 80, 120 and 95 ms give 120.
 */
export const measurements: Measurements = {
  'sign-in, gift boxes or little shop opens': () => ms(Math.max(...times), 150),
};
