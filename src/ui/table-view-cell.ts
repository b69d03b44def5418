import type { Node } from '../engine';

/** One row's part on one layer of a table: a node, and the code that fills it. */
export abstract class TableViewCell {
  /** The row that it shows, or showed last. */
  index = -1;

  private node: Node | null = null;

  get content(): Node {
    if (!this.node) throw new Error('This cell has no content: call addContent when it is made.');
    return this.node;
  }

  addContent(node: Node): void {
    this.node = node;
  }

  /** Called before it is handed out for a row, also when it is new. */
  prepareForReuse(): void {}
}
