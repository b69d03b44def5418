import { Entry } from '../../core/entry';
import { TickManager } from '../../core/tick-manager';
import { fade, Label, Node, ProgressBar, Sprite, type Tween, tween } from '../../engine';
import { ResourceType } from '../../player/resource-type';
import { StripView } from '../../tasks/strip/strip-view';
import { PLButton, pulseOnce } from '../../ui';
import {
  type ShownChange,
  StatusBarViewController,
} from '../../ui/status/status-bar-view-controller';

/**
 * Seconds of each step: the strip scrolls to the card, points fly there, and the number counts up.
 */
const ARRIVAL_SECONDS = 0.3;
const FLIGHT_SECONDS = 0.7;
const COUNT_SECONDS = 0.6;
/** The progress bar is filled at least to this share, because less can't be seen. */
const LEAST_FILL = 0.08;

export interface CardContent {
  readonly current: number;
  readonly need: number;
  /**
   * The number on the badge. If it is omitted, the badge is hidden. When it rises, the bar first
   * fills up completely.
   */
  readonly level?: number;
  readonly isAtTop?: boolean;
  /** Text on the progress bar, instead of the current and the required points. */
  readonly caption?: string;
  readonly hasDot?: boolean;
}

/**
 * The card of a live event, left of the order cards. It shows the event's time and progress, and
 * new points fly to it. Its prefab is the kit's `entranceCard`. An override of `onInit` or
 * `onDestroy` must call the method of this class, too.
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
  /**
   * The state that the card shows. While points are still flying to the card, the record already
   * contains them, but this state doesn't.
   */
  private shown!: CardContent;
  private shownPoints = 0;
  private count: Tween | null = null;

  override get hasDot(): boolean {
    return this.readContent().hasDot ?? false;
  }

  /** Whether points are on their way. Until they arrive, the card shows the state before them. */
  protected get isAnimatingGain(): boolean {
    return this.count?.isRunning ?? false;
  }

  protected abstract readContent(): CardContent;
  protected abstract secondsLeft(): number;
  protected abstract onTap(): void;
  /** Called when the points for a new level have arrived. */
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
    if (this.isAnimatingGain) return;
    this.shown = this.readContent();
    const { badge, levelLabel, fullLevel, dot } = this.card;
    const { current, level, isAtTop = false, hasDot = false } = this.shown;
    fade(badge, level !== undefined);
    levelLabel.string = String(level ?? '');
    fade(fullLevel, isAtTop);
    fade(dot, hasDot);
    this.showPoints(current);
  }

  /**
   * Animates points that the record already contains. They fly in from `animationPoint`, and the
   * card counts them.
   */
  protected animateGain(gain: Partial<ShownChange>, frame = this.card.token.frame): void {
    const now = this.readContent();
    const from = this.shownPoints;
    const hasRisen = (now.level ?? 0) > (this.shown.level ?? 0);
    const to = hasRisen ? this.shown.need : now.current;
    this.delayCall(ARRIVAL_SECONDS, () => this.isActive() && this.flyPointsToCard(gain, frame));
    this.count?.stop();
    this.count = tween(this)
      .delay(ARRIVAL_SECONDS + FLIGHT_SECONDS)
      .animate(COUNT_SECONDS, (share) => this.showPoints(from + (to - from) * share))
      .call(() => {
        this.count = null;
        if (hasRisen) this.onLevelRisen();
        this.updateView();
        if (hasRisen) this.glideToNewLevel();
      })
      .start();
    // The count must have begun before the card comes into view. Otherwise a card that was covered
    // by others would show the new sum at once.
    this.strip.bringIntoView(this);
  }

  /** Lets the bar glide from full to the progress within the new level. */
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

  protected flyPointsToCard(gain: Partial<ShownChange>, frame: Sprite['frame']): void {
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
        if (this.isValid()) pulseOnce(token.node);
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
