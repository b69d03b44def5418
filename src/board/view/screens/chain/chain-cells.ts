import type { Node, Prefab } from '../../../../engine';
import type { AnyView } from '../../../../ui';
import type { ItemRow } from '../../../model/item-helper';
import { ChainCell, type ChainCellLook } from './chain-cell';

export const COLUMNS = 4;
/** Height of a row, including the gap below it. */
const ROW_HEIGHT = 146;

export const cellsHeight = (count: number): number => Math.ceil(count / COLUMNS) * ROW_HEIGHT;

/**
 * Shows a list of items on a node that arranges them. Cells that aren't needed are hidden and used
 * again later.
 */
export class ChainCells {
  private readonly cells: ChainCell[] = [];

  constructor(
    private readonly owner: Pick<AnyView, 'addChildView'>,
    private readonly field: Node,
    private readonly cellPrefab: Prefab,
    private readonly onClick: (row: ItemRow) => void = () => {},
  ) {}

  show(rows: readonly ItemRow[], look: (row: ItemRow, index: number) => ChainCellLook): void {
    for (const [index, row] of rows.entries()) {
      const cell = this.cells[index] ?? this.createCell();
      cell.show();
      cell.update(row, look(row, index));
    }
    for (const cell of this.cells.slice(rows.length)) cell.hide();
  }

  private createCell(): ChainCell {
    const cell = this.owner.addChildView(new ChainCell(this.onClick));
    const node = this.cellPrefab.instantiate();
    this.field.addChild(node);
    cell.bindNode(node);
    this.cells.push(cell);
    return cell;
  }
}
