/*
 * Defines the rules window of the butterfly event and its two board banners. The presence calls
 * the show methods, and each hands a name and a sound to the inherited showBanner. The banners for
 * a new binge and a new colour butterfly return its promise so that the caller can wait.
 */
import { AudioPath } from '../../core/audio-path';
import { registered } from '../../engine';
import { EventBannerViewController } from '../common/event-banner-view-controller';
import { PassRulesViewController } from '../common/event-poster-view-controller';
import { ButterFlyController } from './butter-fly-controller';

@registered('ButterFlyRuleViewController')
export class ButterFlyRuleViewController extends PassRulesViewController {
  readonly prefab = 'remote/-butterfly/window/butter_fly_rule_view';
  readonly event = ButterFlyController.instance;
}

/**
 * Shares the event's controller between the banners, so that each one adds just its prefab and its
 * show methods.
 */
abstract class ButterFlyBanner extends EventBannerViewController {
  readonly event = ButterFlyController.instance;
}

@registered('ButterFlyBingeViewController')
export class ButterFlyBingeViewController extends ButterFlyBanner {
  readonly prefab = 'remote/-butterfly/board/butter_fly_binge_view';

  showBingeButterFlyAnimation(): Promise<void> {
    return this.showBanner({ name: 'appear', sound: AudioPath.BUTTERFLY_FRENZY });
  }

  /** Shows a banner that says that the binge ends soon. */
  showBingeDisappearAnimation(): void {
    void this.showBanner({ name: 'disappear', sound: AudioPath.SFX_TISHI });
  }
}

@registered('ButterFlyColorViewController')
export class ButterFlyColorViewController extends ButterFlyBanner {
  readonly prefab = 'remote/-butterfly/board/butter_fly_color_view';

  showColorfulButterFlyAnimation(): Promise<void> {
    return this.showBanner({ name: 'color', sound: AudioPath.BUTTERFLY_SHOW });
  }

  /**
   * Uses the same prefab as the banner for a new colour butterfly, and differs by name, amount and
   * sound. The promise is discarded, so the caller goes on at once.
   */
  showRareCatch(points: number): void {
    void this.showBanner({ name: 'caught', amount: points, sound: AudioPath.PB_LEVEL_SHOW });
  }
}
