import { AudioPath } from '../../core/audio-path';
import { fadeInNewContent, Node, ScrollView, Sprite, tween, uiSound } from '../../engine';
import { type Cell, CellState } from '../../passcard/model/pass-record';
import { PassCardView } from '../../passcard/window/pass-card-view';
import { PLButton, pulseOnce } from '../../ui';
import { throwConfetti } from '../../ui/reward/celebration';

/**
 * Seconds of four steps: the pause before the climber starts, its flight to the new level, the
 * flight of a reward to the climber, and its joy until the chest with the rewards opens.
 */
const WAIT = 0.5;
const CLIMB = 1.5;
const CATCH = 0.5;
const JOY = 0.5;

/**
 * The window of an event's pass (a series of levels with rewards) whose levels are stacked upwards.
 * After the player has reached new levels, a figure flies up to them and collects their rewards.
 */
export abstract class ClimbingPassCardView extends PassCardView {
  /**
   * The live event that the pass belongs to. `shownPassLevel` is the level from which the figure
   * will next fly up to the player's level. It isn't saved.
   */
  protected abstract readonly event: { shownPassLevel: number };
  protected override readonly isBottomUp = true;
  /** Whether the figure sways all the time. A figure with animations of its own doesn't need this. */
  protected readonly isSwaying: boolean = true;
  private readonly sky = this.needs({ climber: Node, figure: PLButton, huahua: Node });
  /** How high the climber is, measured in levels of the pass. Has a fraction during the flight. */
  private height = 1;

  protected override onInit(): void {
    super.onInit();
    const { climber, figure } = this.sky;
    this.list.content.addChild(climber);
    figure.onTouchEnd = () => pulseOnce(climber);
    if (!this.isSwaying) return;
    tween(figure.node)
      .by(1.4, { y: 12, angle: -3 }, { easing: 'sineInOut' })
      .by(1.4, { y: -12, angle: 3 }, { easing: 'sineInOut' })
      .repeatForever()
      .start();
  }

  /** Called when the figure has arrived at a level, and when the window opens without a flight. */
  protected waitAt(_level: number): void {}

  /** Called shortly before the figure flies up from a level. */
  protected takeOffFrom(_level: number): void {}

  /** Called when rewards have reached the figure. */
  protected rejoice(): void {}

  protected override refresh(): void {
    super.refresh();
    // The refresh may have added levels at the top of the list. That changes the y coordinates of
    // all levels, so the climber is placed again.
    this.placeClimber(this.height);
  }

  protected override playLevelUpAndClaimRewards(): boolean {
    if (this.climbAndClaimNewLevels()) return true;
    this.settleAt(this.pass.level);
    return false;
  }

  protected override celebratePurchase(): void {
    if (!this.climbAndClaimNewLevels(WAIT)) super.celebratePurchase();
  }

  /**
   * Lets the figure fly up to the levels that this window hasn't shown yet. Returns false if there
   * are none.
   */
  private climbAndClaimNewLevels(scrollTime = 0): boolean {
    const { list, pass } = this;
    const { level } = pass;
    const from = this.event.shownPassLevel || level;
    if (from >= level) return false;
    list.refresh(from, 0);
    list.scrollToLevel(from, scrollTime);
    this.placeClimber(from);
    this.takeOffFrom(from);
    let scrollAlong = (_share: number) => {};
    const fly = (share: number) => {
      scrollAlong(share);
      this.showClimbAt(from + (level - from) * share);
    };
    const motion = tween(this)
      .delay(WAIT)
      .call(() => {
        uiSound.play(AudioPath.PB_CAT_FLY);
        uiSound.play(AudioPath.PB_BACK_MOVE);
        scrollAlong = this.startScrollTo(level);
      })
      .animate(CLIMB, fly, { easing: 'sineInOut' });
    this.startSequence(motion, () => this.finishClimbAndClaim(from, level));
    return true;
  }

  /**
   * Starts to scroll the list to `level`. The returned function sets the scroll position for a
   * share (0 to 1) of the climber's flight, so that the list and the climber arrive together.
   */
  private startScrollTo(level: number): (share: number) => void {
    const { list } = this;
    const scroll = list.node.component(ScrollView);
    const start = scroll.offset.y;
    list.scrollToLevel(level, CLIMB);
    const end = scroll.goal.y;
    return (share) => scroll.scrollTo({ y: start + (end - start) * share });
  }

  private showClimbAt(height: number): void {
    const { list } = this;
    const level = Math.floor(height);
    if (level > list.shownProgress.level) {
      list.refresh(level, 0);
      list.visibleRowOfLevel(level)?.playReached();
    }
    list.showProgress(height - level);
    this.placeClimber(height);
  }

  private finishClimbAndClaim(from: number, level: number): void {
    // If a tap has ended the flight early, the list jumps to the new level. Fading it in makes this
    // less abrupt.
    if (this.height < level) fadeInNewContent(this.list.node);
    this.settleAt(level);
    this.list.scrollToLevel(level);
    const cells = this.pass.cellsInState(CellState.Claimable).filter(({ index }) => index >= from);
    if (!this.claim(cells, CATCH + JOY)) {
      this.congratulateOnceOnTopLevel();
      return;
    }
    for (const cell of cells) {
      this.pass.trackGetReward(cell);
      this.flyRewardToClimber(cell);
    }
    this.delayCall(CATCH, () => {
      uiSound.play(AudioPath.PB_CAT_GET);
      pulseOnce(this.sky.climber);
      this.rejoice();
      throwConfetti(this.sky.huahua);
    });
  }

  private flyRewardToClimber({ index, track }: Cell): void {
    const icon = this.list.visibleRowOfLevel(index + 1)?.cells[track].icon;
    if (!icon) return;
    const { climber } = this.sky;
    const start = this.node.toLocal(icon.node.worldPosition);
    const end = this.node.toLocal(climber.worldPosition);
    const flyer = new Node();
    flyer.addComponent(Sprite).frame = icon.frame;
    this.node.addChild(
      flyer.setSize(icon.node.width, icon.node.height).setPosition(start.x, start.y),
    );
    tween(flyer)
      .parallel(
        tween(flyer).bezierTo(CATCH, { x: (start.x + end.x) / 2, y: start.y + 350 }, end),
        tween(flyer)
          .delay(0.6 * CATCH)
          .to(0.4 * CATCH, { scale: 0.2 }),
      )
      .call(() => flyer.destroy())
      .start();
  }

  /** Leaves the figure at this level until the player reaches the next one. */
  private settleAt(level: number): void {
    this.event.shownPassLevel = level;
    this.placeClimber(level);
    this.waitAt(level);
  }

  private placeClimber(height: number): void {
    this.height = height;
    this.sky.climber.y = this.list.yOfLevel(height);
  }
}
