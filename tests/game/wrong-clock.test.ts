import { afterEach, expect, onTestFinished, test } from 'vitest';
import { BoardController } from '../../src/board/model/board-controller';
import { ProduceItem } from '../../src/board/model/produce-item';
import { TickManager } from '../../src/core/tick-manager';
import { host } from '../../src/engine';
import { PlayerManager } from '../../src/player/player-manager';
import { World } from '../../tools/bot/world';
import { withoutPopups } from '../support/quiet-player';
import { GameRun } from './start-game';

const HOUR = 3_600_000;
const DAY = 24 * HOUR;

const zone = process.env.TZ;
afterEach(() => {
  if (zone === undefined) delete process.env.TZ;
  else process.env.TZ = zone;
});

const producers = () =>
  (BoardController.getCurBoardData()?.gameBoard.boardGrids ?? [])
    .map(({ item }) => item)
    .filter((item) => item instanceof ProduceItem);

test.each([
  [48, 'America/Los_Angeles'],
  [-48, 'Pacific/Auckland'],
  [-10, 'Europe/London'],
])(
  'a phone %i hours off, in %s, keeps the time, and a night asleep begins one day',
  async (hours, place) => {
    process.env.TZ = place;
    const world = new World();
    onTestFinished(() => world.end());
    // 22:00 in UTC+8.
    world.now = Math.ceil(Date.now() / DAY) * DAY + 14 * HOUR;
    world.phoneClockError = 2 * hours * HOUR;
    const run = await GameRun.start(withoutPopups());
    onTestFinished(() => run.close());
    await run.stopServer();
    await run.startServer({ clock: () => world.now });
    await run.open();
    const isRight = () => Math.abs(TickManager.timeMS - world.now) < 2000;
    const { userResData } = PlayerManager.instance;
    const before = userResData.onlineDay;
    run.screen.wait(3);
    world.phoneClockError = hours * HOUR;
    run.screen.wait(3);
    expect([isRight(), producers().length > 0]).toEqual([true, true]);
    for (const producer of producers()) producer.recoverTimes = 3;

    host().events.emit('hide');
    world.skip(9 * 3600);
    world.phoneClockError = 0;
    host().events.emit('show');
    await run.until(isRight);
    run.screen.wait(3);
    expect([userResData.onlineDay - before, isRight()]).toEqual([1, true]);
    expect(producers().map(({ recoverTimes }) => recoverTimes)).toEqual(producers().map(() => 0));
  },
);
