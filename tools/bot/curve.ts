/*
 * Plays one career for each seed in workers, waits until all have ended, and reduces them to
 * printed lines. Rejected careers go to the error output and are left out, so the figures describe
 * the remaining players only. Each figure comes from a function that maps a career to a number,
 * which `formatSpread` turns into text. The same careers then go to `drawCurve`, whose returned
 * path is printed last.
 */
import { parseArgs } from 'node:util';
import { roomPlans } from '../../content/tables/economy';
import { inWorker } from '../run/workers';
import type { Career, Milestone, playCareer } from './career';
import { drawCurve } from './draw-curve';

/**
 * npm run curve -- [--seeds 20] [--rooms 9]: lets several frugal bots play through the rooms, one
 * for each seed. It prints on which day they finish each room and reach each level, and draws their
 * progress to build/pictures/curve.png.
 */
const { values } = parseArgs({
  options: {
    seeds: { type: 'string', default: '20' },
    rooms: { type: 'string', default: String(roomPlans.length) },
  },
});
const plans = roomPlans.slice(0, Number(values.rooms));

const play = inWorker<typeof playCareer>(new URL('./career.ts', import.meta.url), 'playCareer');
/**
 * Unlike `Promise.all`, this keeps the other careers when one rejects, as `playCareer` does for a
 * player who is stuck.
 */
const ends = await Promise.allSettled(
  Array.from({ length: Number(values.seeds) }, (_, index) =>
    play({ seed: index + 1, rooms: plans.length }),
  ),
);
const careers = ends.flatMap((end) => (end.status === 'fulfilled' ? end.value : []));
for (const end of ends) if (end.status === 'rejected') console.error(String(end.reason));
if (careers.length < ends.length) process.exitCode = 1;

/** Formats the median of all players, followed by the lowest and the highest value. */
function formatSpread(measure: (career: Career) => number, digits = 0): string {
  const sorted = careers.map(measure).sort((a, b) => a - b);
  // With 20 players, the median is at index 10, the upper of the two middle values.
  const [least, median, most] = [0, sorted.length >> 1, -1].map((index) =>
    sorted.at(index)?.toFixed(digits),
  );
  // Compares the rounded texts, so 3.01 and 3.04 with one digit print as a single 3.0.
  return least === most ? `${median}` : `${median} (${least} to ${most})`;
}

const dayOf = ({ days }: Milestone): number => Math.floor(days) + 1;

function formatWhen(isReached: (milestone: Milestone) => boolean): string {
  const first = (read: (milestone: Milestone) => number) => (career: Career) => {
    const milestone = career.milestones.find(isReached);
    // A player who never gets there sorts last and still counts towards the median.
    return milestone ? read(milestone) : Number.POSITIVE_INFINITY;
  };
  return `day ${formatSpread(first(dayOf)).padEnd(15)} minute ${formatSpread(first((one) => one.minutes))}`;
}

/**
 * Returns how many objects the player built on each whole day, until the last room was finished.
 */
function buildsByDay({ milestones }: Career): number[] {
  // `builds` is a running total, so a day's count is the difference between two midnights. A
  // career that ends at 3.6 days yields three entries; the unfinished fourth day is dropped.
  const builtBy = (day: number) => milestones.findLast(({ days }) => days < day)?.builds ?? 0;
  const length = Math.floor(milestones.at(-1)?.days ?? 0);
  return Array.from({ length }, (_, day) => builtBy(day + 1) - builtBy(day));
}

function longestWithoutOrder({ milestones }: Career): number {
  const deliveries = milestones.filter((one, at) => one.orders !== milestones[at - 1]?.orders);
  // Deliveries at minutes 3, 10 and 12 give waits of 3, 7 and 2, so the result is 7.
  return Math.max(...deliveries.map((one, at) => one.minutes - (deliveries[at - 1]?.minutes ?? 0)));
}

// Without careers, `topLevel` would be infinite and the loop below would never end.
if (careers.length > 0) {
  const topLevel = Math.min(...careers.map(({ milestones }) => milestones.at(-1)?.level ?? 1));
  for (let level = 2; level <= topLevel; level++) {
    console.log(`level ${String(level).padEnd(3)} ${formatWhen((one) => one.level >= level)}`);
  }
  for (const [index, { day }] of plans.entries()) {
    console.log(
      `room ${index + 1}    ${formatWhen(({ rooms }) => rooms > index)}, planned: day ${day}`,
    );
  }
  const days = ({ milestones }: Career) => milestones.at(-1)?.days ?? 1;
  const figures = {
    'minutes of the first sitting': formatSpread(({ sittings }) => sittings[0] ?? 0),
    'sittings a day': formatSpread((one) => one.sittings.length / days(one), 1),
    'fewest builds on a day of the first two weeks': formatSpread((one) =>
      Math.min(...buildsByDay(one).slice(0, 14)),
    ),
    'fewest builds on any day': formatSpread((one) => Math.min(...buildsByDay(one))),
    'orders delivered': formatSpread(({ milestones }) => milestones.at(-1)?.orders ?? 0),
    'most minutes without a delivery': formatSpread(longestWithoutOrder),
    'rests because no producer was ready': formatSpread((one) => one.restsForProducers),
  };
  for (const [name, value] of Object.entries(figures)) console.log(`${name}: ${value}`);
  console.log(await drawCurve(careers));
}
