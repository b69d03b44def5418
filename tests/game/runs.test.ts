/*
 * Moves one player through server restarts with different live events and compares what the player
 * holds in the pass, the cards and the scratch coins. Each restart saves the record, ends the
 * game, stops the server and starts it with a shifted clock and a new calendar. The order matters,
 * since unsaved progress would be lost with the game.
 */
import { expect, onTestFinished, test } from 'vitest';
import type { ScheduleName } from '../../content/calendar';
import { Calendar } from '../../server/calendar';
import { CardController } from '../../src/cards/model/card-controller';
import { Entry } from '../../src/core/entry';
import { ScratchController } from '../../src/events/scratch/scratch-controller';
import { passOf } from '../../src/passcard/model/pass-card-controller';
import { PassReward } from '../../src/passcard/model/pass-define';
import { PlayerManager } from '../../src/player/player-manager';
import { endGame } from './end-game';
import { GameRun } from './start-game';

const DAY = 86_400_000;

test('players keep everything in a run if the server restarts with other events, and only an empty calendar closes the run', async () => {
  const run = await GameRun.start();
  onTestFinished(() => run.close());
  const opened = Date.now();
  /** Restarts the server after this many days with these live events, and opens the game again. */
  const restart = async (days: number, ...names: ScheduleName[]) => {
    await PlayerManager.flush();
    await endGame();
    await run.stopServer();
    const clock = () => Date.now() + days * DAY;
    // The calendar takes seconds, while DAY and Date.now() are in milliseconds.
    const calendar = Calendar.openingToday(names, (opened + days * DAY) / 1000);
    await run.startServer({ clock, calendar });
    await run.open();
  };
  // Looks the controllers up anew at each call, because every restart opens the game again.
  const held = () => {
    const { levels, middlePaied } = passOf('rose').passCardData ?? {};
    const cards = Entry.require(CardController);
    const coins = Entry.require(ScratchController).scratchCoinCount;
    return { levels, middlePaied, coins, cards: cards.getMatchCardNumber() };
  };

  await restart(0, 'cards', 'rose', 'scratch');
  // The level is raised and stored first, so that the next start already happens at level 20.
  PlayerManager.instance.userData.playerData.level = 20;
  PlayerManager.forceSync();
  await restart(0, 'cards', 'rose', 'scratch');
  const [pass, cards] = [passOf('rose'), Entry.require(CardController)];
  pass.addExpAndUplevel(500);
  pass.buySuccess(PassReward.Middle, pass.passCardData as NonNullable<typeof pass.passCardData>);
  // Collects the whole first group, which gives the 9 cards expected below.
  for (const { id } of cards.curMatchData?.groupDatas[0]?.cardDatas ?? []) cards.addCard(id);
  Entry.require(ScratchController).addCoin(33);
  PlayerManager.forceSync();
  const before = held();
  expect(before).toMatchObject({ middlePaied: true, cards: 9 });

  // The days count from the start of the test, so all three calendars lie one day ahead. The first
  // has none of the player's three events, and still nothing may be lost.
  for (const names of [['candy'], ['rose', 'scratch'], ['cards']] as ScheduleName[][]) {
    await restart(1, ...names);
    expect(held()).toEqual(before);
    expect(Entry.require(CardController).getNeedSettleMatchData()).toBeUndefined();
  }
  // Without names the calendar is empty. Now the pass and the coins are gone, and the 9 cards wait
  // to be settled.
  await restart(2);
  expect(held()).toMatchObject({ levels: undefined, coins: 0 });
  expect(Entry.require(CardController).getNeedSettleMatchData()?.getCollectedCardCount()).toBe(9);
});
