/*
 * Controls the three windows of a dream run: the constellation, the rules and the final result. On
 * appearing, each one notes in the player's record that it was shown and then syncs the record.
 * Those notes decide what may open later: the rules window sets `hadShowView`, which the
 * constellation needs before it opens untapped, and the result window sets `hadSettle`.
 */
import { i18nManager } from '../../core/i18n-manager';
import { registered } from '../../engine';
import { GuideTrigger } from '../../guide/guide-trigger';
import { PlayerManager } from '../../player/player-manager';
import {
  EventPosterViewController,
  type PosterContent,
} from '../common/event-poster-view-controller';
import { EventViewController } from '../common/event-view-controller';
import { DreamActivityController } from './dream-activity-controller';
import type { DreamActivityView } from './dream-activity-view';

export interface DreamViewParam {
  /** "a": the player opened the window; "p": it opened without a tap. */
  readonly showViewType: 'a' | 'p';
}

@registered('DreamActivityViewController')
export class DreamActivityViewController extends EventViewController<DreamActivityView> {
  readonly prefab = 'remote/-activity/-dream/window/dream_activity_view';
  readonly event = DreamActivityController.instance;

  /**
   * Whether the window may open without a tap: the event is open, rewards are left, and the player
   * has seen the rules before, but today neither the rules nor this window.
   */
  canOnlineShowView(): boolean {
    const { isActivityOpen, dreamData, targets } = this.event;
    const { hadShowView, todayShowViewTimes, rewardedNodes } = dreamData;
    // With 9 targets and 8 claimed rewards, 8 < 9 still lets the window open; after the ninth
    // claim it no longer opens this way.
    const hasMore = rewardedNodes.length < targets.length;
    return isActivityOpen && hadShowView && hasMore && todayShowViewTimes === 0;
  }

  override viewWillAppear(): void {
    super.viewWillAppear();
    // The strip card reads this flag when it loads. Left set, it would ask for the reward popup
    // again although the player has been here.
    this.event.hasUnseenTarget = false;
    // Openings by tap count as well, so a player who has already looked in today isn't shown the
    // window again unasked.
    this.event.dreamData.todayShowViewTimes++;
    PlayerManager.sync();
  }
}

@registered('DreamRuleViewController')
export class DreamRuleViewController extends EventPosterViewController {
  readonly prefab = 'remote/-activity/-dream/window/dream_rule_view';
  readonly event = DreamActivityController.instance;

  override viewWillAppear(): void {
    super.viewWillAppear();
    const { dreamData } = this.event;
    dreamData.hadShowView = true;
    dreamData.todayShowViewTimes++;
    PlayerManager.sync();
  }

  override viewDidDisappear(): void {
    // The guide's checker refuses to start while the page is covered, so it is run only after this
    // window has gone. The run may have ended while the rules were being read, and then there is
    // no entrance to point at.
    if (this.event.isActivityOpen) GuideTrigger.run('DreamActivityStartChecker');
  }
}

@registered('DreamEndViewController')
export class DreamEndViewController extends EventPosterViewController {
  readonly prefab = 'remote/-activity/-dream/window/dream_end_view';
  readonly event = DreamActivityController.instance;

  /**
   * This window appears after the run has ended, so a closed event is no reason to shut it.
   */
  override get canStayOpen(): boolean {
    return true;
  }

  override viewWillAppear(): void {
    super.viewWillAppear();
    this.event.dreamData.hadSettle = true;
    PlayerManager.sync();
  }

  override content(): PosterContent {
    const { reachedCount, targets } = this.event;
    // With 9 targets, 9 reached gives the celebration, while 3 reached gives the plain message
    // with the number 3.
    const isWhole = reachedCount === targets.length;
    const message = i18nManager.getLabel(isWhole ? 'dream_end_whole' : 'dream_end_count', [
      reachedCount,
    ]);
    return { labels: { message }, isCelebration: isWhole };
  }
}
