import { faults } from '../base/errors';
import type { Node } from './node';

type FrameHook = 'start' | 'update' | 'lateUpdate';
type Hook = FrameHook | 'onLoad' | 'onEnable' | 'onDisable' | 'onDestroy' | 'onResize';

/**
 * A piece of behaviour or a picture on a node. Its life: `onLoad` once, when the node first stands
 * in an active tree; `onEnable` and `onDisable` each time that it begins and ceases to act; `start`
 * once, in the first frame after that; `update` and `lateUpdate` every frame; `onDestroy` once, if
 * it was loaded. A hook that throws is reported, and costs nobody else anything.
 */
export abstract class Component {
  /** Set before any hook runs. */
  readonly node!: Node;

  private on = true;
  private phase: Phase = 'new';

  onLoad?(): void;
  onEnable?(): void;
  start?(): void;
  update?(delta: number): void;
  lateUpdate?(delta: number): void;
  onDisable?(): void;
  onDestroy?(): void;
  /** The node's size or anchor changed. */
  onResize?(): void;

  get enabled(): boolean {
    return this.on;
  }

  set enabled(value: boolean) {
    if (this.on === value) return;
    this.on = value;
    this.updateRunning();
  }

  /** Whether it acts now: enabled, on a node that is active up to the scene. */
  get isRunning(): boolean {
    return this.phase === 'acting';
  }

  get isValid(): boolean {
    return this.phase !== 'destroyed';
  }

  destroy(): void {
    if (this.isValid) this.node.removeComponent(this);
  }

  /** For engine files only. */
  callHook(hook: Hook, delta = 0): void {
    try {
      this[hook]?.(delta);
    } catch (error) {
      faults.report(error, `${hook} of "${this.node.name}"`);
    }
  }

  /** Called by the node once the component belongs to it, before any hook. */
  onAttached(): void {}

  /** Called by the node when it, or its place in the tree, changed. */
  updateRunning(): void {
    if (this.phase === 'destroyed') return;
    const active = this.node.activeInHierarchy;
    if (active && this.phase === 'new') {
      this.phase = 'idle';
      this.callHook('onLoad');
    }
    // `onLoad` may have switched off the component or its node.
    const act = this.on && this.node.activeInHierarchy;
    if (act && this.phase === 'idle') {
      this.phase = 'acting';
      runningComponents.add(this);
      this.callHook('onEnable');
    } else if (!act && this.phase === 'acting') {
      this.phase = 'idle';
      runningComponents.remove(this);
      this.callHook('onDisable');
    }
  }

  /** Called by the node that drops it. */
  dispose(): void {
    if (this.phase === 'destroyed') return;
    const loaded = this.phase !== 'new';
    if (this.phase === 'acting') {
      runningComponents.remove(this);
      this.phase = 'idle';
      this.callHook('onDisable');
    }
    this.phase = 'destroyed';
    if (loaded) this.callHook('onDestroy');
  }
}

type Phase = 'new' | 'idle' | 'acting' | 'destroyed';

/** The components that want to be called in each frame. */
class RunningComponents {
  private readonly lists: Record<FrameHook, (Component | null)[]> = {
    start: [],
    update: [],
    lateUpdate: [],
  };
  private readonly started = new WeakSet<Component>();

  add(component: Component): void {
    if (component.start && !this.started.has(component)) this.lists.start.push(component);
    if (component.update) this.lists.update.push(component);
    if (component.lateUpdate) this.lists.lateUpdate.push(component);
  }

  /** Leaves a hole, so that a list can be changed while it is walked. */
  remove(component: Component): void {
    if (component.start) this.removeFrom('start', component);
    if (component.update) this.removeFrom('update', component);
    if (component.lateUpdate) this.removeFrom('lateUpdate', component);
  }

  callStarts(): void {
    const list = this.lists.start;
    if (list.length === 0) return;
    // Those added by a `start` wait for the next frame.
    const count = list.length;
    for (let i = 0; i < count; i++) {
      const component = list[i];
      if (!component) continue;
      list[i] = null;
      this.started.add(component);
      component.callHook('start');
    }
    removeHoles(list);
  }

  callUpdates(hook: 'update' | 'lateUpdate', delta: number): void {
    const list = this.lists[hook];
    const count = list.length;
    let holes = false;
    for (let i = 0; i < count; i++) {
      const component = list[i];
      if (!component) {
        holes = true;
        continue;
      }
      component.callHook(hook, delta);
    }
    if (holes) removeHoles(list);
  }

  private removeFrom(hook: FrameHook, component: Component): void {
    const list = this.lists[hook];
    const index = list.indexOf(component);
    if (index >= 0) list[index] = null;
  }
}

function removeHoles(list: (Component | null)[]): void {
  let kept = 0;
  for (const component of list) if (component) list[kept++] = component;
  list.length = kept;
}

export const runningComponents = new RunningComponents();
