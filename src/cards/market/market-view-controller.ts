import { registered } from '../../engine';
import { BaseViewController } from '../../ui';
import type { MarketView } from './market-view';

@registered('MarketViewController')
export class MarketViewController extends BaseViewController<MarketView> {}
