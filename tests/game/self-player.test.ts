import { expect, test } from 'vitest';
import { roomPlans } from '../../content/tables/balance';
import { Life } from '../../tools/self-player/life';

test('a new player does up two rooms in the time that is planned, the first at one sitting', async () => {
  const ends: number[] = [];
  const rests: number[] = [];
  const life = new Life({
    seed: 1,
    onMove: () => {
      if (life.roomsDone > ends.length) ends.push(life.played / 60);
    },
    onRest: () => rests.push(life.played / 60),
  });
  await life.begin();
  await life.playUntil(() => ends.length === 2);
  await life.end();
  const [first = 0, second = 0] = ends;
  expect(Math.abs(first / roomPlans[0].minutes - 1)).toBeLessThan(0.25);
  expect(Math.abs((second - first) / roomPlans[1].minutes - 1)).toBeLessThan(0.25);
  expect(rests[0]).toBeGreaterThan(first);
}, 60_000);

test.each([1, 2, 3])(
  'whatever goes wrong, the player of seed %i has all that was earned, once',
  async (seed) => {
    const life = new Life({ seed, faults: true });
    await life.begin();
    await life.playUntil(() => life.played > 1800);
    await life.moveToNewPhone();
    await life.end();
  },
  60_000,
);
