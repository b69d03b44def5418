import { isAtBoard } from '../../activities/pages';
import { AudioPath } from '../../core/audio-path';
import { Entry } from '../../core/entry';
import { EventName } from '../../core/event-name';
import { Label, Node, type Point, ProgressBar, type Tween, tween } from '../../engine';
import { ResourceType } from '../../player/resource-type';
import { StripView } from '../../tasks/strip/strip-view';
import { PLButton, playSoundIfPageUncovered, ViewManager } from '../../ui';
import { StatusBarViewController } from '../../ui/status/status-bar-view-controller';
import { LevelUpCelebration } from '../entrance/level-up-celebration';
import type { PassGain } from '../model/pass-card';
import { passOf } from '../model/pass-card-controller';
import { totalPointsOf } from '../model/pass-record';
import { MainBPController } from './main-bp-controller';
import { showCount } from './task-looks';
import { BpPassCardViewTriggerType, openTaskPass } from './task-pass-windows';

/**
 * Seconds of the animation's phases: the strip scrolls to the card, points fly to it, the number
 * counts up, and the card rests.
 */
const ARRIVAL = 0.35;
const FLIGHT = 0.65;
const COUNT = 0.6;
const PAUSE = 0.4;

const pass = () => passOf('mainLine');

/**
 * The card of the task pass at the end of the order strip. When a task is finished, the strip shows
 * the card, and the task's points fly to it.
 */
export class BpTaskView extends StripView {
  /** The position of the last finished task on the screen. Its points fly from there. */
  static worldPos: Point | undefined;

  private readonly parts = this.needs({
    click_btn: PLButton,
    points_icon: Node,
    level: Label,
    progress: ProgressBar,
  });
  /** The points that the card shows. They are fewer than in the record while points are flying. */
  private shownPoints = 0;
  private animation: Tween | null = null;
  private readonly levelUp = new LevelUpCelebration(this, pass(), () =>
    this.removeCardIfPassComplete(),
  );

  protected override onInit(): void {
    this.parts.click_btn.onTouchEnd = () => openTaskPass(BpPassCardViewTriggerType.CLICKICON);
    this.addEventListener(EventName.UP_PASSCARD_RES, this.animateOrShowGain);
    this.showProgressAndCelebrate();
  }

  protected override onDestroy(): void {
    this.animation?.stop();
    this.levelUp.cancel();
  }

  override updateView(): void {
    if (!this.isAnimating) this.showProgressAt(currentPoints());
  }

  private animateOrShowGain({ passCardId, addValue = 0, isNotShowAnimation }: PassGain): void {
    if (passCardId !== MainBPController.instance.id) return;
    // The player doesn't see the strip while a window, such as the store, covers it.
    const isSeen = isAtBoard(this.boardType) && Entry.require(ViewManager).showingMaskCount === 0;
    if (isSeen && !isNotShowAnimation) this.playPointsArrival(addValue);
    else this.showProgressAndCelebrate();
  }

  /** Also removes the card if the pass is complete and nothing is left to celebrate. */
  private showProgressAndCelebrate(): void {
    this.updateView();
    this.levelUp.queueIfLevelUnseen();
    this.removeCardIfPassComplete();
  }

  /**
   * Removes the card when the pass has no more levels. While the last level still has to be
   * celebrated, the card stays. Bought levels aren't celebrated here.
   */
  private removeCardIfPassComplete(): void {
    if (this.levelUp.isQueued || !pass().getFinishAll()) return;
    // Waits for the next frame, because the strip may still be adding the card.
    this.delayCall(0, () => void this.strip.refreshTempViews());
  }

  private playPointsArrival(addValue: number): void {
    const { points_icon } = this.parts;
    const from = this.shownPoints;
    this.animation?.stop();
    this.isAnimating = true;
    this.animation = tween(this)
      .delay(ARRIVAL)
      .call(() => {
        if (!this.isActive()) return;
        Entry.getController(StatusBarViewController)?.showResAnimation({
          resourceType: ResourceType.MainBp,
          addValue,
          animationPoint: BpTaskView.worldPos,
          targetWorldPoint: points_icon.worldPosition,
        });
      })
      .delay(FLIGHT)
      .call(() => {
        playSoundIfPageUncovered(this, AudioPath.PB_PROGRESS);
        tween(points_icon.setScale(1.4)).to(0.3, { scale: 1 }, { easing: 'backOut' }).start();
      })
      .animate(COUNT, (share) => this.showProgressAt(from + (currentPoints() - from) * share))
      .delay(PAUSE)
      .call(() => {
        this.isAnimating = false;
        this.showProgressAndCelebrate();
      })
      .start();
  }

  private showProgressAt(points: number): void {
    const { levels } = pass();
    const level = levels.levelFor(points);
    const reached = levels.totalPointsToReach(level);
    this.shownPoints = points;
    this.parts.level.string = String(level);
    showCount(
      this.parts.progress,
      points - reached,
      levels.totalPointsToReach(level + 1) - reached,
    );
  }
}

function currentPoints(): number {
  const record = pass().passCardData;
  return record ? totalPointsOf(record) : 0;
}
