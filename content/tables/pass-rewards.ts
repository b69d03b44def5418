import type { PassName } from '../../src/passcard/model/pass-settings';
import type { rankedPasses } from '../calendar';
import { type Chain, itemIdOf } from './chain';
import * as chains from './main-chains';
import {
  avatarFrameForOneWeek,
  businessCardForOneWeek,
  diamonds,
  energy,
  items,
  type Reward,
  type RewardBundles,
} from './reward';

const { gift, power, star, choiceBox, hourglass, saw, wand } = chains;
const { flower, fruit, sea, meal, dessert, clothes, wood } = chains;

const box = (level: number, amount = 1) => items(itemIdOf(gift, level), amount);
const battery = (level: number) => items(itemIdOf(power, level));
const starlet = (level: number) => items(itemIdOf(star, level));
const choice = () => items(itemIdOf(choiceBox, 1));
const glass = (amount = 1) => items(itemIdOf(hourglass, 1), amount);
const blade = (amount = 1) => items(itemIdOf(saw, 1), amount);
const magic = (amount = 1) => items(itemIdOf(wand, 1), amount);

type Level = readonly [free: Reward[], middle: Reward[], high: Reward[]];

/**
 * Rewards for the thirty levels of a pass and for the level that repeats. Every fifth level gives
 * more. `own` is a reward that belongs to the pass's theme.
 */
// biome-ignore format: a table
const levelsWith = (own: Reward): readonly Level[] => [
  [[energy(10)],            [diamonds(20)],             [diamonds(60), energy(50)]],
  [[starlet(2)],            [own],                      [box(4)]],
  [[diamonds(2)],           [energy(30)],               [energy(50)]],
  [[battery(2)],            [diamonds(8)],              [glass()]],
  [[own],                   [energy(30), glass()],      [diamonds(25), box(4)]],
  [[energy(10)],            [starlet(4)],               [energy(50)]],
  [[starlet(3)],            [diamonds(8)],              [blade()]],
  [[battery(3)],            [box(3)],                   [diamonds(20)]],
  [[diamonds(2)],           [energy(30)],               [energy(60)]],
  [[energy(15), own],       [diamonds(15), box(4)],     [diamonds(50), magic()]],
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

type FrameId = Parameters<typeof avatarFrameForOneWeek>[0];
type CardId = Parameters<typeof businessCardForOneWeek>[0];

/** Decorations on the free track of passes without a theme. */
const free = { frame: '180202', card: '180302' } as const;

/**
 * Swaps two decorations: the pass's `own` takes the place of `first`, and `first` that of `own`.
 */
const swapDecorations = <Id>(id: Id, own: Id, first: Id): Id => {
  if (id === first) return own;
  return id === own ? first : id;
};

/**
 * Returns the decorations that some levels give in addition to their reward. Each row lists the
 * level, the track (0 is the free one) and the decoration.
 */
function decorationsWith(own: { readonly frame: FrameId; readonly card: CardId }) {
  const frame = (id: FrameId) => avatarFrameForOneWeek(swapDecorations(id, own.frame, free.frame));
  const card = (id: CardId) => businessCardForOneWeek(swapDecorations(id, own.card, free.card));
  return [
    [15, 0, frame('180202')],
    [25, 0, card('180302')],
    [8, 1, frame('180201')],
    [18, 1, card('180301')],
    [28, 1, frame('180203')],
    [9, 2, card('180303')],
    [19, 2, frame('180204')],
    [29, 2, card('180304')],
  ] as const;
}

interface Theme {
  readonly goods: Chain;
  readonly frame: FrameId;
  readonly card: CardId;
}

const theme = (goods: Chain, frame: FrameId, card: CardId): Theme => ({ goods, frame, card });

/**
 * The goods and decorations of each pass, in the order of the calendar, because consecutive passes
 * must differ. Choose goods that orders often want at level 6, even in the last rooms. Otherwise
 * experienced players can't use them.
 */
const themes: Readonly<Record<keyof typeof rankedPasses, Theme>> = {
  rose: theme(flower, '180201', '180301'),
  butterfly: theme(fruit, '180202', '180304'),
  pet: theme(sea, '180204', '180302'),
  chef: theme(meal, '180202', '180304'),
  balloon: theme(dessert, '180204', '180302'),
  midAutumn: theme(clothes, '180203', '180303'),
  workshop: theme(wood, '180202', '180304'),
};

/** The first set is for all passes without a theme. */
const sets = [
  { levels: levelsWith(box(3)), decorations: decorationsWith(free) },
  ...Object.values(themes).map((own) => ({
    // A theme's pass gives an item of level 6 where the first set gives a small gift box. Both cost
    // the same in the store, so players lose nothing if a theme changes during a run.
    levels: levelsWith(items(itemIdOf(own.goods, 6))),
    decorations: decorationsWith(own),
  })),
];

export const passLevelCount = levelsWith(box(3)).length - 1;

const rewardRowId = (set: number, index: number, track: number): number =>
  234001 + 300 * set + 100 * track + index;

/** Returns the id of the props row with a level's reward. `track` 0 is the free one. */
export const passRewardId = (name: PassName, index: number, track: number): number =>
  rewardRowId(Object.keys(themes).indexOf(name) + 1, index, track);

export const passBundles: RewardBundles = Object.fromEntries(
  sets.flatMap(({ levels, decorations }, set) =>
    levels.flatMap((level, index) =>
      level.map((rewards, track) => {
        const worn = decorations.filter(([at, on]) => at === index + 1 && on === track);
        return [
          rewardRowId(set, index, track),
          [...rewards, ...worn.map(([, , reward]) => reward)],
        ];
      }),
    ),
  ),
);
