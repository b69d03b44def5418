/*
 * Registers one controller for each of two card order views, and both take all of their behaviour
 * from the base controller.
 */
import { registered } from '../../engine';
import { BaseViewController } from '../../ui';
import type { CardTaskKeepView, CardTaskRefreshView } from './order-views';

@registered('CardTaskRefreshViewController')
export class CardTaskRefreshViewController extends BaseViewController<CardTaskRefreshView> {}

@registered('CardTaskKeepViewController')
export class CardTaskKeepViewController extends BaseViewController<CardTaskKeepView> {}
