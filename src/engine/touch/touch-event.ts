import type { Point } from '../base/geometry';
import type { Node } from '../scene/node';

/**
 * One finger on one node. Points are in screen space: design units from the lower left corner. The
 * object changes during the touch, so copy what you need later.
 */
export interface TouchEvent {
  /** Identifies the finger from its start to its end. */
  readonly id: number;
  readonly point: Readonly<Point>;
  readonly startPoint: Readonly<Point>;
  /** How far the finger has moved since its last event. */
  readonly delta: Readonly<Point>;
  /**
   * Real seconds since the finger's last event. Frame times would be too coarse, because touches
   * happen at any time between two frames.
   */
  readonly seconds: number;
  /** The node whose listener is being called. */
  readonly node: Node;
  /**
   * The node for which the touch is meant. In `capture-…` events, `node` may be one of its
   * ancestors.
   */
  readonly target: Node;
  /**
   * Whether the finger taps or drags. The hand that holds the phone does neither: it rests on the
   * glass, or slips a little.
   */
  readonly isTappingOrDragging: boolean;
  /** Whether the finger is still where it came down, and drags nothing. */
  readonly isTap: boolean;
  /**
   * Lets the nodes below this one receive the touch as well, including ancestors. Must be called
   * during a start event: a node that gets the start of a touch also gets the rest.
   */
  passOn(): void;
  /**
   * Claims the touch for this node alone. All other nodes that follow the touch get a cancel event.
   * After that, only the capture listeners of ancestors still get events of this touch. Returns
   * false if another node has already claimed it.
   */
  claim(): boolean;
}

/**
 * A node that listens to any of these events gets the touches inside its content rectangle, unless
 * a node that is drawn above it has taken them. Each start event is followed by exactly one end or
 * cancel event.
 */
export interface TouchEvents {
  'touch-start': [event: TouchEvent];
  'touch-move': [event: TouchEvent];
  /**
   * The finger was lifted over the node, or at the place where it came down, even if the node has
   * moved away since.
   */
  'touch-end': [event: TouchEvent];
  /**
   * The finger was lifted elsewhere, or the touch has ended for this node: the system or another
   * node took it, or the node was destroyed, deactivated or blocked.
   */
  'touch-cancel': [event: TouchEvent];

  /**
   * Events of the touches on this node and on all nodes below it in the tree. They come before the
   * events of the touched nodes.
   */
  'capture-start': [event: TouchEvent];
  'capture-move': [event: TouchEvent];
  /** The finger was lifted, no matter where. */
  'capture-end': [event: TouchEvent];
  'capture-cancel': [event: TouchEvent];

  /**
   * A wheel or track pad was used over this node or a node below it. `delta` is the distance that a
   * finger would have moved. Only the nearest listener is called, unless it calls `passOn`.
   */
  wheel: [event: TouchEvent];
}
