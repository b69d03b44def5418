import { levelOnePiecesIn } from '../../../content/tables/economy';
import { itemKind, orderKind } from '../../../content/tables/kinds';
import type { ItemRow } from '../../../content/tables/rows';
import type { TableSet } from './table-set';

/**
 * Checks that no order asks for an item that players can't make yet. A producer that players
 * already have gives any number of items. Without a producer, a chain can only be merged as far as
 * the pieces allow that were on the board at the start or came from earlier orders.
 */
export function checkOrders(set: TableSet): void {
  const { mainTasks = [], smartTasks = [], mainboards = [] } = set.tables;
  const available = new AvailablePieces(set.tables.mergeItems ?? []);
  for (const { item } of mainboards) available.addItem(String(item));

  const smart = smartTasks.toSorted((a, b) => (a.unlockCount ?? 0) - (b.unlockCount ?? 0));
  let next = 0;
  const checkSmart = (delivered: number) => {
    for (let row = smart[next]; row && (row.unlockCount ?? 0) <= delivered; row = smart[++next]) {
      check('smartTasks', row);
    }
  };
  const check = (
    table: 'mainTasks' | 'smartTasks',
    row: { readonly id?: string | null; readonly taskItems?: readonly string[] | null },
  ) => {
    for (const item of row.taskItems ?? []) {
      if (available.canMake(item)) continue;
      const advice =
        'Let an earlier order reward more parts of its producer, or move this order back';
      set.report(
        table,
        row,
        `it asks for "${item}", which players can't make yet when the order appears`,
        advice,
      );
    }
  };

  mainTasks.forEach((row, delivered) => {
    checkSmart(delivered);
    check('mainTasks', row);
    for (const item of row.rewardItems ?? []) available.addItem(item);
  });
  checkSmart(Number.POSITIVE_INFINITY);

  const once = mainTasks.filter(
    ({ taskType, taskgroup }) => (taskType ?? orderKind.main) === orderKind.main && !taskgroup,
  ).length;
  for (const row of smart) {
    if ((row.unlockCount ?? 0) <= once) continue;
    const advice = `Use ${once} at most, which is the number of main orders that come only once`;
    set.report(
      'smartTasks',
      row,
      `unlockCount is ${row.unlockCount}, which no player can reach`,
      advice,
    );
  }
}

/** The items that a player has received so far, and what can be made with them. */
class AvailablePieces {
  private readonly items: ReadonlyMap<unknown, ItemRow>;
  /**
   * For each chain, how many pieces of level 1 the player has received. Higher items count as the
   * pieces that they consist of.
   */
  private readonly pieces = new Map<unknown, number>();

  constructor(rows: readonly ItemRow[]) {
    this.items = new Map(rows.map((row) => [row.id, row]));
  }

  addItem(id: string): void {
    const { ownchain, lv } = this.items.get(id) ?? {};
    this.pieces.set(ownchain, (this.pieces.get(ownchain) ?? 0) + levelOnePiecesIn(lv ?? 1));
  }

  canMake(id: string): boolean {
    const wanted = this.items.get(id);
    // A missing item is already reported as a wrong reference.
    if (!wanted || this.hasPiecesFor(wanted)) return true;
    return [...this.items.values()].some(
      (producer) =>
        producer.isCreator === itemKind.producer &&
        this.hasPiecesFor(producer) &&
        producer.createData?.some((entry) => {
          const given = this.items.get(entry.split('_')[0]);
          return given?.ownchain === wanted.ownchain && (given?.lv ?? 0) <= (wanted.lv ?? 0);
        }),
    );
  }

  private hasPiecesFor({ ownchain, lv }: ItemRow): boolean {
    return (this.pieces.get(ownchain) ?? 0) >= levelOnePiecesIn(lv ?? 1);
  }
}
