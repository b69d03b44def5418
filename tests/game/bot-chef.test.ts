import { beforeEach, expect, test, vi } from 'vitest';
import { BoardType } from '../../src/board/model/game-board-define';
import { ChefController } from '../../src/events/chef/chef-controller';
import { CupController } from '../../src/events/cup/cup-controller';
import { passOf } from '../../src/passcard/model/pass-card-controller';
import { TaskManager } from '../../src/tasks/task-manager';
import { TouchDriver } from '../../tools/bot/touch-driver';
import { playTwoRuns, type TwoRuns } from '../support/event-runs';

// At this level the first cup is open too, and would take all of the bot's time.
beforeEach(() => {
  vi.spyOn(CupController.prototype, 'canOpenCupActivity').mockReturnValue(false);
});

const event = () => ChefController.instance;

const runsOf = (bells: number): TwoRuns => ({
  name: 'chef',
  level: 16,
  event,
  hasPlayed: () => passOf('chef').passCardValue >= bells,
  expectClean(when) {
    const { board, unclaimedItemData, participatedIn } = event().userChefData;
    expect([unclaimedItemData.count, participatedIn]).toEqual([0, false]);
    expect(TaskManager.instance.getAllDoingTasks(BoardType.CHEF)).toEqual([]);
    expect(board?.gameBoard.freeItems.length).toBe(when === 'closed' ? undefined : 11);
  },
});

test('under faults a player cooks through two runs', () => playTwoRuns(runsOf(150)));

test('by touch and under faults a player is guided, and cooks through two runs', () =>
  playTwoRuns({ ...runsOf(45), driver: TouchDriver }));
