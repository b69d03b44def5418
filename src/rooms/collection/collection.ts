import { ItemHelper } from '../../board/model/item-helper';
import { ChefMergeLineModel, MergelineModel, SummerLineModel } from '../../config/models';
import { tunables } from '../../config/tunables';
import type { Point } from '../../engine';
import { PlayerManager } from '../../player/player-manager';
import { GetType, ResourceType } from '../../player/resource-type';
import { itemsOnNewBoard } from '../../player/user-statistic-data-model';
import { AtlasState, AtlasType } from './atlas-define';

/** A chain of items on a page of the collection. */
export interface ItemAtlasAreaData {
  readonly areaId: string;
  /** Text key of the chain's name. */
  readonly title: string;
  readonly allItemIds: readonly string[];
}

/** The tables with the chains of each collection that has a page. */
const lines = {
  [AtlasType.ITEM]: MergelineModel,
  [AtlasType.CUP]: SummerLineModel,
  [AtlasType.CHEF]: ChefMergeLineModel,
} as const;

export type CollectionType = keyof typeof lines;
export const collectionTypes: readonly CollectionType[] = [
  AtlasType.ITEM,
  AtlasType.CUP,
  AtlasType.CHEF,
];

/**
 * One of the collections: the chains of a board, which of their items the player has found, and the
 * rewards for them.
 */
export class Collection {
  private rows: readonly unknown[] | null = null;
  private cachedChains: readonly ItemAtlasAreaData[] = [];
  private known: ReadonlySet<string> = new Set();

  constructor(readonly type: CollectionType) {}

  /**
   * All chains that the collection shows. Short ones come last, because those are boxes and tools
   * with hardly a second item.
   */
  get chains(): readonly ItemAtlasAreaData[] {
    const rows = lines[this.type].modelsArray;
    if (rows === this.rows) return this.cachedChains;
    const chains = rows
      .filter(({ collectionShow }) => collectionShow > 0)
      .map(({ id, title }) => ({
        areaId: id,
        title,
        allItemIds: ItemHelper.itemConfigsWithLineId(id).map((row) => row.id),
      }));
    const isLong = ({ allItemIds }: ItemAtlasAreaData) => allItemIds.length > 4;
    this.rows = rows;
    this.cachedChains = [...chains.filter(isLong), ...chains.filter((chain) => !isLong(chain))];
    this.known = new Set(itemsOnNewBoard());
    return this.cachedChains;
  }

  /** All chains, first those of which the player has found an item. */
  get chainsKnownFirst(): readonly ItemAtlasAreaData[] {
    const isKnown = (chain: ItemAtlasAreaData) =>
      chain.allItemIds.some((id) => this.stateOf(chain, id) !== AtlasState.INIT);
    const known = new Set(this.chains.filter(isKnown));
    return [...known, ...this.chains.filter((chain) => !known.has(chain))];
  }

  stateOf({ areaId }: ItemAtlasAreaData, itemId: string): AtlasState {
    const { statisticData } = PlayerManager.instance.userData;
    if (statisticData.isNewMergeItemId(itemId)) return AtlasState.INIT;
    const { ids } = statisticData.getAtlasAreaData(this.type, areaId);
    const isPaid = ids.includes(itemId) || this.known.has(itemId);
    return isPaid ? AtlasState.REWARD : AtlasState.UNLOCK;
  }

  /** Whether the chain has a found item whose reward isn't claimed yet. */
  hadReward(chain: ItemAtlasAreaData): boolean {
    return chain.allItemIds.some((id) => this.stateOf(chain, id) === AtlasState.UNLOCK);
  }

  get hasAnyUnclaimedReward(): boolean {
    return this.chains.some((chain) => this.hadReward(chain));
  }

  /**
   * Pays the diamonds for a found item, once. They fly from `from`, a screen position. Returns
   * whether they were paid.
   */
  takeReward(chain: ItemAtlasAreaData, itemId: string, from: Point): boolean {
    if (this.stateOf(chain, itemId) !== AtlasState.UNLOCK) return false;
    const { userData, userResData } = PlayerManager.instance;
    const page = userData.statisticData.getAtlasAreaData(this.type, chain.areaId);
    page.ids.push(itemId);
    const isWhole = chain.allItemIds.every((id) => this.stateOf(chain, id) === AtlasState.REWARD);
    if (isWhole) page.state = AtlasState.REWARD;
    const price = tunables.foundItemDiamonds;
    userResData.addResource(ResourceType.Diamond, price, {
      getType: GetType.Atlas,
      price,
      startWorldPoint: from,
    });
    PlayerManager.sync();
    return true;
  }
}
