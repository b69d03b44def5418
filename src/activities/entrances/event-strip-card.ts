import { Entry } from '../../core/entry';
import { TickManager } from '../../core/tick-manager';
import {
  fade,
  Label,
  Node,
  type Point,
  ProgressBar,
  Sprite,
  type Tween,
  tween,
} from '../../engine';
import { ResourceType } from '../../player/resource-type';
import { StripView } from '../../tasks/strip/strip-view';
import { PLButton, pulseOnce } from '../../ui';
import {
  type ShownChange,
  StatusBarViewController,
} from '../../ui/status/status-bar-view-controller';

/** Seconds in which the strip scrolls to the card, before points fly there. */
const ARRIVAL_SECONDS = 0.3;
/** `bezerTime`: seconds that each point flies. `everyDelay`: seconds until the next one starts. */
const FLIGHT = { bezerTime: 0.8, everyDelay: 0.12 };
/**
 * Seconds from a gain until the card begins to count it. By then, the player has seen most points
 * land.
 */
export const LANDING_SECONDS = ARRIVAL_SECONDS + 1.5;
const COUNT_SECONDS = 1;

export interface CardContent {
  readonly current: number;
  readonly need: number;
  /**
   * The number on the badge. If it is omitted, the badge is hidden. When it rises, the bar first
   * fills up completely.
   */
  readonly level?: number;
  readonly isAtTop?: boolean;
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
  /** The progress bar is filled at least to this share as soon as there is a point. */
  protected readonly leastFill: number = 0.08;
  /**
   * The state that the card shows. While points are still flying to the card, the record already
   * contains them, but this state doesn't.
   */
  private shown!: CardContent;
  private shownPoints = 0;
  /** Number of gains whose points are still flying to the card. */
  private comingGains = 0;
  /**
   * The state after the latest gain whose points have landed. The card counts up to it, and then this
   * becomes null.
   */
  private landed: CardContent | null = null;
  private count: Tween | null = null;

  override get hasDot(): boolean {
    return this.readContent().hasDot ?? false;
  }

  /** Whether points are still flying to the card, or being counted. */
  protected get isAnimatingGain(): boolean {
    return this.comingGains > 0 || this.landed !== null;
  }

  /** The place where points land, in world coordinates. */
  protected get landingPoint(): Point {
    return this.card.token.node.worldPosition;
  }

  protected abstract readContent(): CardContent;
  protected abstract secondsLeft(): number;
  protected abstract onTap(): void;
  /** Called for each point that lands on the card. */
  protected onPointLanded(): void {
    pulseOnce(this.card.token.node);
  }
  /** Called when the card has counted the points for a new level. */
  protected onLevelRisen(): void {}
  /** Called when the card has counted all points that have landed. */
  protected onCounted(): void {}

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
    if (!this.isAnimatingGain) this.showContent(this.readContent());
  }

  private showContent(content: CardContent): void {
    this.shown = content;
    const { badge, levelLabel, fullLevel, dot } = this.card;
    const { current, level, isAtTop = false, hasDot = false } = content;
    fade(badge, level !== undefined);
    levelLabel.string = String(level ?? '');
    fade(fullLevel, isAtTop);
    fade(dot, hasDot);
    this.showPoints(current);
  }

  /** Shows or hides the bar and the number on it. They are hidden while a caption is in their place. */
  protected setProgressVisible(isVisible: boolean): void {
    for (const { node } of [this.card.progress, this.card.progressLabel]) fade(node, isVisible);
  }

  /**
   * Animates points that the record already contains. They fly in from `animationPoint`, and the
   * card counts them.
   */
  protected animateGain(gain: Partial<ShownChange>, frame = this.card.token.frame): void {
    const content = this.readContent();
    this.comingGains++;
    this.delayCall(ARRIVAL_SECONDS, () => this.isActive() && this.flyPointsToCard(gain, frame));
    this.delayCall(LANDING_SECONDS, () => {
      this.comingGains--;
      this.landed = content;
      if (!this.count) this.countLandedPoints();
    });
    // The gain must be registered before the card comes into view. Otherwise a card that was covered
    // by others would show the new sum at once.
    this.strip.bringIntoView(this);
  }

  /**
   * Counts up to the latest gain that has landed. If another gain lands meanwhile, continues with
   * that one.
   */
  private countLandedPoints(): void {
    const { landed: content, shownPoints: from } = this;
    if (!content) return;
    const hasRisen = (content.level ?? 0) > (this.shown.level ?? 0);
    const to = hasRisen ? this.shown.need : content.current;
    this.count = tween(this)
      .animate(COUNT_SECONDS, (share) => this.showPoints(from + (to - from) * share))
      .call(() => {
        this.showContent(content);
        if (hasRisen) this.onLevelRisen();
      });
    if (hasRisen) this.count.sequence(this.glideToNewLevel(content));
    this.count
      .call(() => {
        this.count = null;
        if (this.landed !== content) return this.countLandedPoints();
        this.landed = null;
        this.updateView();
        this.onCounted();
      })
      .start();
  }

  /** Lets the bar glide from full to the progress within the new level. */
  private glideToNewLevel({ current, need }: CardContent): Tween {
    const { progress: bar } = this.card;
    const goal = this.filledShare(current, need);
    return tween(bar).set({ progress: 1 }).to(0.25, { progress: goal }, { easing: 'sineInOut' });
  }

  private showPoints(points: number): void {
    const { need } = this.shown;
    this.shownPoints = points;
    this.card.progress.progress = this.filledShare(points, need);
    this.card.progressLabel.string = `${Math.ceil(points)}/${need}`;
  }

  private filledShare(points: number, need: number): number {
    const share = need > 0 ? Math.min(points / need, 1) : 1;
    return share > 0 ? Math.max(share, this.leastFill) : 0;
  }

  protected flyPointsToCard(gain: Partial<ShownChange>, frame: Sprite['frame']): void {
    const change = {
      resourceType: ResourceType.Rose,
      addValue: 1,
      ...gain,
      ...FLIGHT,
      targetWorldPoint: this.landingPoint,
    };
    Entry.require(StatusBarViewController).playCustomizeResourceAmination(
      change,
      frame,
      undefined,
      () => {
        if (this.isValid()) this.onPointLanded();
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
