import { registered } from '../../engine';
import { BaseViewController } from '../../ui';
import type { VipRewardView } from './vip-reward-view';

/** The VIP card's calendar of daily rewards. */
@registered('VipRewardViewController')
export class VipRewardViewController extends BaseViewController<VipRewardView> {}
