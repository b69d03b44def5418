/*
 * Plays a celebration for a group of cards and hands out its reward when the button is tapped.
 * Opening fills in the name and the rewards, then builds the motions as separate tweens and passes
 * them to `play` together, so the order on screen comes from the delay of each tween and not from
 * one long chain. The card faces are kept in a list that grows when a group needs more of them.
 * Claiming, closing, reporting and the reward window that follows all hang on the button's
 * handler.
 */
import { AudioPath } from '../../../core/audio-path';
import { EventManager } from '../../../core/event-manager';
import { EventName } from '../../../core/event-name';
import { i18nLabel } from '../../../core/i18n-label';
import { Node, Prefab, registered, type Tween, tween, uiSound } from '../../../engine';
import { FunctionsUtils } from '../../../player/functions-utils';
import { playerPorts } from '../../../player/ports';
import { rewardsOfProps } from '../../../player/reward-tables';
import { BaseView, PLButton } from '../../../ui';
import { popUpAndPulseTween, throwConfetti, turnRaysTween } from '../../../ui/reward/celebration';
import { lineUpRewards } from '../../../ui/reward/reward-line';
import { SingleCardView } from '../../face/single-card-view';
import { CardController } from '../../model/card-controller';
import { AnimFrameTime } from '../../model/card-define';
import type { CardGroupData } from '../../model/card-group-data';

/** Seconds until the cards fan out. */
const FAN_DELAY = 13 * AnimFrameTime;

/**
 * Returns where a card ends up in the fan. `rank` is 0 next to the middle card and rises outwards;
 * `side` is −1 on the left and 1 on the right.
 */
function fanPlace(rank: number, side: number) {
  // Each step outwards is 10 shorter than the one before, while y falls by 5 more each time, up to
  // 15. For rank 2, x = 70 + 60 + 50 = 180 and y = −5 − 10 − 15 = −30, with scale 0.85 and an
  // angle of 18 against `side`.
  let x = 0;
  let y = 0;
  for (let step = 0; step <= rank; step++) {
    x += 70 - 10 * step;
    y -= Math.min(5 * (step + 1), 15);
  }
  return {
    x: x * side,
    y,
    scale: 1 - 0.05 * (rank + 1),
    angle: -side * (6 + 2 * rank * (rank + 1)),
  };
}

/**
 * Celebrates a complete group: its cards fan out around the golden one. The reward is paid only
 * when the player taps the button.
 */
@registered('CardCollectRewardView')
export class CardCollectRewardView extends BaseView<CardGroupData> {
  private readonly parts = this.needs({
    light: Node,
    rays: Node,
    heading: Node,
    title: Node,
    group_name: i18nLabel,
    card_container: Node,
    reward_container: Node,
    reward_btn: PLButton,
    confetti: Node,
    single_card: Prefab,
    reward_icon: Prefab,
  });
  private readonly faces: SingleCardView[] = [];

  override viewPrefabDirectory(): string {
    return 'remote/-card/collectreward';
  }

  protected override onInit(): void {
    this.parts.reward_btn.onTouchEnd = () => this.claimAndClose();
  }

  protected override onOpen(group: CardGroupData): void {
    const { parts } = this;
    this.stopMotions();
    parts.group_name.string = group.name;
    const rewards = rewardsOfProps(group.rewardPropId);
    lineUpRewards(parts.reward_container, parts.reward_icon, rewards);
    // The delays overlap on purpose: the name starts 0.3 s after `FAN_DELAY`, the heading at 0.43
    // s, and the title's characters from 0.5 s, two frames apart. The confetti is chained to the
    // heading's own tween, so it flies once the heading has finished popping in. When the delay of
    // one part changes, the parts after it don't move along.
    this.play(
      turnRaysTween(parts.rays),
      popIn(parts.light, 0).sequence(shineTween(parts.light)),
      ...this.fanOut(group),
      popIn(parts.group_name.node, FAN_DELAY + 0.3),
      popIn(parts.heading, FAN_DELAY + 0.43).call(() => throwConfetti(parts.confetti)),
      ...parts.title.children.map((character, index) =>
        popIn(character, FAN_DELAY + 0.5 + index * 2 * AnimFrameTime),
      ),
      popIn(parts.reward_container, FAN_DELAY + 0.67),
      popUpAndPulseTween(parts.reward_btn.node, FAN_DELAY + 0.97),
    );
    uiSound.play(AudioPath.WILD_CARD_SHOW);
  }

  /**
   * Returns one tween for each face. The last card of the group is the middle one, and the others
   * are placed by counting back from it. Of 9 cards, index 7 has `behind` 0 and goes left at rank
   * 0, index 6 goes right at rank 0, and index 0 has `behind` 7 and goes right at rank 3.
   */
  private fanOut({ cardDatas }: CardGroupData): Tween[] {
    while (this.faces.length < cardDatas.length) this.addFace();
    return this.faces.map((face, index) => {
      face.setData(cardDatas[index]);
      const behind = cardDatas.length - 2 - index;
      const node = face.node.setPosition(0, 0);
      if (behind < 0) return popIn(node, 0);
      // A scale of 0 hides the card until its turn. It then jumps to full size at the centre and
      // moves out from there, 0.05 s after the card that is one place nearer to the middle.
      return tween(node.setScale(0))
        .delay(FAN_DELAY + behind * 0.05)
        .call(() => node.setScale(1))
        .to(7 * AnimFrameTime, fanPlace(Math.floor(behind / 2), index % 2 ? -1 : 1), {
          easing: 'backOut',
        });
    });
  }

  private addFace(): void {
    const node = this.parts.single_card.instantiate();
    this.parts.card_container.addChild(node);
    const face = this.addChildView(new SingleCardView());
    face.bindNode(node);
    face.doNotShowTags();
    this.faces.push(face);
  }

  /**
   * Claims first, and closes the window whatever the result. If the claim yields no rewards, there
   * is no report, sound, update event or reward window. Otherwise the check for further complete
   * groups is handed over as a callback of the reward window, so it isn't run here directly.
   */
  private claimAndClose(): void {
    const { id, rewardPropId } = this.param;
    const cards = CardController.instance;
    const rewards = cards.claimGroupReward(this.param);
    this.close();
    if (rewards.length === 0) return;
    playerPorts.report('cardgroup_reward', { cardgroup_id: id, cardgroup_reward: rewardPropId });
    uiSound.play(AudioPath.WILD_CARD_CLAIM);
    EventManager.dispatch(EventName.CARD_VIEW_UPDATE, { groupId: id, cardId: '' });
    FunctionsUtils.showFullScreenRewardViewWithPbData(rewards, () => cards.checkGroupCardAllGet());
  }
}

/**
 * Shrinks the node and makes it transparent at once, not when the tween starts, so that it stays
 * hidden during its delay.
 */
function popIn(node: Node, delay: number): Tween {
  node.setScale(0.3).opacity = 0;
  return tween(node).delay(delay).to(0.35, { scale: 1, opacity: 255 }, { easing: 'backOut' });
}

/**
 * Follows the pop-in of the light, which leaves it at scale 1 and opacity 255. Each cycle takes 4
 * seconds and never ends by itself.
 */
const shineTween = (light: Node): Tween =>
  tween(light)
    .to(2, { scale: 1.2, opacity: 255 }, { easing: 'sineInOut' })
    .to(2, { scale: 1, opacity: 170 }, { easing: 'sineInOut' })
    .repeatForever();
