/*
 * Uses the warehouse as extra room for the board. The tactics store producer parts while the bot
 * is tidying and take items back when they are useful, whereas the whims store other items or buy
 * a slot. `store` and `buySlot` return undefined if their move isn't possible now, so callers can
 * pass on whatever they found.
 */
import { ItemType } from '../../../src/board/model/item-define';
import { ItemHelper } from '../../../src/board/model/item-helper';
import { ProduceItem } from '../../../src/board/model/produce-item';
import { wareHouse } from '../../../src/board/model/ware-house';
import { PlayerManager } from '../../../src/player/player-manager';
import type { WareHouseGrid } from '../../../src/player/user-unclaimed-item-model';
import { balanceOf, type Cell, MANY_EMPTY_CELLS, mainBoard, NOWHERE } from '../board-snapshot';
import { defineBotFeature, type Move } from '../feature';
import { resourceName } from '../ledger';
import { declareMoves } from '../move-names';
import { visibleNode } from '../visible-nodes';

const named = declareMoves('warehouse', {
  all: ['store', 'take from the warehouse'],
  paying: ['buy a slot'],
});

const unclaimedData = () => PlayerManager.instance.userData.unclaimedData;

export const feature = defineBotFeature((bot) => ({
  // An empty slot yields the amount 0, which `Ledger.add` ignores.
  holdings: () =>
    [...unclaimedData().wareHouseDatas, ...unclaimedData().vipWareHouseDatas].map(
      ({ itemData }) => [itemData?.id ?? '', itemData ? 1 : 0],
    ),
  tactics: {
    // Takes back an item if the board has an equal one, or if there is plenty of room.
    unpack({ emptyCells, free }) {
      const isOfUse = (id: string) =>
        emptyCells > 2 * MANY_EMPTY_CELLS || free.some((one) => one.item.itemId === id);
      const slot = wareHouse.slots.find(({ itemData }) => itemData && isOfUse(itemData.id));
      // With two empty cells, one is still empty after the item has come back.
      return emptyCells >= 2 && slot && takeBack(slot);
    },
    store: ({ isTidying, free }) => isTidying && store(free.find(isProducerPart)),
  },
  whims: [
    () => bot.temperament.pays && buySlot(),
    // Stores an item that an order needs. The game then has to ask before it delivers that item
    // from the warehouse.
    ({ free }) => store(free.find(({ item }) => item.taskNeed)),
    ({ free }) =>
      store(bot.pick(free.filter(({ item }) => item.itemConfig.isCreator === ItemType.Merge))),
  ],
}));

/**
 * Matches items of a produce line that aren't producers themselves yet.
 */
const isProducerPart = ({ item }: Cell): boolean =>
  ItemHelper.isItemProduceLine(item.itemId) && !(item instanceof ProduceItem);

function store(grid: Cell | undefined): Move | undefined {
  // `find` and `pick` may come up with no cell, so that case ends here together with a full
  // warehouse.
  if (!grid || wareHouse.isFull) return undefined;
  return {
    name: named('store'),
    grid,
    byRules: () => wareHouse.storeFromCell(mainBoard(), grid),
    byTouch: (touch) => touch.drag(grid, 'ware_house_entry'),
  };
}

const takeBack = (slot: WareHouseGrid): Move => ({
  name: named('take from the warehouse'),
  byRules: () => wareHouse.returnToBoard(mainBoard(), [slot], NOWHERE),
  async byTouch(touch) {
    const index = unclaimedData().wareHouseDatas.indexOf(slot);
    await touch.tap('ware_house_entry');
    // The shelf is looked up in a callback, because it has to be searched for after the tap on the
    // entry, not when the move is created.
    await touch.tap(() => visibleNode('shelf')?.children[index]);
    await touch.tap('close_btn');
    // The slot object itself shows the result: the move goes on handling windows until the slot
    // has lost its item.
    await touch.handleWindowsUntil(() => !slot.itemData);
  },
});

function buySlot(): Move | undefined {
  const next = wareHouse.nextSlotForSale;
  // A balance equal to the price is enough: 50 buys a slot for 50, but 49 doesn't.
  if (!next || next.price > balanceOf(next.resource)) return undefined;
  return {
    name: named('buy a slot'),
    change: [[resourceName(next.resource), -next.price]],
    byRules: () => wareHouse.buyNextSlotOrExplain(),
    async byTouch(touch) {
      await touch.tap('ware_house_entry');
      await touch.tap(() => visibleNode('shelf')?.children[wareHouse.slots.indexOf(next.slot)]);
      await touch.tap('close_btn');
    },
  };
}
