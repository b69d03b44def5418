import { Entry } from '../core/entry';
import type { EventAction } from '../core/event-manager';
import { EventManager, type ListenerHandle } from '../core/event-manager';
import type { GameEvent } from '../core/event-name';
import { Logger } from '../core/logger';
import { Scope } from '../core/port';
import { TickManager } from '../core/tick-manager';
import { type TimerHandle, TimerManager } from '../core/timer-manager';
import { Button, type Component, callSafely, type Node, Prefab } from '../engine';
import { type AssetClass, AssetHolder } from './asset-holder';
import { NodeHolder } from './node-holder';
import { findParts, type Needs, type Parts } from './parts';

/**
 * Seconds to wait after the start of a new second. By then, the game's clock has surely changed,
 * even if few frames are drawn.
 */
const TURNED = 0.1;

/** A part that belongs to a view and is destroyed together with it. */
export interface OwnedView {
  vm_destroy(): void;
}

/**
 * Base class of views and of the reusable parts inside them. It gives them a node with named parts.
 * Their listeners, timers and child views end together with them.
 */
export abstract class ViewPart {
  readonly childViews: OwnedView[] = [];

  /** Listeners that are added to hooks through this scope are removed when the view ends. */
  protected readonly scope = new Scope();

  private bound: Node | null = null;
  private readonly needed: { readonly needs: Needs; readonly parts: object }[] = [];
  private readonly clicked = new Set<Node>();
  private readonly listeners = new Map<GameEvent, readonly ListenerHandle[]>();
  private readonly timers = new Set<TimerHandle>();

  /** Called once, when the node and all needed parts exist. */
  protected onInit(): void {}
  /**
   * `onActive` is called when the node appears on the screen again, and `onInactive` when it
   * disappears.
   */
  protected onActive(): void {}
  protected onInactive(): void {}
  protected onDestroy(): void {}

  // ---- the node and its parts ----

  get node(): Node {
    if (!this.bound)
      throw new Error(
        'This view has no node yet, because it was never shown. Check isValid() first.',
      );
    return this.bound;
  }

  /**
   * Declares which parts of the prefab the code needs:
   *
   *     private readonly parts = this.needs({ title: Label, ok_btn: PLButton });
   *
   * They can be used from `onInit` on. A view can't open if its prefab lacks one of them, and the
   * error says which.
   */
  protected needs<N extends Needs>(needs: N): Parts<N> {
    const parts = {};
    this.needed.push({ needs, parts });
    return parts as Parts<N>;
  }

  isValid(): boolean {
    return this.bound?.isValid ?? false;
  }

  isActive(): boolean {
    return this.bound?.activeInHierarchy ?? false;
  }

  getNodeWithName(name: string): Node | null {
    return this.bound && NodeHolder.getOrAddTo(this.bound).getNodeWithName(name);
  }

  getComponentWithName<T extends Component>(
    name: string,
    type: abstract new (...args: never[]) => T,
  ): T | null {
    return this.getNodeWithName(name)?.getComponent(type) ?? null;
  }

  getAssetWithName<T extends object>(name: string, type: AssetClass<T>): T | null {
    return this.bound?.getComponent(AssetHolder)?.getAssetWithName(name, type) ?? null;
  }

  getPrefabWithName(name: string): Prefab | null {
    return this.getAssetWithName(name, Prefab);
  }

  // ---- listeners, timers and child views, which end with the view ----

  get eventManager(): EventManager {
    return Entry.require(EventManager);
  }

  /**
   * Manages the timers of the whole game. Use the view's own `delayCall` and `loopCall` for timers
   * that must end with the view.
   */
  get timerManager(): TimerManager {
    return Entry.require(TimerManager);
  }

  /**
   * Calls `handler` with this view as `this` when the target is clicked. The target must have a
   * `Button`, because other nodes can't be clicked.
   */
  addClickEventListener(target: Button | Node, handler: () => void): void {
    const node = target instanceof Button ? target.node : target;
    if (!node.getComponent(Button)) {
      Logger.warn(
        `The click listener on "${node.name}" never runs: add a Button component to this node.`,
      );
      return;
    }
    this.clicked.add(node);
    node.on('clicked', handler, this);
  }

  addClickEventListenerByName(name: string, handler: () => void): Button | null {
    const button = this.getComponentWithName(name, Button);
    if (button) this.addClickEventListener(button, handler);
    return button;
  }

  /** `handler` is called with this view as `this`. */
  addEventListener<Name extends GameEvent>(name: Name, handler: EventAction<Name>): void {
    const handle = this.eventManager.addListener(name, handler, this);
    this.listeners.set(name, [...(this.listeners.get(name) ?? []), handle]);
  }

  /** Removes all listeners that this view has added for the event. */
  removeEventListener(name: GameEvent): void {
    for (const handle of this.listeners.get(name) ?? []) {
      this.eventManager.removeListener(name, handle);
    }
    this.listeners.delete(name);
  }

  removeAllEventListeners(): void {
    for (const name of [...this.listeners.keys()]) this.removeEventListener(name);
  }

  delayCall(seconds: number, action: () => void): TimerHandle {
    const handle = this.timerManager.delayCall(seconds, () => {
      this.timers.delete(handle);
      action();
    });
    return this.trackTimer(handle);
  }

  loopCall(delay: number, interval: number, action: () => void): TimerHandle {
    return this.trackTimer(this.timerManager.loopCall(delay, interval, action));
  }

  /**
   * Calls `action` once in each second of the game's clock, for example to update a countdown. A
   * loop with a fixed interval would drift from the clock, and sometimes skip a second.
   */
  eachSecond(action: () => void): void {
    const intoSecond = (TickManager.timeMS % 1000) / 1000;
    this.delayCall(1 + TURNED - intoSecond, () => {
      this.eachSecond(action);
      action();
    });
  }

  addChildView<T extends OwnedView>(child: T): T {
    if (!this.childViews.includes(child)) this.childViews.push(child);
    return child;
  }

  /** From now on, the child no longer ends with this view. The child itself stays as it is. */
  removeChildView(child: OwnedView): void {
    const index = this.childViews.indexOf(child);
    if (index >= 0) this.childViews.splice(index, 1);
  }

  // ---- for BaseView and ChildView ----

  /**
   * Connects the view with its node and finds the parts that the view needs. Throws an error if a
   * part is missing.
   */
  protected bind(node: Node, nameInErrors: string): void {
    for (const { needs, parts } of this.needed)
      Object.assign(parts, findParts(node, needs, nameInErrors));
    this.bound = node;
    node.on('active-changed', (active) => (active ? this.onActive() : this.onInactive()), this);
    this.onInit();
  }

  /** Releases everything except the node itself. */
  protected release(): void {
    if (!this.bound) return;
    for (const child of this.childViews.splice(0)) child.vm_destroy();
    for (const node of this.clicked) node.offOwner(this);
    this.clicked.clear();
    this.removeAllEventListeners();
    this.scope.dispose();
    for (const handle of this.timers) this.timerManager.cancel(handle);
    this.timers.clear();
    this.bound.offOwner(this);
    callSafely('onDestroy', () => this.onDestroy());
  }

  private trackTimer(handle: TimerHandle): TimerHandle {
    this.timers.add(handle);
    return handle;
  }
}
