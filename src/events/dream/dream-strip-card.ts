/*
 * Supplies the strip card with what the dream run has to show: progress, time left, red dot and
 * the next reward's picture, read from the controller and the player's record. Two events drive
 * it. `DreamChanged` redraws the card, while a star gain either redraws it at once or goes through
 * `animateGain`. `shownTarget` keeps redraws from replacing a picture that is already right, and
 * `flying` lets the card clean up stars that are still on their way.
 */
import { type CardContent, EntranceCardView } from '../../activities/entrances/event-strip-card';
import { PopupJudge } from '../../activities/popups/popup-judge';
import { AudioPath } from '../../core/audio-path';
import { Entry } from '../../core/entry';
import { EventName } from '../../core/event-name';
import { fadeInNewContent, type Node, Sprite } from '../../engine';
import { ResourceType } from '../../player/resource-type';
import { playSoundIfPageUncovered, pulseOnce } from '../../ui';
import { setRewardPicture } from '../../ui/reward/reward-manager';
import {
  type ShownChange,
  StatusBarViewController,
} from '../../ui/status/status-bar-view-controller';
import { DreamActivityController, DreamChanged, rewardsOf } from './dream-activity-controller';
import { DreamActivityViewController } from './dream-windows';
import { flyAndDestroyStar } from './shooting-star';

const dream = () => DreamActivityController.instance;

/**
 * The event's card in the row of order cards. It shows the progress to the next target, with its
 * reward. Earned stars fly into the card as shooting stars.
 */
export class DreamEntrance extends EntranceCardView {
  private readonly parts = this.needs({ rewardSprite: Sprite });
  /**
   * Id of the target whose reward picture the card shows now. `updateView` compares against it.
   */
  private shownTarget = '';
  /**
   * Shooting stars in the air. They are destroyed together with the card, because the card then
   * releases their pictures.
   */
  private flying: Node[] = [];

  protected override onInit(): void {
    super.onInit();
    this.addEventListener(DreamChanged, this.updateView);
    this.addEventListener(EventName.UP_PASSCARD_RES, (gain) => {
      // The event reports gains of other resources too, and only stars count here.
      if (gain.resourceType !== ResourceType.Star) return;
      if (gain.isNotShowAnimation) this.updateView();
      else this.animateGain(gain);
    });
    // A target may have been reached before the card was loaded.
    if (dream().hasUnseenTarget) this.onLevelRisen();
  }

  protected override onDestroy(): void {
    super.onDestroy();
    for (const star of this.flying) star.destroy();
  }

  override updateView(): void {
    super.updateView();
    // The old picture stays while a gain is animated. `shownTarget` isn't touched either, so the
    // next `updateView` after the animation still notices the new target.
    if (this.isAnimatingGain) return;
    const { targetConfigId } = dream().getProgressData();
    // Without this check, each redraw would fade the same picture in again.
    if (targetConfigId === this.shownTarget) return;
    this.shownTarget = targetConfigId;
    const target = dream().targets.find(({ id }) => id === targetConfigId);
    // If no target has this id, `reward` is undefined and the picture is set to null.
    const [reward] = target ? rewardsOf(target) : [];
    void setRewardPicture(this.parts.rewardSprite, reward ?? null);
    fadeInNewContent(this.parts.rewardSprite.node);
  }

  protected readContent(): CardContent {
    const { reachedCount: level, targets } = dream();
    const { curValue: current, targetValue: need } = dream().getProgressData();
    const isAtTop = level === targets.length;
    return { current, need, level, isAtTop, hasDot: dream().canShowRedDot() };
  }

  protected secondsLeft(): number {
    return dream().dreamData.intervalToActivityEnd;
  }

  protected onTap(): void {
    Entry.require(DreamActivityViewController).showView({ showViewType: 'a' });
  }

  protected override flyPointsToCard({ animationPoint }: Partial<ShownChange>): void {
    // Without a start point or a loaded prefab there is no flight, and the gain passes without a
    // star.
    const star = animationPoint && this.getPrefabWithName('shooting_star')?.instantiate();
    if (!star) return;
    const token = this.card.token.node;
    // A star that has landed and been destroyed has no parent any more and drops out of the list
    // here. The new star has no parent yet either, so it is added after the filter.
    this.flying = [...this.flying.filter(({ parent }) => parent), star];
    // The star must hang in its final place before `toLocal` runs, because both ends of the flight
    // are converted into its own coordinates.
    Entry.require(StatusBarViewController).showAnimationNode(star);
    flyAndDestroyStar(star, star.toLocal(animationPoint), star.toLocal(token.worldPosition), () => {
      pulseOnce(token);
      playSoundIfPageUncovered(this, AudioPath.PB_GET_BLINK);
    });
  }

  protected override onLevelRisen(): void {
    // This only asks for the popup. The task's own `isDue` still decides, and it wants a red dot
    // and the player on the board.
    PopupJudge.request('DreamRewardTask');
  }
}
