import { SCRATCH_COIN_REFUND, SCRATCH_WELCOME_COINS } from '../../../content/tables/tunables';
import { ClientActivityType, ClientButtonType } from '../../../src/core/button-types';
import { hiddenGrids, rewardsOf } from '../../../src/events/scratch/scratch-card';
import { ScratchController } from '../../../src/events/scratch/scratch-controller';
import { TICKET, TICKET_CHAIN } from '../../../src/events/scratch/scratch-define';
import { passOf } from '../../../src/passcard/model/pass-card-controller';
import { canPay } from '../../../src/player/pay';
import { ResourceType } from '../../../src/player/resource-type';
import type { BoardSnapshot } from '../board-snapshot';
import { packTactic } from '../event-packs';
import { defineBotFeature, type Move } from '../feature';
import { resourceName } from '../ledger';
import { declareMoves } from '../move-names';
import { passTactics } from '../passes';
import { amountsInBooks, videoMove } from '../paying';
import type { Temperament } from '../temperaments';
import type { Touch } from '../touch';
import { visibleNode } from '../visible-nodes';
import { useItem } from './board';
import { explainRetiredItems } from './quiet-changes';

const named = declareMoves('scratch', {
  all: [
    'collect a ticket',
    'take a new card',
    'scratch a grid',
    'scratch a whole card',
    'watch for a card',
    'buy a card',
  ],
});

const COINS = resourceName(ResourceType.ScratchCoin);
const POINTS = resourceName(ResourceType.ScratchPassValue);
/** With this many coins, it is worth opening the scratch card. */
const MIN_COINS = 3;
/** For one card in four, the player saves enough coins to scratch all of it at once. */
const SAVED_FOR = 4;

const event = () => ScratchController.instance;

/**
 * Collects tickets and scratches the card field by field. Once the card's big prize is found, takes
 * a new card.
 */
export const feature = defineBotFeature((bot) => {
  const pass = passTactics(bot, 'scratch', (touch) =>
    touch.tapEntrance(ClientActivityType.SCRATCH_PASS),
  );
  const buyPack = packTactic(bot, 'scratch', ClientButtonType.ACTIVITY_GIFTPACK, () =>
    event().isActivityValid(),
  );
  function coinsWanted(): number {
    const { moves } = bot.tally;
    const whole = moves.amount(named('scratch a whole card'));
    const isSaving = whole * SAVED_FOR < moves.amount(named('take a new card'));
    return isSaving && !event().freeToRefresh() ? event().allRewardConsume : MIN_COINS;
  }
  /**
   * Claims the pass's rewards first. Otherwise, the window of the pass would open on top of the
   * scratch card.
   */
  const visitCard = () =>
    event().isActivityValid() &&
    event().scratchCoinCount >= coinsWanted() &&
    (pass.atLeisure() ?? playCard());
  return {
    holdings: () => [
      [COINS, event().scratchCoinCount],
      [POINTS, passOf('scratch').recordOf(event().activityId)?.exp ?? 0],
    ],
    tactics: {
      collect: (board) => collectTicket(board) ?? pass.whileBuying() ?? buyPack() ?? visitCard(),
      leisure: pass.atLeisure,
    },
    whims: [scratchAll, () => buyCard(bot.temperament)],
    explainsFirst: true,
    explainChangesFromNow() {
      const { activityId, scratchData, scratchCoinCount } = event();
      const known = scratchData.rewardConfigs.length;
      return (open, move) => {
        if (event().activityId === activityId) {
          // Each newly scratched field has cost one coin, and has given the reward in its row.
          for (const configId of event().scratchData.rewardConfigs.slice(known)) {
            open.explain([[COINS, -1], ...amountsInBooks(rewardsOf(configId))]);
          }
        } else {
          open.delete(POINTS);
          const left = activityId ? scratchCoinCount : 0;
          open.explain([
            [COINS, (event().activityId ? SCRATCH_WELCOME_COINS : 0) - left],
            [resourceName(ResourceType.Power), left * SCRATCH_COIN_REFUND],
          ]);
          explainRetiredItems(open, TICKET_CHAIN);
        }
        // If a pack arrives after the event has closed, its coins become energy at once.
        const late = event().activityId ? 0 : -open.amount(COINS);
        if (late > 0) {
          open.explain([
            [COINS, -late],
            [resourceName(ResourceType.Power), late * SCRATCH_COIN_REFUND],
          ]);
        }
        if (activityId) open.explainGains([TICKET], move?.productCount ?? 0);
        // By following the event's guide, the player collects a ticket, which gives one coin.
        if (activityId && move?.name === 'follow a guide') open.explainGains([COINS], 1);
      };
    },
  };
});

function collectTicket({ free }: BoardSnapshot): Move | undefined {
  const grid = event().isActivityValid() && free.find(({ item }) => item.itemId === TICKET);
  if (!grid) return undefined;
  return {
    ...useItem(grid),
    name: named('collect a ticket'),
    change: [
      [TICKET, -1],
      [COINS, 1],
      [POINTS, 1],
    ],
  };
}

/**
 * Returns the part of a move that is made by touch: the finger opens the card from the room, then
 * taps these nodes.
 */
const atCard = (...taps: readonly string[]): Pick<Move, 'page' | 'byTouch'> => ({
  page: 'home',
  async byTouch(touch: Touch) {
    await touch.tapEntrance(ClientActivityType.SCRATCH);
    for (const name of taps) await touch.tap(name);
    // If a tap opens a question, the effect begins only after the question's window has closed.
    await touch.handleWindowsUntil(() => !visibleNode('yes_btn'));
  },
});

function playCard(): Move {
  const { scratchData } = event();
  const [grid] = hiddenGrids(scratchData);
  if (!grid || event().freeToRefresh()) {
    // If no field is left to scratch, the window brings a new card without a tap.
    const taps = grid ? ['refresh'] : [];
    return {
      name: named('take a new card'),
      byRules: () => event().dealCardForFree(),
      ...atCard(...taps),
    };
  }
  const all = scratchAll();
  if (all) return all;
  return {
    name: named('scratch a grid'),
    byRules: () => event().takeGridReward(grid.x, grid.y),
    ...atCard(`grid_${scratchData.grids.indexOf(grid)}`),
  };
}

function scratchAll(): Move | false {
  const { allRewardConsume: price, scratchCoinCount } = event();
  if (!event().isActivityValid() || price === 0 || scratchCoinCount < price) return false;
  const byRules = () => event().takeAllReward();
  return { name: named('scratch a whole card'), byRules, ...atCard('all_reward', 'yes_btn') };
}

function buyCard({ pays, watchesVideos }: Temperament): Move | false {
  if (!event().isActivityValid() || event().freeToRefresh()) return false;
  const way = atCard('refresh', 'yes_btn');
  if (event().adToRefresh()) {
    if (!watchesVideos && !pays) return false;
    return videoMove({
      name: named('watch for a card'),
      byRules: () => event().dealCardForAd(),
      ...way,
    });
  }
  const price = event().refreshConsume;
  if (!canPay(ResourceType.Diamond, price)) return false;
  return {
    name: named('buy a card'),
    change: [[resourceName(ResourceType.Diamond), -price]],
    byRules: () => event().dealCardForDiamonds(),
    ...way,
  };
}
