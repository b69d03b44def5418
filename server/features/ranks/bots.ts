import { botNames } from '../../../content/bot-names';
import { DAY } from '../../../src/core/calendar-time';
import { decorations } from '../../../src/player/decoration-catalog';
import { pbMsg } from '../../../src/protocol/messages';
import { HOUR } from './periods';

/*
 * Bots aren't stored, because everything about a bot can be calculated from its seed and the time.
 * A bot's id has ten digits, unlike those of players.
 */

/**
 * Returns a number in [0, 1) that seems random, but is always the same for the same two whole
 * numbers.
 */
export function seededRandom(seed: number, salt: number): number {
  let bits = Math.imul(seed ^ Math.imul(salt + 1, 0x9e3779b1), 0x85ebca6b);
  bits = Math.imul(bits ^ (bits >>> 15), 0x2c1b3c6d);
  bits = Math.imul(bits ^ (bits >>> 13), 0x297a2d39);
  return ((bits ^ (bits >>> 16)) >>> 0) / 2 ** 32;
}

/** Combines several numbers into one seed. Similar numbers give very different seeds. */
export const combineSeeds = (...numbers: number[]): number =>
  numbers.reduce((seed, number) => Math.floor(seededRandom(seed, number) * 2 ** 32), 0);

export const pick = <T>(choices: readonly T[], luck: number): T =>
  choices[Math.floor(luck * choices.length)] as T;

/**
 * Salts for `seededRandom`, so that a bot's traits don't depend on each other. They are negative,
 * because days use the salts from 0 on.
 */
export enum Trait {
  Pace = -20,
  Career,
  Region,
  Habit,
  Level,
  Form,
  FirstWord,
  SecondWord,
  Avatar,
  Frame,
  Card,
}

const SITTINGS = 5;
/**
 * Bots are awake from seven in the morning until midnight. `from` counts from five in the morning,
 * when a day begins.
 */
export const AWAKE = { from: 2 * HOUR, seconds: 17 * HOUR };

/**
 * Returns how much a bot has played so far, in average days. `botAge` counts the seconds since five
 * in the morning of the bot's first day. The result never falls. It rises in a few steps each day,
 * and on some days more than on others.
 */
export function simulateDaysPlayed(botSeed: number, botAge: number): number {
  if (botAge <= 0) return 0;
  const day = Math.floor(botAge / DAY);
  const atDawn = (of: number) => (of === 0 ? 0 : of + 0.9 * (seededRandom(botSeed, of) - 0.5));
  const share = ((botAge % DAY) - AWAKE.from) / AWAKE.seconds;
  const sittings = Math.floor(share * SITTINGS + seededRandom(botSeed + day, Trait.Habit));
  const done = Math.min(Math.max(share > 0 ? sittings : 0, 0), SITTINGS) / SITTINGS;
  return atDawn(day) + done * (atDawn(day + 1) - atDawn(day));
}

const { moods, nouns, endings, surnames, titles, poems, latin } = botNames;

const nameForms: readonly (readonly [readonly string[], readonly string[]])[] = [
  [moods, nouns],
  [moods, nouns],
  [nouns, endings],
  [nouns, nouns],
  [surnames, titles],
  [surnames, nouns],
  [poems, poems],
  [poems, nouns],
  [latin, ['', '_', '酱', '88', '520', '0721', '~', '妈妈']],
];

export const botId = (seed: number): string => String(1e9 + seed);

/** Returns a bot's name, pictures and level, which is up to four levels above `lowestLevel`. */
export function botFace(seed: number, lowestLevel: number): pbMsg.Rank {
  const choose = <T>(choices: readonly T[], trait: Trait) =>
    pick(choices, seededRandom(seed, trait));
  // Most bots use the decoration that every player has.
  const worn = ({ free, granted }: Record<'free' | 'granted', readonly string[]>, trait: Trait) =>
    choose([...granted, ...Array<string>(8).fill(free[0] as string)], trait);
  const [first, second] = choose(nameForms, Trait.Form);
  return pbMsg.Rank.create({
    userId: botId(seed),
    nickName: choose(first, Trait.FirstWord) + choose(second, Trait.SecondWord),
    level: Math.max(1, Math.round(lowestLevel + 4 * seededRandom(seed, Trait.Level))),
    weekRankGrade: Math.min(Math.max(Math.round(lowestLevel / 6), 1), 10),
    systemAvatar: choose(decorations.avatarId.free, Trait.Avatar),
    avatarBox: worn(decorations.avatarBoxId, Trait.Frame),
    businessCard: worn(decorations.businessCardId, Trait.Card),
  });
}
