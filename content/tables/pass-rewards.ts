import { itemOf } from './chain';
import { choiceBox, gift, hourglass, power, saw, star, wand } from './main-chains';
import {
  avatarFrame,
  type Bundles,
  businessCard,
  diamonds,
  energy,
  items,
  type Reward,
} from './reward';

const box = (level: number, amount = 1) => items(itemOf(gift, level), amount);
const battery = (level: number) => items(itemOf(power, level));
const starlet = (level: number) => items(itemOf(star, level));
const choice = () => items(itemOf(choiceBox, 1));
const glass = (amount = 1) => items(itemOf(hourglass, 1), amount);
const blade = (amount = 1) => items(itemOf(saw, 1), amount);
const magic = (amount = 1) => items(itemOf(wand, 1), amount);

type Level = readonly [free: Reward[], middle: Reward[], high: Reward[]];

/** What every pass gives: thirty levels, each fifth a greater one, and the level that repeats. */
// biome-ignore format: a table
const levels: readonly Level[] = [
  [[energy(10)],            [diamonds(20)],             [diamonds(60), energy(50)]],
  [[starlet(2)],            [box(3)],                   [box(4)]],
  [[diamonds(2)],           [energy(30)],               [energy(50)]],
  [[battery(2)],            [diamonds(8)],              [glass()]],
  [[box(3)],                [energy(30), glass()],      [diamonds(25), box(4)]],
  [[energy(10)],            [starlet(4)],               [energy(50)]],
  [[starlet(3)],            [diamonds(8)],              [blade()]],
  [[battery(3)],            [box(3)],                   [diamonds(20)]],
  [[diamonds(2)],           [energy(30)],               [energy(60)]],
  [[energy(15), box(3)],    [diamonds(15), box(4)],     [diamonds(50), magic()]],
  [[diamonds(3)],           [diamonds(10)],             [glass()]],
  [[energy(10)],            [energy(30)],               [energy(60)]],
  [[starlet(3)],            [battery(4)],               [glass(2)]],
  [[battery(3)],            [starlet(4)],               [energy(70)]],
  [[glass()],               [energy(40), blade()],      [diamonds(30), box(5)]],
  [[energy(15)],            [energy(40)],               [energy(70)]],
  [[starlet(3)],            [box(4)],                   [blade(2)]],
  [[diamonds(3)],           [diamonds(10)],             [diamonds(25)]],
  [[choice()],              [glass()],                  [diamonds(20)]],
  [[energy(20), box(4)],    [diamonds(20), magic()],    [diamonds(70), magic(2)]],
  [[starlet(4)],            [diamonds(12)],             [box(6)]],
  [[energy(15)],            [energy(40)],               [energy(80)]],
  [[diamonds(4)],           [box(4)],                   [glass(2)]],
  [[battery(4)],            [energy(50)],               [energy(100)]],
  [[blade()],               [diamonds(20), glass()],    [diamonds(40), box(5)]],
  [[energy(20)],            [starlet(5)],               [diamonds(30)]],
  [[diamonds(5)],           [diamonds(15)],             [magic()]],
  [[starlet(4)],            [energy(50)],               [energy(100)]],
  [[box(4)],                [blade()],                  [diamonds(30)]],
  [[diamonds(15), box(5)],  [diamonds(50), box(5, 2)],  [diamonds(160), box(6)]],
  [[energy(10)],            [energy(15)],               [diamonds(3), energy(15)]],
];

/** What levels add for the player to wear: the level, the track from the free one, and the piece. */
const decorations: readonly (readonly [level: number, track: number, reward: Reward])[] = [
  [15, 0, avatarFrame('180202')],
  [25, 0, businessCard('180302')],
  [8, 1, avatarFrame('180201')],
  [18, 1, businessCard('180301')],
  [28, 1, avatarFrame('180203')],
  [9, 2, businessCard('180303')],
  [19, 2, avatarFrame('180204')],
  [29, 2, businessCard('180304')],
];

const decorationsAt = (index: number, track: number): Reward[] =>
  decorations.flatMap(([level, on, reward]) =>
    level === index + 1 && on === track ? [reward] : [],
  );

export const passLevelCount = levels.length - 1;

/** The props row of a level's reward; `track` counts from the free one. */
export const passGift = (index: number, track: number): number => 234001 + 100 * track + index;

export const passBundles: Bundles = Object.fromEntries(
  levels.flatMap((level, index) =>
    level.map((rewards, track) => [
      passGift(index, track),
      [...rewards, ...decorationsAt(index, track)],
    ]),
  ),
);
