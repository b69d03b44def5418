import { countAsPlay } from '../../core/acts';
import { clock, random } from '../../engine';
import { PlayerManager } from '../../player/player-manager';
import { playerPorts } from '../../player/ports';
import { CardController } from '../model/card-controller';
import type { CardData } from '../model/card-data';
import { CardGroupSelectType, CardSource } from '../model/card-define';
import type { CardGroupData } from '../model/card-group-data';
import { countCopies, getInventoryCards, MATERIAL_COUNT } from './materials';
import {
  CARD_LEVELS,
  FULL_LUCK,
  findLevelByPossibility,
  luckAfterMerge,
  ODDS_TOTAL,
} from './wish-odds';

export interface MergeResult {
  readonly card: CardData;
  readonly isWish: boolean;
  readonly isNew: boolean;
}

/** The text key that tells the player why the merge was refused. */
type MergeRefusal =
  'select_luck_card' | 'select_mat_card' | 'no_match_mat' | 'no_match_wish' | 'no_leftCard';

/** Switches in the test panel of test builds. */
export const testFlags = {
  /** Makes every wish come true. */
  onlyMergeLuckCard: false,
};

const { MATCH, MAIN } = CardGroupSelectType;
const cards = () => CardController.instance;

/** Returns the groups of an album whose cards can come out of a merge. */
export const obtainableGroups = (album: CardGroupSelectType): readonly CardGroupData[] =>
  album === MAIN ? cards().getAllUnlockMainGroupData() : (cards().curMatchData?.groupDatas ?? []);

export const obtainableCards = (album: CardGroupSelectType): CardData[] =>
  obtainableGroups(album).flatMap(({ cardDatas }) => cardDatas);

export const isOfPastSeason = ({ id }: CardData): boolean => !cards().isNowMatchByCardId(id);

/** Turns three spare copies into one card and saves the record. A refused merge changes nothing. */
export function mergeCards(
  wish: CardData | undefined,
  materials: readonly CardData[],
): MergeResult | MergeRefusal {
  if (!wish) return 'select_luck_card';
  const refusal = judgeCanMerge(wish, materials);
  if (refusal) return refusal;

  countAsPlay();
  const record = cards().userCardData;
  const isSure = record.luckNumber >= FULL_LUCK || testFlags.onlyMergeLuckCard;
  const card = isSure ? wish : (findTargetCard() ?? wish);
  const result = { card, isWish: card === wish, isNew: card.count === 0 };
  record.luckNumber = luckAfterMerge(record.luckNumber);
  cards().addCard(card.id, CardSource.Reward);
  for (const { id } of materials) cards().removeCard(id);
  cards().addMergeRecord({
    MatIds: materials.map(({ id }) => id),
    isSuccess: Number(result.isWish),
    targetId: card.id,
    time: Math.floor(clock.wallTime() / 1000),
  });
  PlayerManager.forceSync();

  reportByLevel('input_material', 'material_card_level', materials, () => 1);
  reportByLevel(
    'inventory_card',
    'inventory_card_level',
    getInventoryCards(),
    (card) => card.spareCopies,
  );
  return result;
}

function judgeCanMerge(wish: CardData, materials: readonly CardData[]): MergeRefusal | null {
  if (materials.length !== MATERIAL_COUNT) return 'select_mat_card';
  if (!cards().curMatchId && materials.some((card) => card.isMatchCard())) return 'no_match_mat';
  if (isOfPastSeason(wish)) return 'no_match_wish';
  // The player may have given away some of these cards since choosing them.
  if (materials.some((card) => countCopies(materials, card) > card.spareCopies))
    return 'no_leftCard';
  return null;
}

/**
 * Draws a random level, and then a random card of that level. If no card has this level, takes a
 * card of the nearest level. If two levels are equally near, takes the higher one.
 */
function findTargetCard(): CardData | undefined {
  const pool = [
    ...obtainableCards(MATCH).filter(({ count }) => count <= 0),
    ...obtainableCards(MAIN),
  ];
  const rolled = findLevelByPossibility(random.integerBetween(0, ODDS_TOTAL - 1));
  const [level] = pool
    .map((card) => card.level)
    .sort((a, b) => Math.abs(a - rolled) - Math.abs(b - rolled) || b - a);
  const bucket = pool.filter((card) => card.level === level);
  return bucket[random.integerBetween(0, bucket.length - 1)];
}

function reportByLevel(
  event: string,
  parameter: string,
  counted: readonly CardData[],
  copiesOf: (card: CardData) => number,
): void {
  const totals = CARD_LEVELS.map((level) => [
    `${parameter}_${level}`,
    counted.reduce((sum, card) => sum + (card.level === level ? copiesOf(card) : 0), 0),
  ]);
  playerPorts.report(event, Object.fromEntries(totals));
}
