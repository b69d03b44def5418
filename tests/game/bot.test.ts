import { afterEach, expect, test, vi } from 'vitest';
import { firstRoomMinutes } from '../../content/tables/economy';
import { RecordStore } from '../../src/player/record-store';
import { roomsDone } from '../../tools/bot/features/rooms';
import { Session, type SessionOptions } from '../../tools/bot/session';
import { temperaments } from '../../tools/bot/temperaments';
import { TouchDriver } from '../../tools/bot/touch-driver';

let session: Session;

/** Every gain and loss is checked; any fault of the game ends the test. */
async function play(options: SessionOptions, isOver: () => boolean): Promise<void> {
  session = new Session(options);
  await session.begin();
  await session.playUntil(isOver);
}

afterEach(async () => {
  vi.restoreAllMocks();
  await session.end();
});

test('the first room is done at one sitting, and a few hours later there is energy again', async () => {
  let minutes = 0;
  let rests = 0;
  await play({ seed: 1, onRest: () => rests++ }, () => {
    if (roomsDone() > 0 && rests === 0) minutes ||= session.secondsPlayed / 60;
    return rests > 0;
  });
  expect(Math.abs(minutes / firstRoomMinutes - 1)).toBeLessThan(0.25);
});

test.each([1, 2])(
  'whatever goes wrong, the player of seed %i has all that was earned, once',
  async (seed) => {
    await play({ seed, faults: true }, () => session.secondsPlayed > 900);
    await session.moveToNewPhone();
  },
);

test.each(['paying', 'watching'] as const)(
  'whatever goes wrong, a %s player gets what was paid for, once',
  async (name) => {
    const options = { seed: 5, faults: true, temperament: temperaments[name] };
    await play(options, () => session.secondsPlayed > 1800);
    await session.moveToNewPhone();
    const { tally } = session;
    const videos = [...tally.moves.keys()].filter((move) => move.includes('video'));
    expect(name === 'paying' ? tally.events.amount('a yuan paid') : videos.length).toBeGreaterThan(
      0,
    );
  },
);

test('the bot notices a phone that stops saving', async () => {
  await play({ seed: 3 }, () => session.secondsPlayed > 10);
  vi.spyOn(RecordStore.prototype, 'write').mockReturnValue(true);
  await expect(session.playUntil(() => session.secondsPlayed > 20)).rejects.toThrow('Not saved');
});

test('the bot gets on by touch alone', async () => {
  await play({ seed: 4, driver: TouchDriver }, () => session.secondsPlayed > 240);
  await session.driver.untilReady();
});
