/*
 * Lets a player go through two runs of the kitchen event with simulated failures, once with the
 * default driver and once by touch. Both tests share the same settings and differ in the driver
 * and in the pass points that count as having played: 100, or 45 by touch.
 */
import { expect, test } from 'vitest';
import { BoardType } from '../../src/board/model/game-board-define';
import { ChefController } from '../../src/events/chef/chef-controller';
import { passOf } from '../../src/passcard/model/pass-card-controller';
import { TaskManager } from '../../src/tasks/task-manager';
import { TouchDriver } from '../../tools/bot/touch-driver';
import { playTwoRuns, type TwoRuns } from '../support/event-runs';

const event = () => ChefController.instance;

/**
 * Settings for two runs of the kitchen. At this level, the first cup is open as well, so the player
 * changes between three boards.
 */
const runsOf = (bells: number): TwoRuns => ({
  name: 'chef',
  level: 16,
  longestRun: 4000,
  event,
  hasPlayed: () => passOf('chef').passCardValue >= bells,
  expectNothingLeft(when) {
    const { board, unclaimedItemData, participatedIn } = event().userChefData;
    expect([unclaimedItemData.count, participatedIn]).toEqual([0, false]);
    expect(TaskManager.instance.getAllDoingTasks(BoardType.CHEF)).toEqual([]);
    // Once the event has closed, there is no board at all. Otherwise, a new run has to start with
    // exactly 11 free items, so nothing cooked earlier may remain.
    expect(board?.gameBoard.freeItems.length).toBe(when === 'closed' ? undefined : 11);
  },
});

test('a player cooks through two runs of the event despite simulated failures', () =>
  playTwoRuns(runsOf(100)));

test('a player follows the guide by touch, and cooks through two runs of the event despite simulated failures', () =>
  playTwoRuns({ ...runsOf(45), driver: TouchDriver }));
