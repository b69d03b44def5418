import { BornActionResult } from '../../../src/board/model/item-define';
import {
  type CardBox,
  checkCardBox,
  isCardBox,
  openCardBox,
} from '../../../src/board/model/use-items';
import { CardBoxController } from '../../../src/cards/boxes/card-box-controller';
import { CardController } from '../../../src/cards/model/card-controller';
import type { CardData } from '../../../src/cards/model/card-data';
import {
  CardSingleMoonGetStarCount,
  MAIN_BOX_ITEM,
  SEASON_BOX_ITEM,
} from '../../../src/cards/model/card-define';
import type { CardGroupData } from '../../../src/cards/model/card-group-data';
import { CardOrderController } from '../../../src/cards/orders/card-order-controller';
import { ResourceType } from '../../../src/player/resource-type';
import { rewardsOfProps } from '../../../src/player/reward-tables';
import { type BoardSnapshot, boardWith } from '../board-snapshot';
import { defineBotFeature, type Move } from '../feature';
import { type Amounts, resource } from '../ledger';
import { amountsOf } from '../paying';

const cards = () => CardController.instance;
export const nameOf = ({ id }: CardData): string => `card ${id}`;

/** What a settled season keeps is only there to be looked at. */
const cardsInPlay = (): CardData[] =>
  [...cards().userCardData.cardDataMap.values()].filter(
    ({ count, matchId }) => count > 0 && !cards().getMatchData(matchId)?.isSettled,
  );

/** The finger doesn't know its way through the album; it meets these windows as they come. */
export const inAlbum = (move: Omit<Move, 'byTouch'> | undefined): Move | undefined =>
  move && { ...move, page: 'any', byTouch: move.byRules };

/** Opens boxes, claims what cards and groups pay, and settles past seasons. */
export const feature = defineBotFeature(() => {
  return {
    holdings: () => cardsInPlay().map((card) => [nameOf(card), card.count]),
    tactics: {
      collect: (board) =>
        cards().levelOk &&
        (inAlbum(settle() ?? claimEnergy() ?? claimGroup() ?? giveUp()) ?? openBox(board)),
    },
    explainsFirst: true,
    // The reply comes late or never: with each new seed one box goes, and one card and its stars come.
    watch() {
      const seed = cards().userCardData.cardBoxSeed;
      const waiting = cardsInPlay().filter((card) => card.canReward());
      return (open, move) => {
        // A guide has the player claim the first card's energy.
        for (const card of move?.name === 'follow a guide' ? waiting : []) {
          if (card.isRewarded()) open.explain([[resource(ResourceType.Power), card.powerReward]]);
        }
        if (seed === cards().userCardData.cardBoxSeed) return;
        const card = cardsInPlay().find((one) => open.amount(nameOf(one)) > 0);
        if (!card) return;
        open.explain([
          [nameOf(card), 1],
          [card.isMainCard() ? MAIN_BOX_ITEM : SEASON_BOX_ITEM, -1],
          [resource(ResourceType.Star), card.level * CardSingleMoonGetStarCount],
        ]);
      };
    },
    windows: {
      card_collect_reward_view: (touch) => touch.tap('card_collect_reward_view/scene/reward_btn'),
      card_task_keep_view: (touch) => touch.tap('card_task_keep_view/panel/cancel_btn'),
    },
  };
});

function openBox({ free }: BoardSnapshot): Move | undefined {
  const grid = free.find(
    ({ item }) => isCardBox(item) && checkCardBox(item) === BornActionResult.Success,
  );
  if (!grid) return undefined;
  const box = grid.item as CardBox;
  return {
    name: 'open a card box',
    grid,
    async byRules() {
      const board = boardWith(grid);
      const cardId = await CardBoxController.instance.takeCardFromCardBox(box.boxId);
      if (cardId) openCardBox(board, box, cardId);
    },
    byTouch: (touch) => touch.use(grid),
  };
}

function claimEnergy() {
  const card = cardsInPlay().find((one) => one.canReward());
  const change: Amounts = [[resource(ResourceType.Power), card?.powerReward ?? 0]];
  return (
    card && { name: "claim a card's energy", change, byRules: () => cards().claimCardEnergy(card) }
  );
}

const rewardsOf = (group: CardGroupData): Amounts => amountsOf(rewardsOfProps(group.rewardPropId));

function claimGroup() {
  const group = [...cards().userCardData.groupDataMap.values()].find((one) => one.canReward());
  return (
    group && {
      name: 'claim a card group',
      change: rewardsOf(group),
      byRules: () => cards().claimGroup(group),
    }
  );
}

function settle() {
  const season = cards().getNeedSettleMatchData();
  if (!season) return undefined;
  const change: Amounts = season.groupDatas.flatMap((group) => [
    ...(group.canReward() ? rewardsOf(group) : []),
    ...group.cardDatas.flatMap((card): [string, number][] => [
      [nameOf(card), -card.count],
      [resource(ResourceType.Diamond), (card.count - Number(group.isComplete())) * card.salePrice],
    ]),
  ]);
  return {
    name: 'settle a card season',
    change,
    byRules: () => cards().settleSeason(season.matchId),
  };
}

function giveUp() {
  const orders = CardOrderController.instance;
  const order = orders.timedOut;
  return order && { name: 'give up a card order', byRules: () => orders.giveUp(order) };
}
