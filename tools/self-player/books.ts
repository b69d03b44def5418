import { BoardController } from '../../src/board/model/board-controller';
import { BoardType } from '../../src/board/model/game-board-define';
import { ItemHelper } from '../../src/board/model/item-helper';
import { DisappearProduceItem, ProduceItem } from '../../src/board/model/produce-item';
import { LevelModel } from '../../src/config/models';
import { PlayerManager } from '../../src/player/player-manager';
import { ResourceType } from '../../src/player/resource-type';
import { RoomInfoProvider } from '../../src/rooms/model/room-info-provider';
import { roomPuzzles } from '../../src/rooms/puzzle/room-puzzles';
import { TaskRewardType } from '../../src/tasks/task-interface';
import { energyShop } from './energy-shop';
import { dispatch, type Move, type MoveTable } from './moves';
import type { World } from './world';

/** Amounts by name: resources, and things by their ids wherever they are. */
export type Ledger = Map<string, number>;

const resources = [
  ResourceType.Star,
  ResourceType.Power,
  ResourceType.Diamond,
  ResourceType.Coin,
  ResourceType.Exp,
];
const nameOf = (type: ResourceType): string => ResourceType[type];

export function add(ledger: Ledger, name: string, amount: number): Ledger {
  const sum = (ledger.get(name) ?? 0) + amount;
  if (sum === 0) ledger.delete(name);
  else ledger.set(name, sum);
  return ledger;
}

/** All that the player owns. */
export function owned(): Ledger {
  const { resData, unclaimedData } = PlayerManager.instance.userData;
  const ledger: Ledger = new Map();
  for (const type of resources) add(ledger, nameOf(type), resData.getResourceByType(type));
  const grids = BoardController.boardDatas.get(BoardType.MAIN)?.gameBoard.boardGrids ?? [];
  for (const { item } of grids) if (item) add(ledger, item.itemId, 1);
  for (const { itemData } of [
    ...unclaimedData.wareHouseDatas,
    ...unclaimedData.vipWareHouseDatas,
  ]) {
    if (itemData) add(ledger, itemData.id, 1);
  }
  const { datas } = unclaimedData.unclaimedItemData;
  for (const { itemId, count } of datas) add(ledger, itemId, count);
  return ledger;
}

export function difference(after: Ledger, before: Ledger): Ledger {
  const change: Ledger = new Map(after);
  for (const [name, amount] of before) add(change, name, -amount);
  return change;
}

/** What a move is to change, read from the tables and from what the player sees before it. */
interface Promised {
  readonly change: Ledger;
  /** Things that chance decides about: how many at least and at most, and which can come. */
  readonly chance?: {
    readonly least: number;
    readonly most: number;
    readonly ids: readonly string[];
  };
}

const just = (...entries: readonly (readonly [string, number])[]): Promised => {
  const change: Ledger = new Map();
  for (const [name, amount] of entries) add(change, name, amount);
  return { change };
};

/** May come along with a great merge. */
const GIFT_STAR = '10225';
const LOWEST_WITH_GIFT = 8;
/** What a bubble leaves behind. */
const STARDUST = '10215';

const promises: MoveTable<Promised> = {
  tap({ grid: { freeItem: item } }) {
    if (!item) return just();
    const { itemId, itemConfig } = item;
    if (!(item instanceof ProduceItem)) {
      return just([itemId, -1], [nameOf(itemConfig.useRestype), itemConfig.useResnum]);
    }
    const isLast = item instanceof DisappearProduceItem && item.produceCount === 1;
    const ids = ItemHelper.produceEntries(itemConfig).map(({ id }) => id);
    return {
      ...just([nameOf(ResourceType.Power), -itemConfig.energyUse], [itemId, isLast ? -1 : 0]),
      chance: { least: 1, most: 1, ids },
    };
  },
  drag({ grid: { freeItem: item }, to: { item: target } }) {
    if (!item || item.itemId !== target?.itemId) return just();
    const { mergeTarget } = item.itemConfig;
    const { lv = 0 } = ItemHelper.itemConfigForId(mergeTarget) ?? {};
    const most = Number(lv >= LOWEST_WITH_GIFT);
    return {
      ...just([item.itemId, -2], [mergeTarget, 1]),
      chance: { least: 0, most, ids: [GIFT_STAR] },
    };
  },
  deliver: ({ task }) =>
    just(
      ...task.taskItems.map(({ goodId }) => [goodId, -1] as const),
      ...task.rewardItems.flatMap(({ type, count, goodId }) => {
        if (type === TaskRewardType.RewardStar)
          return [[nameOf(ResourceType.Star), count]] as const;
        return type === TaskRewardType.RewardGood && goodId ? [[goodId, count] as const] : [];
      }),
    ),
  build({ objectId }) {
    const { mainRoom: room } = RoomInfoProvider;
    const object = room.objects.find(({ id }) => id === objectId);
    const gift = room.getNextBuildRewardItemId();
    return just(
      [nameOf(ResourceType.Star), -(object?.unlockMagicnum ?? 0)],
      [nameOf(ResourceType.Exp), object?.xpreward ?? 0],
      ...(gift ? [[gift, 1] as const] : []),
    );
  },
  sell: ({ grid: { item } }) =>
    just(
      [item?.itemId ?? '', -1],
      [nameOf(ResourceType.Star), Math.max(0, item?.itemConfig.sellPrice ?? 0)],
    ),
  refill: () =>
    just(
      [nameOf(ResourceType.Power), energyShop().refill],
      [nameOf(ResourceType.Diamond), -energyShop().price],
    ),
  freeBubble: ({ bubble }) => just([bubble.item.itemId, 1]),
  openBox: () => just(),
  store: () => just(),
  takeBack: () => just(),
  claim: () => just(),
  nextRoom: () => just(),
};

/** What also changes by itself. */
interface Moment {
  readonly owned: Ledger;
  readonly level: number;
  /** Ids of those that float over the board. */
  readonly bubbles: readonly string[];
  readonly roomId: string;
  readonly isPuzzled: boolean;
}

const now = (): Moment => ({
  owned: owned(),
  level: PlayerManager.instance.userData.level,
  bubbles: (BoardController.boardDatas.get(BoardType.MAIN)?.gameBubbles ?? []).map(({ id }) => id),
  roomId: RoomInfoProvider.mainRoom.roomId,
  isPuzzled: roomPuzzles.hasUnfinishedPuzzle,
});

/** Milliseconds in which a point of energy comes back. */
const A_POINT = 120_000;
const PUZZLE_STARS = 40;

/** Every gain and loss needs a reason, or something was lost or paid twice. */
export class Books {
  private last = now();
  private saved = this.last;
  /** Since then no energy has come by itself, in the world's milliseconds. */
  private tired: number;
  private tiredWhenSaved: number;

  constructor(private readonly world: World) {
    this.tired = this.tiredWhenSaved = world.now;
  }

  /** The app keeps this state. */
  save(): void {
    this.saved = now();
    this.tiredWhenSaved = this.tired;
  }

  /** The app was opened anew: all is as it was saved last, but for what time has brought. */
  reopen(): Ledger {
    this.last = this.saved;
    this.tired = this.tiredWhenSaved;
    return this.close();
  }

  /** To be called before the move; its answer after it tells what can't be explained. */
  expect(move: Move): () => Ledger {
    const { change, chance } = dispatch(promises, move);
    const opened = move.kind === 'freeBubble' ? move.bubble.id : '';
    return () => {
      const open = this.close(change, opened);
      if (!chance) return open;
      let came = 0;
      for (const id of chance.ids) {
        while (came < chance.most && (open.get(id) ?? 0) > 0) {
          add(open, id, -1);
          came++;
        }
      }
      return came < chance.least ? add(open, 'nothing came', 1) : open;
    };
  }

  /** What changed since the last time, without what time and `change` explain. */
  close(change: Ledger = new Map(), opened = ''): Ledger {
    const { last } = this;
    const next = now();
    this.last = next;
    const open = difference(next.owned, last.owned);
    for (const [name, amount] of change) add(open, name, -amount);
    for (let { level } = last; level < next.level; level++) {
      const row = LevelModel.getModelById(String(level)) ?? LevelModel.modelsArray.at(-1);
      add(open, nameOf(ResourceType.Exp), row?.needxp ?? 0);
      for (const id of row?.reward ?? []) add(open, id, -1);
    }
    const burst = last.bubbles.filter((id) => id !== opened && !next.bubbles.includes(id));
    add(open, STARDUST, -burst.length);
    const star = nameOf(ResourceType.Star);
    // The puzzles of a room begin with stars enough for them.
    const isForPuzzles = last.isPuzzled || next.isPuzzled || last.roomId !== next.roomId;
    if (isForPuzzles && (next.owned.get(star) ?? 0) <= PUZZLE_STARS) open.delete(star);
    this.countEnergy(open);
    return open;
  }

  private countEnergy(open: Ledger): void {
    const power = nameOf(ResourceType.Power);
    const gain = open.get(power) ?? 0;
    if (gain > 0 && gain <= (this.world.now - this.tired) / A_POINT + 1) {
      open.delete(power);
      this.tired = Math.min(this.tired + gain * A_POINT, this.world.now);
    }
  }
}

export const tell = (ledger: Ledger): string =>
  [...ledger].map(([name, amount]) => `${name} ${amount > 0 ? '+' : ''}${amount}`).join(', ');
