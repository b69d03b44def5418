import type { BaseItem } from '../../board/model/base-item';
import { BoardController } from '../../board/model/board-controller';
import { BoardType } from '../../board/model/game-board-define';
import type { GameBoardGrid } from '../../board/model/game-board-grid';
import { FireflyPayload } from '../../board/model/item-payload';
import type { MergeResult } from '../../board/model/merge-items';
import { boardHooks } from '../../board/model/ports';
import { DisappearProduceItem, ProduceItem } from '../../board/model/produce-item';
import { tunables } from '../../config/tunables';
import { EventManager } from '../../core/event-manager';
import { GameUtils } from '../../core/game-utils';
import type { Scope } from '../../core/port';
import { TickManager } from '../../core/tick-manager';
import { PlayerManager } from '../../player/player-manager';
import { playerPorts } from '../../player/ports';
import { repeatEvery } from '../common/listen';
import { eventPorts } from '../common/ports';
import { FireflyData } from './firefly-data';
import { FireflyEventOverEvent, FireflyEventStartEvent } from './firefly-define';

/** Producers of this item chain never get a swarm of fireflies. */
const EXCLUDED_LINE = '20007';
/** Seconds between two checks whether a swarm of fireflies can settle on a producer. */
const CHECK_INTERVAL = 60;

/** Why a swarm has left. The numbers go into reports. */
export enum EndType {
  TimeUp = 1,
  AllCaught = 2,
}

const mainBoardCells = (): readonly GameBoardGrid[] =>
  BoardController.boardDatas.get(BoardType.MAIN)?.gameBoard.boardGrids ?? [];

const canHost = (item: BaseItem | null): item is ProduceItem =>
  item instanceof ProduceItem &&
  !(item instanceof DisappearProduceItem) &&
  item.itemConfig.energyUse > 0 &&
  item.itemConfig.ownchain !== EXCLUDED_LINE;

/** When a producer with a swarm is merged, the swarm moves to the merged producer. */
function moveToMergedItem({ dragItem, targetItem, newItem }: MergeResult): void {
  if (!canHost(newItem)) return;
  newItem.payload.firefly = dragItem.payload.firefly ?? targetItem.payload.firefly;
}

/**
 * When the pool is rich, a swarm settles on one producer. About every second product of this
 * producer then releases a firefly. In `inEventTime`, `triggerEvent` and similar names, an event is
 * a swarm, not the live event.
 */
export class Swarm {
  /**
   * Whether the end of a swarm still has to be reported. A swarm may have ended while the game was
   * closed.
   */
  private isOn = false;
  /**
   * Seconds until the game checks whether a new swarm is due. The end of a swarm sets this to 0, so
   * that the check follows at once.
   */
  private untilCheck = 0;

  /** `runLeft` returns the seconds until the event closes. */
  constructor(private readonly runLeft: () => number) {}

  /** Whether a swarm is out. */
  get inEventTime(): boolean {
    return FireflyData.current.lastEventTimes + tunables.swarmSeconds > TickManager.timestamp;
  }
  /** Whether a swarm is out and can still release fireflies. */
  get isEventValid(): boolean {
    return this.inEventTime && FireflyData.current.canSwarmReleaseMore();
  }

  hasActiveFirefly({ payload }: BaseItem): boolean {
    return (payload.firefly?.inEvent ?? false) && this.isEventValid;
  }

  scheduleSwarms(scope: Scope): void {
    const hasHost = mainBoardCells().some(({ item }) => item?.payload.hasFirefly);
    this.isOn = hasHost || this.isEventValid || FireflyData.current.eventCatchCount > 0;
    this.untilCheck = 0;
    this.endOrStartSwarm();
    scope.add(boardHooks.merged, moveToMergedItem);
    repeatEvery(scope, 1, () => this.endOrStartSwarm());
  }

  checkTriggerEvent(): void {
    const now = Math.floor(TickManager.timestamp);
    const { lastEventTimes, scorePool } = FireflyData.current;
    const isDue =
      !this.inEventTime &&
      TickManager.loginTimestamp + tunables.swarmLoginPause < now &&
      lastEventTimes + tunables.swarmPause < now &&
      scorePool >= tunables.swarmPool &&
      this.runLeft() >= tunables.swarmSeconds;
    const isWatched =
      BoardController.curBoardType === BoardType.MAIN && eventPorts.isBoardWatched();
    if (isDue && isWatched) this.triggerEvent();
  }

  /** Lets a swarm of fireflies settle on a random producer. */
  triggerEvent(): void {
    // Producers that wait for their refill are left out, because they would wait for longer than
    // the swarm stays.
    const hosts = mainBoardCells().filter(
      ({ freeItem }) => canHost(freeItem) && !freeItem.isWaitingForRefill,
    );
    const nearlyEmpty = hosts.filter(({ item }) => {
      const { produceCount } = item as ProduceItem;
      return produceCount > 0 && produceCount <= tunables.swarmLowItemCount;
    });
    const isLow = GameUtils.randomInt(0, 100) < tunables.swarmLowChance && nearlyEmpty.length > 0;
    const choices = isLow ? nearlyEmpty : hosts;
    const grid = choices[GameUtils.randomInt(choices.length)];
    if (!grid?.item) return;

    const data = FireflyData.current;
    const now = Math.floor(TickManager.timestamp);
    this.checkEventOver();
    grid.item.payload.firefly = new FireflyPayload(now + tunables.swarmSeconds);
    data.startSwarm(now);
    this.isOn = true;
    PlayerManager.sync();
    playerPorts.report('firefly_event_start', {
      pool_score: data.scorePool,
      item_type: isLow ? 2 : 1,
    });
    EventManager.dispatch(FireflyEventStartEvent, grid.vector);
  }

  /** Ends the swarm if its time is up or all its fireflies are caught. The live event continues. */
  checkEventOver(endType = EndType.TimeUp): void {
    if (!this.isOn || this.isEventValid) return;
    const data = FireflyData.current;
    playerPorts.report('firefly_event_end', {
      pool_score: data.scorePool,
      end_type: endType,
      get_num: data.eventCatchCount,
    });
    data.eventCatchCount = this.untilCheck = 0;
    this.removeFromBoard();
    PlayerManager.sync();
    EventManager.dispatch(FireflyEventOverEvent);
  }

  removeFromBoard(): void {
    this.isOn = false;
    for (const { item } of mainBoardCells()) item?.payload.clearFirefly();
  }

  private endOrStartSwarm(): void {
    this.checkEventOver();
    if (--this.untilCheck > 0) return;
    this.checkTriggerEvent();
    this.untilCheck = CHECK_INTERVAL;
  }
}
