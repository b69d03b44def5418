import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { TickManager } from '../../core/tick-manager';
import { PlayerManager } from '../../player/player-manager';
import { pbMsg } from '../../protocol/messages';
import { isOwnPlayer } from '../common/match/own-racer';
import { HalloweenStatus } from './halloween-define';

/** The saved record, and the contest as the server told of it last plus the player's hits since. */
export class HalloweenData {
  /** The player first, then the others in an order that stays. Empty until the server has told. */
  list: pbMsg.Rank[] = [];
  maxCount = 0;
  /** Ids of the props table. */
  joinReward = '';
  lastHitReward = '';
  /** Each member's hits as the pinata screen showed them last, by user id. */
  readonly shownHits = new Map<string, number>();

  get record(): pbMsg.HalloweenData {
    return PlayerManager.instance.userData.activityData.halloweenData;
  }
  get status(): HalloweenStatus {
    return this.record.status;
  }
  get joinCnt(): number {
    return this.record.joinCnt;
  }
  get hitCount(): number {
    return this.record.score;
  }
  /** From 1; 0 while it is not known. */
  get rank(): number {
    return this.list.find(isOwnPlayer)?.rankId ?? 0;
  }
  get remainCount(): number {
    return Math.max(
      this.list.reduce((left, { value }) => left - value, this.maxCount),
      0,
    );
  }
  /** Whose hit broke the pinata, once the server has said so. */
  get breaker(): pbMsg.Rank | undefined {
    return this.list.find(({ extraParam }) => extraParam === '1');
  }

  reset(record: Partial<pbMsg.HalloweenData>): void {
    PlayerManager.instance.userData.activityData.halloweenData = pbMsg.HalloweenData.create(record);
    this.leaveContest();
  }

  setCurrentStatus(status: HalloweenStatus): void {
    if (status === this.status) return;
    this.record.status = status;
    EventManager.dispatch(EventName.HALLOWEEN_STATUS_UPDATE);
  }

  setActivityData(pinata: pbMsg.NsHalloweenSearchPinata): void {
    // The reply to the last claim was lost: hits in the record are of that contest.
    if (pinata.joinCnt !== this.joinCnt) {
      Object.assign(this.record, { joinCnt: pinata.joinCnt, score: 0 });
    }
    this.maxCount = pinata.maxCount;
    this.joinReward = pinata.joinReward;
    this.lastHitReward = pinata.lastHitReward;
    this.setHitData(pinata);
  }

  /** A reply may be older than the last tap or than another reply, so nobody's hits fall. */
  setHitData({ list }: { readonly list: readonly pbMsg.Rank[] }): void {
    const { rank } = this;
    for (const member of list) {
      const known = this.list.find(({ userId }) => userId === member.userId);
      member.value = Math.max(member.value, known?.value ?? 0);
      member.extraParam ||= known?.extraParam ?? '';
    }
    this.list = list.toSorted(
      (a, b) => Number(isOwnPlayer(b)) - Number(isOwnPlayer(a)) || b.userId.localeCompare(a.userId),
    );
    this.setHitCount(Math.max(this.hitCount, list.find(isOwnPlayer)?.value ?? 0), rank);
  }

  hitPumpkins(): void {
    this.record.scoredAt = TickManager.timestamp;
    this.setHitCount(this.hitCount + 1, this.rank);
  }

  startNext(): void {
    this.record.joinCnt++;
    this.leaveContest();
  }

  leaveContest(): void {
    this.record.score = this.maxCount = 0;
    // Those of the next one may be others.
    this.joinReward = this.lastHitReward = '';
    this.list = [];
    this.shownHits.clear();
    this.setCurrentStatus(HalloweenStatus.WAIT_FOR_MATCHING);
  }

  /** Ranks the group anew. As on the server, the player wins a tie. */
  private setHitCount(hits: number, rankBefore: number): void {
    this.record.score = hits;
    const own = this.list.find(isOwnPlayer);
    if (own) own.value = hits;
    const ranked = this.list.toSorted(
      (a, b) =>
        b.value - a.value || Number(isOwnPlayer(b)) - Number(isOwnPlayer(a)) || a.rankId - b.rankId,
    );
    for (const [index, member] of ranked.entries()) member.rankId = index + 1;
    EventManager.dispatch(EventName.HALLOWEEN_REMAIN_CHANGE);
    if (this.rank !== rankBefore) EventManager.dispatch(EventName.HALLOWEEN_RANK_CHANGE);
  }
}
