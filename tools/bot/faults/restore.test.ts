/*
 * Runs the restore faults against a hand-made session, whose clock and backup age the test sets
 * itself.
 */
import { expect, test, vi } from 'vitest';
import { PlayerManager } from '../../../src/player/player-manager';
import { type FaultContext, HOUR } from './fault';
import { restore } from './restore';

test('after a restore, backups that are newer than the restored one are never used', async () => {
  vi.spyOn(PlayerManager, 'instance', 'get').mockReturnValue({} as PlayerManager);
  const world = { now: 0 };
  const restored: number[] = [];
  const operator = {
    backUp: () => ({ time: world.now }),
    restore: async ({ time }: { time: number }) => restored.push(time / 1000 / HOUR),
  };
  let age = 24 * HOUR;
  const context = { session: { operator, world, accounts: [] }, pickOne: () => age };
  const { faults, backUpServerIfDue } = restore(context as unknown as FaultContext);

  // Makes a backup at each hour from 0 to 47 and leaves the clock at hour 48.
  for (; world.now < 48 * HOUR * 1000; world.now += HOUR * 1000) await backUpServerIfDue?.();
  await faults[0]?.strike();
  age = HOUR;
  await faults[0]?.strike();
  // A day before hour 48 is hour 24. The second strike wants an hour-old backup, which would be
  // hour 47, but the first restore removed everything after 24.
  expect(restored).toEqual([24, 24]);
});
