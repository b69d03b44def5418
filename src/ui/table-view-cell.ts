import type { Node } from '../engine';

/** The part of a table's row that lies on one layer: a node, and the code that fills it. */
export abstract class TableViewCell {
  /** Index of the row that the cell shows or, if the cell is unused, showed last. */
  index = -1;

  private node: Node | null = null;

  get content(): Node {
    if (!this.node) throw new Error('This cell has no content: call addContent when it is made.');
    return this.node;
  }

  /** Sets the cell's node. Must be called once, when the cell is created. */
  addContent(onlyNode: Node): void {
    this.node = onlyNode;
  }

  /** Called each time before the cell is filled for a row, even the first time. */
  prepareForReuse(): void {}
}
