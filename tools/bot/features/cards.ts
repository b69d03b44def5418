import { CardSingleMoonGetStarCount } from '../../../content/tables/tunables';
import { BornActionResult } from '../../../src/board/model/item-define';
import {
  type CardBox,
  checkCardDraw,
  isCardBox,
  takeCardFromBox,
} from '../../../src/board/model/use-items';
import { CardIntroduceViewController } from '../../../src/cards/album/album-windows';
import { CardBoxController } from '../../../src/cards/boxes/card-box-controller';
import { CardController } from '../../../src/cards/model/card-controller';
import type { CardData } from '../../../src/cards/model/card-data';
import { SEASON_BOX_ITEM } from '../../../src/cards/model/card-define';
import type { CardMatchData } from '../../../src/cards/model/card-match-data';
import { CardOrderController } from '../../../src/cards/orders/card-order-controller';
import { CardBoxModel, MaincardModel } from '../../../src/config/models';
import { Entry } from '../../../src/core/entry';
import { ResourceType } from '../../../src/player/resource-type';
import { rewardsOfProps } from '../../../src/player/reward-tables';
import { claimCardEnergyByTouch, claimCardGroupByTouch } from '../album-touch';
import { type BoardSnapshot, boardWith } from '../board-snapshot';
import { defineBotFeature, type Move } from '../feature';
import { cardHoldingName } from '../holding-names';
import { type Ledger, resourceName } from '../ledger';
import { declareMoves } from '../move-names';
import { amountsInBooks } from '../paying';

const named = declareMoves('cards', {
  all: [
    'open a card box',
    "claim a card's energy",
    'claim a card group',
    'settle a card season',
    'give up a card order',
  ],
});

const cards = () => CardController.instance;
export const holdingNameOf = ({ id }: CardData): string => cardHoldingName(id);

/**
 * Returns the cards that count in the books. Cards of a settled season don't count, because players
 * can only look at them.
 */
const cardsInPlay = (): CardData[] =>
  [...cards().userCardData.cardDataMap.values()].filter(
    ({ count, matchId }) => count > 0 && !cards().getMatchData(matchId)?.isSettled,
  );

const boxItemOf = ({ id }: CardData): string =>
  CardBoxModel.getModelById(MaincardModel.getModelById(id)?.boxId ?? '')?.itemId ?? SEASON_BOX_ITEM;

/** Opens card boxes, claims the rewards of cards and groups, and settles past seasons. */
export const feature = defineBotFeature(() => ({
  holdings: () => cardsInPlay().map((card) => [holdingNameOf(card), card.count]),
  tactics: {
    collect: (board) =>
      cards().levelOk &&
      (settleSeason() ?? claimEnergy() ?? claimGroup() ?? giveUpOrder() ?? openBox(board)),
  },
  explainsFirst: true,
  // The reply to an opened box comes late or never, so the bot recognises an opened box by the seed
  // of the card boxes. Whenever the seed changes, one box is gone, and one card and its stars are
  // new.
  explainChangesFromNow() {
    const seed = cards().userCardData.cardBoxSeed;
    const waiting = cardsInPlay().filter((card) => card.canReward());
    const explainClaims = explainCardClaims();
    return (open, move) => {
      explainClaims(open);
      // In one guide, the player claims the first card's energy.
      for (const card of move?.name === 'follow a guide' ? waiting : []) {
        if (card.isRewarded()) open.explain([[resourceName(ResourceType.Power), card.powerReward]]);
      }
      if (seed === cards().userCardData.cardBoxSeed) return;
      const card = cardsInPlay().find((one) => open.amount(holdingNameOf(one)) > 0);
      if (!card) return;
      open.explain([
        [holdingNameOf(card), 1],
        [boxItemOf(card), -1],
        [resourceName(ResourceType.Star), card.level * CardSingleMoonGetStarCount],
      ]);
    };
  },
  hasPopup: () => Entry.getController(CardIntroduceViewController)?.isViewVisible ?? false,
  windows: {
    card_collect_reward_view: (touch) => touch.tap('card_collect_reward_view/scene/reward_btn'),
    card_task_keep_view: (touch) => touch.tap('card_task_keep_view/panel/cancel_btn'),
  },
}));

function openBox({ free }: BoardSnapshot): Move | undefined {
  const grid = free.find(
    ({ item }) => isCardBox(item) && checkCardDraw(item) === BornActionResult.Success,
  );
  if (!grid) return undefined;
  const box = grid.item as CardBox;
  return {
    name: named('open a card box'),
    grid,
    async byRules() {
      const board = boardWith(grid);
      const cardId = await CardBoxController.instance.takeCardFromCardBox(box.boxId);
      if (cardId) takeCardFromBox(board, box, cardId);
    },
    byTouch: (touch) => touch.useItem(grid),
  };
}

function claimEnergy(): Move | undefined {
  const card = cardsInPlay().find((one) => one.canReward());
  return (
    card && {
      name: named("claim a card's energy"),
      change: [[resourceName(ResourceType.Power), card.powerReward]],
      page: 'album',
      byRules: () => cards().claimCardEnergy(card),
      byTouch: (touch) => claimCardEnergyByTouch(touch, card),
    }
  );
}

const allGroups = () => [...cards().userCardData.groupDataMap.values()];

function claimGroup(): Move | undefined {
  const group = allGroups().find((one) => one.canReward());
  return (
    group && {
      name: named('claim a card group'),
      page: 'album',
      byRules: () => cards().claimGroupReward(group),
      byTouch: (touch) => claimCardGroupByTouch(touch, group),
    }
  );
}

/**
 * Returns the move that settles a finished season. The player only has to open the album, which
 * then shows the season's result by itself.
 */
function settleSeason(): Move | undefined {
  const season = cards().getNeedSettleMatchData();
  return (
    season && {
      name: named('settle a card season'),
      page: 'home',
      byRules: () => cards().settleSeason(season.matchId),
      async byTouch(touch) {
        await touch.tap('items/card');
        await touch.tap('card_introduce_view/panel/close_btn');
      },
    }
  );
}

/**
 * Explains the rewards of groups and seasons. They are paid in windows that can also open without a
 * tap, so no move can list them.
 */
function explainCardClaims(): (open: Ledger) => void {
  const unpaid = allGroups().filter((group) => !group.isRewarded());
  const seasons = cards()
    .getMatchDatas()
    .filter(({ hadJoin, isSettled }) => hadJoin && !isSettled)
    .map((season) => ({
      season: season.matchId,
      run: season.activityId,
      energy: season.unclaimedEnergy(),
    }));
  return (open) => {
    for (const { id, rewardPropId } of unpaid) {
      const isPaid = cards().getGroupData(id)?.isRewarded();
      if (isPaid) open.explain(amountsInBooks(rewardsOfProps(rewardPropId)));
    }
    for (const { season, run, energy } of seasons) {
      const now = cards().getMatchData(season);
      // A season that has started again before the album showed its result is settled, too, but
      // without a window. It then belongs to a later run, which has a higher id. If it belongs to
      // an earlier run, the server was restored, and nothing is settled.
      const isBack = Number(now?.activityId) > Number(run);
      if (!now?.isSettled && !isBack) continue;
      explainSettlement(open, now);
      open.explain([[resourceName(ResourceType.Power), energy]]);
    }
  };
}

/**
 * Explains the end of a season: all its cards are sold, except for one of each in a complete group.
 * After that, the books list none of the season's cards.
 */
function explainSettlement(open: Ledger, season: CardMatchData | undefined): void {
  for (const { cardDatas } of season?.groupDatas ?? []) {
    const sold = cardDatas.map((card) => ({ card, count: -open.amount(holdingNameOf(card)) }));
    const isComplete = sold.every(({ count }) => count > 0);
    for (const { card, count } of sold) {
      if (count <= 0) continue;
      const diamonds = (count - Number(isComplete)) * card.salePrice;
      open.add(holdingNameOf(card), count).add(resourceName(ResourceType.Diamond), -diamonds);
    }
  }
}

/**
 * Returns the move that replaces an overdue card order. The move needs no taps, because on a
 * screen, the game opens a window for this decision by itself.
 */
function giveUpOrder(): Move | undefined {
  const orders = CardOrderController.instance;
  const [order] = orders.undecidedOverdueOrders;
  const byRules = () => order && orders.replaceOverdueOrder(order);
  return order && { name: named('give up a card order'), page: 'any', byRules, byTouch: byRules };
}
