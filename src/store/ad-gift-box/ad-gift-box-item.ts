import { AudioPath } from '../../core/audio-path';
import { Entry } from '../../core/entry';
import { fade, fadeInNewContent, Node, type Prefab, setGrey, tween, uiSound } from '../../engine';
import { FunctionsUtils } from '../../player/functions-utils';
import { ChildView, PLButton } from '../../ui';
import type { Reward } from '../../ui/reward/reward-define';
import { lineUpRewards } from '../../ui/reward/reward-line';
import { StatusBarViewController } from '../../ui/status/status-bar-view-controller';

/** One gift box: closed with a button below it, or open with its reward. */
export class AdGiftBoxItem extends ChildView {
  private readonly parts = this.needs({
    chest: PLButton,
    lid: Node,
    back: Node,
    glow: Node,
    prize: Node,
    open_btn: PLButton,
    taken: Node,
  });

  constructor(
    private readonly icon: Prefab,
    private readonly onTap: () => void,
  ) {
    super();
  }

  get isOpen(): boolean {
    return this.parts.taken.active;
  }

  set isButtonColored(canOpen: boolean) {
    setGrey(this.parts.open_btn.node, !canOpen);
  }

  protected override onInit(): void {
    const { chest, open_btn } = this.parts;
    chest.onTouchEnd = open_btn.onTouchEnd = this.onTap;
    chest.greyWhenOff = false;
  }

  showState(isOpen: boolean, reward: Reward | undefined): void {
    const { chest, lid, back, glow, prize, open_btn, taken } = this.parts;
    // Once the chest is open, it ignores taps, so that they reach the reward inside. A tap on the
    // reward shows what it is.
    chest.interactable = !isOpen;
    for (const node of [lid, open_btn.node]) node.active = !isOpen;
    for (const node of [back, glow, taken]) node.active = isOpen;
    lineUpRewards(prize, this.icon, reward ? [reward] : []);
  }

  /**
   * Plays the animation in which the box opens. The player already has the reward, but the status
   * bar counts it only when it flies there.
   */
  async animateOpening(reward: Reward): Promise<void> {
    const { chest, prize, open_btn } = this.parts;
    const resource = FunctionsUtils.rewardTypeToResType(reward.type);
    const counters = Entry.require(StatusBarViewController);
    const release =
      resource === undefined ? null : counters.holdBackFromCounter(resource, reward.amount);
    fade(open_btn.node, false);
    const hasPlayed = await tween(chest.node)
      .to(0.06, { angle: 7 })
      .to(0.06, { angle: -7 })
      .repeat(3)
      .set({ angle: 0 })
      .call(() => {
        uiSound.play(AudioPath.CHEST_OPEN);
        this.showState(true, reward);
        for (const part of [this.parts.glow, this.parts.taken]) fadeInNewContent(part);
      })
      .sequence(tween(prize).set({ scale: 0 }).to(0.22, { scale: 1 }, { easing: 'backOut' }))
      .start().done;
    release?.();
    if (hasPlayed) FunctionsUtils.playGetRewardAnimation(reward, prize.worldPosition);
  }
}
