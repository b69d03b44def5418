/*
 * Gives the balloon event its rules window, its gift pack offer and its three board banners. Each
 * class supplies a prefab and the event's controller and leaves the shared behaviour to its base
 * class. The board presence calls the banners' show methods, which pass a name, and mostly a
 * sound, to the inherited showBanner. Methods that return its promise let the caller wait for the
 * banner, while those that discard it return at once.
 */
import { ActivityType } from '../../activities/activity-type';
import { tunables } from '../../config/tunables';
import { AudioPath } from '../../core/audio-path';
import { GamePreferenceKey } from '../../core/game-const';
import { waitUntilUntouched } from '../../core/until';
import { registered } from '../../engine';
import { EventBannerViewController } from '../common/event-banner-view-controller';
import {
  type DelayedOffer,
  EventPackViewController,
  PackTrigger,
} from '../common/event-pack-view-controller';
import { PassRulesViewController } from '../common/event-poster-view-controller';
import { eventPorts } from '../common/ports';
import { BalloonController } from './balloon-controller';

@registered('BalloonRuleViewController')
export class BalloonRuleViewController extends PassRulesViewController {
  readonly prefab = 'remote/-balloon/window/balloon_rule_view';
  readonly event = BalloonController.instance;
}

@registered('BalloonGiftPackViewController')
export class BalloonGiftPackViewController extends EventPackViewController {
  readonly prefab = 'remote/-balloon/window/balloon_gift_pack_view';
  readonly packType = ActivityType.Balloon;
  readonly event = BalloonController.instance;

  /**
   * Being a getter, this reads the tunable on every access, so a changed delay isn't frozen when
   * the controller is created. The task name is also a key of the popups in feature.ts, so rename
   * both together.
   */
  override get delayedOffer(): DelayedOffer {
    return {
      task: 'BalloonPackTask',
      preference: GamePreferenceKey.BalloonGiftPackShowCountKey,
      seconds: tunables.balloonPackSeconds,
      triggerType: PackTrigger.Popup,
    };
  }

  protected override onGameStart(): void {
    this.onStartCountTime();
  }
}

abstract class BalloonBanner extends EventBannerViewController {
  readonly event = BalloonController.instance;
}

@registered('BalloonBingeViewController')
export class BalloonBingeViewController extends BalloonBanner {
  readonly prefab = 'remote/-balloon/board/balloon_binge_view';

  /**
   * Hands the banner's promise back, because the presence returns it from announceBinge.
   */
  showBingeBalloonAnimation(): Promise<void> {
    return this.showBanner({ name: 'appear', sound: AudioPath.BUTTERFLY_FRENZY });
  }

  showBingeDisappearAnimation(): void {
    void this.showBanner({ name: 'disappear', sound: AudioPath.SFX_TISHI });
  }
}

@registered('BalloonLimitViewController')
export class BalloonLimitViewController extends BalloonBanner {
  readonly prefab = 'remote/-balloon/board/balloon_limit_view';

  showLimitBalloonAnimation(): Promise<void> {
    return this.showBanner({ name: 'limit', sound: AudioPath.BUTTERFLY_SHOW });
  }

  /**
   * This banner fills the screen. So it waits until no finger is on the screen, and doesn't appear
   * if a window has opened in the meantime.
   */
  protected override async prepareToShow(): Promise<boolean> {
    if (!(await super.prepareToShow())) return false;
    await waitUntilUntouched();
    // Both conditions are read after the wait, because the wait has no fixed length and an answer
    // from before it could be out of date.
    return this.canStayOpen && eventPorts.isBoardWatched();
  }
}

@registered('BalloonCatchViewController')
export class BalloonCatchViewController extends BalloonBanner {
  readonly prefab = 'remote/-balloon/board/balloon_catch_view';

  /**
   * No sound is passed here. The presence plays the escape sound itself, at the end of each leap.
   */
  showBalloonRunAwayPrompt(): void {
    void this.showBanner({ name: 'ran_away' });
  }

  /** Tells the player that the rare balloon, called limit balloon, was caught for `points`. */
  showCatchLimitBalloonView(points: number): void {
    void this.showBanner({ name: 'caught', amount: points, sound: AudioPath.PB_LEVEL_SHOW });
  }
}
