/*
 * Checks how a prefab turns plain node data into nodes and components, and what it does with data
 * it can't use. One component class, registered by name, receives plain values, a picture, an
 * asset, references, a list and an object, so a single tree covers them together. Damaged data
 * must already fail in the constructor, a setter that throws fails only in `instantiate`, and a
 * missing picture is merely reported.
 */
import { afterEach, describe, expect, it, vi } from 'vitest';
import { faults } from '../base/errors';
import { Component } from '../scene/component';
import type { Node } from '../scene/node';
import { registered } from '../scene/registry';
import type { NodeData } from './format';
import { Prefab } from './prefab';

@registered('PrefabTestPart')
class Part extends Component {
  title = '';
  /**
   * Starts as something other than null, so that an assigned null differs from a property that was
   * never set.
   */
  picture: unknown = 'unset';
  sound: unknown = null;
  target: Node | null = null;
  peer: Part | null = null;
  list: unknown[] = [];
  options: Record<string, unknown> = {};
  knownAtFirst = '';
  /**
   * Keeps the title as it is on attaching, which is 'hello' only if the properties are set first.
   */
  override onAttached(): void {
    this.knownAtFirst = this.title;
  }
  set broken(value: string) {
    throw new Error(`${value} can't be set`);
  }
}

/**
 * References are paths of child indexes from the root: [1, 0] leads to `second` and then to
 * `deep`, and [] is the root itself.
 */
const data: NodeData = {
  name: 'window',
  width: 600,
  height: 400,
  anchorY: 0,
  components: [
    [
      'PrefabTestPart',
      {
        title: 'hello',
        picture: { $frame: 'common#star' },
        sound: { $asset: 'bgm', type: 'audio' },
        target: { $node: [1, 0] },
        peer: { $component: [0], type: 'PrefabTestPart' },
        list: [1, { $node: [] }, { $frame: 'common#star' }],
        options: { speed: 2, at: { $node: [0] } },
      },
    ],
  ],
  children: [
    { name: 'first', x: 5, opacity: 100, components: [['PrefabTestPart']] },
    { name: 'second', active: false, children: [{ name: 'deep', angle: 30 }] },
  ],
};

const star = { star: true };
const assets = {
  frame: (name: string) => (name === 'common#star' ? star : null),
  asset: (type: string, path: string) => `${type}:${path}`,
};

afterEach(() => void vi.restoreAllMocks());

describe('Prefab', () => {
  it('creates the whole tree, with every reference inside the same instance', () => {
    const prefab = new Prefab(data, 'views/window', assets);
    const [root, other] = [prefab.instantiate(), prefab.instantiate()];
    const part = root.component(Part);

    expect(root.children.map((node) => node.name)).toEqual(['first', 'second']);
    // The default `anchorX` of 0.5 puts half of 600 to the left. With `anchorY` 0 the lower edge
    // is −0, which `toEqual` tells apart from 0.
    expect(root.localBounds).toEqual({ x: -300, y: -0, width: 600, height: 400 });
    expect(root.find('first')).toMatchObject({ x: 5, opacity: 100, active: true });
    expect(root.find('second')?.active).toBe(false);
    expect(part).toMatchObject({ title: 'hello', picture: star, sound: 'audio:bgm' });
    expect(part.knownAtFirst).toBe('hello');
    expect(part.target).toBe(root.find('second/deep'));
    expect(part.peer).toBe(root.find('first')?.component(Part));
    expect(part.list).toEqual([1, root, star]);
    expect(part.options).toEqual({ speed: 2, at: root.find('first') });

    part.list.push('mine');
    expect(other.component(Part).list).toHaveLength(3);
  });

  it.each<[string, unknown, string]>([
    ['an unknown component', { components: [['Nope']] }, 'there is no component "Nope"'],
    ['a place that is no number', { x: 'left' }, 'x is "left", not a number'],
    ['a child without a name', { children: [{ x: 1 }] }, 'a node has no name'],
    [
      'a reference to no node',
      { components: [['PrefabTestPart', { target: { $node: [7] } }]] },
      'there is no node at [7]',
    ],
    [
      'a reference to a component that is not there',
      { components: [['PrefabTestPart', { peer: { $component: [], type: 'PrefabTestPart' } }]] },
      '"window" has no component "PrefabTestPart"',
    ],
  ])('refuses %s when it is loaded, and says where', (_, damage, reason) => {
    // The damage sits below the root, so the message must give the whole path. A child without a
    // name is reported at its parent.
    const damaged = { name: 'window', children: [{ name: 'inner', ...(damage as object) }] };
    expect(() => new Prefab(damaged, 'views/window')).toThrow(
      `Prefab "views/window", node "window/inner": ${reason}.`,
    );
  });

  it('names the node whose property refuses its value', () => {
    // No path is passed, so the message uses the root's name instead.
    const prefab = new Prefab({ name: 'a', components: [['PrefabTestPart', { broken: 'x' }]] });
    expect(() => prefab.instantiate()).toThrow(`Prefab "a", node "a": x can't be set.`);
  });

  it('sets a missing picture to null and reports it', () => {
    const report = vi.spyOn(faults, 'report').mockImplementation(() => {});
    // Without a lookup no picture is found. The constructor reports that, so the spy must be in
    // place before it runs.
    const node = new Prefab(data, 'views/window').instantiate();
    expect(node.component(Part).picture).toBeNull();
    expect(String(report.mock.calls[0])).toContain(
      'node "window": there is no picture "common#star"',
    );
  });
});
