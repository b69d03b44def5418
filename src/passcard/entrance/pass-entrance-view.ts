/*
 * Keeps a pass's level, points and remaining time on its strip card, and animates newly gained
 * points. `updateView` copies the pass's record to the card at once, while `onGain` lets points
 * fly to the token and counts the number up before it calls `updateView`. Both paths draw through
 * `showPoints` and share `shown`, the values now on the card. While `count` is running,
 * `updateView` does nothing, so other events can't cut the animation short.
 */
import { Entry } from '../../core/entry';
import { EventName } from '../../core/event-name';
import { TickManager } from '../../core/tick-manager';
import { Label, Node, ProgressBar, Sprite, type Tween, tween } from '../../engine';
import { ResourceType } from '../../player/resource-type';
import { StripView } from '../../tasks/strip/strip-view';
import { PLButton } from '../../ui';
import { hop } from '../../ui/status/counter-faces';
import { StatusBarViewController } from '../../ui/status/status-bar-view-controller';
import type { PassCard, PassDisplayData, PassGain } from '../model/pass-card';
import { passWindowOf } from '../window/pass-card-view-controller';
import { LevelUpWait } from './level-up-wait';

/** Seconds: the strip brings the card into view, points fly, the number counts. */
const ARRIVAL = 0.3;
const FLIGHT = 0.7;
const COUNT = 0.6;
/** Less of the bar's filling can't be seen. */
const LEAST_FILL = 0.08;

/** A pass before the orders: it catches the points, and opens its window for a new level. */
export abstract class PassEntranceView extends StripView {
  /**
   * Must be ready before `onInit`, which already reads it.
   */
  protected abstract readonly pass: PassCard;
  private readonly parts = this.needs({
    clickButton: PLButton,
    token: Sprite,
    time: Node,
    timeLabel: Label,
    levelLabel: Label,
    fullLevel: Node,
    progress: ProgressBar,
    progressLabel: Label,
    dot: Node,
  });
  /** Behind the record while points are on their way. */
  private shown!: PassDisplayData;
  private count: Tween | null = null;
  private levelUp!: LevelUpWait;

  protected override onInit(): void {
    this.levelUp = new LevelUpWait(this, this.pass);
    this.parts.clickButton.onTouchEnd = () => this.openWindow();
    this.addEventListener(EventName.UP_PASSCARD_RES, this.onGain);
    this.addEventListener(EventName.GET_SINGLE_REWARD_PASS, this.updateView);
    this.addEventListener(EventName.PASSCAED_BUY_SUCCESS, this.updateView);
    this.loopCall(1, 1, () => this.showTime());
    this.updateView();
    this.showTime();
  }

  protected override onDestroy(): void {
    this.count?.stop();
    // The waiting set is static and would otherwise keep this destroyed card. `stop` doesn't call
    // `onOver`.
    this.levelUp.stop();
  }

  override updateView(): void {
    // The refresh isn't lost, because the end of the count calls this method again.
    if (this.count?.running) return;
    const { parts, pass } = this;
    this.shown = pass.passCardDisplayData;
    parts.levelLabel.string = String(this.shown.level);
    parts.fullLevel.active = pass.getFinishAll();
    parts.dot.active = pass.isHasUnGeted();
    this.showPoints(this.shown.currentExp);
  }

  /**
   * With 1 of 50 points the share is 0.02, but the bar is drawn at 0.08. Zero points leave it
   * empty, and a `needExp` of 0 fills it.
   */
  private showPoints(currentExp: number): void {
    const { needExp } = this.shown;
    const share = needExp > 0 ? currentExp / needExp : 1;
    // Stores each step of the count, so that a gain in the middle of it continues from the visible
    // number.
    this.shown = { ...this.shown, currentExp };
    this.parts.progress.progress = share > 0 ? Math.max(share, LEAST_FILL) : 0;
    this.parts.progressLabel.string = `${Math.floor(currentExp)}/${needExp}`;
  }

  private onGain(gain: PassGain): void {
    if (gain.passCardId !== this.pass.passCardData?.activityId || gain.isNotShowAnimation) {
      this.updateView();
      return;
    }
    const now = this.pass.passCardDisplayData;
    const from = this.shown.currentExp;
    const hasRisen = now.level > this.shown.level;
    // A new level first fills the old level's bar. From 80/100 to 20/150 on the next level, the
    // number counts from 80 to 100, and then `updateView` shows 20/150.
    const to = hasRisen ? this.shown.needExp : now.currentExp;
    this.delayCall(ARRIVAL, () => this.fly(gain));
    this.count?.stop();
    // Counting starts after 1 second, when the flight's time is over, and takes 0.6 seconds more.
    this.count = tween(this)
      .delay(ARRIVAL + FLIGHT)
      .follow(COUNT, (share) => this.showPoints(from + (to - from) * share))
      .call(() => {
        // Cleared before `updateView`, which would return early if the tween still counted as
        // running here.
        this.count = null;
        if (hasRisen) this.levelUp.start();
        this.updateView();
      })
      .start();
  }

  private fly(gain: PassGain): void {
    // The card may have been hidden during the delay. The count goes on without the flight.
    if (!this.isActive()) return;
    const { token } = this.parts;
    // Fields of `gain` replace the two defaults above it, but never the target, which comes last.
    const change = {
      resourceType: ResourceType.Rose,
      addValue: 1,
      ...gain,
      targetWorldPoint: token.node.worldPosition,
    };
    Entry.require(StatusBarViewController).playCustomizeResourceAmination(
      change,
      token.frame,
      undefined,
      () => {
        if (this.isValid()) hop(token.node);
      },
    );
  }

  private showTime(): void {
    const left = this.pass.activity?.intervalToClose() ?? 0;
    const { time, timeLabel } = this.parts;
    // Hidden without an activity, after its end, and when it has no finite end.
    time.active = left > 0 && Number.isFinite(left);
    if (time.active) timeLabel.string = TickManager.formatActivityButtonTime(left);
  }

  private openWindow(): void {
    if (this.levelUp.isWaiting) this.levelUp.celebrate();
    else passWindowOf(this.pass.name).showView();
  }
}
