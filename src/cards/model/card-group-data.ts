import { pbMsg } from '../../protocol/messages';
import type { RoomRow } from '../../rooms/model/room-config-controller';
import { AlbumEntry } from './album-entry';
import type { CardData } from './card-data';
import {
  CardGroupRewardState,
  CardMatchType,
  CardState,
  type CopyCount,
  type TextKey,
} from './card-define';
import { CardHelper, type GroupRow } from './card-helper';
import { type GroupCards, writeCardGroupRowData } from './group-text';

/** Groups of the main album above this level belong to live events instead of rooms. */
const LAST_ROOM_LEVEL = 10;
const sortWeights = { [CardState.UNLOCK]: 1, [CardState.REWARD]: 2, [CardState.LOCKED]: 3 };

/**
 * A group of cards, which fills one page of an album. It pays a reward when the player has all its
 * cards.
 */
export class CardGroupData extends AlbumEntry {
  /** Sorted by rising id. */
  readonly cardDatas: CardData[] = [];
  readonly configData: GroupRow | undefined;
  /**
   * Saved cards that the current tables lack. They are kept, because later tables may contain them
   * again.
   */
  private unknown: GroupCards = { cardStateList: [], cardCountList: [] };

  constructor(id: string) {
    super(id);
    this.configData = CardHelper.getCardGroupConfigData(id);
  }

  get name(): TextKey {
    return this.configData?.name ?? '';
  }
  /** The album that contains the group: the main album or that of a season. */
  get matchType(): CardMatchType {
    return this.configData?.groupType ?? CardMatchType.NONE;
  }
  get matchId(): string {
    return this.configData?.matchId ?? '';
  }
  get totalCardCount(): number {
    return this.configData?.cardCount ?? 0;
  }
  get rewardPropId(): string {
    return this.configData?.rewardProp ?? '';
  }
  /** Id of the room that unlocks the group. */
  get unlockId(): RoomRow['id'] {
    return this.configData?.unlockId ?? '';
  }
  /** The group's number in the main album. Groups of live events have numbers above 10. */
  get groupLevel(): number {
    return this.configData?.groupLevel ?? 0;
  }
  /** How many different cards of the group the player has found. */
  get validCardCount(): number {
    return this.cardDatas.filter((card) => !card.isLocked()).length;
  }

  /** Whether the group belongs to the main album, not to a season. */
  isMainGroup(): boolean {
    return this.matchType === CardMatchType.MAIN;
  }
  /** Whether the group belongs to a season, not to the main album. */
  isMatchGroup(): boolean {
    return this.matchType === CardMatchType.MATCH;
  }
  /**
   * Whether this is a group of the main album that belongs to a live event instead of a room.
   * Groups of seasons don't count.
   */
  isActivityGroup(): boolean {
    return this.isMainGroup() && this.groupLevel > LAST_ROOM_LEVEL;
  }
  isComplete(): boolean {
    return this.validCardCount === this.cardDatas.length;
  }
  canReward(): boolean {
    return this.isUnlocked() && this.isComplete();
  }
  /** Whether exactly one card is missing. */
  willBring(): boolean {
    return this.isUnlocked() && this.validCardCount === this.cardDatas.length - 1;
  }
  /** Whether the reward of a new card can be claimed. */
  hadNewCardReward(): boolean {
    return this.cardDatas.some((card) => card.canReward());
  }
  /** Returns how many cards of the group the player has, including spare copies. */
  getCollectedCardCount(): CopyCount {
    return this.cardDatas.reduce((sum, { count }) => sum + count, 0);
  }
  sortWeight(): number {
    return sortWeights[this.state] + (this.isActivityGroup() ? 0.5 : 0);
  }

  setUnlock(): void {
    this.state = CardState.UNLOCK;
  }
  setRewarded(): void {
    this.state = CardState.REWARD;
  }

  /**
   * Returns the diamonds that the group's spare copies are worth at the end of a season. If the
   * group is complete, the player keeps one copy of each card. Otherwise, all copies are spare.
   */
  countRedundantCardSalePrice(): number {
    const kept = this.isRewarded() || this.canReward() ? 1 : 0;
    return this.cardDatas.reduce(
      (sum, { count, salePrice }) => sum + Math.max(0, count - kept) * salePrice,
      0,
    );
  }

  /**
   * Settles the group at the end of its season: marks due rewards as claimed, and keeps one copy of
   * each card, so that the player can still look at it.
   */
  reduceRedundantCard(): void {
    if (this.canReward()) this.setRewarded();
    for (const card of this.cardDatas) {
      if (card.count === 0 && !(this.isRewarded() && !card.isLocked())) continue;
      card.count = 1;
      card.setRewarded();
    }
  }

  serialization(): pbMsg.CardGroupData {
    const { id: groupId, unknown } = this;
    const hasCards = this.validCardCount > 0 || unknown.cardStateList.length > 0;
    if (!hasCards && (this.isLocked() || this.isMatchGroup())) {
      return pbMsg.CardGroupData.create({ groupId });
    }
    const states = this.cardDatas.map(({ state }) => state + this.extraStateNum());
    const counts = this.cardDatas.map(({ count }) => count);
    const data = writeCardGroupRowData({
      cardStateList: [...states, ...unknown.cardStateList],
      cardCountList: [...counts, ...unknown.cardCountList],
    });
    return pbMsg.CardGroupData.create({ groupId, data });
  }

  /**
   * Reads the saved states and counts. A card that was added to the tables after the save has
   * neither, so it counts as not found.
   */
  deserialization({ cardStateList = [], cardCountList = [] }: Partial<GroupCards> = {}): void {
    this.setupState(cardStateList);
    const { length } = this.cardDatas;
    this.unknown = {
      cardStateList: cardStateList.slice(length),
      cardCountList: cardCountList.slice(length),
    };
    for (const [index, card] of this.cardDatas.entries()) {
      card.index = index;
      card.matchId = this.matchId;
      card.matchType = this.matchType;
      card.count = cardCountList[index] ?? 0;
      card.state = Math.min(CardState.REWARD, (cardStateList[index] ?? 0) % CardGroupRewardState);
    }
  }

  /** Derives the group's own state from the saved states of its cards. */
  private setupState(savedCardStates: readonly number[]): void {
    if (savedCardStates.some((digit) => digit >= CardGroupRewardState))
      this.state = CardState.REWARD;
    else if (savedCardStates.length === 0 && this.isMainGroup()) this.state = CardState.LOCKED;
    else this.state = CardState.UNLOCK;
  }

  /**
   * Returns the number that is added to the saved state of each card. It records that the group's
   * reward was claimed.
   */
  private extraStateNum(): number {
    return this.isRewarded() ? CardGroupRewardState : 0;
  }
}
