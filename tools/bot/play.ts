import '../../src/engine/host/node/environment';
import { parseArgs } from 'node:util';
import { readScheduleNames } from '../../server/calendar';
import { PlayerManager } from '../../src/player/player-manager';
import { ResourceType } from '../../src/player/resource-type';
import { balanceOf } from './board-snapshot';
import { roomsDone } from './features/rooms';
import { Session } from './session';
import { temperamentNamed } from './temperaments';
import { TouchDriver } from './touch-driver';

/** npm run play: lets the bot play, and prints a line for each day and a table of its moves. */
const { values } = parseArgs({
  options: {
    seed: { type: 'string', default: '1' },
    /** Of play, or days of the calendar. */
    hours: { type: 'string', default: '1' },
    days: { type: 'string' },
    temperament: { type: 'string', default: 'frugal' },
    events: { type: 'string' },
    faults: { type: 'boolean', default: false },
    touch: { type: 'boolean', default: false },
  },
});

const [seed = 0, length = 0] = [values.seed, values.days ?? values.hours].map((text) => {
  if (!(Number(text) > 0)) throw new Error(`"${text}" is not a number above 0.`);
  return Number(text);
});

const columns = ['day', 'sittings', 'minutes', 'orders', 'builds', 'level', 'rooms', 'stars'];
const print = (cells: readonly unknown[]): void =>
  console.log(cells.map((cell) => String(cell).padStart(9)).join(''));

/** The state at the end of the day's last sitting so far. */
let today = { day: 1, sittings: 0, row: [] as number[] };
let yesterday = { played: 0, orders: 0, builds: 0 };
let latest = yesterday;

function endSitting(): void {
  const { world, played, tally } = session;
  const day = Math.floor(world.days) + 1;
  if (day > today.day) {
    print(today.row);
    today = { day, sittings: 0, row: [] };
    yesterday = latest;
  }
  latest = { played, orders: tally.moves.amount('deliver'), builds: tally.moves.amount('build') };
  today.row = [
    ...[day, ++today.sittings, Math.round((played - yesterday.played) / 60)],
    ...[latest.orders - yesterday.orders, latest.builds - yesterday.builds],
    ...[PlayerManager.instance.userData.level, roomsDone(), balanceOf(ResourceType.Star)],
  ];
}

const session = new Session({
  seed,
  faults: values.faults,
  ...(values.events && { events: readScheduleNames(values.events) }),
  temperament: temperamentNamed(values.temperament),
  ...(values.touch && { driver: TouchDriver }),
  onRest: endSitting,
});

const start = performance.now();
print(columns);
try {
  await session.begin();
  await session.playUntil(
    () => (values.days ? session.world.days : session.played / 3600) >= length,
  );
  if (!values.days) endSitting();
  print(today.row);
  await session.moveToNewPhone();
} catch (error) {
  console.error(error);
  process.exitCode = 1;
  const { driver } = session;
  if (driver instanceof TouchDriver) await driver.savePicture(`build/pictures/play-${seed}.png`);
}
const speed = Math.round(session.played / ((performance.now() - start) / 1000));
console.log(`\n${session.tally}\n\n${speed} times as fast as a person`);
await session.end();
