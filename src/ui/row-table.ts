import type { Node, Prefab } from '../engine';
import type { PLTableView } from './pl-table-view';
import { TableViewCell } from './table-view-cell';

class Row<Item> extends TableViewCell {
  constructor(
    node: Node,
    readonly fill: (item: Item) => void,
  ) {
    super();
    this.addContent(node);
  }
}

/**
 * Turns `table` into a list whose rows all come from one prefab. Returns a function that shows the
 * given items in the list. `bind` is called once for each new row, and returns the function that
 * fills this row with an item.
 */
export function createTableFiller<Item>(
  table: PLTableView,
  prefab: Prefab,
  rowHeight: number | ((item: Item) => number),
  bind: (row: Node) => (item: Item) => void,
): (items: readonly Item[]) => void {
  let shown: readonly Item[] = [];
  const makeRow = () => {
    const node = prefab.instantiate();
    return new Row(node, bind(node));
  };
  table.dataSource = {
    tableViewNumberOfCells: () => shown.length,
    tableViewHeightForCellAtIndex: (_, index) =>
      typeof rowHeight === 'number' ? rowHeight : rowHeight(shown[index] as Item),
    tableViewCellAtIndexInLayer(_, index, layer) {
      const row = table.dequeueReusableCellAt(index, layer, makeRow);
      row.fill(shown[index] as Item);
      return row;
    },
  };
  table.init();
  return (items) => {
    shown = items;
    table.reload();
  };
}
