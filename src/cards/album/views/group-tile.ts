/*
 * Draws one group of cards as a tile: its cover, its lock or progress, its reward and its tags. A
 * list hands a group to the tile, which redraws at once if it is active, or else by becoming
 * active. Each redraw compares the group with the last one drawn to choose between fading and
 * instant changes. The unlocking and wiggling motions outlive a redraw, so they are kept in fields
 * and stopped when the tile is hidden or reused for another group. Taps lead to the detail window
 * or to the reward offer.
 */
import { ChapterModel } from '../../../config/models';
import { AudioPath } from '../../../core/audio-path';
import { Entry } from '../../../core/entry';
import { i18nLabel } from '../../../core/i18n-label';
import { i18nManager } from '../../../core/i18n-manager';
import { tip } from '../../../core/tips-manager';
import {
  fade,
  Label,
  Node,
  ProgressBar,
  type Rect,
  Skeleton,
  Sprite,
  type Tween,
  tween,
  tweens,
} from '../../../engine';
import { rewardsOfProps, totalRewardAmount } from '../../../player/reward-tables';
import { pbMsg } from '../../../protocol/messages';
import { ChildView, PLButton, playSoundIfPageUncovered } from '../../../ui';
import { CardResourceLoader } from '../../face/card-resource-loader';
import { CardController } from '../../model/card-controller';
import { AnimFrameTime } from '../../model/card-define';
import type { CardGroupData } from '../../model/card-group-data';
import { albumPorts } from '../../model/ports';
import { GroupDetailViewController } from '../album-windows';

/**
 * Seconds between two wiggles of the "new" tag, and the angles of a wiggle, each with its duration
 * in frames.
 */
const pauses = [5, 8, 6, 7, 6, 5, 5];
/**
 * The last angle is 0, so the tag rests upright during each pause. One wiggle lasts 4 + 6 + 6 + 7
 * + 9 + 10 = 42 frames.
 */
const wiggle = [
  [12, 4],
  [-10, 6],
  [8, 6],
  [-6, 7],
  [5, 9],
  [0, 10],
] as const;
const LOCKED_TINT = '#8F84A3';

/**
 * Adds up the power rewards in the group's reward. Both reward labels of the tile show this sum.
 */
const energyOf = ({ rewardPropId }: CardGroupData): number =>
  totalRewardAmount(pbMsg.EnRewardType.REWARD_TYPE_POWER, rewardsOfProps(rewardPropId));

/** Returns the chapter and room that unlock a group of the main album, such as "2-3". */
function unlockRoomText({ matchId, unlockId }: CardGroupData): string {
  // Both indexes count from 0 and the text counts from 1: a chapter at index 1 with the room at
  // index 2 gives "2-3".
  const chapter = ChapterModel.modelsArray.findIndex(({ id }) => id === matchId);
  const room = ChapterModel.modelsArray[chapter]?.belongArea.indexOf(unlockId) ?? 0;
  return `${chapter + 1}-${room + 1}`;
}

/** One group in a list. Its cover is loaded only while the tile is visible. */
export class GroupTile extends ChildView {
  /**
   * Undefined while this place in the row has no group. The list reads this field to find the tile
   * of a group.
   */
  group: CardGroupData | undefined;
  /**
   * The whole list that the group belongs to, passed on to the detail window with the tapped
   * group.
   */
  private groups: readonly CardGroupData[] = [];

  private readonly parts = this.needs({
    click_btn: PLButton,
    reward_btn: PLButton,
    btn_reward_count: Label,
    card_light: Node,
    cover: Sprite,
    group_name: i18nLabel,
    progress: Node,
    progress_bar: ProgressBar,
    card_count: Label,
    progress_reward_count: Label,
    progress_reward_count_icon: Node,
    done: Node,
    medal: Node,
    lock: Node,
    unclok_sp: Skeleton,
    area_text: Label,
    tag_match: Node,
    tag_activity: Node,
    new_tag: Node,
  });
  private art!: CardResourceLoader;
  private wiggling: Tween | null = null;
  /**
   * The group that the tile showed at the last update. If it is still the same, changes fade in
   * instead of appearing at once.
   */
  private shown: CardGroupData | undefined;
  /**
   * The running fall of the lock. While it runs, updates leave the lock and its skeleton alone.
   */
  private unlocking: Tween | null = null;

  /** `isHistory` is true for groups of past seasons. They have no rewards left to claim. */
  constructor(private readonly isHistory: boolean) {
    super();
  }

  get bounds(): Rect {
    return this.parts.click_btn.node.worldBounds;
  }

  protected override onInit(): void {
    const { cover, click_btn, reward_btn } = this.parts;
    this.art = new CardResourceLoader(cover);
    click_btn.onTouchEnd = () => {
      const { group, groups } = this;
      if (group?.isLocked()) tip('album_group_locked');
      else if (group) void Entry.require(GroupDetailViewController).showGroup(group, groups);
    };
    reward_btn.onTouchEnd = () => {
      // Checked at the moment of the tap, so a tap does nothing once the group has no reward to
      // claim.
      if (this.group?.canReward()) albumPorts.offerGroupReward(this.group);
    };
  }

  protected override onActive(): void {
    this.updateView();
  }

  /**
   * The wiggle repeats forever, so it must be stopped here. A lock stopped before it springs open
   * stays in `unseenUnlocks`, and falls when the tile is next updated.
   */
  protected override onInactive(): void {
    this.art.clearSprite();
    this.wiggling?.stop();
    this.unlocking?.stop();
  }

  protected override onDestroy(): void {
    this.onInactive();
  }

  setData(group: CardGroupData | undefined, groupsInList: readonly CardGroupData[]): void {
    this.group = group;
    this.groups = groupsInList;
    // Changing `active` updates the view through `onActive`, so a direct update is needed only if
    // the state stays the same. A tile without a group is hidden.
    if (this.node.active === !!group) this.updateView();
    else this.node.active = !!group;
  }

  updateView(): void {
    const { group, parts, isHistory } = this;
    if (!group || !this.isActive()) return;
    const { validCardCount, totalCardCount } = group;
    const isLocked = group.isLocked();
    const isReady = group.canReward() && !isHistory;
    // Undefined leaves the duration to `fade`, and 0 applies the change at once. A reused tile
    // thus doesn't fade from the state of its previous group.
    const seconds = group === this.shown ? undefined : 0;
    this.shown = group;
    // The fall belongs to the previous group. If it kept running, the check of `isRunning` below
    // would skip the lock of the new group.
    if (seconds === 0) this.unlocking?.stop();
    this.art.showCover(group.id);
    parts.cover.color = isLocked ? LOCKED_TINT : '#FFFFFF';
    parts.group_name.string = group.name;
    for (const part of [parts.card_light, parts.reward_btn.node]) fade(part, isReady, seconds);
    for (const part of [parts.done, parts.medal]) fade(part, group.isRewarded(), seconds);
    parts.tag_match.active = group.isMatchGroup();
    parts.tag_activity.active = group.isActivityGroup();
    for (const tag of parts.tag_activity.children) {
      tag.active = tag.name === `activity_tag_${group.groupLevel}`;
    }

    // The progress gives way to the reward button while a reward can be claimed, and returns
    // afterwards.
    fade(parts.progress, group.isUnlocked() && !isReady, seconds);
    parts.progress_bar.progress = validCardCount / totalCardCount;
    parts.progress_bar.node.x = isHistory ? 0 : -38;
    parts.card_count.string = `${validCardCount}/${totalCardCount}`;
    parts.progress_reward_count.node.active = parts.progress_reward_count_icon.active = !isHistory;
    parts.progress_reward_count.string = parts.btn_reward_count.string = String(energyOf(group));

    if (!this.unlocking?.isRunning) {
      parts.lock.active = isLocked;
      parts.unclok_sp.node.active = false;
      // The group leaves `unseenUnlocks` only when the lock springs open, so an update before that
      // must not start a second fall. The check of `isRunning` prevents this.
      if (!isLocked && CardController.instance.unseenUnlocks.has(group)) this.dropLockOf(group);
    }
    parts.area_text.string = isLocked
      ? i18nManager.getLabel('album_unlocks_at', [unlockRoomText(group)])
      : '';
    this.setNewTagVisible(!isHistory && !isLocked && group.hadNewCardReward(), seconds);
  }

  /** Turns the tile to the front after `delay` seconds. */
  flipIn(delay: number): void {
    // Clears earlier turns first. The scale is then set to 0 before the delay, so that the tile
    // stays out of sight until its turn comes.
    this.stopFlip();
    this.node.scaleX = 0;
    tween(this.node).delay(delay).to(0.22, { scaleX: 1 }, { easing: 'backOut' }).start();
  }

  /** Turns the tile away, even if it is still turning to the front. */
  flipOut(seconds: number): void {
    // The fall of the lock is a tween of the cover, so stopping the tweens of the node doesn't end
    // it.
    this.unlocking?.stop();
    tweens.stopAllOf(this.node);
    tween(this.node).to(seconds, { scaleX: 0 }, { easing: 'sineIn' }).start();
  }

  stopFlip(): void {
    tweens.stopAllOf(this.node);
    this.node.scaleX = 1;
  }

  /** Makes the lock of a group that has just been unlocked spring open and fall off the screen. */
  private dropLockOf(group: CardGroupData): void {
    const { cover, lock, unclok_sp } = this.parts;
    // The group is already unlocked, so the update has just hidden the lock and cleared the tint.
    // Both come back for 0.35 seconds, so that the player sees the lock before it opens.
    lock.active = true;
    cover.color = LOCKED_TINT;
    this.unlocking = tween(cover)
      .delay(0.35)
      .call(() => {
        playSoundIfPageUncovered(this, AudioPath.SFX_OPEN);
        unclok_sp.node.active = true;
        void unclok_sp.playOnce('an');
        lock.active = false;
        // Copies the position, size and picture of the real lock, which is hidden but still in
        // place.
        this.throwCopyOfLock();
        CardController.instance.unseenUnlocks.remove(group);
      })
      .to(0.3, { color: '#FFFFFF' })
      .delay(0.3)
      .call(() => (unclok_sp.node.active = false))
      .start();
  }

  /** Throws a copy of the lock into the air. It belongs to the list, so no tile hides it as it falls. */
  private throwCopyOfLock(): void {
    const { lock } = this.parts;
    // In the list, the tile's parent is its row, and the row's parent holds the rows.
    const list = this.node.parent?.parent;
    if (!list) return;
    // The copy gets a new parent, so the position goes through world coordinates.
    const { x, y } = list.toLocal(lock.worldPosition);
    const copy = new Node();
    copy.addComponent(Sprite).frame = lock.component(Sprite).frame;
    list.addChild(copy.setSize(lock.width, lock.height).setPosition(x, y));
    tween(copy)
      .parallel(
        tween(copy).bezierTo(0.73, { x: x + 70, y: y + 340 }, { x: x + 140, y: y - 1000 }),
        tween(copy).to(0.73, { angle: -100 }),
      )
      .call(() => copy.destroy())
      .start();
  }

  private setNewTagVisible(isShown: boolean, seconds?: number): void {
    const { new_tag } = this.parts;
    // Each update comes through here. Without this stop, two endless motions would turn the same
    // tag.
    this.wiggling?.stop();
    fade(new_tag, isShown, seconds);
    if (!isShown) return;
    const motion = tween(new_tag);
    // Chains all seven wiggles into one round, so the uneven pauses, 42 seconds in total, repeat
    // only after a full round.
    for (const pause of pauses) {
      for (const [angle, frames] of wiggle) {
        motion.to(frames * AnimFrameTime, { angle }, { easing: 'sineInOut' });
      }
      motion.delay(pause);
    }
    this.wiggling = motion.repeatForever().start();
  }
}
