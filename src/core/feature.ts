import { AssetsManager } from './assets/assets-manager';
import { AudioManager } from './audio-manager';
import { defineFeature } from './define-feature';
import { EventManager } from './event-manager';
import { i18nLabel } from './i18n-label';
import { RecyclePoolManager } from './recycle-pool-manager';
import { TickManager } from './tick-manager';
import { TimerManager } from './timer-manager';
import { TipsManager } from './tips-manager';
import { VariantManager } from './variant-manager';

/** The services that every other feature relies on. */
export const coreFeature = defineFeature({
  framework: [TickManager, AssetsManager, TimerManager, EventManager, VariantManager, TipsManager],
  screens: { framework: [AudioManager, RecyclePoolManager], components: [i18nLabel] },
});
