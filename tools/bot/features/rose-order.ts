/*
 * Offers a single whim: if the bot's temperament allows videos, it may replace the current rose
 * order by watching one, either through the controller or by tapping the order's refresh button.
 */
import { RoseOrderController } from '../../../src/passcard/rose-order/rose-order-controller';
import { RewardAdSpot } from '../../../src/platform/ads/ad-define';
import { GameAdManager } from '../../../src/platform/ads/game-ad-manager';
import { defineBotFeature, type Move } from '../feature';
import { declareMoves } from '../move-names';
import { videoMove } from '../paying';
import { scrollToOrder } from './orders';

const named = declareMoves('rose', { watching: ['swap the rose order'] });

/**
 * Sometimes swaps the rose order for another one by watching a video. The bot delivers rose orders
 * like all other orders.
 */
export const feature = defineBotFeature(({ temperament }) => ({
  whims: [() => temperament.watchesVideos && swap()],
}));

function swap(): Move | undefined {
  const roses = RoseOrderController.instance;
  const { order } = roses;
  // An order whose task is already complete is kept, since a swap would replace something that is
  // ready to deliver.
  if (!order || order.checkTaskComplete() || !roses.canShowRosePassAd()) return undefined;
  if (!GameAdManager.instance.getHasVideoByAdSpot(RewardAdSpot.RosePassTaskRefresh)) {
    return undefined;
  }
  return videoMove({
    name: named('swap the rose order'),
    byRules: () => roses.onRosePassTaskAdBtnClick(),
    async byTouch(touch) {
      // The order has to be scrolled into view before its refresh button is tapped.
      scrollToOrder(order);
      await touch.tap('rose_pass_task_bottom/refresh_btn');
    },
  });
}
