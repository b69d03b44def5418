import { AudioPath } from '../../../core/audio-path';
import { EventManager } from '../../../core/event-manager';
import { EventName } from '../../../core/event-name';
import { i18nLabel } from '../../../core/i18n-label';
import { tip } from '../../../core/tips-manager';
import { fade, fadeInNewContent, Node, Prefab, registered, timers, uiSound } from '../../../engine';
import { rewardsOfProps } from '../../../player/reward-tables';
import { BaseView, PLButton } from '../../../ui';
import { lineUpRewards } from '../../../ui/reward/reward-line';
import { loadGroupArt } from '../../face/load-group-art';
import { CardController } from '../../model/card-controller';
import type { CardData } from '../../model/card-data';
import { CardGroupLevel } from '../../model/card-define';
import type { CardGroupData } from '../../model/card-group-data';
import { CardSlot } from './card-slot';

interface Pages {
  readonly groupDatas: readonly CardGroupData[];
  readonly index: number;
}

/** Shows the cards of one group, with the group's reward below them. */
@registered('GroupDetailView')
export class GroupDetailView extends BaseView<Pages> {
  private readonly parts = this.needs({
    title: i18nLabel,
    card_list: Node,
    left_btn: PLButton,
    right_btn: PLButton,
    reward_bg: Node,
    bg_history: Node,
    reward_title: Node,
    reward_container: Node,
    complete_container: Node,
    prompt: Node,
    prompt_chef: Node,
    reward_icon: Prefab,
  });
  private slots: CardSlot[] = [];
  private index = 0;

  override viewPrefabDirectory(): string {
    return 'remote/-card/groupdetail';
  }

  slotOf(card: CardData | null): CardSlot | undefined {
    return this.slots.find((slot) => card?.isEqual(slot.card));
  }

  protected override onInit(): void {
    this.slots = this.parts.card_list.children.map((node) =>
      this.addChildView(new CardSlot()).bindNode(node),
    );
    this.parts.left_btn.onTouchEnd = () => this.turnToGroup(this.index - 1);
    this.parts.right_btn.onTouchEnd = () => this.turnToGroup(this.index + 1);
    this.addEventListener(EventName.CARD_VIEW_UPDATE, () => this.isActive() && this.updateView());
    this.addEventListener(
      EventName.ACTIVITY_OPEN_STATUS_CHANGE,
      () => this.isActive() && this.showSeasonChange(),
    );
  }

  protected override onOpen({ index }: Pages): void {
    if (!this.trySelectGroup(index)) return;
    this.updateView();
    for (const [place, slot] of this.slots.entries()) slot.flipIn(waveDelay(place));
  }

  /**
   * Updates the list of groups behind this window. The list marks groups with new cards, and the
   * player may have looked at these cards here.
   */
  protected override onClose(): void {
    const groupId = this.param.groupDatas[this.index]?.id ?? '';
    EventManager.dispatch(EventName.CARD_VIEW_UPDATE, { groupId, cardId: '' });
  }

  /** If the season of the shown group is over, turns the page over, because the reward is gone. */
  private showSeasonChange(): void {
    const group = this.param.groupDatas[this.index];
    const isOver = this.parts.reward_bg.active && !!group && !isInPlay(group);
    if (isOver) this.turnToGroup(this.index);
    else this.updateView();
  }

  private turnToGroup(index: number): void {
    const group = this.trySelectGroup(index);
    if (!group) return;
    this.showTitleAndReward(group);
    if (!group.isRewarded()) fadeInNewContent(this.parts.reward_container);
    for (const [place, slot] of this.slots.entries()) {
      slot.flipTo(group.cardDatas[place], waveDelay(place));
    }
    // Keeps the art of the new group loaded until its cards have turned over and use it themselves.
    void loadGroupArt({ groupId: group.id }).then((art) => timers.delay(1, () => art.release()));
  }

  private trySelectGroup(index: number): CardGroupData | null {
    const group = this.param.groupDatas[index];
    if (group?.isLocked()) tip('album_group_locked');
    if (!group || group.isLocked()) return null;
    this.index = index;
    uiSound.play(AudioPath.CARD_COVER_FLIP);
    return group;
  }

  private updateView(): void {
    const group = this.param.groupDatas[this.index];
    if (!group) return;
    this.showTitleAndReward(group);
    for (const [place, slot] of this.slots.entries()) slot.setData(group.cardDatas[place]);
  }

  /** Shows the page of a group without its cards: the title, the arrows and the reward. */
  private showTitleAndReward(group: CardGroupData): void {
    const { parts, index } = this;
    const { groupDatas } = this.param;
    parts.title.string = group.name;
    fade(parts.left_btn.node, index > 0);
    fade(parts.right_btn.node, index < groupDatas.length - 1);
    fade(parts.prompt, group.isActivityGroup());
    parts.prompt_chef.active = group.groupLevel === CardGroupLevel.CHEF;

    parts.reward_bg.active = isInPlay(group);
    parts.bg_history.active = !parts.reward_bg.active;
    fade(parts.complete_container, group.isRewarded());
    for (const part of [parts.reward_title, parts.reward_container])
      fade(part, !group.isRewarded());
    if (group.isRewarded()) return;
    const rewards = rewardsOfProps(group.rewardPropId);
    lineUpRewards(parts.reward_container, parts.reward_icon, rewards);
  }
}

/** Whether the group belongs to the main album or to the open season. */
const isInPlay = (group: CardGroupData): boolean =>
  group.isMainGroup() || group.matchId === CardController.instance.curMatchId;

/**
 * Returns the delay in seconds with which a card turns over, so that the movement runs from one
 * corner of the page to the other.
 */
const waveDelay = (place: number): number => ((place % 3) + Math.floor(place / 3)) * 0.04;
