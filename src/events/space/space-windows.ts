/*
 * Opens the race window and its two posters, one with the rules and one that sums up a finished
 * run. All state is read from the one `SpaceTravelController`, so the windows keep no copy of the
 * race. The rules poster leads on to the race window, whose view can open the rules again. That
 * view imports this module, so it is imported here only as a type, which avoids a cycle at run
 * time.
 */
import { AudioPath } from '../../core/audio-path';
import { Entry } from '../../core/entry';
import { i18nManager } from '../../core/i18n-manager';
import { registered } from '../../engine';
import { playerPorts } from '../../player/ports';
import {
  EventPosterViewController,
  type PosterContent,
} from '../common/event-poster-view-controller';
import { EventViewController } from '../common/event-view-controller';
import { SPACE_ASSETS, type SpaceOpenType } from './space-define';
import { SpaceTravelController } from './space-travel-controller';
import type { SpaceCompetitionView } from './views/space-competition-view';

@registered('SpaceCompetitionViewController')
export class SpaceCompetitionViewController extends EventViewController<SpaceCompetitionView> {
  readonly prefab = `${SPACE_ASSETS}/race/space_competition_view`;
  readonly event = SpaceTravelController.instance;
  override readonly sounds = [
    AudioPath.SHIP_DOWN,
    AudioPath.SHIP_TRANSITION,
    AudioPath.PENGUIN_JUMP,
    AudioPath.PENGUIN_DIVING,
    AudioPath.SHIP_GET,
    AudioPath.REWARD_SHOW,
    AudioPath.ITEM_FLY,
  ];

  /**
   * Reports the opening and calls `onShown` only once the window is really shown, so a failed
   * opening isn't counted.
   */
  open(reportedTrigger: SpaceOpenType, onShown?: () => void): void {
    this.showView(undefined, (_, isShown) => {
      if (!isShown) return;
      playerPorts.report('match_activity_open', { open_type: reportedTrigger, display: 'match' });
      onShown?.();
    });
  }
}

@registered('SpaceTravelRuleViewController')
export class SpaceTravelRuleViewController extends EventPosterViewController {
  readonly prefab = `${SPACE_ASSETS}/posters/space_travel_rule_view`;
  readonly event = SpaceTravelController.instance;

  override viewWillAppear(): void {
    super.viewWillAppear();
    // Appearing is enough to count as shown, even if the player never confirms.
    this.event.markRulesShown();
  }

  override onConfirm(): void {
    const race = Entry.require(SpaceCompetitionViewController);
    // The race window may already be open, as its rules button leads here. Visibility is tested
    // first because the second check can show a tip.
    if (!race.isViewVisible && this.event.checkCanPlayAndShowTipsIfNot()) race.showView();
  }
}

@registered('SpaceTravelGameOverViewController')
export class SpaceTravelGameOverViewController extends EventPosterViewController {
  readonly prefab = `${SPACE_ASSETS}/posters/space_travel_game_over_view`;
  readonly event = SpaceTravelController.instance;

  override get canStayOpen(): boolean {
    return this.event.isActivityOnline;
  }

  /** Whether the player's run has ended, and the summary hasn't been shown yet. */
  canShowGameOver(): boolean {
    const { event } = this;
    // `isJoinActivity` reads the run's record, so this has to be asked before `wrapUpRun` resets
    // it.
    return (
      event.isActivityOnline && event.isActivityEnd && event.isJoinActivity() && this.isFirstShow
    );
  }

  override content(): PosterContent {
    const space = this.event;
    // The current stage counts only if complete: in stage 3 this gives 3 at the target, otherwise
    // 2. An unfinished first stage gives 0, which selects the other message and no celebration.
    const flown = space.userSpaceTravelData.biStage - Number(!space.isComplete);
    const message = i18nManager.getLabel(flown > 0 ? 'space_over_flown' : 'space_over_none', [
      flown,
    ]);
    const note = i18nManager.getLabel(
      space.hasRewardReceive() ? 'space_over_gifts' : 'space_over_note',
    );
    return { labels: { message, note }, isCelebration: flown > 0 };
  }
}
