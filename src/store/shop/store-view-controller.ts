import { AudioPath } from '../../core/audio-path';
import { registered } from '../../engine';
import { GuidePrefKey } from '../../guide/guide-defines';
import { isGuideRunning } from '../../guide/guide-gates';
import { PlayerPrefs } from '../../player/player-prefs';
import type { ShopType } from '../../player/user-shop-data-model';
import { BaseViewController } from '../../ui';
import { StoreKind } from './shop-defines';
import type { StoreView } from './store-view';

/**
 * The section and page at which the store opens. Without them, it opens at the top of its first
 * page.
 */
export interface StorePlace {
  readonly type?: ShopType;
  readonly kind?: StoreKind;
}

@registered('StoreViewController')
export class StoreViewController extends BaseViewController<StoreView> {
  override readonly sounds = [AudioPath.SFX_GET];

  showByType(type: ShopType, kind = StoreKind.Store, onOpen?: () => void): void {
    this.showView({ type, kind }, (_, ok) => ok && onOpen?.());
  }

  override viewWillAppear(): void {
    // A visit during a guide doesn't count as the first one. Otherwise the store's guide couldn't
    // start again if it was interrupted before the player took the gift.
    if (!isGuideRunning()) PlayerPrefs.setBool(GuidePrefKey.StoreOpen, true);
  }
}
