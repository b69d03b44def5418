import { goToMainBoard } from '../../activities/pages';
import { BoardType } from '../../board/model/game-board-define';
import { i18nManager } from '../../core/i18n-manager';
import { fade, Label, Node, ProgressBar, registered, Sprite, tween, tweens } from '../../engine';
import { GuideManager } from '../../guide/guide-manager';
import { GuideTrigger } from '../../guide/guide-trigger';
import { FunctionsUtils } from '../../player/functions-utils';
import { ChildView, PLButton } from '../../ui';
import { turnLightTween } from '../../ui/reward/celebration';
import { rewardAmountText } from '../../ui/reward/reward-icons';
import { setRewardPicture } from '../../ui/reward/reward-manager';
import { EventView } from '../common/event-view';
import {
  DreamActivityController,
  rewardsOf,
  type Target,
  type TargetState,
} from './dream-activity-controller';
import type { DreamViewParam } from './dream-windows';

/** Seconds in which the light runs from one star to the next. */
const LINK_TIME = 0.1;

const dream = () => DreamActivityController.instance;

/** One target of the event: a star of the constellation, with its reward. */
class DreamStar extends ChildView {
  private readonly parts = this.needs({
    star_btn: PLButton,
    rays: Node,
    lit: Node,
    reward: Sprite,
    amount: Label,
    score: Label,
    tick: Node,
  });

  constructor(
    readonly target: Target,
    private readonly onTap: () => void,
  ) {
    super();
  }

  protected override onInit(): void {
    const { star_btn, rays, reward, amount, score } = this.parts;
    const [first] = rewardsOf(this.target);
    if (first) void setRewardPicture(reward, first);
    amount.string = first ? rewardAmountText(first) : '';
    score.string = String(this.target.score);
    star_btn.onTouchEnd = () => {
      this.twinkle(0);
      this.onTap();
    };
    turnLightTween(rays).start();
  }

  showState(state: TargetState): void {
    const { star_btn, rays, lit, tick, amount } = this.parts;
    // A tap claims a waiting reward. On all other stars, it explains the reward instead.
    star_btn.enabled = state === 'waiting';
    fade(rays, state === 'waiting');
    fade(lit, state !== 'ahead');
    fade(tick, state === 'taken');
    fade(amount.node, state !== 'taken');
  }

  twinkle(delay: number): void {
    tweens.stopAllOf(this.node);
    tween(this.node.setScale(1))
      .delay(delay)
      .to(0.1, { scale: 1.18 })
      .to(0.2, { scale: 1 }, { easing: 'backOut' })
      .start();
  }
}

/**
 * The event's window: a constellation whose lines light up with the stars that the player has
 * earned.
 */
@registered('DreamActivityView')
export class DreamActivityView extends EventView<DreamViewParam | undefined> {
  private readonly parts = this.needs({
    stars: Node,
    links: Node,
    total: Label,
    hint: Label,
    claim_btn: PLButton,
    go_btn: PLButton,
    go_label: Label,
  });
  private stars: readonly DreamStar[] = [];

  protected override onInit(): void {
    super.onInit();
    const { stars, links, claim_btn, go_btn } = this.parts;
    const { targets } = dream();
    // The server's tables may have more or fewer targets than the window has places.
    for (const { children } of [stars, links]) {
      for (const [index, node] of children.entries()) node.active = index < targets.length;
    }
    this.stars = targets.slice(0, stars.children.length).map((target, index) => {
      const star = this.addChildView(new DreamStar(target, () => this.claimAll()));
      star.bindNode(stars.children[index] as Node);
      return star;
    });
    claim_btn.onTouchEnd = () => this.claimAll();
    go_btn.onTouchEnd = () => {
      this.close();
      // The chef's kitchen is offered too, because its orders also pay stars.
      if (this.starsToNextTarget > 0) goToMainBoard([BoardType.MAIN, BoardType.CHEF]);
    };
  }

  protected override onOpen(param: DreamViewParam | undefined): void {
    super.onOpen(param);
    this.refresh();
    this.animateProgress();
    // The player has found this window, so the guide that leads here is no longer needed.
    GuideManager.instance.finishGuide('DreamActivityStartChecker');
    if (this.parts.go_btn.node.active) {
      this.delayCall(0.5, () => GuideTrigger.run('DreamToBoardChecker'));
    }
  }

  private refresh(): void {
    const { total, hint, claim_btn, go_btn, go_label } = this.parts;
    const { starsToNextTarget } = this;
    for (const star of this.stars) star.showState(dream().targetState(star.target));
    total.string = String(dream().dreamData.value);
    hint.string = i18nManager.getLabel(starsToNextTarget > 0 ? 'dream_lacking' : 'dream_whole', [
      starsToNextTarget,
    ]);
    const canClaim = dream().canShowRedDot();
    fade(claim_btn.node, canClaim);
    fade(go_btn.node, !canClaim);
    go_label.string = i18nManager.getLabel(starsToNextTarget > 0 ? 'dream_go' : 'dream_sleep');
  }

  /** Number of stars until the next target; 0 if all targets are reached. */
  private get starsToNextTarget(): number {
    const { curValue, targetValue } = dream().getProgressData();
    return targetValue - curValue;
  }

  /**
   * Lights the lines one by one, from the first star to the player's progress. Each line leads to
   * the star with the same index.
   */
  private animateProgress(): void {
    const { reachedCount } = dream();
    const { progress } = dream().getProgressData();
    for (const [index, link] of this.parts.links.children.entries()) {
      const bar = link.component(ProgressBar);
      bar.progress = 0;
      if (index > reachedCount) continue;
      const isReached = index < reachedCount;
      tween(link)
        .delay(0.2 + index * LINK_TIME)
        .animate(LINK_TIME, (share) => {
          bar.progress = share * (isReached ? 1 : progress);
        })
        .start();
      if (isReached) this.stars[index]?.twinkle(0.2 + (index + 1) * LINK_TIME);
    }
  }

  private claimAll(): void {
    const rewards = dream().claimReachedTargets();
    if (rewards.length === 0) return;
    this.refresh();
    FunctionsUtils.showFullScreenRewardViewWithPbData(rewards);
  }
}
