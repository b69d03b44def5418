/*
 * Lets a paying bot play by touch until it has made each move in `moves`, and then checks the
 * account on a new phone. The level and the piggy bank are filled by hand, so that the bot needn't
 * play for them. The names in `moves` are the keys under which the tally counts, so a move that is
 * renamed there would be reported as missing.
 */
import { expect, onTestFinished, test } from 'vitest';
import { PlayerManager } from '../../src/player/player-manager';
import { BankController } from '../../src/store/bank/bank-controller';
import { Session } from '../../tools/bot/session';
import { temperaments } from '../../tools/bot/temperaments';
import { TouchDriver } from '../../tools/bot/touch-driver';
import { markGuidesSeen } from '../support/guided-player';

const DAY = 86_400;
const moves = [
  'buy a gift pack',
  'buy the piggy bank',
  'buy the limited gift',
  'buy the growth fund',
  'claim from the growth fund',
  'buy the lifelong fund',
  'claim from the lifelong fund',
];

test('a paying player buys every kind of offer by touch, and finds everything on a new phone', async () => {
  const session = new Session({
    seed: 5,
    temperament: temperaments.paying,
    driver: TouchDriver,
    events: [],
  });
  onTestFinished(() => session.end());
  await session.begin();
  await session.playUntil(() => PlayerManager.instance.userData.level > 1);
  markGuidesSeen();
  PlayerManager.instance.userData.playerData.level = 32;
  BankController.instance.tryAddScore(9000, { x: 0, y: 0 });
  session.books.open();
  // The limited gift is only sold on weekends, so the player returns on Saturday.
  await session.closeAndReopenAfter(5 * DAY);

  const missing = () => moves.filter((name) => session.tally.moves.amount(name) === 0);
  // The wait also ends after an hour of play, so that the check below can name the missing moves.
  const end = session.secondsPlayed + 3600;
  await session.playUntil(() => missing().length === 0 || session.secondsPlayed > end);
  expect(missing()).toEqual([]);
  await session.checkMoveToNewPhone();
});
