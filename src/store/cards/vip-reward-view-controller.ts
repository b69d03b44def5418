/*
 * Ties the calendar's view to a controller that creates its own MakeUps and keeps that object
 * throughout its life.
 */
import { registered } from '../../engine';
import { BaseViewController } from '../../ui';
import { MakeUps } from './vip-reward';
import type { VipRewardView } from './vip-reward-view';

/** The VIP card's calendar of daily rewards. */
@registered('VipRewardViewController')
export class VipRewardViewController extends BaseViewController<VipRewardView> {
  readonly makeUps = new MakeUps();
}
