import { registered } from '../../engine';
import { BaseViewController } from '../../ui';
import type { VipRewardView } from './vip-reward-view';

/** The window with the calendar of the VIP card's daily rewards. */
@registered('VipRewardViewController')
export class VipRewardViewController extends BaseViewController<VipRewardView> {}
