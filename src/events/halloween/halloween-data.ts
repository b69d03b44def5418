import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { TickManager } from '../../core/tick-manager';
import { PlayerManager } from '../../player/player-manager';
import { pbMsg } from '../../protocol/messages';
import { isOwnPlayer } from '../common/match/own-racer';
import { HalloweenStatus } from './halloween-define';

/**
 * The event's saved record, and the state of the contest: the server's latest reply plus the
 * player's hits since then.
 */
export class HalloweenData {
  /**
   * The members of the group: the player first, then the others in a fixed order. Empty until the
   * server has sent them.
   */
  list: pbMsg.Rank[] = [];
  maxCount = 0;
  /** The prizes for taking part and for the last hit, as ids of the props table. */
  joinReward = '';
  lastHitReward = '';
  /** How many hits of each member the pinata screen last showed, by user id. */
  readonly shownHits = new Map<string, number>();

  get record(): pbMsg.HalloweenData {
    return PlayerManager.instance.userData.activityData.halloweenData;
  }
  get status(): HalloweenStatus {
    return this.record.status;
  }
  /** Number of contests that the player has finished in this run. */
  get joinCnt(): number {
    return this.record.joinCnt;
  }
  get hitCount(): number {
    return this.record.score;
  }
  /** The player's place, starting at 1; 0 until it is known. */
  get rank(): number {
    return this.list.find(isOwnPlayer)?.rankId ?? 0;
  }
  /** The hits that the pinata still takes before it breaks. */
  get remainCount(): number {
    return Math.max(
      this.list.reduce((left, { value }) => left - value, this.maxCount),
      0,
    );
  }
  /** The member whose hit broke the pinata, as soon as the server has reported it. */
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
    // If the numbers differ, the reply to the last claim was lost, and the hits in the record
    // belong to the previous contest.
    if (pinata.joinCnt !== this.joinCnt) {
      Object.assign(this.record, { joinCnt: pinata.joinCnt, score: 0 });
    }
    this.maxCount = pinata.maxCount;
    this.joinReward = pinata.joinReward;
    this.lastHitReward = pinata.lastHitReward;
    this.setHitData(pinata);
  }

  /**
   * Takes the members' hits from a reply. The reply may be older than the player's last tap or than
   * another reply, so nobody's hits decrease.
   */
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
    this.setHitCount(Math.max(this.hitCount, list.find(isOwnPlayer)?.value ?? 0));
    this.rankGroupAndNotify(rank);
  }

  /** Counts one hit of the player. */
  hitPumpkins(): void {
    const { rank } = this;
    this.record.scoredAt = TickManager.timestamp;
    this.setHitCount(this.hitCount + 1);
    this.rankGroupAndNotify(rank);
  }

  /** Counts the contest as finished, so that the player can join the next one. */
  startNext(): void {
    this.record.joinCnt++;
    this.leaveContest();
  }

  leaveContest(): void {
    this.record.score = this.maxCount = 0;
    // The next contest may have other prizes.
    this.joinReward = this.lastHitReward = '';
    this.list = [];
    this.shownHits.clear();
    this.setCurrentStatus(HalloweenStatus.WAIT_FOR_MATCHING);
  }

  private setHitCount(ownHits: number): void {
    this.record.score = ownHits;
    const own = this.list.find(isOwnPlayer);
    if (own) own.value = ownHits;
  }

  /** Ranks the group by hits. The player wins a tie, as on the server. */
  private rankGroupAndNotify(rankBefore: number): void {
    const ranked = this.list.toSorted(
      (a, b) =>
        b.value - a.value || Number(isOwnPlayer(b)) - Number(isOwnPlayer(a)) || a.rankId - b.rankId,
    );
    for (const [index, member] of ranked.entries()) member.rankId = index + 1;
    EventManager.dispatch(EventName.HALLOWEEN_REMAIN_CHANGE);
    if (this.rank !== rankBefore) EventManager.dispatch(EventName.HALLOWEEN_RANK_CHANGE);
  }
}
