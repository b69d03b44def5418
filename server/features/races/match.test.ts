/*
 * Simulates matches of the four races with seeded random numbers to check their balance and how
 * scores develop over time. `playRun` takes a player of a given daily speed through a run,
 * carrying round and rating from match to match, and the share of wins over many runs is compared
 * with bounds. The other tests look at one match state at several moments by building a new
 * `Match` for each.
 */
import { describe, expect, test } from 'vitest';
import { CALENDAR_START } from '../../../content/calendar';
import { gameConfig } from '../../../content/tables/game-config';
import { raceBalance } from '../../../content/tables/race-rivals';
import { DAY } from '../../../src/core/calendar-time';
import { pbMsg } from '../../../src/protocol/messages';
import { seededRandom } from '../ranks/bots';
import { HOUR } from '../ranks/periods';
import { candy } from './candy';
import { firefly } from './firefly';
import { halloween } from './halloween';
import { createMatchState, Match } from './match';
import { type Race, sum } from './race';
import { space } from './space';

const tables = pbMsg.ClientConfig.fromObject(gameConfig);
const isFirst = (match: Match) => match.playerPlace() === 1;
const teamWon = ({ scores, state }: Match) => sum(scores.slice(0, 5)) >= state.goal;

/**
 * The counter belongs to the returned function, so each simulated run draws its own sequence from
 * the start.
 */
function seeded(seed: number): () => number {
  let draws = 0;
  return () => seededRandom(seed, draws++);
}

/**
 * Plays one run in six short sessions a day. Each match starts right after the previous one.
 * Returns all matches that ended.
 */
function playRun(race: Race, daily: number, random: () => number): Match[] {
  const ended: Match[] = [];
  let [state, points, rating] = [null as Match['state'] | null, 0, 0];
  for (let sitting = 0; sitting < 8 * 6; sitting++) {
    // Sittings start in slots 2.7 hours apart, and the random shift covers at most 0.8 of a slot.
    // This leaves about half an hour before the next slot, so the eight-minute sittings can't
    // overlap.
    const hour = 2.5 + 2.7 * ((sitting % 6) + 0.8 * random());
    const begins = CALENDAR_START + Math.floor(sitting / 6) * DAY + Math.round(hour * HOUR);
    // With 480 points a day and a draw of 0.5, a sitting brings 80 points, or 10 a minute.
    const perMinute = ((daily / 6) * (0.6 + 0.8 * random())) / 8;
    for (let now = begins; now < begins + 8 * 60; now += 60) {
      // Dated back 30 seconds, more than matchmaking can take, because points raised before the
      // start would be ignored.
      state ??= createMatchState(race, { tables, random, rating, round: ended.length }, now - 30);
      const match = new Match(race, state, tables, now);
      points += perMinute;
      // The rivals may have ended the match between sittings. Its score could still rise then,
      // which would distort the player's place.
      if (!match.isOver)
        match.raiseScoreAndCheckEnd(race.scoreFor?.(points, tables) ?? Math.floor(points));
      if (!match.isOver) continue;
      ended.push(match);
      [state, points, rating] = [null, 0, race.nextRating?.(match) ?? 0];
    }
  }
  return ended;
}

describe.each([
  ['candy', candy, raceBalance.candy.daily, isFirst],
  ['firefly', firefly, 200, teamWon],
  ['halloween', halloween, raceBalance.halloween.daily, isFirst],
  ['space', space, raceBalance.space.daily, isFirst],
])('%s', (_name, race, daily, isWon) => {
  const winRate = (points: number) => {
    const runs = Array.from({ length: 40 }, (_, seed) => playRun(race, points, seeded(seed)));
    return runs.flat().filter(isWon).length / runs.flat().length;
  };

  test('a regular player wins about half of the matches, a keen one more and an idle one fewer', () => {
    const [idle, usual, keen] = [winRate(daily / 2), winRate(daily), winRate(daily * 2)];
    expect(usual).toBeGreaterThan(0.4);
    expect(usual).toBeLessThan(0.6);
    expect(idle).toBeLessThan(0.35);
    expect(keen).toBeGreaterThan(0.75);
  });

  test('no score falls, nobody reaches the goal within ten minutes, and all rivals score within a day', () => {
    for (let seed = 0; seed < 24; seed++) {
      const setting = { tables, random: seeded(seed), round: 0, rating: 0 };
      const state = createMatchState(race, setting, CALENDAR_START + seed * HOUR);
      // All moments share one state, and a `Match` that finds the end writes it there. From then
      // on the scores stand still, which still passes the check that none falls.
      const at = (seconds: number) => new Match(race, state, tables, state.startsAt + seconds);
      expect(at(600).isOver).toBe(false);
      expect(Math.max(...at(600).scores)).toBeLessThan(state.goal);
      let before = at(0).scores;
      for (let seconds = 300; seconds <= DAY; seconds += 300) {
        const { scores } = at(seconds);
        expect(scores.filter((score, seat) => score < (before[seat] ?? 0))).toEqual([]);
        before = scores;
      }
      expect(before.slice(1)).not.toContain(0);
    }
  });
});

test('a player who reaches a room ranks behind those who are already there', () => {
  const setting = { tables, random: seeded(1), round: 0, rating: 0 };
  const state = createMatchState(candy, setting, CALENDAR_START + 12 * HOUR);
  const at = (time: number) => new Match(candy, state, tables, time);
  const inRoom = (time: number) => at(time).scores.filter((room) => room === 1).length;
  let now = state.startsAt;
  while (inRoom(now) === 0) now++;
  const rivals = inRoom(now);
  // One second later, because with equal arrival times the lower seat is ahead, and the player has
  // seat 0.
  at(now + 1).raiseScoreAndCheckEnd(1);
  expect(at(now + 1).playerPlace()).toBe(rivals + 1);
});
