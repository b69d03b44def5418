import type { SavedRunId } from '../../../activities/activity-controller';
import type { BaseItem } from '../../../board/model/base-item';
import { announceChangeAndDiscoveries } from '../../../board/model/board-change';
import type { BoardData } from '../../../board/model/board-data';
import type { BoardType } from '../../../board/model/game-board-define';
import type { GameBoardGrid } from '../../../board/model/game-board-grid';
import { GridChangeSource } from '../../../board/model/item-define';
import type { MergeResult } from '../../../board/model/merge-items';
import { boardHooks, cellPositions, orders } from '../../../board/model/ports';
import type { TunableName } from '../../../config/tunable-ids';
import { tunables } from '../../../config/tunables';
import { EventManager } from '../../../core/event-manager';
import type { EventArgs, GameEvent } from '../../../core/event-name';
import { hook, type Scope } from '../../../core/port';
import { TickManager } from '../../../core/tick-manager';
import { type Point, random } from '../../../engine';
import { passOf } from '../../../passcard/model/pass-card-controller';
import { PlayerManager } from '../../../player/player-manager';
import { playerPorts, type ReportValue } from '../../../player/ports';
import { ResourceType } from '../../../player/resource-type';
import { pbMsg } from '../../../protocol/messages';
import type { ShownChange } from '../../../ui/status/status-bar-view-controller';
import { EventController } from '../event-controller';
import { Binge } from './binge';
import { type Carriers, PayloadForm, payloadBoards } from './carriers';

/** The names of all game events whose listeners get exactly these arguments. */
type EventWith<Args extends unknown[]> = {
  [Name in GameEvent]: EventArgs<Name> extends Args
    ? Args extends EventArgs<Name>
      ? Name
      : never
    : never;
}[GameEvent];

type PayloadTunable = TunableName extends infer Name
  ? Name extends `butterfly${infer Rest}`
    ? Rest
    : never
  : never;

export interface PayloadSettings {
  readonly record: 'balloonData' | 'butterFlyData';
  /**
   * Name of the event's pass. The names of the event's tunable numbers begin with the same word.
   */
  readonly pass: 'balloon' | 'butterfly';
  /** The picture of the event points that fly to the pass, and their path. */
  readonly flight: Pick<ShownChange, 'prefabName' | 'arc'>;
  readonly bingeComeEvent: EventWith<[board: BoardType]>;
  readonly bingeOverEvent: EventWith<[]>;
  /**
   * Sent when the rare event points on an item turn into normal ones. `vector` is the position of
   * the item's cell. It is missing if the points of all items have been removed.
   */
  readonly typeChangedEvent: EventWith<[vector?: Point]>;
}

/**
 * Why the player has got the event points that an item carried. The numbers are used in analytics
 * reports.
 */
export enum CollectReason {
  Merge = 1,
  Sale = 2,
  Order = 3,
  Tool = 4,
}

/**
 * An item that has been used or removed, and the cell that contained it. The cell is null if the
 * item was in the warehouse.
 */
export interface Leaving {
  readonly item: BaseItem;
  readonly from: GameBoardGrid | null;
}

export interface Gain {
  readonly points: number;
  /** Whether these are the increased points of a rare balloon or butterfly. */
  readonly isRare: boolean;
}

const FIRST_POOL = 50;
/**
 * The item level at which `ItemRateBase` applies unchanged. Each level below it lowers the chance
 * that the item gets event points, by `ItemRateStep`.
 */
const BASE_LEVEL = 6;
/** The share of the most frequent analytics reports that is actually sent. */
const SAMPLE = 0.1;

const reasons: Partial<Record<GridChangeSource, CollectReason>> = {
  [GridChangeSource.SALE]: CollectReason.Sale,
  [GridChangeSource.TAKE]: CollectReason.Order,
};

/**
 * An event whose points are attached to items. A merge may put event points (a payload) on the new
 * item, and the event's pass gets them when the item is used, sold or merged. The points are paid
 * from a pool, which grows with the energy that the player spends. So luck decides when points
 * appear, but not how many.
 */
export abstract class PayloadEventController extends EventController {
  abstract readonly settings: PayloadSettings;
  abstract readonly carriers: Carriers;
  readonly binge = new Binge(this);
  /** Hooks for the event's screens. */
  readonly hooks = {
    born: hook<(grid: GameBoardGrid, form: PayloadForm) => void>('payload.born'),
    collected: hook<(gain: Gain) => void>('payload.collected'),
    bingeEnding: hook('payload.bingeEnding'),
  };

  /**
   * Called when an item with rare event points was used, sold or merged. Returns the points that
   * the player gets for it. `at` is the cell where that happened, or null for an item in the
   * warehouse.
   */
  protected abstract decideRareGain(
    leaving: Leaving,
    reason: CollectReason,
    at: GameBoardGrid | null,
  ): Gain;
  /**
   * Reports that an item has got rare event points. Called before the pool pays for them, so the
   * report contains the pool as it was.
   */
  protected abstract reportRareBorn(item: BaseItem): void;
  protected reportRareExpired(_item: BaseItem): void {}

  get record(): pbMsg.ButterFlyData {
    return PlayerManager.instance.userData.activityData[this.settings.record];
  }

  get activityId(): SavedRunId {
    return this.record.activityId;
  }

  payloadTunable(name: PayloadTunable): number {
    return tunables[`${this.settings.pass}${name}`];
  }

  /** Returns the chance, in percent, that the new item of a merge gets event points. */
  payloadPercentChance(board: BoardData, { itemConfig: { lv, mergeTarget } }: BaseItem): number {
    const isWanted = orders.getAllNeedItemIds(board.boardType).includes(mergeTarget);
    const poolRate = this.record.scorePool / this.payloadTunable('PoolScoreFactor');
    const itemRate =
      this.payloadTunable('ItemRateBase') - this.payloadTunable('ItemRateStep') * (BASE_LEVEL - lv);
    const taskRate = isWanted ? this.payloadTunable('TaskRate') : 0;
    return floorToHundredths(this.payloadTunable('BaseRate') + poolRate + itemRate + taskRate);
  }

  protected beginRun(activityId: string): void {
    this.resetRecord({ activityId, scorePool: FIRST_POOL });
    this.removeAllPayloads();
  }

  /**
   * Removes all event points that are still on items. The event's pass pays out its rewards itself.
   */
  protected wrapUpRun(): void {
    this.resetRecord({});
    this.removeAllPayloads();
  }

  protected override installWhileOpen(scope: Scope): void {
    scope.add(boardHooks.energySpent, (cost) => this.onEnergyCost(cost));
    scope.add(boardHooks.merging, (board, made) => this.onBoardMergeAction(board, made));
    scope.add(boardHooks.merged, (result) => {
      const newForm = this.carriers.carriedFormOf(result.newItem);
      this.collectFromMerged(result);
      if (newForm) this.hooks.born.emit(result.targetGrid, newForm);
    });
    scope.add(boardHooks.itemLeft, (item, from, source) => {
      // `collectFromMerged` collects the event points of the two merged items together, as soon as
      // the new item exists.
      if (source === GridChangeSource.MERGE) return;
      const reason = from ? (reasons[source] ?? CollectReason.Tool) : CollectReason.Merge;
      this.collectPayloads([{ item, from }], reason, from);
    });
    scope.add(boardHooks.payloadExpired, (item, payload) => {
      if (payload === this.carriers.payloadOf(item)) this.refundPoolForPayload(item);
    });
    this.binge.scheduleBinges(scope);
  }

  protected reportWithPoolScore(name: string, values: Readonly<Record<string, ReportValue>>): void {
    playerPorts.report(name, { pool_score: this.record.scorePool, ...values });
  }

  protected reportSampleOfCollected(item: BaseItem, reason: CollectReason, points: number): void {
    if (random.next() >= SAMPLE) return;
    this.reportWithPoolScore('butterfly_com_lose', {
      lose_type: reason,
      get_num: points,
      item_id: item.itemId,
    });
  }

  private resetRecord(record: Partial<pbMsg.ButterFlyData>): void {
    PlayerManager.instance.userData.activityData[this.settings.record] =
      pbMsg.ButterFlyData.create(record);
  }

  /** Removes the event points from all items, on the boards and in the warehouse. */
  private removeAllPayloads(): void {
    const { carriers, settings } = this;
    for (const board of carriers.boards) {
      const left = carriers.carriersOn(board);
      for (const { item } of left) carriers.removePayload(item);
      if (left.length > 0) announceChangeAndDiscoveries(board);
    }
    carriers.removePointsFromWarehouse();
    EventManager.dispatch(settings.typeChangedEvent);
  }

  // ---- new payloads ----

  /** Adds points to the event's pool for the energy that the player has spent. */
  onEnergyCost(spentEnergy: number): void {
    this.record.scorePool += floorToHundredths(spentEnergy / this.payloadTunable('EnergyFactor'));
  }

  /** Decides whether `made`, the new item of a merge, gets event points. */
  private onBoardMergeAction(board: BoardData, made: BaseItem): void {
    const { carriers, record } = this;
    const worth = carriers.payloadPointsFor(made);
    if (worth <= 0 || !payloadBoards.includes(board.boardType)) return;
    // The first event points of a run are certain and cost the pool nothing, because they show the
    // player what the event is about.
    if (!record.send) {
      record.send = true;
      carriers.putPayloadOn(made, PayloadForm.Normal);
      return;
    }
    if (random.next() >= this.payloadPercentChance(board, made) / 100) return;

    const isRare = this.canGetRarePayload(board, made);
    if (isRare) {
      this.reportRareBorn(made);
      record.lastColorTs = Math.floor(TickManager.timestamp);
    } else if (random.next() < SAMPLE) {
      this.reportWithPoolScore('butterfly_get', { use_score: worth, item_id: made.itemId });
    }
    record.scorePool -= worth;
    carriers.putPayloadOn(made, isRare ? PayloadForm.Rare : PayloadForm.Normal);
  }

  private canGetRarePayload(board: BoardData, made: BaseItem): boolean {
    const { carriers, record } = this;
    return (
      made.itemConfig.lv >= this.payloadTunable('RareLevel') &&
      !made.isTopOfTheLine &&
      record.scorePool >= this.payloadTunable('RareScore') &&
      TickManager.timestamp - record.lastColorTs >= this.payloadTunable('RareInterval') &&
      carriers.carriersOn(board, PayloadForm.Rare).length === 0
    );
  }

  /**
   * Called when an item's rare event points have expired, just before they turn into normal ones.
   * If the item is on a board, their price returns to `scorePool`, from which new event points are
   * paid.
   */
  private refundPoolForPayload(item: BaseItem): void {
    const { carriers } = this;
    const cell = carriers.boards
      .flatMap((board) => carriers.carriersOn(board, PayloadForm.Rare))
      .find((one) => one.item === item);
    if (!cell) return;
    this.reportRareExpired(item);
    this.record.scorePool += carriers.payloadPointsFor(item);
    PlayerManager.sync();
    EventManager.dispatch(this.settings.typeChangedEvent, cell.grid.vector);
  }

  // ---- collecting ----

  private collectFromMerged({ dragItem, dragGrid, targetItem, targetGrid }: MergeResult): void {
    const both = [
      { item: dragItem, from: dragGrid },
      { item: targetItem, from: targetGrid },
    ];
    this.collectPayloads(both, CollectReason.Merge, targetGrid);
  }

  /**
   * Collects the event points of these items. The points of normal payloads fly to the pass as one
   * sum, and those of a rare payload follow.
   */
  private collectPayloads(
    all: readonly Leaving[],
    reason: CollectReason,
    at: GameBoardGrid | null,
  ): void {
    const gains = all
      .filter(({ item }) => this.carriers.carriedFormOf(item))
      .map((leaving) => this.reportAndChargeGain(leaving, reason, at));
    for (const isRare of [false, true]) {
      const points = gains.reduce((sum, one) => sum + (one.isRare === isRare ? one.points : 0), 0);
      if (points <= 0) continue;
      passOf(this.settings.pass).addExpAndUplevel(points, {
        resourceType: ResourceType.Rose,
        animationPoint: at ? cellPositions.worldPointOf(at) : cellPositions.wareHouseButtonPoint(),
        ...this.settings.flight,
        butterFlyType: Number(isRare),
      });
      this.hooks.collected.emit({ points, isRare });
    }
  }

  private reportAndChargeGain(
    leaving: Leaving,
    reason: CollectReason,
    at: GameBoardGrid | null,
  ): Gain {
    const { item } = leaving;
    const worth = this.carriers.payloadPointsFor(item);
    if (this.carriers.carriedFormOf(item) !== PayloadForm.Rare) {
      this.reportSampleOfCollected(item, reason, worth);
      return { points: worth, isRare: false };
    }
    const gain = this.decideRareGain(leaving, reason, at);
    // When the rare event points were put on the item, the pool paid only the price of normal ones
    // (`worth`). If the player now gets more than that, the pool pays the difference.
    this.record.scorePool -= Math.max(gain.points - worth, 0);
    return gain;
  }
}

const floorToHundredths = (value: number): number => Math.floor(value * 100) / 100;
