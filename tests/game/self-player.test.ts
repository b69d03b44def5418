/*
 * Lets automatic players live through the game until a condition on their life is met, and then
 * ends the life. The tests differ in seed, faults and the kind of game that is played.
 */
import { expect, test } from 'vitest';
import { roomPlans } from '../../content/tables/balance';
import { Life, type LifeOptions } from '../../tools/self-player/life';
import { ScreenGame } from '../../tools/self-player/screen-game';

/** A player whose every gain and loss is checked; any fault of the game ends the test. */
async function play(options: LifeOptions, isOver: (life: Life) => boolean): Promise<Life> {
  const life = new Life(options);
  await life.begin();
  await life.playUntil(() => isOver(life));
  return life;
}

test('the first room is done at one sitting, and a few hours later there is energy again', async () => {
  let finished = 0;
  let rests = 0;
  const life = await play({ seed: 1, onRest: () => rests++ }, ({ roomsDone, played }) => {
    // `||=` keeps the first value, so later calls can't move the time at which the room was done.
    // The time is in minutes.
    if (roomsDone > 0) finished ||= played / 60;
    return rests > 0;
  });
  await life.end();
  // Allows less than 25 percent of deviation. For a plan of 20 minutes, for example, 15 and 25
  // would both fail.
  expect(Math.abs(finished / roomPlans[0].minutes - 1)).toBeLessThan(0.25);
}, 60_000);

test.each([1, 2])(
  'whatever goes wrong, the player of seed %i has all that was earned, once',
  async (seed) => {
    const life = await play({ seed, faults: true }, ({ played }) => played > 900);
    await life.moveToNewPhone();
    await life.end();
  },
  60_000,
);

test('the same player gets on by touch alone', async () => {
  const makeGame: LifeOptions['makeGame'] = (phone) => new ScreenGame(phone);
  const life = await play({ seed: 4, makeGame }, ({ played }) => played > 240);
  await life.game.ready();
  await life.end();
}, 60_000);
