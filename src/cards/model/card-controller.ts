import type { Activity } from '../../activities/activity';
import { ActivityManager } from '../../activities/activity-manager';
import { CardBoxModel } from '../../config/models';
import { tunables } from '../../config/tunables';
import { withoutCountingAsPlay } from '../../core/acts';
import { BaseController } from '../../core/base-controller';
import { Entry } from '../../core/entry';
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { PropType } from '../../core/game-enum';
import { type Point, registered } from '../../engine';
import { FunctionsUtils } from '../../player/functions-utils';
import { PlayerManager } from '../../player/player-manager';
import { playerPorts } from '../../player/ports';
import { GetType, ResourceType } from '../../player/resource-type';
import { rewardsOfProps } from '../../player/reward-tables';
import { askServer } from '../../protocol/ask';
import { pbMsg } from '../../protocol/messages';
import { RedDotManager, RedDotType } from '../../ui/red-dot-manager';
import type { CardData } from './card-data';
import { CardSource, type CopyCount, SEASON_BOX_ITEM } from './card-define';
import type { CardGroupData } from './card-group-data';
import { CardHelper } from './card-helper';
import { type CardMatchData, sortGroups } from './card-match-data';
import { type MergeRecord, parseMergeRecord, writeMergeRecord } from './merge-record';
import { albumPorts, cardHooks, cardMarket, MarketEntry } from './ports';
import { UnseenUnlocks } from './unseen-unlocks';
import { UserCardDataModel } from './user-card-data-model';

const { REWARD_TYPE_POWER, REWARD_TYPE_DIAMOND } = pbMsg.EnRewardType;

const MAX_MERGE_RECORDS = 30;

type Season = CardMatchData;
/** A part of the main album. */
type Chapter = CardMatchData;
/** A reward that the player has already received. Callers only show it. */
type PaidReward = pbMsg.RewardItem;

/**
 * The card collection: who can collect, which season is open, and every change of the player's
 * cards.
 */
@registered('CardController')
export class CardController extends BaseController {
  /** A part of the login reply. It lists seasons whose cards must be removed from the record. */
  static loginData: pbMsg.NsCardMatchData | null = null;
  readonly activityType = pbMsg.EnActivityType.ACTIVITY_TYPE_MATCH_CARD;
  readonly unseenUnlocks = new UnseenUnlocks();

  static get instance(): CardController {
    return Entry.require(CardController);
  }

  protected override onInit(): void {
    this.userCardData.cleanCardMatchDatas(CardController.loginData?.matchIdList ?? []);
    CardController.loginData = null;
  }

  protected override onGameStart(): void {
    this.setupCurMatchData();
    for (const event of [EventName.ACTIVITY_OPEN_STATUS_CHANGE, EventName.UP_LEVEL]) {
      EventManager.instance.addListener(event, () => this.setupCurMatchData());
    }
  }

  // ---- the season ----

  get userCardData(): UserCardDataModel {
    return PlayerManager.instance.userData.getArea(UserCardDataModel);
  }
  get levelLimit(): number {
    return tunables.cardLevel;
  }
  get levelOk(): boolean {
    return PlayerManager.instance.userData.level >= this.levelLimit;
  }
  get cardActivity(): Activity | null {
    return ActivityManager.instance.getActivityByType(this.activityType);
  }
  /** Whether a season is open and the player has reached the level for cards. */
  get cardActivityValid(): boolean {
    return this.levelOk && this.openSeason !== null;
  }
  /** The id of the open season, whatever the player's level; empty between two seasons. */
  get curMatchId(): string {
    return this.openSeason?.activityParam ?? '';
  }
  /** The time at which the open season ends; 0 between two seasons. */
  get curMatchEndTime(): number {
    return this.openSeason?.endOpenTime ?? 0;
  }
  get curMatchData(): Season | undefined {
    return this.getMatchData(this.curMatchId);
  }
  private get openSeason(): Activity | null {
    const activity = this.cardActivity;
    return activity?.isOpenCanPlay() ? activity : null;
  }

  /** The id of the card box that belongs to the open season; empty between two seasons. */
  getCurMatchBoxId(): string {
    const { curMatchId } = this;
    if (!curMatchId) return '';
    return CardBoxModel.modelsArray.find(({ seasonId }) => seasonId === curMatchId)?.id ?? '';
  }

  /**
   * Updates the record after a season has begun or ended: joins the open season. If the player took
   * part in an earlier run of the same season, that run is settled first.
   */
  setupCurMatchData(): void {
    const { userCardData: record, curMatchData: season, curMatchId, cardActivityValid } = this;
    // Seasons take turns. When a season returns in a later run, it starts again without cards. The
    // same happens if a restored server reopens a run that was already over.
    const isBack = season?.hadJoin && (season.isSettled || this.isSeasonOver(season));
    if (isBack) {
      // Settles the old run now, because the album can't show its result any more.
      const rewards = this.settleSeason(season.matchId);
      if (rewards.length > 0) cardHooks.paidOut.emit(rewards);
    }
    if (isBack || !this.levelOk) season?.clean();
    if (this.levelOk) season?.setJoin(String(this.openSeason?.id));
    const isNew = cardActivityValid && (isBack || record.matchId !== curMatchId);
    if (isNew) {
      record.matchId = curMatchId;
      record.cardCollect = 0;
      PlayerManager.sync();
    }
    if (isNew || !cardActivityValid) cardHooks.seasonLeft.emit();
    this.refreshRedDot();
  }

  /**
   * Whether this is a past season in which the player took part. The ids don't show which seasons
   * are past, because the same seasons take turns.
   */
  isHistoryMatch(seasonId: string): boolean {
    return seasonId !== this.curMatchId && (this.getMatchData(seasonId)?.hadJoin ?? false);
  }
  /** Returns the past seasons that the player took part in. */
  getHistoryDatas(): Season[] {
    return this.getMatchDatas().filter(({ matchId }) => this.isHistoryMatch(matchId));
  }
  /** Returns the ids of all seasons but the open one, even if the player never took part. */
  getHistoryMatchIdList(): string[] {
    return [...this.userCardData.matchDataMap.keys()].filter((id) => id !== this.curMatchId);
  }
  getNeedSettleMatchData(): Season | undefined {
    return this.getHistoryDatas().find((season) => !season.isSettled && this.isSeasonOver(season));
  }

  /**
   * Whether the season's run is known to be over. A run that is missing from the server's list may
   * still be open.
   */
  isSeasonOver({ activityId, matchId }: Season): boolean {
    if (activityId) return ActivityManager.instance.isOver(this.activityType, activityId);
    return this.cardActivity !== null && matchId !== this.curMatchId;
  }

  /** Adds past seasons that only the server knows. Returns how many there were. */
  async addMissingPastSeasons(): Promise<number> {
    const request = pbMsg.NcGetCardMatch.create({ matchId: this.getHistoryMatchIdList() });
    const { reply } = await askServer(request, pbMsg.NsGetCardMatch);
    const added = this.userCardData.addMissingSeasons(reply?.list ?? []);
    if (added > 0) PlayerManager.sync();
    return added;
  }

  // ---- look-ups ----

  getCardData(cardId: string): CardData | undefined {
    return this.userCardData.cardDataMap.get(cardId);
  }
  getGroupData(groupId: string): CardGroupData | undefined {
    return this.userCardData.groupDataMap.get(groupId);
  }
  getGroupOfCard(cardId: string): CardGroupData | undefined {
    return this.getGroupData(this.getCardData(cardId)?.groupId ?? '');
  }
  getMatchData(seasonId: string): Season | undefined {
    return this.userCardData.matchDataMap.get(seasonId);
  }
  getMatchOrMainData(seasonOrChapterId: string): Season | Chapter | undefined {
    return this.userCardData.areaDataMap.get(seasonOrChapterId);
  }
  getMatchOrMainGroupDatas(seasonOrChapterId: string): readonly CardGroupData[] {
    return this.getMatchOrMainData(seasonOrChapterId)?.groupDatas ?? [];
  }
  getMainDatas(): Chapter[] {
    return [...this.userCardData.mainDataMap.values()];
  }
  getMatchDatas(): Season[] {
    return [...this.userCardData.matchDataMap.values()];
  }
  getMainGroupDatas(): CardGroupData[] {
    return this.getMainDatas().flatMap(({ groupDatas }) => groupDatas);
  }
  getAllUnlockMainGroupData(): CardGroupData[] {
    return this.getMainGroupDatas().filter((group) => !group.isLocked());
  }
  /**
   * Whether the player already has every card that a box of this kind can contain. `boxItem` is the
   * box of the season or that of the main album. Groups of live events don't count, because neither
   * box contains their cards.
   */
  hasAllCardsOf(boxItem: string): boolean {
    const isOfSeason = boxItem === SEASON_BOX_ITEM;
    const groups = isOfSeason ? this.curMatchData?.groupDatas : this.getAllUnlockMainGroupData();
    return groups?.every((group) => group.isActivityGroup() || group.isComplete()) ?? false;
  }
  sortGroupDatas(groups: readonly CardGroupData[]): CardGroupData[] {
    return sortGroups(groups);
  }
  /** Returns how many cards of the main album the player has, including spare copies. */
  getMainCardNumber(): CopyCount {
    return this.getMainDatas().reduce((sum, area) => sum + area.getCollectedCardCount(), 0);
  }
  /** Returns how many cards of the open season the player has, including spare copies. */
  getMatchCardNumber(): CopyCount {
    return this.curMatchData?.getCollectedCardCount() ?? 0;
  }
  /**
   * Whether the card can be used now, for example as a gift. Cards of the main album always can,
   * and cards of a season only while it is open.
   */
  isNowMatchByCardId(cardId: string): boolean {
    const card = this.getCardData(cardId);
    return !!card && (card.isMainCard() || card.matchId === this.curMatchId);
  }
  canClaimGroupOfCard(cardId: string): boolean {
    return this.getGroupOfCard(cardId)?.canReward() ?? false;
  }
  /** Whether the player has ever made a wish merge. */
  hasMergedCard(): boolean {
    return this.userCardData.mergeRecords.length > 0;
  }
  /** Whether the reward of a card or a group can be claimed in the open season. */
  hadMatchCardReward(): boolean {
    return this.cardActivityValid && (this.curMatchData?.groupDatas.some(hasReward) ?? false);
  }
  /** Whether the reward of a card or a group can be claimed in the main album. */
  hadMainCardReward(): boolean {
    return this.getMainGroupDatas().some(hasReward);
  }
  /** Whether the reward of a card or a group can be claimed in either album. */
  hadCardReward(): boolean {
    return this.hadMatchCardReward() || this.hadMainCardReward();
  }
  refreshRedDot(): void {
    const { CardReward, CardMatchReward, CardMainReward } = RedDotType;
    RedDotManager.sendRedDotRefresh([CardReward, CardMatchReward, CardMainReward]);
  }

  // ---- copies of cards; the caller saves the record ----

  addCard(cardId: string, source = CardSource.Server, notify = true): void {
    const card = this.getCardData(cardId);
    if (!card) return;
    card.addCount();
    this.refreshRedDot();
    playerPorts.report('card_get', {
      card_id: cardId,
      cardgroup_belong: card.groupId,
      is_season: Number(card.isMatchCard()),
      card_source: source,
      is_scrape: Number(this.canClaimGroupOfCard(cardId)),
    });
    PlayerManager.instance.userData.operationData.appendCardChange(
      card.isMainCard() ? PropType.MAIN_CARD : PropType.MATCH_CARD,
      cardId,
      source === CardSource.Box ? GetType.CardBox : GetType.CardGive,
      1,
    );
    if (notify) notifyCardChanged(card);
  }

  /** Takes away one copy of the card. */
  removeCard(cardId: string): void {
    const card = this.getCardData(cardId);
    if (!card) return;
    card.reduceCount();
    notifyCardChanged(card);
  }

  /**
   * Applies a gift that the server has processed: moves one copy of the card into or out of the
   * album, and counts it towards today's limit.
   */
  completeCardGift(cardId: string, isFromFriend: boolean): void {
    const card = this.getCardData(cardId);
    if (isFromFriend) {
      this.userCardData.receiveNumber++;
      this.addCard(cardId);
    } else {
      this.userCardData.shareNumber++;
      if (card) card.isBeingGiven = false;
      this.removeCard(cardId);
    }
  }

  /**
   * Saves the record of a wish merge. Returns false if the record is missing or lists too few
   * materials.
   */
  addMergeRecord(record: MergeRecord | null | undefined): boolean {
    if (!record || record.MatIds.length < 3) return false;
    const { userCardData } = this;
    const texts = [...userCardData.mergeRecords, writeMergeRecord(record)];
    userCardData.mergeRecords = texts.slice(-MAX_MERGE_RECORDS);
    PlayerManager.sync();
    return true;
  }

  /** Returns the saved wish merges, the oldest first. */
  getMergeRecords(): MergeRecord[] {
    return this.userCardData.mergeRecords.map(parseMergeRecord);
  }

  // ---- rewards; each is saved together with its claimed state ----

  /** Unlocks the groups of the main album whose rooms the player has reached, and returns them. */
  unlockGroupsOfReachedRooms(): CardGroupData[] {
    const reached = this.getMainGroupDatas().filter(
      (group) => group.isLocked() && CardHelper.canUnlockCardGroup(group.id),
    );
    if (reached.length === 0) return reached;
    for (const group of reached) group.setUnlock();
    this.unseenUnlocks.add(reached);
    PlayerManager.sync();
    return reached;
  }

  /**
   * Claims the energy of a new card. The energy flies from `from`. Returns false if there was none
   * to claim.
   */
  claimCardEnergy(card: CardData, from?: Point): boolean {
    if (!card.isUnlocked()) return false;
    card.setRewarded();
    PlayerManager.instance.userResData.addResource(ResourceType.Power, card.powerReward, {
      getType: GetType.CardUnlock,
      startWorldPoint: from,
    });
    this.saveAndRefreshDot();
    return true;
  }

  /**
   * Claims the reward of a complete group and returns it, so that the caller can show it. Returns
   * nothing if it can't be claimed.
   */
  claimGroupReward(group: CardGroupData, getType = GetType.CardCollect): PaidReward[] {
    if (!group.canReward()) return [];
    const rewards = rewardsOfProps(group.rewardPropId);
    group.setRewarded();
    FunctionsUtils.takePbRewards(rewards, getType);
    this.saveAndRefreshDot();
    return rewards;
  }

  /**
   * Pays all rewards that are left in a past season, and returns them so that the caller can show
   * them. Pays nothing if the season was already settled.
   */
  settleSeason(matchId: string): PaidReward[] {
    const season = this.getMatchData(matchId);
    const isDue = season && !season.isSettled && this.isSeasonOver(season);
    return isDue ? withoutCountingAsPlay(() => this.closeSeason(season)) : [];
  }

  private closeSeason(season: Season): PaidReward[] {
    const getType = GetType.CardMatchOver;
    const ofGroups = season.groupDatas.flatMap((group) => this.claimGroupReward(group, getType));
    const ofCards = [
      { type: REWARD_TYPE_POWER, amount: season.unclaimedEnergy() },
      { type: REWARD_TYPE_DIAMOND, amount: season.countRedundantCardSalePrice() },
    ]
      .filter(({ amount }) => amount > 0)
      .map((reward) => pbMsg.RewardItem.create(reward));
    FunctionsUtils.takePbRewards(ofCards, getType);
    season.reduceRedundantCard();
    season.setSettled();
    this.userCardData.cardCollect = 0;
    this.saveAndRefreshDot();
    playerPorts.report('season_card_settled', {
      select_match_id: season.matchId,
      cur_match_id: this.curMatchId,
    });
    return [...ofGroups, ...ofCards];
  }

  /**
   * Offers the reward of the new card's group if the group is complete. Without a card, offers the
   * reward of any complete group. If a new card of the season leaves only one card missing in its
   * group, opens the market instead. Returns whether a window was opened.
   */
  checkGroupCardAllGet(newCardId = ''): boolean {
    const card = this.getCardData(newCardId);
    const group = newCardId
      ? this.getGroupOfCard(newCardId)
      : [...this.userCardData.groupDataMap.values()].find((one) => one.canReward());
    const isNewOfSeason = card?.isMatchCard() && card.count === 1;
    if (group?.canReward()) albumPorts.offerGroupReward(group);
    else if (isNewOfSeason && group?.willBring() && cardMarket.isOpen()) {
      cardMarket.show(MarketEntry.OneShort, []);
    } else return false;
    return true;
  }

  private saveAndRefreshDot(): void {
    PlayerManager.sync();
    this.refreshRedDot();
  }
}

const hasReward = (group: CardGroupData): boolean => group.canReward() || group.hadNewCardReward();

function notifyCardChanged({ id: cardId, groupId }: CardData): void {
  EventManager.dispatch(EventName.CARD_VIEW_UPDATE, { groupId, cardId });
}

declare module '../../core/event-name' {
  interface EventPayloads {
    [EventName.CARD_VIEW_UPDATE]: [change: { readonly groupId: string; readonly cardId: string }];
  }
}
