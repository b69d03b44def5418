import { beforeAll, beforeEach, describe, expect, it } from 'vitest';
import { openScreen, type Screen } from '../host/node/open-screen';
import { Node } from '../scene/node';
import { stage } from '../stage';
import { Layout } from './layout';
import { ScrollView } from './scroll-view';
import { Widget } from './widget';

let screen: Screen;

const box = (parent: Node, width: number, height: number): Node => {
  const node = new Node().setSize(width, height);
  node.parent = parent;
  return node;
};

beforeAll(async () => {
  screen = await openScreen({ width: 750, height: 1600, safeArea: { top: 80, bottom: 60 } });
});

beforeEach(() => stage.root.destroyAllChildren());

describe('Layout', () => {
  const places = (node: Node): number[][] =>
    node.children.filter((child) => child.active).map(({ x, y }) => [x, y]);

  it.each<[Partial<Layout>, size: number[], places: number[][]]>([
    [
      { spacingX: 10, resize: true },
      [170, 300],
      [
        [-60, 0],
        [0, 0],
        [60, 0],
      ],
    ],
    [
      { spacingX: 10, alignX: 'left', alignY: 'top' },
      [400, 300],
      [
        [-175, 130],
        [-115, 130],
        [-55, 130],
      ],
    ],
    [
      { type: 'vertical', paddingBottom: 60, resize: true },
      [400, 180],
      [
        [0, 70],
        [0, 30],
        [0, -10],
      ],
    ],
    [
      { type: 'grid', columns: 2, alignX: 'right', alignY: 'bottom' },
      [400, 300],
      [
        [125, -90],
        [175, -90],
        [125, -130],
      ],
    ],
    [
      { type: 'grid', spacingY: 20, paddingLeft: 260, resize: true },
      [400, 100],
      [
        [105, 30],
        [155, 30],
        [105, -30],
      ],
    ],
  ])('places children with %o', (props, size, expected) => {
    const node = new Node().setSize(400, 300);
    for (let i = 0; i < 3; i++) box(node, 50, 40);
    Object.assign(node.addComponent(Layout), props);
    node.parent = stage.root;
    screen.wait(0);
    expect([node.width, node.height]).toEqual(size);
    expect(places(node)).toEqual(expected);
  });

  it('follows children that are added, removed, resized or moved away, in the same frame as the layout around it', () => {
    const outer = new Node().setSize(400, 0);
    const inner = new Node().setSize(300, 0);
    for (const node of [outer, inner]) {
      Object.assign(node.addComponent(Layout), { type: 'vertical', resize: true });
    }
    inner.parent = outer;
    const [first, second] = [box(inner, 50, 40), box(inner, 50, 60)];
    outer.parent = stage.root;
    const heights: number[] = [];
    const changes = [
      () => {},
      () => (first.height = 100),
      () => (second.active = false),
      () => (second.active = true),
      () => (first.parent = stage.root),
      () => second.destroy(),
    ];
    for (const change of changes) {
      change();
      screen.wait(0);
      heights.push(outer.height);
    }
    expect(heights).toEqual([100, 160, 100, 160, 60, 0]);
  });
});

describe('Widget', () => {
  it("pins a node to the parent's edges and the safe area, by units or per cent, and follows the parent", () => {
    const parent = box(stage.root, 400, 1000);
    const node = new Node().setSize(100, 50);
    const widget = Object.assign(node.addComponent(Widget), {
      right: 20,
      top: '10%',
      safeArea: true,
    });
    node.parent = parent;
    expect([node.x, node.y]).toEqual([130, 500 - 100 - 80 - 25]);
    parent.setSize(600, 1000);
    expect(node.x).toBe(230);
    widget.left = 0;
    expect([node.width, node.x]).toEqual([580, -10]);

    widget.enabled = false;
    parent.setSize(800, 1000);
    node.x = 7;
    expect([node.width, node.x]).toEqual([580, 7]);
    widget.align();
    expect(node.width).toBe(780);
    widget.enabled = true;
    node.parent = stage.root;
    expect(node.width).toBe(730);
  });

  it('lets a list extend behind the phone’s bar, and scroll clear of it', () => {
    const list = new Node().setSize(600, 500);
    const pins = { top: 100, bottom: 0 };
    const widget: Widget = Object.assign(list.addComponent(Widget), pins, { safeArea: true });
    const scroll = Object.assign(list.addComponent(ScrollView), { underBar: true });
    list.addChild(new Node('content').setSize(600, 2000));
    list.parent = stage.root;
    expect(list.height).toBe(1600 - 80 - 100 - 60);
    widget.safeArea = 'top';
    expect(list.height).toBe(1600 - 80 - 100);
    expect(scroll.maxOffset.y).toBe(2000 + 60 - list.height);
  });
});
