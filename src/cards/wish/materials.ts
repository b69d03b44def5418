import { CardController } from '../model/card-controller';
import type { CardData } from '../model/card-data';
import type { CardMatchData } from '../model/card-match-data';

export const MATERIAL_COUNT = 3;

/** The orders in which materials can be listed. "DOWNUP" means rising, and "UPDOWN" falling. */
export enum MatSortType {
  DEFAULT = 0,
  NUMDOWNUP = 1,
  NUMUPDOWN = -2,
  QUALITYDOWNUP = 2,
  QUALITYUPDOWN = -3,
  MATCHFIRST = 3,
  MAINFIRST = 4,
}

const orders: Readonly<Record<MatSortType, (cards: CardData[]) => CardData[]>> = {
  [MatSortType.DEFAULT]: (cards) => cards,
  [MatSortType.NUMDOWNUP]: (cards) => cards.sort((a, b) => a.count - b.count),
  [MatSortType.NUMUPDOWN]: (cards) => cards.sort((a, b) => b.count - a.count),
  [MatSortType.QUALITYDOWNUP]: (cards) => cards.sort((a, b) => a.level - b.level),
  [MatSortType.QUALITYUPDOWN]: (cards) => cards.sort((a, b) => b.level - a.level),
  [MatSortType.MATCHFIRST]: (cards) => cards.filter((card) => card.isMatchCard()),
  [MatSortType.MAINFIRST]: (cards) => cards.filter((card) => card.isMainCard()),
};

export const countCopies = (materials: readonly CardData[], card: CardData): number =>
  materials.filter((one) => one === card).length;

/**
 * Returns the cards with spare copies. The cards that are easiest to give away come first: those of
 * the lowest level, and among these the cards with the most copies.
 */
const spareCardsIn = (areas: readonly CardMatchData[]): CardData[] =>
  areas
    .flatMap(({ groupDatas }) => groupDatas.flatMap(({ cardDatas }) => cardDatas))
    .filter((card) => card.spareCopies > 0)
    .sort((a, b) => a.level - b.level || b.count - a.count);

/**
 * Returns the cards with spare copies. Cards of seasons are included only while a season is open.
 */
export function getInventoryCards(order = MatSortType.DEFAULT): CardData[] {
  const cards = CardController.instance;
  const seasons = cards.curMatchId ? cards.getMatchDatas() : [];
  return orders[order]([...spareCardsIn(cards.getMainDatas()), ...spareCardsIn(seasons)]);
}

/** Whether the player has enough spare copies for a merge. */
export const hasRemaining3Cards = (): boolean =>
  getInventoryCards().reduce((sum, { spareCopies }) => sum + spareCopies, 0) >= MATERIAL_COUNT;
