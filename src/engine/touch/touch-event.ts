import type { Point } from '../base/geometry';
import type { Node } from '../scene/node';

/**
 * One finger on one node. Points are in screen space: design units from the lower left corner.
 * The object lives as long as the touch and changes with it: copy what is needed later.
 */
export interface TouchEvent {
  /** One for each finger, from its start to its end. */
  readonly id: number;
  readonly point: Readonly<Point>;
  readonly startPoint: Readonly<Point>;
  /** The way since the last event of this finger. */
  readonly delta: Readonly<Point>;
  /** Since its last event. Real ones, not those of the frames: touches fall anywhere between two. */
  readonly seconds: number;
  /** The node that hears it now. */
  readonly node: Node;
  /** The node under the finger that the touch is meant for; differs from `node` in `capture-*`. */
  readonly target: Node;
  /** It taps or drags. The hand that holds the phone does neither: it rests on the glass, or slips a little. */
  readonly isBusy: boolean;
  /** The finger is where it came down, and nothing is dragged by it. */
  readonly isTap: boolean;
  /**
   * In a start: lets the touch go on to the nodes that lie beneath, ancestors among them, which
   * otherwise never learn of it. Whoever hears the start hears the rest of the touch.
   */
  passOn(): void;
  /**
   * Takes the touch for this node alone: all others that follow it get a cancel, only the capture
   * listeners of ancestors go on watching. Returns false when another node took it before.
   */
  claim(): boolean;
}

/**
 * A node that listens to any of these gets the touches inside its content rectangle, unless
 * something drawn above it took them. After a start follows exactly one end or cancel.
 */
export interface TouchEvents {
  'touch-start': [event: TouchEvent];
  'touch-move': [event: TouchEvent];
  /** Lifted over the node, or where it came down. */
  'touch-end': [event: TouchEvent];
  /** Lifted elsewhere, or taken away by the system, by the node's end or by its blocking. */
  'touch-cancel': [event: TouchEvent];

  /** The same touches, and those of all nodes below this one in the tree, before their targets. */
  'capture-start': [event: TouchEvent];
  'capture-move': [event: TouchEvent];
  /** Lifted, wherever that was. */
  'capture-end': [event: TouchEvent];
  'capture-cancel': [event: TouchEvent];

  /**
   * A wheel or track pad over this node or one below it; `delta` is the way that a finger would
   * have gone. It goes to the nearest listener, and further up only by `passOn`.
   */
  wheel: [event: TouchEvent];
}
