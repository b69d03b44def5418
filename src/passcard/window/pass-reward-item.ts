import { fade, Node, Prefab, Sprite, strayTaps, type Tween, tween } from '../../engine';
import { ChildView, PLButton } from '../../ui';
import { turnLightTween } from '../../ui/reward/celebration';
import type { Reward } from '../../ui/reward/reward-define';
import { rewardAt } from '../../ui/reward/reward-help';
import { lineUpRewards } from '../../ui/reward/reward-line';
import { CellState } from '../model/pass-record';

/** The reward of one track at one level. It can contain several items. */
export class PassRewardItem extends ChildView {
  private readonly parts = this.needs({
    ready: Node,
    lightSprite: Node,
    reward: Node,
    mask: Node,
    claim: Node,
    cover: Node,
    lock: Node,
    done: Node,
    vfx: Node,
    rewardImg: Prefab,
  });
  private motion: Tween | null = null;

  /**
   * `press` is called when a touch begins, with the item under the finger. It returns the action to
   * run if the touch ends as a tap. `isCoveredAhead` puts the reward under glass until the player
   * reaches its level.
   */
  constructor(
    private readonly press: (touched: Reward | null) => () => void,
    private readonly isCoveredAhead: boolean,
  ) {
    super();
  }

  protected override onInit(): void {
    // The second tap of a double tap isn't meant for the item in the reward, so it doesn't open the
    // item's explanation.
    this.node
      .component(PLButton)
      .chooseActionOnPress(({ point }) =>
        this.press(strayTaps.wasJustTapped(point) ? null : rewardAt(this.parts.reward, point)),
      );
    turnLightTween(this.parts.lightSprite).start();
  }

  /** The picture of the first item in the reward. */
  get icon(): Sprite | undefined {
    return this.parts.reward.getComponentsInChildren(Sprite)[0];
  }

  /**
   * Shows the rewards of another level. Rows are reused, so this also stops any animation of the
   * previous level.
   */
  setRewards(rewards: readonly Reward[]): void {
    this.resetAnimation();
    lineUpRewards(this.parts.reward, this.parts.rewardImg, rewards);
  }

  /**
   * Fades the cell to this state within `fadeSeconds`. Pass 0 if the cell now belongs to another
   * level, so that nothing fades.
   */
  setState(state: CellState, fadeSeconds?: number): void {
    const { ready, lightSprite, claim, mask, done, cover, lock } = this.parts;
    for (const part of [ready, lightSprite, claim])
      fade(part, state === CellState.Claimable, fadeSeconds);
    for (const part of [mask, done]) fade(part, state === CellState.Claimed, fadeSeconds);
    fade(cover, this.isCoveredAhead && state === CellState.Ahead, fadeSeconds);
    fade(lock, state === CellState.Ahead || state === CellState.Unpaid, fadeSeconds);
  }

  /** Animates a claim: the reward jumps out of a ring, and a tick is stamped on it. */
  playClaim(delay: number): void {
    const { reward, done, vfx, mask } = this.parts;
    this.setState(CellState.Claimed);
    // The animation below moves the mask and the tick, so they must not fade in as well.
    for (const part of [mask, done]) fade(part, true, 0);
    this.resetAnimation();
    done.scale = 0;
    mask.opacity = 0;
    Object.assign(vfx.setScale(0), { active: true, opacity: 255 });
    this.motion = tween(reward)
      .delay(delay)
      .to(0.07, { scale: 0.8 })
      .parallel(
        tween(reward).to(0.14, { scale: 1.35 }, { easing: 'backOut' }).to(0.2, { scale: 1 }),
        tween(vfx).to(0.4, { scale: 1.7, opacity: 0 }, { easing: 'sineOut' }),
        tween(mask).delay(0.2).to(0.14, { opacity: 255 }),
        tween(done).delay(0.14).to(0.24, { scale: TICK_SCALE }, { easing: 'backOut' }),
      )
      .start();
  }

  /**
   * Enlarges the reward for a moment to show what can be won. A reward of several items is enlarged
   * less, because it fills the cell and would overlap the next one.
   */
  showRewardAnimation(): void {
    const { reward } = this.parts;
    const scale = reward.children.length > 1 ? 1.1 : 1.3;
    this.resetAnimation();
    this.motion = tween(reward)
      .to(0.3, { scale }, { easing: 'backOut' })
      .delay(0.4)
      .to(0.2, { scale: 1 })
      .start();
  }

  private resetAnimation(): void {
    const { reward, done, vfx, mask } = this.parts;
    this.motion?.stop();
    reward.scale = 1;
    done.scale = TICK_SCALE;
    mask.opacity = 255;
    vfx.active = false;
  }
}

const TICK_SCALE = 1.2;
