/*
 * Checks the order of component hooks, the conversion of positions, the order of children and the
 * requests for new frames. `Recorder` components write their hooks to the shared `calls` list, and
 * `takeCalls` empties it, so each expectation sees just what happened since the one before. Nodes
 * come to life when they are put under `stage.root`, and `clock.runFrame` triggers the hooks that
 * belong to a frame.
 */
import { beforeEach, describe, expect, it } from 'vitest';
import { stage } from '../stage';
import { clock } from '../time/clock';
import { Component } from './component';
import { Node } from './node';
import { picture } from './picture';

const calls: string[] = [];

class Recorder extends Component {
  label = '';
  override onLoad(): void {
    calls.push(`${this.node.name} load`);
  }
  override onEnable(): void {
    calls.push(`${this.node.name} enable`);
  }
  override start(): void {
    calls.push(`${this.node.name} start`);
  }
  override update(): void {
    calls.push(`${this.node.name} update`);
  }
  override onDisable(): void {
    calls.push(`${this.node.name} disable`);
  }
  override onDestroy(): void {
    calls.push(`${this.node.name} destroy`);
  }
}

/**
 * The component is added before the node gets its parent, so joining an active tree is what loads
 * it.
 */
const recorded = (name: string, parent?: Node): Node => {
  const node = new Node(name);
  node.addComponent(Recorder);
  if (parent) node.parent = parent;
  return node;
};

const takeCalls = (): string[] => calls.splice(0);

// The order matters: destroying the leftover nodes records their last hooks, which must be thrown
// away before the next test.
beforeEach(() => {
  stage.root.destroyAllChildren();
  takeCalls();
});

describe('hooks of components', () => {
  it('load a component when it joins an active tree, start it in the next frame, and end it in order', () => {
    const parent = recorded('parent');
    const child = recorded('child', parent);
    expect(takeCalls()).toEqual([]);

    parent.parent = stage.root;
    expect(takeCalls()).toEqual(['parent load', 'parent enable', 'child load', 'child enable']);
    clock.runFrame(0.016);
    expect(takeCalls()).toEqual(['parent start', 'child start', 'parent update', 'child update']);

    // The child was loaded and started before, so its return brings `onEnable` alone.
    child.active = false;
    clock.runFrame(0.016);
    child.active = true;
    expect(takeCalls()).toEqual(['child disable', 'parent update', 'child enable']);

    // Disabling goes from the parent down, but destroying goes from the child up, so a parent's
    // `onDestroy` runs after those of its children.
    parent.destroy();
    expect(takeCalls()).toEqual([
      'parent disable',
      'child disable',
      'child destroy',
      'parent destroy',
    ]);
    // The two writes to the destroyed child have no expectation of their own; they must simply not
    // throw.
    expect(child.isValid).toBe(false);
    child.x = 5;
    child.active = false;
  });

  // The first half destroys the parent while its tree is still being loaded. `last` comes after
  // the killer and was never loaded, so it gets no hooks, not even `onDestroy`.
  it('may destroy or move any node of the tree', () => {
    class Killer extends Component {
      override onLoad(): void {
        this.node.parent?.destroy();
      }
    }
    class Saboteur extends Component {
      override update(): void {
        // Loops over a copy, because destroying a node changes the list of children.
        for (const node of [...stage.root.children]) if (node !== this.node) node.destroy();
      }
    }
    const parent = recorded('parent');
    new Node('killer').attach(new Killer()).node.parent = parent;
    const last = recorded('last', parent);
    parent.parent = stage.root;
    expect(last.isValid).toBe(false);
    expect(takeCalls().filter((call) => call.startsWith('last'))).toEqual([]);

    // The saboteur joins first and so updates first. The victim gets its `start`, which comes
    // before the updates of the frame, but is destroyed before its own `update`. The second frame
    // shows that nothing calls it later.
    new Node('saboteur').attach(new Saboteur()).node.parent = stage.root;
    recorded('victim', stage.root);
    takeCalls();
    clock.runFrame(0.016);
    clock.runFrame(0.016);
    expect(takeCalls()).toEqual(['victim start', 'victim disable', 'victim destroy']);
  });
});

describe('tree and positions', () => {
  // Uneven and negative scales mixed with rotations give different results if the steps are
  // applied in the wrong order. Nodes count y upwards and PixiJS counts it downwards, hence the -4
  // and the swapped subtraction for y.
  it('converts between coordinate spaces in the same way as PixiJS', () => {
    const parent = new Node('parent').setPosition(100, 50).setScale(2, -1);
    parent.angle = 30;
    const child = new Node('child').setPosition(10, 20);
    child.angle = -75;
    child.parent = parent;
    parent.parent = stage.root;

    const world = child.toWorld({ x: 3, y: 4 });
    const drawn = child.view.toGlobal({ x: 3, y: -4 });
    const origin = stage.root.view.toGlobal({ x: 0, y: 0 });
    expect(world.x).toBeCloseTo((drawn.x - origin.x) / stage.scale, 6);
    expect(world.y).toBeCloseTo((origin.y - drawn.y) / stage.scale, 6);
    const back = child.toLocal(world);
    expect(back.x).toBeCloseTo(3, 6);
    expect(back.y).toBeCloseTo(4, 6);
  });

  // Index 0 puts `c` in front, giving c, a, b; the sibling index -1 then moves `a` to the end.
  it('keeps children and their pictures in the same order', () => {
    const parent = new Node('parent');
    const [a, b, c] = ['a', 'b', 'c'].map((name) => new Node(name)) as [Node, Node, Node];
    parent.addChild(a).addChild(b).addChild(c, 0);
    a.siblingIndex = -1;
    expect(parent.children.map((node) => node.name)).toEqual(['c', 'b', 'a']);
    expect(parent.view.children).toEqual([c.view, b.view, a.view]);
    expect(() => a.addChild(parent)).toThrow(/child of itself/);
  });

  // `shown.x` is already 0, so setting it changes nothing, and `hidden` does change but is
  // inactive. The flag is cleared after the setup, so that adding the nodes doesn't count.
  it('asks for a new frame only when something on the screen has changed', () => {
    const shown = new Node('shown');
    shown.parent = stage.root;
    const hidden = new Node('hidden');
    hidden.active = false;
    hidden.parent = stage.root;
    picture.changed = false;
    shown.x = 0;
    hidden.x = 10;
    expect(picture.changed).toBe(false);
    shown.x = 1;
    expect(picture.changed).toBe(true);
  });
});
