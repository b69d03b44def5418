import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { PlayerManager } from '../../player/player-manager';
import { createAreaClass } from '../../player/record-model';
import { pbMsg } from '../../protocol/messages';
import { FireflyMatchStatus } from './firefly-define';

/**
 * The highest chance, in per cent, that a producer without a swarm releases a firefly. Even at this
 * chance, the fireflies take slightly fewer points from the pool than spent energy adds to it. So
 * the pool grows until a swarm comes.
 */
const HIGHEST_BORN_RATE = 28;
/** The most fireflies that one swarm releases. */
const EVENT_PRODUCE_LIMIT = 15;

/** The saved state of one run of the firefly event. */
export class FireflyData extends createAreaClass(pbMsg.FireflyData) {
  /**
   * Returns the event's record as an instance with methods. A record that was just loaded is still
   * a plain message, and is replaced here.
   */
  static get current(): FireflyData {
    const { activityData } = PlayerManager.instance.userData;
    const saved = activityData.fireflyData;
    if (saved instanceof FireflyData) return saved;
    const data = new FireflyData().deserialization(saved);
    activityData.fireflyData = data;
    return data;
  }

  /**
   * Replaces the record with an empty one for this run. Without an id, the record belongs to no
   * run.
   */
  static reset(activityId = ''): void {
    const { activityData } = PlayerManager.instance.userData;
    activityData.fireflyData = pbMsg.FireflyData.create({ activityId });
  }

  /** The chance in per cent that a producer without a swarm releases a firefly. */
  get bornRate(): number {
    return Math.min(this.scorePool / 2, HIGHEST_BORN_RATE);
  }

  addScore(poolPoints: number): void {
    this.scorePool += poolPoints;
  }

  reduceScore(poolPoints: number): void {
    this.scorePool = Math.max(this.scorePool - poolPoints, 0);
  }

  /** Called when a swarm of fireflies settles on a producer. */
  startSwarm(timestamp: number): void {
    this.lastEventTimes = timestamp;
    this.eventProduceCount = this.eventCatchCount = 0;
  }

  /** Counts fireflies that the swarm has released. */
  addEventProduceCount(count: number): void {
    this.eventProduceCount += count;
  }

  canSwarmReleaseMore(): boolean {
    return this.eventProduceCount < EVENT_PRODUCE_LIMIT;
  }

  /** Also saves the record and updates the screens, if the status is new. */
  updateMatchStatus(status: FireflyMatchStatus): void {
    if (status === this.matchStatus) return;
    this.matchStatus = status;
    PlayerManager.sync();
    EventManager.dispatch(EventName.UP_FIREFLY_MATCH_STATUS);
  }

  inMatching(): boolean {
    return this.matchStatus === FireflyMatchStatus.MATCHING;
  }

  isMatchSearching(): boolean {
    return this.matchStatus === FireflyMatchStatus.SEARCHING;
  }

  /** Whether the player has no match, and can join one. */
  isMatchWaiting(): boolean {
    return this.matchStatus === FireflyMatchStatus.WAITING;
  }

  /** Whether the player hasn't been in any match of this run yet. */
  get awaitsFirstMatch(): boolean {
    return this.rewardCnt === 0 && this.isMatchWaiting();
  }
}
