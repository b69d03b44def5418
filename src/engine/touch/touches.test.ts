/*
 * Plays fingers and a mouse wheel on one shared screen and checks which nodes hear which events,
 * in which order. Nodes made by `square` write into `heard`, and `takeHeard` empties it, so an
 * expectation sees only what came since the last call. The screen is 375 points wide for 750
 * design units, so one point is two units, and design y grows upwards from the bottom edge.
 */
import { beforeAll, beforeEach, describe, expect, it } from 'vitest';
import { Finger } from '../host/node/finger';
import { openScreen, type Screen } from '../host/node/open-screen';
import { Node } from '../scene/node';
import { stage } from '../stage';
import { TouchBlocker } from '../ui/touch-blocker';
import type { TouchEvent, TouchEvents } from './touch-event';

let screen: Screen;
let finger: Finger;
const heard: string[] = [];
const takeHeard = (): string[] => heard.splice(0);

/**
 * Creates a node of 100 × 100 that records its touch events. `does` contains additional actions for
 * some events.
 */
function square(
  name: string,
  x: number,
  does: Partial<Record<keyof TouchEvents, (event: TouchEvent) => void>> = {},
  parent = stage.root,
): Node {
  const node = new Node(name).setSize(100, 100).setPosition(x, 0);
  const names: (keyof TouchEvents)[] = ['touch-start', 'touch-move', 'touch-end', 'touch-cancel'];
  // The four plain touch events are recorded for every square, others only if `does` names them,
  // for which an empty function is enough. The set keeps an event that is in both lists from
  // getting two listeners and being recorded twice.
  for (const event of new Set([...names, ...(Object.keys(does) as (keyof TouchEvents)[])])) {
    node.on(event, (touch) => {
      // Recorded before the action runs, so that events which the action causes come later:
      // 'parent start' stands before the 'parent cancel' that its `destroy` brings about.
      heard.push(`${name} ${event.replace('touch-', '')}`);
      does[event]?.(touch);
    });
  }
  node.parent = parent;
  return node;
}

beforeAll(async () => {
  screen = await openScreen({ width: 375, height: 812 });
});

// The stage outlives a test, so its listeners and finger setting are reset too. `takeHeard` comes
// last because cancelling leftover touches can itself record events.
beforeEach(() => {
  stage.root.destroyAllChildren();
  stage.touches.cancelAll();
  stage.touches.allowsSeveralFingers = true;
  stage.root.removeAllListeners();
  finger = screen.finger;
  takeHeard();
});

describe('which node gets a touch', () => {
  it('is the topmost one, and the nodes below only get what it passes on', () => {
    const ground = square('ground', 200);
    const parent = square('parent', 200);
    const child = square('child', 0, {}, parent);
    finger.tap(child);
    expect(takeHeard()).toEqual(['child start', 'child end']);

    child.on('touch-start', (event) => event.passOn());
    finger.tap(child);
    expect(takeHeard()).toEqual(['child start', 'parent start', 'child end', 'parent end']);

    parent.active = false;
    finger.tap(ground);
    expect(takeHeard()).toEqual(['ground start', 'ground end']);
  });

  it('is none that is clipped, blocked, scaled to 0 or outside the point', () => {
    const ground = square('ground', 200);
    const above = square('above', 200);
    // A tap at x = 200 hits the centre of `above`, where its local x is 0 and fails `x > 10`. At
    // 301 the square spans 251 to 351 and misses the tap.
    const cases: [set: () => void, unset: () => void][] = [
      [() => (above.clip = (x) => x > 10), () => (above.clip = null)],
      [() => above.addTouchBlock(), () => above.removeOneTouchBlock()],
      [() => above.setScale(1, 0), () => above.setScale(1)],
      [() => above.setPosition(301, 0), () => above.setPosition(200, 0)],
    ];
    for (const [set, unset] of cases) {
      set();
      finger.tap(ground);
      unset();
      finger.tap(ground);
      expect(takeHeard()).toEqual(['ground start', 'ground end', 'above start', 'above end']);
    }
  });
});

describe('a touch', () => {
  it('reports points in design units, and all movements of a frame as one', () => {
    const points: unknown[] = [];
    square('a', 200, {
      'touch-move': ({ point, delta, startPoint }) =>
        points.push([point.x, point.y, delta.x, delta.y, startPoint.x]),
    });
    finger.press({ x: 200, y: 20 });
    // The press was at point (100, 802). These two moves lead to (101, 812) and (105, 792), and
    // only the last counts: (210, 40) in design units, which is 10 and 20 from the start.
    screen.host.events.emit('pointer-move', 1, 101, 812);
    screen.host.events.emit('pointer-move', 1, 105, 792);
    expect(takeHeard()).toEqual(['a start']);
    // Runs one frame without letting time pass, which sends the recorded movement.
    screen.wait(0);
    expect(points).toEqual([[210, 40, 10, 20, 200]]);
    // The square spans 150 to 250, so lifting the finger at 400 gives a cancel instead of an end.
    finger.moveTo({ x: 400, y: 20 }).release();
    expect(takeHeard()).toEqual(['a move', 'a move', 'a cancel']);
  });

  it('ends with one cancel event when its node is destroyed, deactivated, blocked or covered, or when the screen changes', () => {
    // The order of the last two matters: the second resize only changes something because the
    // first did, and it restores the height that later tests expect.
    const ends: ((node: Node) => void)[] = [
      (node) => node.destroy(),
      (node) => (node.active = false),
      (node) => node.parent?.addTouchBlock(),
      (node) => {
        const sheet = new Node('sheet').setSize(750, 750);
        sheet.addComponent(TouchBlocker);
        node.parent?.addChild(sheet);
      },
      () => finger.cancel(),
      () => screen.host.events.emit('hide'),
      () => screen.host.resize(375, 700),
      () => screen.host.resize(375, 812),
    ];
    for (const end of ends) {
      const parent = new Node('parent');
      parent.parent = stage.root;
      const node = square('a', 200, {}, parent);
      finger.press(node);
      end(node);
      // Moving and lifting after the touch has ended must add neither an end nor a second cancel.
      finger.moveBy(1, 1).release();
      expect(takeHeard()).toEqual(['a start', 'a cancel']);
      parent.destroy();
    }
  });

  it('continues if a touch blocker appears below its node, even while it drags a list', () => {
    const sheet = () => {
      const node = new Node('sheet').setSize(750, 750);
      node.addComponent(TouchBlocker);
      // Index 0 puts the sheet below the list, so the touched row is still found before it.
      stage.root.addChild(node, 0);
    };
    const list = square('list', 200, {
      'capture-move': (event) => event.claim(),
      'capture-end': () => {},
    });
    const row = square('row', 0, {}, list);
    finger.press(row);
    sheet();
    finger.release();
    expect(takeHeard()).toEqual(['row start', 'list capture-end', 'row end']);

    finger.press(row).moveBy(0, 20);
    sheet();
    finger.release();
    expect(takeHeard()).toEqual([
      'row start',
      'list capture-move',
      'row cancel',
      'list capture-end',
    ]);
  });

  it('ends if a touch blocker appears above its node, even if another node above both passes touches on', () => {
    const node = square('a', 200);
    const sheet = new Node('sheet').setSize(750, 750);
    const overlay = square('overlay', 200, { 'touch-start': (event) => event.passOn() });
    finger.press(node);
    sheet.addComponent(TouchBlocker);
    // Takes the overlay's index and so lands between the two squares. The cover is handled when
    // the lift sends pending moves, before the touch is looked up, so no end event follows.
    stage.root.addChild(sheet, overlay.siblingIndex);
    finger.release();
    expect(takeHeard()).toEqual(['overlay start', 'a start', 'overlay cancel', 'a cancel']);
  });

  it('is a tap on the node where it began, even if that has moved away under the finger', () => {
    const node = square('node', 100);
    finger.press(node);
    node.x += 300;
    finger.release();
    expect(takeHeard()).toEqual(['node start', 'node end']);
  });

  it('ends with a cancel event for a node that destroys itself in its listener', () => {
    const parent = square('parent', 200, { 'touch-start': () => parent.destroy() });
    finger.tap(parent);
    expect(takeHeard()).toEqual(['parent start', 'parent cancel']);
  });

  it('is busy while a finger taps or drags, but not while a hand rests', () => {
    const isBusyAfter = (step: () => unknown) => {
      step();
      return stage.touches.isTappingOrDragging;
    };
    // `map` runs these in order on the same finger, so each step builds on the state that the one
    // before it left.
    const steps = [
      () => finger.press({ x: 200, y: 20 }),
      () => screen.wait(2.1),
      () => finger.moveBy(60, 0),
      // The finger still counts as dragging when it returns to its start.
      () => finger.moveBy(-60, 0),
      () => finger.release(),
    ];
    expect(steps.map(isBusyAfter)).toEqual([true, false, true, true, false]);
  });

  it('is separate for each finger, and ignores a second finger if only one is allowed', () => {
    const [a, b] = [square('a', 100), square('b', 300)];
    const second = new Finger(screen, 7);
    finger.press(a);
    second.press(b).release();
    finger.release();
    expect(takeHeard()).toEqual(['a start', 'b start', 'b end', 'a end']);

    stage.touches.allowsSeveralFingers = false;
    finger.press(a);
    // Ignored entirely: its `down` returns because a touch exists, and its `up` then finds none to
    // end.
    second.press(b).release();
    finger.release();
    second.tap(b);
    expect(takeHeard()).toEqual(['a start', 'a end', 'b start', 'b end']);
  });
});

describe('capture listeners', () => {
  it('get the touches of nodes below them first, the nearest listener first, and can claim them', () => {
    const watch = {
      'capture-start': () => {},
      'capture-end': () => {},
      'capture-cancel': () => {},
    };
    const outer = square('outer', 200, watch);
    const inner = square(
      'inner',
      0,
      { ...watch, 'capture-move': (event) => void event.claim() },
      outer,
    );
    const leaf = square('leaf', 0, watch, inner);
    finger.press(leaf);
    expect(takeHeard()).toEqual([
      'leaf capture-start',
      'inner capture-start',
      'outer capture-start',
      'leaf start',
    ]);
    // The first move is claimed by `inner`, so `leaf` loses the touch with both kinds of cancel.
    // `outer` lies above the claimer and still hears the end. Its moves aren't recorded because
    // `watch` doesn't name them.
    finger.moveBy(5, 5).moveBy(5, 5).release();
    expect(takeHeard()).toEqual([
      'inner capture-move',
      'leaf cancel',
      'leaf capture-cancel',
      'inner capture-move',
      'inner capture-end',
      'outer capture-end',
    ]);
  });

  it('of the root also get a touch to which no node listens', () => {
    stage.root.on('capture-start', () => heard.push('root'));
    finger.tap({ x: 10, y: 10 });
    expect(takeHeard()).toEqual(['root']);
  });
});

it('the wheel is offered to the nearest listener, then to those above it', () => {
  const ways: number[][] = [];
  const outer = square('outer', 200, { wheel: ({ delta }) => ways.push([delta.x, delta.y]) });
  const inner = square('inner', 0, { wheel: (event) => event.passOn() }, outer);
  square('button', 0, {}, inner);
  // Point (100, 800) is (200, 24) in design units, on the button, which has no wheel listener. The
  // distances are those of a finger: scrolling 3 to the right equals a finger moving 6 units left,
  // and 10 down equals 20 up.
  screen.host.events.emit('wheel', 100, 800, 3, 10);
  expect(takeHeard()).toEqual(['inner wheel', 'outer wheel']);
  expect(ways).toEqual([[-6, 20]]);
});
