/*
 * Plays one bot session until the requested hours or days are reached, printing a row of figures
 * per day. The session calls `endSitting` before each rest, which updates the current row and
 * prints it once a sitting ends on a later day. An error during play becomes the `finding`, so the
 * tally, the shutdown and the message to the parent process still follow.
 */
import '../../src/engine/host/node/environment';
import { parseEventsSetting } from '../../server/calendar';
import { Logger, LoggerLevel } from '../../src/core/logger';
import { PlayerManager } from '../../src/player/player-manager';
import { ResourceType } from '../../src/player/resource-type';
import { balanceOf } from './board-snapshot';
import { readFaultNames } from './faults';
import { roomsDone } from './features/rooms';
import { hostDriver } from './host-driver';
import { builds, options, parsePositive } from './play-options';
import { Session } from './session';
import type { TallyReport } from './tally';
import { temperamentNamed } from './temperaments';
import { TouchDriver } from './touch-driver';

/** Result of one bot's play, which its process sends to the parent process. */
export interface Outcome {
  readonly days: number;
  readonly cpuSeconds: number;
  readonly report: TallyReport;
  readonly finding?: string;
}

// Plays as one player. Prints a line for each day, and finally a table of the moves.
const seed = parsePositive(options.seed);
/**
 * Counts days if `days` is set, otherwise hours.
 */
const length = parsePositive(options.days ?? options.hours);
const [build = 'web'] = builds;

const columns = ['day', 'sittings', 'minutes', 'orders', 'builds', 'level', 'rooms', 'stars'];
const print = (cells: readonly unknown[]): void =>
  console.log(cells.map((cell) => String(cell).padStart(9)).join(''));

/** The current day's row of the table, as it was after the latest sitting. */
let today = { day: 1, sittings: 0, row: [] as number[] };
let yesterday = { secondsPlayed: 0, orders: 0, builds: 0 };
let latest = yesterday;

/**
 * `yesterday` must take over `latest` before `latest` is overwritten, or the new day's first
 * sitting would count as nothing. Days without a sitting get no row.
 */
function endSitting(): void {
  const { world, secondsPlayed, tally } = session;
  const day = Math.floor(world.days) + 1;
  if (day > today.day) {
    print(today.row);
    today = { day, sittings: 0, row: [] };
    yesterday = latest;
  }
  latest = {
    secondsPlayed,
    orders: tally.moves.amount('deliver'),
    builds: tally.moves.amount('build'),
  };
  // The first five cells cover this day only: with 5400 s played now and 1800 s by yesterday's
  // end, minutes are 60. The last three are current values.
  today.row = [
    ...[day, ++today.sittings, Math.round((secondsPlayed - yesterday.secondsPlayed) / 60)],
    ...[latest.orders - yesterday.orders, latest.builds - yesterday.builds],
    ...[PlayerManager.instance.userData.level, roomsDone(), balanceOf(ResourceType.Star)],
  ];
}

Logger.setLogLevel(LoggerLevel.ONLINE);
const session = new Session({
  seed,
  ...(options.faults && { faults: readFaultNames(options.faults) }),
  hasQuickFinger: options.quick,
  ...(options.events && { events: parseEventsSetting(options.events) }),
  temperament: temperamentNamed(options.temperament ?? 'frugal'),
  ...(options.touch && { driver: TouchDriver }),
  ...(build !== 'web' && { driver: hostDriver(build) }),
  onRest: endSitting,
});

const start = performance.now();
let finding: string | undefined;
// If the process that has started this one ends, nobody waits for the result.
process.once('disconnect', () => process.exit());
// The disconnect listener would otherwise let the channel keep this process alive after its work
// is done.
process.channel?.unref();
print(columns);
try {
  await session.begin();
  await session.playUntil(
    () => (options.days ? session.world.days : session.secondsPlayed / 3600) >= length,
  );
  // A limit in hours can end play in mid-sitting, before any rest has updated the row. A limit in
  // days can pass during a rest, whose sitting is already counted; another call would then open a
  // row beyond the limit.
  if (!options.days) endSitting();
  print(today.row);
  await session.checkMoveToNewPhone();
} catch (error) {
  console.error(error);
  finding = error instanceof Error ? error.message : String(error);
  // Sets only the code, because exiting here would skip the steps below.
  process.exitCode = 1;
  const { driver } = session;
  if (driver instanceof TouchDriver) await driver.savePicture(`build/pictures/play-${seed}.png`);
}
const speed = Math.round(session.secondsPlayed / ((performance.now() - start) / 1000));
console.log(`\n${session.tally}\n\n${speed} times as fast as a person`);
await session.end();
const { user, system } = process.cpuUsage();
// A rest can overshoot the limit, so a run of 2 days that stops at 2.3 reports 2.
process.send?.({
  days: options.days ? Math.min(session.world.days, length) : session.world.days,
  cpuSeconds: (user + system) / 1e6,
  report: session.tally.report(),
  finding,
} satisfies Outcome);
