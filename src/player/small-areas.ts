import { EventManager } from '../core/event-manager';
import { EventName } from '../core/event-name';
import { TickManager } from '../core/tick-manager';
import { pbMsg } from '../protocol/messages';
import { playerPorts } from './ports';
import { type CountToday, createAreaClass } from './record-model';

/** Rewarded videos that the player has watched today, by the place that offered them. */
export class UserAdDataModel extends createAreaClass(pbMsg.UserAdData) {
  /** Returns how many more rewarded videos the player may watch today. */
  getVideoSurplus(): number {
    const watched = this.adMap.reduce((sum, { value }) => sum + value, 0);
    return Math.max(0, playerPorts.dailyVideoLimit() - watched);
  }

  getAdNumBySpot(spot: number): CountToday {
    return this.adMap.find(({ type }) => type === spot)?.value ?? 0;
  }

  addAdNumBySpot(spot: number): void {
    const entry = this.adMap.find(({ type }) => type === spot);
    if (entry) entry.value++;
    else this.adMap.push(pbMsg.AdMap.create({ type: spot, value: 1 }));
  }

  /** Forgets all watched videos, because a new day begins. */
  clearAllSpotNum(): void {
    this.adMap = [];
  }
}

export class UserThemeDataModel extends createAreaClass(pbMsg.UserThemeData) {
  get currentBoardTheme(): string {
    return this.boardTheme;
  }
  set currentBoardTheme(id: string) {
    this.boardTheme = id;
  }

  get unlockedBoardThemes(): string[] {
    return this.unlockBoard;
  }
  set unlockedBoardThemes(ids: string[]) {
    this.unlockBoard = ids;
  }

  get chosenNPCs(): string[] {
    return this.npcIds;
  }
  set chosenNPCs(ids: string[]) {
    this.npcIds = ids;
  }
}

export class UserSignInDataModel extends createAreaClass(pbMsg.UserSignInData) {
  /** Whether the reward of each day was taken. */
  get signStates(): boolean[] {
    return this.signState;
  }
  set signStates(taken: boolean[]) {
    this.signState = taken;
  }
}

export class UserAdGiftBoxDataModel extends createAreaClass(pbMsg.UserAdGiftBoxData) {
  /** How many offers of boxes the player has had today. */
  get refresCount(): CountToday {
    return this.refreshCount;
  }
  set refresCount(count: CountToday) {
    this.refreshCount = count;
  }
}

/** The player's progress in the space travel race. */
export class UserSpaceTravelDataModel extends createAreaClass(pbMsg.UserSpaceTravelData) {
  setActivityId(id: string): void {
    this.activityId = id;
  }
  setStatus(status: number): void {
    this.status = status;
    EventManager.dispatch(EventName.SPACE_TRAVEL_STATUS_UPDATE, status);
  }
  setRank(zeroBasedRank: number): void {
    this.rank = zeroBasedRank;
    EventManager.dispatch(EventName.SPACE_RANK_CHANGE);
  }
  /**
   * Stores the stage that the player has reached: its number, counted from 1, and the id of its
   * table row.
   */
  setBiStage(stageNumber: number, stageId: string): void {
    this.biStage = stageNumber;
    this.currentStage = stageId;
  }
  addScore(racePoints: number): void {
    this.currentScore += racePoints;
    this.scoredAt = TickManager.timestamp;
    EventManager.dispatch(EventName.SPACE_OBJECT_MERGE);
  }
  /** Begins the next stage, with no points and no gifts taken. */
  addCurrentStage(newStageId: string): void {
    this.currentStage = newStageId;
    Object.assign(this, { currentScore: 0, rank: 0, stageGift: 0, rankGift: false });
  }
  /** Marks one more gift of the stage as taken. The caller gives the gift itself. */
  getStageReward(): void {
    this.stageGift++;
  }
  /** Marks the gift for the player's rank as taken, but doesn't grant it. */
  getRankReward(): void {
    this.rankGift = true;
  }
  /** Remembers that the rules have opened by themselves, which they do only once per event. */
  autoPopRule(): void {
    this.autoPop = true;
  }
  resetData(): void {
    this.addCurrentStage('');
    Object.assign(this, { activityId: '', status: 0, biStage: 0, autoPop: false, rankList: [] });
  }
}
