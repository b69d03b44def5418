/*
 * Proposes a single move that turns spare cards into a chance at a missing one. Both tactics use
 * the same function and differ only in the number of spares they ask for. The luck number is a
 * holding in the books, so a merge lists its change in luck next to the materials it uses up.
 */
import { CardController } from '../../../src/cards/model/card-controller';
import { CardGroupSelectType } from '../../../src/cards/model/card-define';
import { getInventoryCards, MATERIAL_COUNT } from '../../../src/cards/wish/materials';
import { mergeCards, obtainableCards } from '../../../src/cards/wish/wish-merge';
import { FULL_LUCK, luckAfterMerge } from '../../../src/cards/wish/wish-odds';
import { mergeCardsByTouch } from '../album-touch';
import { defineBotFeature, type Move } from '../feature';
import { declareMoves } from '../move-names';
import { visibleNode } from '../visible-nodes';
import { holdingNameOf } from './cards';

const named = declareMoves('cards', { all: ['merge cards for a wish'] });

const { MATCH, MAIN } = CardGroupSelectType;
const LUCK = 'wish luck';
/** With this many spare copies, the bot leaves the board to merge them. */
const MANY_SPARES = 6;
const cards = () => CardController.instance;

/**
 * The wish merge of the album: the bot merges its cheapest spare cards, and wishes for the rarest
 * card that it lacks.
 */
export const feature = defineBotFeature(() => ({
  holdings: () => [[LUCK, cards().userCardData.luckNumber]],
  tactics: { collect: () => wishMerge(MANY_SPARES), leisure: () => wishMerge(MATERIAL_COUNT) },
  windows: {
    card_divination_reward_view: (touch) => touch.tapNow(visibleNode('claim_btn')),
    card_divination_view: (touch) => touch.tapNow(visibleNode('return_btn')),
  },
}));

function wishMerge(leastSpares: number): Move | undefined {
  if (!cards().levelOk || cards().getNeedSettleMatchData()) return undefined;
  // Repeats each card once per spare copy, so a card with 3 spares fills three places and can
  // serve several times in one merge.
  const spares = getInventoryCards().flatMap((card) =>
    Array.from({ length: card.spareCopies }, () => card),
  );
  if (spares.length < leastSpares) return undefined;
  const materials = spares.slice(0, MATERIAL_COUNT);
  const inReach = [...obtainableCards(MATCH), ...obtainableCards(MAIN)];
  // Filtering makes a new array, so the sort leaves `inReach` alone. Among equal levels, the
  // stable sort keeps the MATCH cards ahead of the MAIN ones.
  const [wish] = inReach.filter((card) => card.isLocked()).sort((a, b) => b.level - a.level);
  if (!wish) return undefined;

  const luck = cards().userCardData.luckNumber;
  // At full luck, the wish is the only possible gain. Below that, main cards in reach always
  // count, and the others only while their count is 0.
  const possible =
    luck >= FULL_LUCK ? [wish] : inReach.filter((one) => one.isMainCard() || !one.count);
  return {
    name: named('merge cards for a wish'),
    change: [
      ...materials.map((card) => [holdingNameOf(card), -1] as const),
      [LUCK, luckAfterMerge(luck) - luck],
    ],
    randomGains: { names: possible.map(holdingNameOf), least: 1, most: 1 },
    page: 'album',
    byRules: () => mergeCards(wish, materials),
    byTouch: (touch) => mergeCardsByTouch(touch, wish, materials),
  };
}
