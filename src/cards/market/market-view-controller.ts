/*
 * Lists the sounds of the market window; importing `MarketView` only as a type leaves its code to
 * the dynamic import.
 */
import { AudioPath } from '../../core/audio-path';
import { registered } from '../../engine';
import { BaseViewController } from '../../ui';
import type { MarketView } from './market-view';

@registered('MarketViewController')
export class MarketViewController extends BaseViewController<MarketView> {
  override readonly sounds = [AudioPath.CARD_COVER_FLIP, AudioPath.WILD_CARD_CLAIM];
}
