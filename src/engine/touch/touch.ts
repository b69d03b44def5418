import { distance, type Point } from '../base/geometry';
import type { Node } from '../scene/node';
import { clock } from '../time/clock';
import { isStillOver, isTouchable, listenersAt, SLOP } from './hit-test';
import type { TouchEvent, TouchEvents } from './touch-event';

/**
 * A touch that lasts `LONGEST_TAP` seconds and slips by no more than `SLIP` design units is neither
 * a tap nor a drag. It may come from the hand that holds the phone and rests on the glass.
 */
const LONGEST_TAP = 2;
const SLIP = 40;

/** One finger from its start to its end, and the nodes that follow it. */
export class Touch implements TouchEvent {
  readonly point: Point;
  readonly startPoint: Point;
  readonly delta: Point = { x: 0, y: 0 };
  seconds = 0;
  node: Node;
  target: Node;

  private readonly targets = new Set<Node>();
  /** Touched nodes and their ancestors that have capture listeners. They get each event first. */
  private readonly watchers = new Set<Node>();
  private taker: Node | null = null;
  private passed = false;
  private readonly began = clock.time;
  private isDragging = false;
  /** Where the finger is now. The nodes are only notified of it by `sendMoves`. */
  private readonly ahead: Point;
  /**
   * Time at which the finger reached `ahead`. `pointAt` is the time at which it reached `point`.
   */
  private aheadAt = clock.realSeconds;
  private pointAt = this.aheadAt;

  constructor(
    readonly id: number,
    x: number,
    y: number,
    private readonly root: Node,
  ) {
    this.point = { x, y };
    this.startPoint = { x, y };
    this.ahead = { x, y };
    this.node = root;
    this.target = root;
  }

  get isTappingOrDragging(): boolean {
    return this.isDragging || clock.time - this.began < LONGEST_TAP;
  }

  get isTap(): boolean {
    return !this.taker && distance(this.startPoint, this.point) <= SLOP;
  }

  passOn(): void {
    this.passed = true;
  }

  claim(): boolean {
    const taker = this.node;
    if (this.taker) return this.taker === taker;
    this.taker = taker;
    for (const node of this.targets) if (node !== taker) this.cancelFor(node, this.targets);
    for (const node of this.watchers) {
      if (!isInside(taker, node)) this.cancelFor(node, this.watchers);
    }
    this.target = taker;
    return true;
  }

  sendStart(): void {
    for (const target of listenersAt(this.root, this.point)) {
      if (!isTouchable(target)) continue;
      this.passed = false;
      this.target = target;
      this.sendCaptureStart(target);
      if (!this.taker && isTouchable(target)) {
        this.addReceiver(target, this.targets);
        this.send(target, 'touch-start');
      }
      if (this.taker || !this.passed) return;
    }
    // The root also gets the touches to which no node listens.
    this.target = this.root;
    this.sendCaptureStart(this.root);
  }

  recordPosition(x: number, y: number): void {
    if (x === this.ahead.x && y === this.ahead.y) return;
    this.aheadAt = clock.realSeconds;
    this.ahead.x = x;
    this.ahead.y = y;
  }

  sendMoves(): void {
    this.cancelUntouchable();
    this.delta.x = this.ahead.x - this.point.x;
    this.delta.y = this.ahead.y - this.point.y;
    if (this.delta.x === 0 && this.delta.y === 0) return;
    this.point.x = this.ahead.x;
    this.point.y = this.ahead.y;
    this.seconds = this.aheadAt - this.pointAt;
    this.pointAt = this.aheadAt;
    this.isDragging ||= distance(this.startPoint, this.point) > SLIP;
    for (const node of this.watchers) this.send(node, 'capture-move');
    for (const node of this.targets) this.send(node, 'touch-move');
  }

  sendEnd(): void {
    this.cancelUntouchable();
    this.seconds = clock.realSeconds - this.pointAt;
    for (const node of this.watchers) {
      this.removeReceiver(node, this.watchers);
      this.send(node, 'capture-end');
    }
    // A tap is meant for the node on which the finger came down, even if that has moved away since.
    const isTap = distance(this.startPoint, this.point) <= SLOP;
    for (const node of this.targets) {
      this.removeReceiver(node, this.targets);
      this.send(node, isTap || isStillOver(node, this.point) ? 'touch-end' : 'touch-cancel');
    }
  }

  cancel(): void {
    for (const node of this.watchers) this.cancelFor(node, this.watchers);
    for (const node of this.targets) this.cancelFor(node, this.targets);
  }

  /**
   * Offers a turn of the mouse wheel to this node and then to its ancestors, until one of them uses
   * it.
   */
  offerWheel(target: Node = this.root): void {
    this.target = target;
    this.passed = true;
    for (let node: Node | null = target; node && this.passed; node = node.parent) {
      if (!node.hasListener('wheel')) continue;
      this.passed = false;
      this.send(node, 'wheel');
    }
  }

  /**
   * The nearest node is notified first, so that the inner one of two scroll views can claim the
   * touch before the outer one.
   */
  private sendCaptureStart(target: Node): void {
    for (let node: Node | null = target; node; node = node.parent) {
      if (this.watchers.has(node) || !hasCaptureListener(node)) continue;
      this.addReceiver(node, this.watchers);
      this.send(node, 'capture-start');
    }
  }

  private addReceiver(node: Node, set: Set<Node>): void {
    if (!this.targets.has(node) && !this.watchers.has(node)) {
      node.on('active-changed', this.cancelUntouchable, this);
    }
    set.add(node);
  }

  private removeReceiver(node: Node, set: Set<Node>): void {
    set.delete(node);
    if (this.targets.has(node) || this.watchers.has(node)) return;
    node.off('active-changed', this.cancelUntouchable, this);
  }

  private cancelFor(node: Node, set: Set<Node>): void {
    this.removeReceiver(node, set);
    this.send(node, set === this.watchers ? 'capture-cancel' : 'touch-cancel');
  }

  /** Cancels the touch for nodes that were destroyed, deactivated or blocked under the finger. */
  private cancelUntouchable(): void {
    for (const node of this.watchers) if (!isTouchable(node)) this.cancelFor(node, this.watchers);
    for (const node of this.targets) if (!isTouchable(node)) this.cancelFor(node, this.targets);
  }

  /**
   * A listener may cause other events of this touch, which change `this.node`. So the node is
   * restored afterwards.
   */
  private send(node: Node, name: keyof TouchEvents): void {
    const outer = this.node;
    this.node = node;
    node.emit(name, this);
    this.node = outer;
  }
}

const hasCaptureListener = (node: Node): boolean =>
  node.hasListener('capture-start') ||
  node.hasListener('capture-move') ||
  node.hasListener('capture-end') ||
  node.hasListener('capture-cancel');

function isInside(node: Node, ancestor: Node): boolean {
  for (let place: Node | null = node; place; place = place.parent) {
    if (place === ancestor) return true;
  }
  return false;
}
