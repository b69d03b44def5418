import { defineFeature } from '../../src/core/define-feature';
import { timers } from '../../src/engine';
import { GameAdManager } from '../../src/platform/ads/game-ad-manager';
import { adWindows } from '../../src/platform/ads/ports';
import { payWindows } from '../../src/platform/pay/ports';
import { toFen } from '../../src/platform/pay/price';
import { SDKManager } from '../../src/platform/sdk-manager';
import { PlayerManager } from '../../src/player/player-manager';
import { ResourceType } from '../../src/player/resource-type';
import { findResourceReward } from '../../src/player/reward-kinds';
import { pbMsg } from '../../src/protocol/messages';
import { addCallBeforeMove, type Move } from './feature';
import { cardHoldingName, jigsawHoldingName } from './holding-names';
import { type Amounts, Ledger, resourceName } from './ledger';
import { NETWORK_TIMEOUT, NotShownError } from './touch';

const VIDEO_SECONDS = 5;

/**
 * Without a screen, this replaces the windows for payments and videos: the bot pays every bill, and
 * watches every video to its end.
 */
export const automaticPaymentsAndVideos = defineFeature({
  install(scope) {
    scope.provide(payWindows, { showPaymentWindow: async (bill) => (bill ? 'pay' : 'cancel') });
    scope.provide(adWindows, {
      playStandInVideo: () => timers.sleep(VIDEO_SECONDS).then(() => 'watched'),
    });
  },
});

/** Price and contents of a good, as the bot saw them when it last bought that good. */
export interface Quote {
  readonly fen: number;
  readonly goods: Amounts;
}

/**
 * The latest quote for each good, by `goodKey`. The books look it up when the goods arrive, which
 * can be long after the purchase.
 */
export const quotes = new Map<string, Quote>();

export const goodKey = (pointType: number, id: string): string => `${pointType}/${id}`;

export interface PaidMove extends Omit<Move, 'change' | 'randomGains'> {
  readonly pointType: pbMsg.EnPayPointType;
  readonly id: string;
  /** Price in yuan, as on the button. */
  readonly price: number;
  readonly goods: Amounts;
}

/**
 * Returns a move that buys something for money. The given `byTouch` ends with the tap on the price;
 * the payment itself is handled here.
 */
export function paidMove({ pointType, id, price, goods, ...move }: PaidMove): Move {
  const quote = { fen: toFen(price), goods: Ledger.of(goods) };
  const paid: Move = {
    ...move,
    async byTouch(touch) {
      await move.byTouch(touch);
      await touch.handleWindowsUntil(() => !SDKManager.Pay.isBuying, NETWORK_TIMEOUT);
    },
  };
  return addCallBeforeMove(paid, () => quotes.set(goodKey(pointType, id), quote));
}

/**
 * Returns a move that is paid for by watching a video. The given `byTouch` ends with the tap that
 * starts the video.
 */
export function videoMove(move: Move): Move {
  const counts = () => JSON.stringify(PlayerManager.instance.userData.adData.adMap);
  return {
    ...move,
    async byTouch(touch) {
      const before = counts();
      await move.byTouch(touch);
      await touch.handleWindowsUntil(() => !GameAdManager.instance.isWatching, NETWORK_TIMEOUT);
      if (!touch.isDead && counts() === before) throw new NotShownError('No video was shown.');
    },
  };
}

/**
 * Lists the rewards by their names in the books. Rewards that the books don't contain are left out.
 */
export const amountsInBooks = (rewards: readonly pbMsg.RewardItem[]): Amounts =>
  rewards.flatMap(({ type, itemId, amount }) => {
    const found = findResourceReward(type);
    const point = found?.resource === ResourceType.OmnipotentPuzzle && Number(itemId);
    if (point) return [[jigsawHoldingName(point), amount] as const];
    if (found) return [[resourceName(found.resource), amount] as const];
    if (type === pbMsg.EnRewardType.REWARD_TYPE_CARD)
      return [[cardHoldingName(itemId), amount] as const];
    return type === pbMsg.EnRewardType.REWARD_TYPE_MERGE_ITEM ? [[itemId, amount] as const] : [];
  });
