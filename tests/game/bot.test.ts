/*
 * Lets the bot play the game as a whole and checks the pace of the first room, the account after
 * simulated failures, payments and videos, saving, and play by touch. Each test starts its session
 * with `play`, which keeps it in a variable of the module. The conditions read it there while the
 * bot plays, and `afterEach` ends it.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { firstRoomMinutes } from '../../content/tables/economy';
import { RecordStore } from '../../src/player/record-store';
import { roomsDone } from '../../tools/bot/features/rooms';
import { Session, type SessionOptions } from '../../tools/bot/session';
import { temperaments } from '../../tools/bot/temperaments';
import { TouchDriver } from '../../tools/bot/touch-driver';

let session: Session;

/**
 * Lets the bot play until `isOver` returns true. The bot checks every gain and loss, and any fault
 * of the game fails the test.
 */
async function play(options: SessionOptions, isOver: () => boolean): Promise<void> {
  // Assigned before the first await, because `isOver` reads this variable, and because `afterEach`
  // has to end the session even if `begin` fails.
  session = new Session(options);
  await session.begin();
  await session.playUntil(isOver);
}

afterEach(async () => {
  // The mocks go first, so that the session ends with the real `write`.
  vi.restoreAllMocks();
  await session.end();
});

test('the first room can be finished in one sitting, and after a few hours there is energy again', async () => {
  let minutes = 0;
  let rests = 0;
  await play({ seed: 1, onRest: () => rests++ }, () => {
    // `||=` keeps the first value other than 0, so later calls don't move the time at which the
    // room was finished. If the bot has to rest before that, it stays 0, and the check below fails
    // with |0 - 1| = 1.
    if (roomsDone() > 0 && rests === 0) minutes ||= session.secondsPlayed / 60;
    return rests > 0;
  });
  expect(Math.abs(minutes / firstRoomMinutes - 1)).toBeLessThan(0.25);
});

test.each([1, 2])(
  'despite simulated failures, the player of seed %i has everything that was earned exactly once',
  async (seed) => {
    await play({ seed, faults: true }, () => session.secondsPlayed > 900);
    await session.checkMoveToNewPhone();
  },
);

test.each(['paying', 'watching'] as const)(
  'despite simulated failures, a %s player gets everything that was paid for exactly once',
  async (name) => {
    const options = { seed: 5, faults: true, temperament: temperaments[name] };
    await play(options, () => session.secondsPlayed > 1800);
    await session.checkMoveToNewPhone();
    const { tally } = session;
    const videos = [...tally.moves.keys()].filter((move) => move.includes('video'));
    expect(name === 'paying' ? tally.events.amount('a yuan paid') : videos.length).toBeGreaterThan(
      0,
    );
  },
);

test('the bot notices if a phone stops saving', async () => {
  await play({ seed: 3 }, () => session.secondsPlayed > 10);
  // `write` now reports success without storing anything, so its result doesn't give the failure
  // away.
  vi.spyOn(RecordStore.prototype, 'write').mockReturnValue(true);
  await expect(session.playUntil(() => session.secondsPlayed > 20)).rejects.toThrow('Not saved');
});

test('the bot can play by touch alone', async () => {
  await play({ seed: 4, driver: TouchDriver }, () => session.secondsPlayed > 240);
  await session.driver.handleOpenWindows();
});
