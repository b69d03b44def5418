/*
 * Puts the scene tree through long runs of random changes, then checks that nodes, views and
 * components still agree. A seeded generator picks the changes. One function makes them from the
 * main loop, component hooks, tweens and touch listeners, so a change can also strike in the
 * middle of another. Reported errors are collected in a list that must stay empty, even after
 * everything has been destroyed.
 */
import { afterAll, expect, test } from 'vitest';
import { faults } from '../base/errors';
import { Sprite } from '../draw/sprite';
import { Label } from '../draw/text/label';
import { openScreen } from '../host/node/open-screen';
import { tween } from '../motion/tween';
import { tweens } from '../motion/tweens';
import { stage } from '../stage';
import { Button } from '../ui/button';
import { Layout } from '../ui/layout';
import { ScrollView } from '../ui/scroll-view';
import { Widget } from '../ui/widget';
import { Component } from './component';
import { Node } from './node';

const screen = await openScreen({ width: 75, height: 133 });
const report = faults.report;
afterAll(() => {
  faults.report = report;
});

/** Returns a random number generator that gives the same numbers for the same seed. */
function chances(seed: number): (below: number) => number {
  let state = seed;
  return (below) => {
    state = Math.imul(state ^ (state >>> 15), 0x2c1b3c6d) + 0x9e3779b9;
    // `>>> 0` makes the number unsigned, so the remainder can't be negative. For `below(0)` the
    // result is NaN.
    return ((state ^ (state >>> 13)) >>> 0) % below;
  };
}

/** Counts calls of its hooks, and changes the tree in each of them. */
class Meddler extends Component {
  static meddle = (): void => {};
  loads = 0;
  acts = 0;
  override onLoad(): void {
    this.loads++;
    Meddler.meddle();
  }
  override onEnable(): void {
    // Goes up here and down in `onDisable`, so it must be 1 while the component runs and 0
    // otherwise.
    this.acts++;
    Meddler.meddle();
  }
  override start(): void {
    Meddler.meddle();
  }
  override onDisable(): void {
    this.acts--;
    Meddler.meddle();
  }
  override onDestroy(): void {
    Meddler.meddle();
  }
}

test.each([1, 2, 3, 4, 5, 6, 7, 1332])(
  'the tree stays consistent, whatever callbacks do to it: seed %i',
  (seed) => {
    const below = chances(seed);
    const failures: unknown[] = [];
    faults.report = (error, place) => failures.push(`${place}: ${error}`);
    const parts = [Sprite, Label, Button, Layout, ScrollView, Widget, Meddler, Meddler];
    stage.root.destroyAllChildren();
    const top = new Node('top');
    stage.root.addChild(top);
    const nodes: Node[] = [];
    let depth = 0;
    // Destroyed nodes stay in the list and can be picked. While the list is empty, the index is
    // NaN and `top` is returned.
    const pick = (): Node => nodes[below(nodes.length)] ?? top;

    const meddle = (): void => {
      // Depths 0 to 3 pass, so at most four calls nest. Without a limit, hooks that set off
      // further hooks might never come to an end.
      if (depth > 3) return;
      depth++;
      const [node, other] = [pick(), pick()];
      // Also true if both are the same node, because `walk` starts with the node itself.
      // `addChild` would throw in either case.
      const isAbove = [...node.walk()].includes(other);
      const deeds = [
        () => {
          const child = new Node(`n${nodes.length}`).setSize(below(90), below(90));
          child.attach(new (parts[below(parts.length)] as new () => Component)());
          // Listed before it is added to the tree, so hooks that run during `addChild` can already
          // pick it.
          nodes.push(child);
          if (other.isValid) other.addChild(child, below(4));
        },
        () => node.isValid && other.isValid && !isAbove && other.addChild(node, below(4)),
        () =>
          node.isValid && node.attach(new (parts[below(parts.length)] as new () => Component)()),
        () => node !== top && node.destroy(),
        () => node !== top && node.removeFromParent(),
        () => {
          node.active = !node.active;
        },
        () => {
          node.siblingIndex = below(5);
        },
        () => node.setSize(below(99), below(99)),
        () => node.components[0]?.destroy(),
        () => {
          for (const part of node.components) part.enabled = below(2) === 0;
        },
        () =>
          tween(node)
            .to(0.05, { x: below(99) })
            .call(meddle)
            .start(),
        () => node.on('touch-start', meddle).on('touch-end', meddle),
        () => stage.touches.down(1, below(750), below(1330)),
        () => stage.touches.up(1, below(750), below(1330)),
      ];
      deeds[below(deeds.length)]?.();
      depth--;
    };
    Meddler.meddle = meddle;

    for (let step = 0; step < 800; step++) {
      meddle();
      if (step % 8 === 0) screen.wait(0);
    }
    // Turns `meddle` off, since 9 is above its limit. Callbacks of the calls below can then no
    // longer change the tree while it is being checked.
    depth = 9;
    stage.touches.cancelAll();
    expect(failures).toEqual([]);
    for (const node of [top, ...nodes]) {
      expect(node.children.every((child) => child.parent === node && child.isValid)).toBe(true);
      if (!node.isValid) continue;
      const isRunning = node.active && (node.parent?.activeInHierarchy ?? false);
      expect([node.name, node.activeInHierarchy]).toEqual([node.name, isRunning]);
      // The children's views come after the pictures, so with 3 children the last 3 views must
      // match. Without children, `-0 || Infinity` gives an empty slice, whereas `slice(-0)` would
      // return the pictures too.
      expect(node.view.children.slice(-node.children.length || Number.POSITIVE_INFINITY)).toEqual(
        node.children.map((child) => child.view),
      );
      for (const part of node.components) {
        expect(part.isRunning).toBe(part.enabled && isRunning);
        if (part instanceof Meddler) {
          expect([part.loads <= 1, part.acts]).toEqual([true, part.isRunning ? 1 : 0]);
        }
      }
    }
    // Nodes outside the tree aren't reached through `top`, so each is destroyed by itself. For
    // those already destroyed, this does nothing.
    for (const node of nodes) node.destroy();
    top.destroy();
    screen.wait(1);
    expect([tweens.count, stage.root.children.length, failures.length]).toEqual([0, 0, 0]);
  },
);
