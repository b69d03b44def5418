/*
 * Opens three shop windows in one game and reports the slowest, so a single goal covers them all.
 * Each window is opened twice, and only the second time counts. The game starts when the
 * measurement is called, not when the module loads.
 */
import '../../src/engine/host/node/environment';
import { EventManager } from '../../src/core/event-manager';
import { EventName } from '../../src/core/event-name';
import { PlayerManager } from '../../src/player/player-manager';
import { BankTriggerType } from '../../src/store/bank/bank-define';
import { BankViewController } from '../../src/store/bank/bank-view-controller';
import { GrowthFundViewController } from '../../src/store/funds/fund-view-controllers';
import { GiftPackViewController } from '../../src/store/gift-packs/gift-pack-view-controller';
import type { AnyViewController } from '../../src/ui';
import { GameRun } from '../../tests/game/start-game';
import { type Measurements, ms } from './measure';

/**
 * Each window is paired with the parameter that its `showView` receives.
 */
const windows = [
  [GiftPackViewController, { id: '130001' }],
  [GrowthFundViewController, undefined],
  [BankViewController, { triggerType: BankTriggerType.MAIN }],
] as const;

/** Milliseconds until the slowest window is built, with its bundle loaded by a first opening. */
async function slowestOpening(): Promise<number> {
  const run = await GameRun.start();
  // The level is set before the event is sent, so that listeners already read 12.
  PlayerManager.instance.userData.playerData.level = 12;
  EventManager.dispatch(EventName.UP_LEVEL);

  async function open(window: AnyViewController, param: unknown): Promise<number> {
    const start = performance.now();
    window.showView(param as never);
    await run.until(() => window.view?.isActive());
    const time = performance.now() - start;
    // The time is taken before this wait. Destroying the view afterwards makes the next opening
    // build it anew instead of showing the old one.
    run.screen.wait(1);
    window.destroyView();
    return time;
  }

  let slowest = 0;
  for (const [type, param] of windows) {
    const window = run.controller<AnyViewController>(type);
    await open(window, param);
    // With second openings of 90, 140 and 60 ms, the result is 140, which is below the goal of
    // 150.
    slowest = Math.max(slowest, await open(window, param));
  }
  await run.close();
  return slowest;
}

export const measurements: Measurements = {
  'gift pack, fund or piggy bank opens': async () => ms(await slowestOpening(), 150),
};
