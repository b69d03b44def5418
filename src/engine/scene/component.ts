import { faults } from '../base/errors';
import type { Node } from './node';
import { runningComponents } from './running-components';

export type FrameHook = 'start' | 'update' | 'lateUpdate';
type Hook = FrameHook | 'onLoad' | 'onEnable' | 'onDisable' | 'onDestroy' | 'onResize';

/**
 * A piece of behaviour or a picture on a node. Its hooks:
 * - `onLoad`: once, when the node is in an active tree for the first time;
 * - `onEnable`, `onDisable`: each time that the component begins or stops running;
 * - `start`: once, in the first frame after the component has begun to run;
 * - `update`, `lateUpdate`: every frame;
 * - `onDestroy`: once, if the component was loaded.
 *
 * If a hook throws, the error is reported and everything else continues.
 */
export abstract class Component {
  /** The node that the component belongs to. It is set before any hook is called. */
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
  /** Called when the node's size or anchor has changed. */
  onResize?(): void;

  get enabled(): boolean {
    return this.on;
  }

  set enabled(value: boolean) {
    if (this.on === value) return;
    this.on = value;
    this.updateRunning();
  }

  /**
   * Whether the component is enabled, and its node and all ancestors of that are active in the
   * scene.
   */
  get isRunning(): boolean {
    return this.phase === 'running';
  }

  get isValid(): boolean {
    return this.phase !== 'destroyed';
  }

  destroy(): void {
    if (this.isValid) this.node.destroyComponent(this);
  }

  /**
   * Calls one of the component's hooks, and reports its errors instead of throwing them. For engine
   * files only.
   */
  callHook(hook: Hook, delta = 0): void {
    try {
      this[hook]?.(delta);
    } catch (error) {
      faults.report(error, `${hook} of "${this.node.name}"`);
    }
  }

  /** Called by the node after it has added the component, before any hook. */
  onAttached(): void {}

  /**
   * Calls `onLoad`, `onEnable` or `onDisable` if the component must begin or stop running. The node
   * calls this when its activity or its place in the tree has changed.
   */
  updateRunning(): void {
    if (this.phase === 'destroyed') return;
    const active = this.node.activeInHierarchy;
    if (active && this.phase === 'new') {
      this.phase = 'idle';
      this.callHook('onLoad');
    }
    // `onLoad` may have disabled the component or deactivated its node.
    const canRun = this.on && this.node.activeInHierarchy;
    if (canRun && this.phase === 'idle') {
      this.phase = 'running';
      runningComponents.add(this);
      this.callHook('onEnable');
    } else if (!canRun && this.phase === 'running') {
      this.phase = 'idle';
      runningComponents.remove(this);
      this.callHook('onDisable');
    }
  }

  /** Called by the node when it removes the component. */
  dispose(): void {
    if (this.phase === 'destroyed') return;
    const loaded = this.phase !== 'new';
    if (this.phase === 'running') {
      runningComponents.remove(this);
      this.phase = 'idle';
      this.callHook('onDisable');
    }
    this.phase = 'destroyed';
    if (loaded) this.callHook('onDestroy');
  }
}

type Phase = 'new' | 'idle' | 'running' | 'destroyed';
