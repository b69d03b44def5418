import { schedules } from '../../../content/calendar';
import { Calendar } from '../../../server/calendar';
import { setTestActivities } from '../../../src/activities/set-test-activities';
import { TickManager } from '../../../src/core/tick-manager';
import { timers } from '../../../src/engine';
import { CupController } from '../../../src/events/cup/cup-controller';
import { PlayerManager } from '../../../src/player/player-manager';
import { GetType } from '../../../src/player/resource-type';
import { RoomInfoProvider } from '../../../src/rooms/model/room-info-provider';
import {
  allowPurchases,
  goToBoard,
  openGameWithStatusBar,
  openMainScreenWithRoom,
  playSeconds,
  waitForWindow,
} from '../open-game';
import type { Scene } from '../scene';
import { openSampleOrdersWithItems } from './orders';

const DAY = 86_400;

/**
 * The game as a player sees it on a day of the calendar. `--state` is the page and the player's
 * level, such as room-4 or board-20. A number at the end moves the date: room-20-3 is three days
 * later. In board-20-all, all live events run.
 */
export const scene: Scene = async (context) => {
  const [page, level = '20', day = '0'] = (context.state || 'room-20').split('-');
  await openGameWithStatusBar(context);
  allowPurchases();
  const { userData } = PlayerManager.instance;
  userData.playerData.level = Number(level);
  RoomInfoProvider.sceneData.gotoScene(`106000${Math.min(Math.ceil(Number(level) / 4), 9)}`);

  const now = TickManager.timestamp + (Number(day) || 0) * DAY;
  const names = Object.keys(schedules) as (keyof typeof schedules)[];
  const calendar = day === 'all' ? Calendar.openingToday(names, now) : Calendar.regular;
  TickManager.syncTimestamp(now);
  setTestActivities(...calendar.shownOrNextRuns(now));
  CupController.instance.startCupActivity(CupController.instance.limitCupId);

  await openMainScreenWithRoom(context);
  await playSeconds(context, 1);
  if (page === 'board') {
    openSampleOrdersWithItems();
    for (const id of ['10182', '10221']) userData.unclaimedData.addItem(id, GetType.Task);
    await goToBoard(context);
  } else await context.screen.runUntilSettled(timers.sleep(3));
  await waitForWindow(context);
};

scene.shots = ['room-4', 'room-5', 'room-20', 'board-20', 'room-20-all', 'board-20-all'];
