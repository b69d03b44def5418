import { beforeAll, beforeEach, describe, expect, it } from 'vitest';
import type { Finger } from '../host/node/finger';
import { openScreen, type Screen } from '../host/node/open-screen';
import { Node } from '../scene/node';
import { stage } from '../stage';
import { framePace } from '../time/frame-pace';
import { ListView } from './list-view';
import { PageDots } from './page-dots';
import { PageView } from './page-view';
import { ScrollView } from './scroll-view';

let screen: Screen;
let finger: Finger;

const child = (parent: Node, name: string, width = 0, height = 0): Node => {
  const node = new Node(name).setSize(width, height);
  node.parent = parent;
  return node;
};

beforeAll(async () => {
  screen = await openScreen();
});

beforeEach(() => {
  stage.root.destroyAllChildren();
  finger = screen.finger;
});

describe('ListView', () => {
  let made: number;
  let list: ListView;
  let scroll: ScrollView;
  const shown = (): string[] =>
    (scroll.content as Node).children
      .filter((row) => row.active)
      .sort((a, b) => b.y - a.y)
      .map((row) => `${row.name} ${row.worldBounds.y + row.height}`);

  beforeEach(() => {
    made = 0;
    const node = new Node('list').setSize(300, 400).setPosition(375, 800);
    child(node, 'content', 300).setAnchor(0.5, 1);
    scroll = node.addComponent(ScrollView);
    list = node.addComponent(ListView);
    list.itemPrefab = {
      instantiate: () => {
        made++;
        return new Node().setSize(300, 100);
      },
    };
    list.setItemRenderEvent((row, index) => {
      row.name = `${index}`;
    });
    node.parent = stage.root;
  });

  it('has nodes only for the visible rows, and uses them again for others', () => {
    list.spacing = 20;
    list.header = 30;
    list.numItems = 1000;
    expect(scroll.maxOffset.y).toBe(30 + 1000 * 120 - 20 - 400);
    expect(shown()).toEqual(['0 970', '1 850', '2 730', '3 610']);
    list.scrollToIndex(500);
    expect(shown()).toEqual(['499 1120', '500 1000', '501 880', '502 760', '503 640']);
    finger.drag({ x: 375, y: 700 }, { x: 375, y: 950 }, 0.05);
    screen.wait(3);
    expect(made).toBeLessThan(9);
    expect(list.visibleItems.has(0)).toBe(false);
    list.scrollToIndex(700, 0, 'center');
    expect(list.visibleItems.get(700)?.worldPosition.y).toBe(800);
  });

  it('accepts other numbers and heights of rows, and rows that change the list while they are filled', () => {
    list.itemHeight = (index) => (index === 1 ? 300 : 100);
    list.numItems = 3;
    expect(shown()).toEqual(['0 1000', '1 900', '2 600']);
    const first = list.visibleItems.get(0);
    list.numItems = 1;
    expect(shown()).toEqual(['0 1000']);
    expect(list.visibleItems.get(0)).toBe(first);
    list.numItems = 0;
    expect([shown(), scroll.maxOffset.y]).toEqual([[], 0]);

    list.setItemRenderEvent((row, index) => {
      row.name = `${index}`;
      if (list.numItems === 2) list.numItems = 4;
    });
    list.numItems = 2;
    expect(shown()).toEqual(['0 1000', '1 900', '2 600']);
  });
});

describe('PageView', () => {
  let pages: PageView;
  const fillings: string[] = [];

  function open(nodes: number, loop: boolean): void {
    const node = new Node('pages').setSize(300, 200).setPosition(375, 800);
    const content = child(node, 'content');
    for (let i = 0; i < nodes; i++) child(content, `${i}`, 300, 200);
    pages = node.addComponent(PageView);
    pages.loop = loop;
    node.parent = stage.root;
  }
  /** Name of the page in the middle of the window. */
  const middle = (): string[] =>
    (pages.content as Node).children
      .filter((page) => page.active && Math.abs(page.worldPosition.x - 375) < 1)
      .map((page) => page.name);

  it('turns the page after a flick or a long drag, but not beyond its ends', () => {
    open(3, false);
    const dots = child(pages.node, 'dots');
    for (let i = 0; i < 4; i++) child(child(dots, `${i}`), 'on');
    dots.addComponent(PageDots);
    const lit = (): boolean[] => dots.children.map((dot) => dot.active && dot.children[0]!.active);

    const moves: [by: number, seconds: number, page: string][] = [
      [-60, 0.05, '1'],
      [-100, 1, '1'],
      [-170, 1, '2'],
      [-200, 0.1, '2'],
      [60, 0.05, '1'],
    ];
    for (const [by, seconds, page] of moves) {
      finger.press({ x: 375, y: 800 });
      for (let i = 0; i < seconds * 60; i++) finger.moveBy(by / Math.round(seconds * 60), 0);
      if (seconds === 1) screen.wait(0.3);
      finger.release();
      screen.wait(0.5);
      expect(middle()).toEqual([page]);
    }
    expect(lit()).toEqual([false, true, false, false]);
  });

  it('reaches the next page even if a touch stops it shortly before', () => {
    open(3, false);
    pages.turningDistance = 50;
    pages.scrollToPage(1, 0.3);
    screen.wait(0.15);
    finger.tap(pages.node);
    screen.wait(0.3);
    expect(middle()).toEqual(['1']);
  });

  it('reaches the page to which it is moving, even if its size changes meanwhile', () => {
    open(3, false);
    pages.scrollToPage(2, 0.3);
    screen.wait(0.05);
    pages.node.setSize(400, 300);
    screen.wait(0.3);
    expect(middle()).toEqual(['2']);
  });

  it('shows any number of pages in a loop with only a few nodes', () => {
    open(4, true);
    pages.setPageRenderEvent((page, index) => {
      page.name = `page ${index}`;
      fillings.push(page.name);
    });
    pages.numPages = 5;
    fillings.length = 0;
    const seen: string[] = [];
    for (const index of [4, 3, 0, 1]) {
      screen.wait(0.2);
      pages.scrollToPage(index);
      screen.wait(0);
      // Turning pages must keep the frame rate up, even if nothing else happens on the screen.
      expect(framePace.isResting).toBe(false);
      screen.wait(0.4);
      seen.push(...middle());
    }
    expect(seen).toEqual(['page 4', 'page 3', 'page 0', 'page 1']);
    expect(fillings.length).toBeLessThan(8);
  });
});
