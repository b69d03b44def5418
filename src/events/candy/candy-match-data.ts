import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import type { Point } from '../../engine';
import { PlayerManager } from '../../player/player-manager';
import { pbMsg } from '../../protocol/messages';
import type { CandyMatchState } from './candy-define';

export interface CandyGain {
  readonly change: number;
  readonly showAnimation: boolean;
  readonly point: Point | undefined;
}

/** The player's own part of the race: the store of candy and the position on the road. */
export class CandyMatchData {
  /**
   * The most candy that the player can store. This is enough for one session of play, and for
   * reaching any room and taking its big reward.
   */
  readonly maxCandyValue = 100;
  /**
   * Whether the player has been told that the store is full, since candy was last added. Not saved.
   */
  lastTimeIsFull = false;

  /**
   * Don't keep the returned object, because the server's version of the player's record can replace
   * it.
   */
  get record(): pbMsg.CandyMatchData {
    return PlayerManager.instance.userData.activityData.candyMatchData;
  }

  get candyNum(): number {
    return this.record.candyNum;
  }

  /** Number of the room that the player has reached, or 0 before the first room. */
  get currentRoomId(): number {
    return this.record.currentBuild;
  }
  set currentRoomId(roomId: number) {
    this.record.currentBuild = roomId;
  }

  /** Setting another state also saves the record and dispatches `CANDY_MATCH_STATE_CHANGE`. */
  get MatchState(): CandyMatchState {
    return this.record.matchState;
  }
  set MatchState(state: CandyMatchState) {
    if (state === this.MatchState) return;
    this.record.matchState = state;
    PlayerManager.sync();
    EventManager.dispatch(EventName.CANDY_MATCH_STATE_CHANGE);
  }

  getCandyIsFull(): boolean {
    return this.candyNum >= this.maxCandyValue;
  }

  /**
   * Adds candy, up to the maximum that the player can have. If `point` is given, the candy flies
   * from there.
   */
  addCandy(amount: number, point?: Point): void {
    const change = Math.min(amount, this.maxCandyValue - this.candyNum);
    if (change <= 0) return;
    this.lastTimeIsFull = false;
    this.record.candyNum += change;
    PlayerManager.sync();
    EventManager.dispatch(EventName.CANDY_NUM_CHANGE, { change, showAnimation: !!point, point });
  }

  minusCandy(amount: number): void {
    this.record.candyNum -= amount;
    EventManager.dispatch(EventName.CANDY_NUM_CHANGE, -amount);
  }

  isFreeRewardTaken(roomId: number): boolean {
    return this.record.receivedFreeId.includes(roomId);
  }

  /** Notes that the player has taken the free reward of this room. */
  receiveRoom(freeRewardRoomId: number): void {
    this.record.receivedFreeId.push(freeRewardRoomId);
  }

  clearRace(): void {
    Object.assign(this.record, { currentBuild: 0, receivedFreeId: [], rankId: 0 });
  }

  clearActivityData(newActivityId: string): void {
    const { activityData } = PlayerManager.instance.userData;
    activityData.candyMatchData = pbMsg.CandyMatchData.create({ activityId: newActivityId });
    this.lastTimeIsFull = false;
  }
}

declare module '../../core/event-name' {
  interface EventPayloads {
    /**
     * An object means that the player has got candy. A number means that candy was spent, and is
     * negative.
     */
    [EventName.CANDY_NUM_CHANGE]: [change: CandyGain | number];
    [EventName.CANDY_MATCH_STATE_CHANGE]: [];
    [EventName.CANDY_DATA_CAHNGE]: [];
  }
}
