import { Entry } from '../../core/entry';
import { TickManager } from '../../core/tick-manager';
import { fade, Label, Node, ProgressBar, Sprite, type Tween, tween } from '../../engine';
import { ResourceType } from '../../player/resource-type';
import { StripView } from '../../tasks/strip/strip-view';
import { hop, PLButton } from '../../ui';
import {
  type ShownChange,
  StatusBarViewController,
} from '../../ui/status/status-bar-view-controller';

/** Seconds: the strip brings the card into view, points fly, the number counts. */
const ARRIVAL_SECONDS = 0.3;
const FLIGHT_SECONDS = 0.7;
const COUNT_SECONDS = 0.6;
/** Less of the bar's filling can't be seen. */
const LEAST_FILL = 0.08;

export interface CardState {
  readonly current: number;
  readonly need: number;
  /** On the badge, which is hidden without one. When it rises, the bar runs full first. */
  readonly level?: number;
  readonly isAtTop?: boolean;
  /** On the bar, in place of the two numbers. */
  readonly caption?: string;
  readonly hasDot?: boolean;
}

/**
 * The kit's `entranceCard` before the orders: an event's time, its progress, and where its points
 * fly to. An override of `onInit` or `onDestroy` calls this one too.
 */
export abstract class EntranceCardView extends StripView {
  protected readonly card = this.needs({
    clickButton: PLButton,
    token: Sprite,
    time: Node,
    timeLabel: Label,
    badge: Node,
    levelLabel: Label,
    fullLevel: Node,
    progress: ProgressBar,
    progressLabel: Label,
    dot: Node,
  });
  /** Behind the record while points are on their way. */
  private shown!: CardState;
  private shownPoints = 0;
  private count: Tween | null = null;

  override get hasDot(): boolean {
    return this.readState().hasDot ?? false;
  }

  /** Until its points have arrived, it shows how things were before them. */
  protected get isCounting(): boolean {
    return this.count?.running ?? false;
  }

  protected abstract readState(): CardState;
  protected abstract secondsLeft(): number;
  protected abstract onTap(): void;
  /** The points that brought a new level have arrived. */
  protected onLevelRisen(): void {}

  protected override onInit(): void {
    this.card.clickButton.onTouchEnd = () => this.onTap();
    this.eachSecond(() => this.showTime());
    this.updateView();
    this.showTime();
  }

  protected override onDestroy(): void {
    this.count?.stop();
  }

  override updateView(): void {
    if (this.isCounting) return;
    this.shown = this.readState();
    const { badge, levelLabel, fullLevel, dot } = this.card;
    const { current, level, isAtTop = false, hasDot = false } = this.shown;
    fade(badge, level !== undefined);
    levelLabel.string = String(level ?? '');
    fade(fullLevel, isAtTop);
    fade(dot, hasDot);
    this.showPoints(current);
  }

  /** The record has these points already: they fly in from `animationPoint`, and are counted. */
  protected animateGain(gain: Partial<ShownChange>, frame = this.card.token.frame): void {
    const now = this.readState();
    const from = this.shownPoints;
    const hasRisen = (now.level ?? 0) > (this.shown.level ?? 0);
    const to = hasRisen ? this.shown.need : now.current;
    this.delayCall(ARRIVAL_SECONDS, () => this.isActive() && this.flyPoints(gain, frame));
    this.count?.stop();
    this.count = tween(this)
      .delay(ARRIVAL_SECONDS + FLIGHT_SECONDS)
      .follow(COUNT_SECONDS, (share) => this.showPoints(from + (to - from) * share))
      .call(() => {
        this.count = null;
        if (hasRisen) this.onLevelRisen();
        this.updateView();
        if (hasRisen) this.glideToNewLevel();
      })
      .start();
    // While it counts, a card that comes up from below the others doesn't show the sum at once.
    this.strip.bringIntoView(this);
  }

  /** From the full bar to where the new level begins. */
  private glideToNewLevel(): void {
    const { progress: bar } = this.card;
    const { progress } = bar;
    bar.progress = 1;
    tween(bar).to(0.25, { progress }, { easing: 'sineInOut' }).start();
  }

  private showPoints(points: number): void {
    const { need, caption } = this.shown;
    const share = need > 0 ? Math.min(points / need, 1) : 1;
    this.shownPoints = points;
    this.card.progress.progress = share > 0 ? Math.max(share, LEAST_FILL) : 0;
    this.card.progressLabel.string = caption ?? `${Math.floor(points)}/${need}`;
  }

  protected flyPoints(gain: Partial<ShownChange>, frame: Sprite['frame']): void {
    const { token } = this.card;
    const change = {
      resourceType: ResourceType.Rose,
      addValue: 1,
      ...gain,
      targetWorldPoint: token.node.worldPosition,
    };
    Entry.require(StatusBarViewController).playCustomizeResourceAmination(
      change,
      frame,
      undefined,
      () => {
        if (this.isValid()) hop(token.node);
      },
    );
  }

  private showTime(): void {
    const left = this.secondsLeft();
    const { time, timeLabel } = this.card;
    const isCounting = left > 0 && Number.isFinite(left);
    fade(time, isCounting);
    if (isCounting) timeLabel.string = TickManager.formatActivityButtonTime(left);
  }
}
