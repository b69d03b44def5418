import { beforeAll, beforeEach, expect, it } from 'vitest';
import { Node, ScrollView, stage } from '../engine';
import { openScreen, type Screen } from '../engine/host/node/open-screen';
import { PLTableView, type TableViewDataSource } from './pl-table-view';
import { TableViewCell } from './table-view-cell';

class Cell extends TableViewCell {
  reused = 0;
  text = '';

  constructor() {
    super();
    this.addContent(new Node('cell').setSize(400, 100).setAnchor(0.5, 1));
  }
  override prepareForReuse(): void {
    this.reused++;
  }
}

/** Contains 100 rows with a height of 100, on two layers. The table shows a height of 500. */
class Album implements TableViewDataSource {
  made = 0;
  count = 100;

  tableViewNumberOfLayers(): number {
    return 2;
  }
  tableViewNumberOfCells(): number {
    return this.count;
  }
  tableViewHeightForCellAtIndex(): number {
    return 100;
  }
  tableViewCellAtIndexInLayer(table: PLTableView, index: number, layer: number): Cell {
    const cell = table.dequeueReusableCellAt(index, layer, () => {
      this.made++;
      return new Cell();
    });
    cell.text = `${index}.${layer}`;
    return cell;
  }
}

let screen: Screen;
let album: Album;
let table: PLTableView;

beforeAll(async () => {
  screen = await openScreen();
});

beforeEach(() => {
  stage.root.destroyAllChildren();
  const node = new Node('list').setSize(500, 500).setPosition(375, 600);
  node.addChild(new Node('content').setSize(500, 0).setAnchor(0, 1).setPosition(-250, 0));
  node.addComponent(ScrollView);
  table = node.addComponent(PLTableView);
  album = new Album();
  table.dataSource = album;
  table.init();
  table.reload();
  node.parent = stage.root;
  screen.wait(0);
});

const texts = (layer: number): string[] =>
  table.cellsAtLayer(layer).map((cell) => (cell as Cell).text);

it('a table creates cells only for the visible rows, in the middle of each row and on the right layer', () => {
  expect(texts(0).slice(0, 2)).toEqual(['0.0', '1.0']);
  expect(texts(1).length).toBeLessThan(8);
  expect(table.cellAtIndex(50)).toBeNull();
  expect(table.allCellsAtIndex(1)).toHaveLength(2);
  const { worldBounds } = (table.cellAtIndex(1, 1) as Cell).content;
  expect(worldBounds).toEqual({ x: 175, y: 650, width: 400, height: 100 });
  expect(table.containers.map((container) => container.siblingIndex)).toEqual([0, 1]);
});

it('a table fills its cells again for other rows that come into view, but only on the same layer', () => {
  table.scrollToIndex(40);
  const { made } = album;
  for (let row = 41; row < 90; row++) table.scrollToIndex(row);
  expect(album.made).toBe(made);
  table.scrollToIndexCenter(50);
  expect((table.cellAtIndex(50, 1) as Cell).text).toBe('50.1');
  expect((table.cellAtIndex(50) as Cell).content.worldBounds.y).toBe(550);
  const shown = table.containers[0]?.children.filter((node) => node.active);
  expect(shown).toHaveLength(texts(0).length);
});

it('a table gives each row its previous cell again when the data change', () => {
  const before = table.cellAtIndex(2, 1) as Cell;
  const { reused } = before;
  table.recycleAllCells();
  expect(table.cellAtIndex(2, 1)).toBeNull();
  album.count = 3;
  table.reload();
  expect(table.cellAtIndex(2, 1)).toBe(before);
  expect(before.reused).toBe(reused + 1);
  expect(texts(0)).toEqual(['0.0', '1.0', '2.0']);
});
