import type { SavedRunId } from '../../activities/activity-controller';
import { ActivityType } from '../../activities/activity-type';
import { announceChangeAndDiscoveries } from '../../board/model/board-change';
import { BoardController } from '../../board/model/board-controller';
import type { BoardData } from '../../board/model/board-data';
import { BoardExtraBornController } from '../../board/model/board-extra-born-controller';
import { BoardFuncHelper } from '../../board/model/board-func-helper';
import type { BornActivityData, BornResult } from '../../board/model/born-result';
import { BoardType } from '../../board/model/game-board-define';
import { BornActivityType } from '../../board/model/item-define';
import { ItemFactory } from '../../board/model/item-factory';
import { boardHooks } from '../../board/model/ports';
import type { ProduceItem } from '../../board/model/produce-item';
import { tunables } from '../../config/tunables';
import { Entry } from '../../core/entry';
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { GameUtils } from '../../core/game-utils';
import type { Scope } from '../../core/port';
import { TickManager } from '../../core/tick-manager';
import { registered } from '../../engine';
import { PlayerManager } from '../../player/player-manager';
import { playerHooks, playerPorts } from '../../player/ports';
import { GetType } from '../../player/resource-type';
import { pbMsg } from '../../protocol/messages';
import { EventController } from '../common/event-controller';
import { listen } from '../common/listen';
import {
  fillBottle,
  giftsLeftIn,
  isBottle,
  removeBottlesFromBoard,
  removeWaitingBottles,
  STARTER_BOTTLE,
} from './bottles';
import { FireflyData } from './firefly-data';
import { FireflyMatchController } from './firefly-match-controller';
import { fireflyHooks } from './ports';
import { EndType, Swarm } from './swarm';

/** Chance in per cent that a product comes with a firefly if its producer has a swarm. */
const SWARM_RATE = 50;
/**
 * Number of the product with which the run's first firefly appears, which is free. The event's
 * bottle counts as product 1.
 */
const GIFT_PRODUCT = 3;
export const CATCHES_TO_RACE = 3;

const FIREFLY: BornActivityData = { type: BornActivityType.FIREFLY, count: 1 };

const isLucky = (rate: number): boolean =>
  GameUtils.randomInt(0, 100) <= rate * (BoardFuncHelper.isDoubleBetEnable ? 2 : 1);

/**
 * The rules of the firefly event: spent energy fills a pool, from which producers release
 * fireflies. These fill the player's bottle and score for the team.
 */
@registered('FireflyController')
export class FireflyController extends EventController {
  readonly activityType = pbMsg.EnActivityType.ACTIVITY_TYPE_FIREFLY;
  protected override readonly sounds = ['remote/-audio/firefly'];
  readonly swarm = new Swarm(() => this.activity?.intervalToClose() ?? 0);
  protected override readonly theme = { themeId: '1560017', preference: 'firefly_theme_changed' };
  protected override readonly packType = ActivityType.Firefly;
  /**
   * The record is needed even after the end of play, because the server may only then report who
   * has won the last match.
   */
  protected override readonly outlastsPlay = true;
  /** Spent energy that hasn't earned a point for the firefly pool yet. */
  private energyLeft = 0;
  private productsSinceBottle = 0;

  static get instance(): FireflyController {
    return Entry.require(FireflyController);
  }

  get fireflyData(): FireflyData {
    return FireflyData.current;
  }
  get activityId(): SavedRunId {
    return this.fireflyData.activityId;
  }
  override get playLevel(): number {
    return tunables.fireflyLevel;
  }
  get canJoinMatch(): boolean {
    return this.fireflyData.catchCount >= CATCHES_TO_RACE;
  }

  /** Counts fireflies for the running match, and ends it if they reach the target. */
  tryAddMatchValue(caughtFireflies = 1): void {
    if (!this.isActivityValid() || !this.fireflyData.inMatching()) return;
    this.fireflyData.matchValue += caughtFireflies;
    PlayerManager.sync();
    FireflyMatchController.instance.checkGameOver();
    EventManager.dispatch(EventName.FIREFLY_MATCH_SCORE_ADD, caughtFireflies);
  }

  protected beginRun(activityId: string): void {
    FireflyData.reset(activityId);
    this.fireflyData.addScore(tunables.fireflyStartScore);
    this.fireflyData.lastSendTs = Math.floor(TickManager.timestamp);
    this.energyLeft = this.productsSinceBottle = 0;
  }

  protected wrapUpRun(): void {
    this.endPlay();
    FireflyData.reset();
  }

  /**
   * Pays the gifts that are left in full bottles, and removes the event's items from the board. If
   * the prize of a match wasn't claimed, it arrives by mail.
   */
  protected override endPlay(): void {
    if (FireflyMatchController.instance.isPrizeMailed) fireflyHooks.leftUnclaimed.emit();
    this.swarm.removeFromBoard();
    const board = BoardController.boardDatas.get(BoardType.MAIN);
    if (!board) return;
    const gifts = board.gameBoard.freeItems.flatMap(giftsLeftIn);
    removeWaitingBottles();
    const cells = removeBottlesFromBoard(board);
    this.payAndShow(gifts, GetType.FireflySend);
    boardHooks.itemsRetired.emit(cells);
    announceChangeAndDiscoveries(board);
    const vectors = cells.map(({ vector }) => vector);
    EventManager.dispatch(EventName.FIREFLY_CLEAR_BOARD_ITEM, vectors);
  }

  protected override installWhileOpen(scope: Scope): void {
    const { extraBornEvents, bornActivityDataEvents } = BoardExtraBornController;
    scope.add(playerHooks.energySpent, (cost) => this.onPowerConsume(cost));
    scope.add(extraBornEvents, (board, result) => {
      if (board === BoardType.MAIN && !this.fireflyData.hadSendBottle) {
        this.replaceWithStarterBottle(result);
      }
      return [];
    });
    scope.add(bornActivityDataEvents, (board, producer) =>
      board === BoardType.MAIN && this.decideAndPayForFirefly(producer) ? [FIREFLY] : [],
    );
    scope.add(boardHooks.produced, (board, result) => {
      this.collectFireflies(board, result);
      reportNewBottles(result);
      // The first bottle of a run is saved at once.
      if (result.puts.some(({ item }) => item.itemId === STARTER_BOTTLE)) PlayerManager.forceSync();
    });
    scope.add(boardHooks.refusesStorage, (item) => (isBottle(item) ? 'tips_firefly04' : null));
    // As soon as the player can join a match, its card appears in the row of order cards.
    listen(scope, EventName.FIREFLY_MATCH_VALID, () =>
      EventManager.dispatch(EventName.REFRESH_TASK_TEMP_VIEW),
    );
    this.swarm.scheduleSwarms(scope);
    FireflyMatchController.instance.registerEvent(scope);
  }

  /** Turns spent energy into points of the event's pool. */
  private onPowerConsume(spentEnergy: number): void {
    const ratio = tunables.fireflyEnergyForPoint;
    this.energyLeft += spentEnergy;
    this.fireflyData.addScore(Math.floor(this.energyLeft / ratio));
    this.energyLeft %= ratio;
  }

  private replaceWithStarterBottle(result: BornResult): void {
    const bottle = ItemFactory.createItem(STARTER_BOTTLE);
    if (!bottle) return;
    this.fireflyData.hadSendBottle = true;
    result.bornItem = bottle;
  }

  /**
   * Decides whether a firefly appears with this product. Each firefly costs a point of the event's
   * pool, except for the first one, which is free.
   */
  private decideAndPayForFirefly(producer: ProduceItem): boolean {
    const { fireflyData: data, swarm } = this;
    if (data.hadSendBottle) this.productsSinceBottle++;
    if (!data.hadGift && this.productsSinceBottle >= GIFT_PRODUCT) {
      data.hadGift = true;
      return true;
    }
    const isHost = swarm.hasActiveFirefly(producer);
    if (!isHost && data.scorePool < 1) return false;
    if (!isLucky(isHost ? SWARM_RATE : data.bornRate)) return false;
    data.reduceScore(1);
    if (isHost) {
      data.addEventProduceCount(1);
      data.eventCatchCount++;
      swarm.checkEventOver(EndType.AllCaught);
    }
    return true;
  }

  private collectFireflies(board: BoardData, { activityDatas, bornGrid }: BornResult): void {
    for (const { type, count } of activityDatas) {
      if (type !== BornActivityType.FIREFLY) continue;
      this.addCatchCount(count);
      this.tryAddMatchValue(count);
      fireflyHooks.caught.emit({ from: bornGrid, ...fillBottle(board, count) });
    }
  }

  /** Also announces when the player has caught enough fireflies to join a match. */
  private addCatchCount(count: number): void {
    const { fireflyData: data, canJoinMatch } = this;
    data.catchCount += count;
    if (GameUtils.isTest() || GameUtils.randomInt(10) === 0) {
      playerPorts.report('firefly_get', { pool_score: data.scorePool });
    }
    if (!canJoinMatch && this.canJoinMatch) EventManager.dispatch(EventName.FIREFLY_MATCH_VALID);
  }
}

function reportNewBottles({ puts }: BornResult): void {
  for (const { item } of puts) {
    if (isBottle(item)) playerPorts.report('bottle_get', { bottle_id: item.itemId });
  }
}
