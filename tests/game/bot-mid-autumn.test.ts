/*
 * Plays two runs of the event in each of two tests, once with the usual driver and once by touch.
 * Both take their options from `runsUpTo`, and differ only in the driver and in the moon level
 * that counts as played: 4, or 3 by touch.
 */
import { expect, test } from 'vitest';
import { MidAutumnController } from '../../src/events/mid-autumn/mid-autumn-controller';
import { highestMoonLevel } from '../../src/events/mid-autumn/moon-line';
import { TouchDriver } from '../../tools/bot/touch-driver';
import { playTwoRuns, staysOnMainBoard, type TwoRuns } from '../support/event-runs';

const event = () => MidAutumnController.instance;

const runsUpTo = (level: number): TwoRuns => ({
  name: 'midAutumn',
  level: 14,
  temperament: staysOnMainBoard,
  event,
  hasPlayed() {
    const { board } = event().userMiniBoardData;
    return !!board && highestMoonLevel(board) >= level;
  },
  expectNothingLeft(when) {
    const { board, unclaimedData, getRewardCount } = event().userMiniBoardData;
    // A closed run has no board at all, hence undefined. A new run begins with two free items on
    // the board and one unclaimed.
    expect([board?.gameBoard.freeItems.length, unclaimedData.count, getRewardCount]).toEqual(
      when === 'closed' ? [undefined, 0, 0] : [2, 1, 0],
    );
  },
});

test('a player merges moons through two runs of the event despite simulated failures', () =>
  playTwoRuns(runsUpTo(4)));

test('a player merges moons by touch through two runs of the event despite simulated failures', () =>
  playTwoRuns({ ...runsUpTo(3), driver: TouchDriver }));
