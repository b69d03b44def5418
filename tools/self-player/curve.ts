/*
 * Plays one story for each seed on a pool of threads, then sums the stories up for the console and
 * the picture. A player whose job fails is reported and makes the exit code 1, but the figures
 * still come from the others. For each room they give the middle of all stories, so a single odd
 * player hardly moves them.
 */
import { parseArgs } from 'node:util';
import { roomPlans } from '../../content/tables/balance';
import { Threads } from '../run/threads';
import { drawCurve } from './draw-curve';
import type { Story, StoryJob } from './story';

/**
 * npm run curve -- [--seeds 20]: lets so many players do up the first rooms, tells how long it took
 * them, and draws it to build/pictures/curve.png.
 */
const { values } = parseArgs({ options: { seeds: { type: 'string', default: '20' } } });

const threads = new Threads<StoryJob, Story>(new URL('./story.ts', import.meta.url));
const rooms = roomPlans.length;
const jobs = Array.from({ length: Number(values.seeds) }, (_, index) => ({
  seed: index + 1,
  rooms,
}));
const ends = await Promise.allSettled(jobs.map((job) => threads.run(job)));

const stories = ends.flatMap((end) => (end.status === 'fulfilled' ? end.value : []));
for (const end of ends) if (end.status === 'rejected') console.error(String(end.reason));
process.exitCode = stories.length < jobs.length ? 1 : 0;

const summaries = roomPlans.map(({ minutes: planned }, room) => {
  // A room's minute counts from the start of the story, so the end of the room before is taken
  // off: ends at 30 and 75 give 45 for the second room. The first room starts from zero.
  const from = (story: Story) => story.rooms[room - 1] ?? { minute: 0, day: 0 };
  const lengths = stories.map((story) => (story.rooms[room]?.minute ?? 0) - from(story).minute);
  const days = stories.map((story) => story.rooms[room]?.day ?? 0);
  const rests = stories.map(
    (story) =>
      story.rests.filter(
        ({ minute }) => minute >= from(story).minute && minute < (story.rooms[room]?.minute ?? 0),
      ).length,
  );
  const [least, middle, most] = spread(lengths).map(Math.round);
  const [, day = 0] = spread(days);
  const text = `room ${room + 1}: ${middle} min of play (${least} to ${most}, planned ${planned}), day ${Math.floor(day) + 1}`;
  console.log(`${text}, ${spread(rests)[1]} rests`);
  return text;
});
const hungry = stories.flatMap(({ rests }) => rests.filter(({ why }) => why === 'producers'));
console.log(`${hungry.length} rests for want of a producer that is ready`);
const [, pause] = spread(stories.map(longestPause));
console.log(`${pause} minutes is the longest time without a happy neighbour`);
if (stories.length > 0) console.log(await drawCurve(stories, summaries));

function spread(numbers: readonly number[]): [least: number, middle: number, most: number] {
  // Of 20 numbers the middle is the one at index 10, the upper of the two central ones. An empty
  // list gives zeros.
  const sorted = numbers.toSorted((a, b) => a - b);
  return [sorted[0] ?? 0, sorted[sorted.length >> 1] ?? 0, sorted.at(-1) ?? 0];
}

/** Minutes of play between two deliveries. */
function longestPause({ minutes }: Story): number {
  // Counts the minutes that share a number of orders: 0, 0, 1, 1, 1, 2 gives 2, 3 and 1, so the
  // answer is 3.
  const lengths = new Map<number, number>();
  for (const { orders } of minutes) lengths.set(orders, (lengths.get(orders) ?? 0) + 1);
  return Math.max(...lengths.values());
}
