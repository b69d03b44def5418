import { GameItemOperateData } from '../../src/board/model/game-item-operate-data';
import { ItemType } from '../../src/board/model/item-define';
import { ItemHelper } from '../../src/board/model/item-helper';
import { ResourceItem } from '../../src/board/model/item-kinds';
import { BoxProduceItem, ProduceItem } from '../../src/board/model/produce-item';
import { wareHouse } from '../../src/board/view/screens/warehouse/ware-house';
import { PlayerManager } from '../../src/player/player-manager';
import { ResourceType } from '../../src/player/resource-type';
import { RoomInfoProvider } from '../../src/rooms/model/room-info-provider';
import { energyShop } from './energy-shop';
import type { Move } from './moves';
import { type Pair, type Place, Sight } from './sight';

/** With fewer free cells a player begins to tidy up. */
const CRAMPED = 5;
/** With so many there is room for things that wait elsewhere. */
const ROOMY = 10;

/** Taps in a row before the player looks what can be merged. */
const TAPS = 8;

/**
 * Plays as a person does who likes to see the neighbours happy: hands over what is there, taps for
 * the order that is nearest to its end, and merges what has come, except what somebody waits for.
 */
export class Mind {
  /** Since the last merge. */
  private taps = 0;
  private isMerging = false;
  private isTidying = false;

  /** One thought after the other; the first that finds something to do is done. */
  private readonly thoughts: readonly ((sight: Sight) => Move | null | undefined)[] = [
    deliver,
    build,
    takeBubble,
    (sight) => merge(sight, ({ frees }) => frees),
    collect,
    claim,
    openBox,
    takeBack,
    (sight) => (this.isMerging ? merge(sight, (pair) => isUseful(sight, pair)) : null),
    (sight) => (this.isTidying ? tidy(sight) : null),
    produce,
    (sight) => merge(sight, (pair) => isUseful(sight, pair)),
    refill,
  ];

  /** The next move, or nothing when the player can only wait. */
  decide(): Move | null {
    const sight = new Sight();
    this.isTidying = sight.room < (this.isTidying ? CRAMPED : 2);
    if (this.taps >= TAPS || sight.room < ROOMY) this.isMerging = true;
    for (const thought of this.thoughts) {
      const move = thought(sight);
      if (!move) continue;
      if (move.kind === 'drag') this.taps = 0;
      else if (move.kind === 'tap') {
        this.taps++;
        this.isMerging = false;
      }
      return move;
    }
    return null;
  }
}

const amount = (type: ResourceType): number =>
  PlayerManager.instance.userResData.getResourceByType(type);

/** The best paid one first: two orders may want the same thing. */
function deliver({ orders }: Sight): Move | undefined {
  const [task] = orders
    .filter((one) => one.checkTaskComplete())
    .sort((a, b) => b.configModel.rewardMagicnum - a.configModel.rewardMagicnum);
  return task && { kind: 'deliver', task };
}

function build(): Move | undefined {
  const { mainRoom: room } = RoomInfoProvider;
  if (room.isRoomObjectAllBuilt) return room.nextRoom && { kind: 'nextRoom' };
  const objectId = room.nextToBuildObjectIds().find((id) => room.canRoomObjectBuild(id));
  return objectId ? { kind: 'build', objectId } : undefined;
}

function takeBubble({ board }: Sight): Move | undefined {
  const bubble = board.gameBubbles.find(({ isFree }) => isFree);
  return bubble && { kind: 'freeBubble', bubble };
}

function merge(sight: Sight, isWorthIt: (pair: Pair) => boolean): Move | undefined {
  const pairs = sight.pairs().filter((pair) => {
    const used = pair.frees ? 1 : 2;
    return sight.spare(pair.grid.item.itemId) >= used && isWorthIt(pair);
  });
  const [best] = pairs.sort((a, b) => b.grid.item.itemConfig.lv - a.grid.item.itemConfig.lv);
  return best && { kind: 'drag', grid: best.grid, to: best.to };
}

/** Things above what anybody asks for are only made for want of room. */
function isUseful({ wanted, room }: Sight, { grid: { item } }: Pair): boolean {
  const { ownchain, lv, isCreator } = item.itemConfig;
  if (item instanceof BoxProduceItem) return false;
  if (isCreator !== ItemType.Merge || room < CRAMPED) return true;
  const levels = [...wanted.keys()]
    .map((id) => ItemHelper.itemConfigForId(id))
    .filter((row) => row?.ownchain === ownchain)
    .map((row) => row?.lv ?? 0);
  return lv < Math.max(4, ...levels);
}

/** Small change is merged first, as long as there is room for it. */
function collect({ free, room }: Sight): Move | undefined {
  const grid = free.find(({ item }) => {
    if (!(item instanceof ResourceItem)) return false;
    const isPower = item.resType === ResourceType.Power;
    if (isPower) return amount(ResourceType.Power) < 5 || room < CRAMPED;
    return room < ROOMY || item.itemConfig.lv > 2;
  });
  return grid && { kind: 'tap', grid };
}

function claim({ room }: Sight): Move | undefined {
  const [first] = PlayerManager.instance.userData.unclaimedData.unclaimedItemData.datas;
  return first && room > CRAMPED ? { kind: 'claim', itemId: first.itemId } : undefined;
}

function openBox({ free, board, room }: Sight): Move | undefined {
  const boxes = free.filter(({ item }) => item instanceof BoxProduceItem);
  const open = boxes.find(({ item }) => item instanceof ProduceItem && item.canProduce);
  if (open && room > 2) return { kind: 'tap', grid: open };
  const isBusy = boxes.some(({ item }) => item instanceof BoxProduceItem && item.isUnlocking);
  const grid = boxes.find(({ item }) => new GameItemOperateData(board, item).isLockUpBox);
  return grid && !isBusy ? { kind: 'openBox', grid } : undefined;
}

/** What has found its like, or is wanted, comes back from the warehouse. */
function takeBack({ room, free }: Sight): Move | undefined {
  if (room < 2) return undefined;
  const slot = wareHouse.slots.find(
    ({ itemData }) =>
      itemData && (room > 2 * ROOMY || free.some(({ item }) => item.itemId === itemData.id)),
  );
  return slot && { kind: 'takeBack', slot };
}

/** Makes room: parts of producers go to the warehouse, and the least of what nobody wants is sold. */
function tidy(sight: Sight): Move | undefined {
  const merged = merge(sight, ({ grid }) => !(grid.item instanceof BoxProduceItem));
  if (merged) return merged;
  const isPart = ({ item }: Place) =>
    ItemHelper.isItemProduceLine(item.itemId) && !(item instanceof ProduceItem);
  const part = wareHouse.isFull ? undefined : sight.free.find(isPart);
  if (part) return { kind: 'store', grid: part };
  const chains = new Set([...sight.wanted.keys()].map(chainOf));
  const isWanted = ({ item }: Place) => Number(chains.has(chainOf(item.itemId)));
  const [least] = sight.free
    .filter(
      ({ item }) => !ItemHelper.isItemProduceLine(item.itemId) && sight.spare(item.itemId) > 0,
    )
    .filter(({ item }) => new GameItemOperateData(sight.board, item).canBeSell)
    .sort((a, b) => isWanted(a) - isWanted(b) || a.item.itemConfig.lv - b.item.itemConfig.lv);
  return least && { kind: 'sell', grid: least };
}

const chainOf = (itemId: string): string => ItemHelper.itemConfigForId(itemId)?.ownchain ?? '';

/** Taps for the order that lacks least; while its producer rests, for the next one. */
function produce(sight: Sight): Move | undefined {
  if (sight.room === 0) return undefined;
  const producers = sight.free.filter(
    ({ item }) =>
      item instanceof ProduceItem &&
      !(item instanceof BoxProduceItem) &&
      item.canProduce &&
      item.itemConfig.energyUse <= amount(ResourceType.Power),
  );
  const wishes = sight.orders
    .map(({ taskItems }) => taskItems.filter(({ isComplete }) => !isComplete))
    .map((items) => items.map(({ goodId }) => ({ goodId, missing: sight.missing(goodId) })))
    .map((items) => ({ items, sum: items.reduce((sum, one) => sum + one.missing, 0) }))
    .sort((a, b) => a.sum - b.sum)
    .flatMap(({ items }) => items);
  for (const { goodId } of wishes) {
    const chain = chainOf(goodId);
    const grid = producers.find(({ item }) =>
      ItemHelper.produceEntries(item.itemConfig).some(({ id }) =>
        ItemHelper.isItemFromLine(id, chain),
      ),
    );
    if (grid) return { kind: 'tap', grid };
  }
  return undefined;
}

function refill(): Move | undefined {
  const { price } = energyShop();
  const isEmpty = amount(ResourceType.Power) < 1;
  return isEmpty && price >= 0 && price <= amount(ResourceType.Diamond)
    ? { kind: 'refill' }
    : undefined;
}
