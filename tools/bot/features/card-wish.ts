import { CardController } from '../../../src/cards/model/card-controller';
import { CardGroupSelectType } from '../../../src/cards/model/card-define';
import { getInventoryCards, MATERIAL_COUNT, spareCopies } from '../../../src/cards/wish/materials';
import { cardsInReach, mergeCards } from '../../../src/cards/wish/wish-merge';
import { FULL_LUCK, luckAfter } from '../../../src/cards/wish/wish-odds';
import { defineBotFeature, type Move } from '../feature';
import { inAlbum, nameOf } from './cards';

const { MATCH, MAIN } = CardGroupSelectType;
const LUCK = 'wish luck';
const cards = () => CardController.instance;

/** Merges its cheapest spare copies, and wishes for the rarest card that it lacks. */
export const feature = defineBotFeature(() => ({
  holdings: () => [[LUCK, cards().userCardData.luckNumber]],
  tactics: { leisure: () => cards().levelOk && inAlbum(wishMerge()) },
}));

function wishMerge(): Omit<Move, 'byTouch'> | undefined {
  const materials = getInventoryCards()
    .flatMap((card) => Array.from({ length: spareCopies(card) }, () => card))
    .slice(0, MATERIAL_COUNT);
  if (materials.length < MATERIAL_COUNT) return undefined;
  const inReach = [...cardsInReach(MATCH), ...cardsInReach(MAIN)];
  const [wish] = inReach.filter((card) => card.isLocked()).sort((a, b) => b.level - a.level);
  if (!wish) return undefined;

  const luck = cards().userCardData.luckNumber;
  const possible =
    luck >= FULL_LUCK ? [wish] : inReach.filter((one) => one.isMainCard() || !one.count);
  return {
    name: 'merge cards for a wish',
    change: [
      ...materials.map((card) => [nameOf(card), -1] as const),
      [LUCK, luckAfter(luck) - luck],
    ],
    chance: { names: possible.map(nameOf), least: 1, most: 1 },
    byRules: () => mergeCards(wish, materials),
  };
}
