import { CardSingleMoonGetStarCount } from '../../../content/tables/tunables';
import { tunables } from '../../config/tunables';
import { PlatformManager } from '../../platform/platform-manager';
import { PlayerManager } from '../../player/player-manager';
import { pbMsg } from '../../protocol/messages';
import { AlbumEntry } from './album-entry';
import { CardBgColor, CardMatchType, CardState, CardType, type TextKey } from './card-define';
import { CardHelper, type CardRow } from './card-helper';

/** One card, and how many copies of it the player has. */
export class CardData extends AlbumEntry {
  count = 0;
  matchId = '';
  matchType = CardMatchType.NONE;
  /** Whether the server was asked to take a copy as a gift, and its answer isn't known yet. */
  isBeingGiven = false;
  readonly configData: CardRow | undefined;

  constructor(id: string) {
    super(id);
    this.configData = CardHelper.getCardConfigData(id);
  }

  get name(): TextKey {
    return this.configData?.name ?? '';
  }
  get level(): number {
    return this.configData?.level ?? 1;
  }
  get salePrice(): number {
    return this.configData?.salePrice ?? 0;
  }
  get groupId(): string {
    return this.configData?.groupId ?? '';
  }
  get powerReward(): number {
    return this.configData?.powerReward ?? 0;
  }
  /** The colour of the card's background. */
  get bottomColor(): CardBgColor {
    return this.configData?.bgColour ?? CardBgColor.NONE;
  }
  /** The card's number as the player sees it, such as "3:12". */
  get displayInfo(): string {
    return (this.configData?.showId ?? '').split('-', 2).join(':');
  }
  get cardType(): CardType {
    if (this.level >= 5) return CardType.GOLD;
    return this.level >= 3 ? CardType.SILVER : CardType.NORMAL;
  }

  /**
   * How many copies the player can spend. One copy always stays in the album. Another one doesn't
   * count while it is being given away, because the server may already have taken it.
   */
  get spareCopies(): number {
    const leaving = Number(this.isBeingGiven && PlayerManager.requesting);
    return Math.max(0, this.count - 1 - leaving);
  }
  get canGive(): boolean {
    return this.count >= 2 && PlatformManager.instance.platform.enableShare();
  }
  /** Whether the player can give away more cards today. */
  get hasGiveNum(): boolean {
    return PlayerManager.instance.userData.cardData.shareNumber < tunables.cardsGivenADay;
  }

  /** Whether the card belongs to the main album, not to a season. */
  isMainCard(): boolean {
    return this.matchType === CardMatchType.MAIN;
  }
  /** Whether the card belongs to a season, not to the main album. */
  isMatchCard(): boolean {
    return this.matchType === CardMatchType.MATCH;
  }
  isNormalCard(): boolean {
    return this.cardType === CardType.NORMAL;
  }
  isGoldCard(): boolean {
    return this.cardType === CardType.GOLD;
  }
  isEqual(other: CardData | null | undefined): boolean {
    return other?.id === this.id;
  }
  /** Whether the energy of this new card can be claimed. */
  canReward(): boolean {
    return this.isUnlocked() && this.powerReward > 0;
  }

  setRewarded(): void {
    this.state = CardState.REWARD;
  }

  /** Adds copies to the album. The first copy also unlocks the card. */
  addCount(copies = 1): void {
    this.count += copies;
    if (this.isLocked()) this.state = CardState.UNLOCK;
  }

  reduceCount(copies = 1): void {
    this.count = Math.max(0, this.count - copies);
  }
}

/** Returns the stars that the player gets in addition to this card when it comes from a box. */
export const bonusStarsOf = ({ level }: CardData): pbMsg.RewardItem =>
  pbMsg.RewardItem.create({
    type: pbMsg.EnRewardType.REWARD_TYPE_STAR,
    amount: level * CardSingleMoonGetStarCount,
  });

export const rewardOfCard = ({ id: itemId }: CardData): pbMsg.RewardItem =>
  pbMsg.RewardItem.create({ type: pbMsg.EnRewardType.REWARD_TYPE_CARD, itemId, amount: 1 });
