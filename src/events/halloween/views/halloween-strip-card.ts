import { type CardContent, EntranceCardView } from '../../../activities/entrances/event-strip-card';
import { isAtBoard } from '../../../activities/pages';
import { ItemHelper } from '../../../board/model/item-helper';
import { AudioPath } from '../../../core/audio-path';
import { Entry } from '../../../core/entry';
import { EventName } from '../../../core/event-name';
import { tip } from '../../../core/tips-manager';
import { fade, Node, random, type Tween, tween } from '../../../engine';
import { GuideTrigger } from '../../../guide/guide-trigger';
import { ResourceType } from '../../../player/resource-type';
import { PLButton, preloadSounds, pulseOnce } from '../../../ui';
import { flyItemToEntrance } from '../../common/item-fly-in';
import { HalloweenController } from '../halloween-controller';
import { HalloweenStatus, type HammerChange } from '../halloween-define';
import { HalloweenActivityViewController } from '../halloween-windows';

/** Seconds in which the row of order cards scrolls to this card. */
const SCROLL = 0.3;
/**
 * Only one in this many arriving hammers plays the hammer's own sound. The others play a short
 * chime.
 */
const FLIGHTS_PER_KNOCK = 5;

/**
 * How far the pinata swings, in degrees, and how many seconds it takes from one side to the other.
 */
const HalloweenSpineAnim = {
  normal: [4, 0.9],
  hammerAdd: [20, 0.14],
  hammerFull: [12, 0.22],
} as const;
/**
 * Seconds for which the pinata hangs still between two swings. The pauses save work, because a
 * board on which nothing moves doesn't have to be drawn again.
 */
const REST = 4;

/**
 * The event's card in the row of order cards. It shows the pinata, with the player's hammers and
 * place.
 */
export class HalloweenEntrance extends EntranceCardView {
  private readonly parts = this.needs({
    pinata: Node,
    max: Node,
    rankBg: Node,
    isMatching: Node,
    startMatchingButton: PLButton,
  });
  private readonly event = HalloweenController.instance;
  private swing: Tween | null = null;
  /**
   * Hammers that the player already has, but that are still flying to the card. The card doesn't
   * count them yet.
   */
  private flyingHammers = 0;
  /** Whether the player's request to join a contest is under way. */
  private isJoining = false;
  /** How often hammers have flown to a card of this kind since the game started. */
  private static flights = 0;

  private get arrivedHammers(): number {
    return Math.max(this.event.getResourceCount() - this.flyingHammers, 0);
  }

  private get hasMaxHammers(): boolean {
    return this.arrivedHammers >= this.event.hammerMaxNum;
  }

  protected override onInit(): void {
    super.onInit();
    preloadSounds(AudioPath.MINI_HAMMER_COME, AudioPath.SET_COMPLETED);
    this.parts.startMatchingButton.onTouchEnd = () => void this.joinContest();
    this.addEventListener(EventName.HALLOWEEN_RES_CHANGE, this.flyHammersInAndInvite);
    this.addEventListener(EventName.HALLOWEEN_STATUS_UPDATE, this.updateView);
    this.addEventListener(EventName.HALLOWEEN_REMAIN_CHANGE, this.updateView);
    this.addEventListener(EventName.HALLOWEEN_RANK_CHANGE, () => pulseOnce(this.parts.rankBg));
    // This is for hammers from rewards. Hammers from merges are counted after they have flown to
    // the card.
    this.addEventListener(EventName.UP_RES, ({ resourceType }) => {
      if (resourceType === ResourceType.Hammer) this.delayCall(0, () => this.updateView());
    });
    tween(this.parts.max)
      .to(1, { scale: 0.75 }, { easing: 'sineOut' })
      .to(1, { scale: 1 }, { easing: 'sineOut' })
      .repeatForever()
      .start();
    this.swingPinata();
  }

  override get buttonUsableInPile(): Node {
    return this.parts.startMatchingButton.node;
  }

  override updateView(): void {
    super.updateView();
    const { parts, event } = this;
    const skin = event.getPumpkinSkin();
    for (const one of parts.pinata.children) one.active = one.name === skin;
    for (const [index, medal] of parts.rankBg.children.entries()) {
      fade(medal, index + 1 === event.halloweenData.rank);
    }
    fade(parts.max, this.hasMaxHammers);
    const isMatching = event.halloweenStatus === HalloweenStatus.MATCHING && !event.isFirstContest;
    fade(parts.startMatchingButton.node, !event.isInContest && !this.isJoining);
    fade(parts.isMatching, isMatching || this.isJoining);
  }

  protected readContent(): CardContent {
    const { event, arrivedHammers: current } = this;
    return { current, need: event.hammerMaxNum, hasDot: event.hasReward() };
  }

  protected secondsLeft(): number {
    return this.event.leftTime;
  }

  protected onTap(): void {
    Entry.require(HalloweenActivityViewController).open();
  }

  /**
   * Joins a contest without opening the pinata screen, so that the player can continue to merge.
   */
  private async joinContest(): Promise<void> {
    this.isJoining = true;
    this.updateView();
    const hasJoined = await this.event.requestJoinMatching();
    if (!this.isValid()) return;
    this.isJoining = false;
    this.updateView();
    if (!hasJoined) tip('UI_internet_error');
  }

  private flyHammersInAndInvite(change: HammerChange): void {
    const isHere = !change.itemId || ItemHelper.canLieOn(this.boardType, change.itemId);
    if (isHere && !change.isNotShowAnimation) this.strip.bringIntoView(this);
    // `isActive` would be wrong here: a card that was scrolled away is just coming back into view.
    if (change.isNotShowAnimation || !isHere || !isAtBoard(this.boardType)) {
      this.updateView();
      return;
    }
    this.flyingHammers += change.addValue ?? 1;
    this.delayCall(SCROLL, async () => {
      await this.flyHammersIn(change);
      if (!this.isValid()) return;
      this.updateView();
      this.startSwinging('hammerAdd');
      this.startLessonOrRequestPopup();
    });
  }

  private async flyHammersIn({ animationPoint, addValue = 1 }: HammerChange): Promise<void> {
    const { token, progressLabel } = this.card;
    const from = animationPoint ?? progressLabel.node.worldPosition;
    const knocks = HalloweenEntrance.flights++ % FLIGHTS_PER_KNOCK === 0;
    const sound = knocks ? AudioPath.MINI_HAMMER_COME : AudioPath.SET_COMPLETED;
    if (this.isActive()) await flyItemToEntrance(token.frame, from, progressLabel.node, sound);
    this.flyingHammers -= addValue;
  }

  /**
   * Starts the lesson if it is due. Otherwise, the pinata screen may open by itself when the
   * player's store of hammers is half full, and again when it is full.
   */
  private startLessonOrRequestPopup(): void {
    const { event } = this;
    if (GuideTrigger.run('HalloweenTaskChecker')) return;
    const isHalf = 2 * event.getResourceCount() === event.hammerMaxNum;
    if (this.hasMaxHammers || isHalf)
      Entry.require(HalloweenActivityViewController).requestPopupForHammers();
  }

  /**
   * Swings the pinata, calmly or restlessly. The restless swing has a chance of one in six, and of
   * three in six while the player's store of hammers is full.
   */
  private swingPinata(): void {
    const die = 1 + Math.floor(random.next() * 6);
    this.startSwinging(die >= (this.hasMaxHammers ? 4 : 6) ? 'hammerFull' : 'normal');
  }

  private startSwinging(firstSwing: keyof typeof HalloweenSpineAnim): void {
    const [angle, seconds] = HalloweenSpineAnim[firstSwing];
    this.swing?.stop();
    this.swing = tween(this.parts.pinata)
      .to(seconds / 2, { angle }, { easing: 'sineOut' })
      .to(seconds, { angle: -angle }, { easing: 'sineInOut' })
      .to(seconds, { angle: angle / 2 }, { easing: 'sineInOut' })
      .to(seconds / 2, { angle: 0 }, { easing: 'sineInOut' })
      .call(() => this.swingAgainAfterRest())
      .start();
    if (firstSwing !== 'hammerAdd') this.swing.markDecorative();
  }

  private swingAgainAfterRest(): void {
    this.swing = tween(this.parts.pinata)
      .delay(REST)
      .call(() => this.swingPinata())
      .markDecorative()
      .start();
  }
}
