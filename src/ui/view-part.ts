import { Entry } from '../core/entry';
import type { EventAction } from '../core/event-manager';
import { EventManager, type ListenerHandle } from '../core/event-manager';
import type { GameEvent } from '../core/event-name';
import { Logger } from '../core/logger';
import { Scope } from '../core/port';
import { TickManager } from '../core/tick-manager';
import { type TimerHandle, TimerManager } from '../core/timer-manager';
import { Button, type Component, guarded, type Node, Prefab } from '../engine';
import { type AssetClass, AssetHolder } from './asset-holder';
import { NodeHolder } from './node-holder';
import { findParts, type Needs, type Parts } from './parts';

/** Seconds after which the game's clock has surely turned, also where few frames are shown. */
const TURNED = 0.1;

/** Something with an end of its own that a view ends with itself. */
export interface OwnedView {
  vm_destroy(): void;
}

/**
 * What views and the reusable parts inside them have in common: a node, its named parts, and all
 * that they listen to, wait for and hold, which ends with them.
 */
export abstract class ViewPart {
  readonly childViews: OwnedView[] = [];

  /** What it adds to hooks ends with it. */
  protected readonly scope = new Scope();

  private bound: Node | null = null;
  private readonly needed: { readonly needs: Needs; readonly parts: object }[] = [];
  private readonly clicked = new Set<Node>();
  private readonly listeners = new Map<GameEvent, readonly ListenerHandle[]>();
  private readonly timers = new Set<TimerHandle>();

  /** Once, when the node and all needed parts are there. */
  protected onInit(): void {}
  /** The node is on the screen again, or no longer. */
  protected onActive(): void {}
  protected onInactive(): void {}
  protected onDestroy(): void {}

  // ---- the node and its parts ----

  get node(): Node {
    if (!this.bound) throw new Error('This view has no node yet: it was never shown.');
    return this.bound;
  }

  /**
   * Names what the code needs of the prefab:
   *
   *     private readonly parts = this.needs({ title: Label, ok_btn: PLButton });
   *
   * They are there from `onInit` on; a prefab that lacks one is refused and says what is missing.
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

  // ---- what ends with it ----

  get eventManager(): EventManager {
    return Entry.require(EventManager);
  }

  get timerManager(): TimerManager {
    return Entry.require(TimerManager);
  }

  /** `handler` is called with this view as `this`. A node that is no button hears no click. */
  addClickEventListener(target: Button | Node, handler: () => void): void {
    const node = target instanceof Button ? target.node : target;
    if (!node.getComponent(Button)) {
      Logger.warn(`Nobody can click "${node.name}": it is no button.`);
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

  /** All that this view has added to the event. */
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
   * For times that count down. A loop would drift against the clock that they show, with each long frame, and
   * now and then leave a second out.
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

  removeChildView(child: OwnedView): void {
    const index = this.childViews.indexOf(child);
    if (index >= 0) this.childViews.splice(index, 1);
  }

  // ---- for the two kinds of views ----

  /** `place` names the prefab in messages. Fails when the node lacks a needed part. */
  protected bind(node: Node, place: string): void {
    for (const { needs, parts } of this.needed) Object.assign(parts, findParts(node, needs, place));
    this.bound = node;
    node.on('active-changed', (active) => (active ? this.onActive() : this.onInactive()), this);
    this.onInit();
  }

  /** Lets go of everything but the node. */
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
    guarded('onDestroy', () => this.onDestroy());
  }

  private trackTimer(handle: TimerHandle): TimerHandle {
    this.timers.add(handle);
    return handle;
  }
}
