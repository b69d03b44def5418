import type { Point } from '../base/geometry';
import type { Node } from '../scene/node';

/** One finger on one node. Points are in screen space: design units from the lower left corner. */
export interface TouchEvent {
  /** One for each finger, from its start to its end. */
  readonly id: number;
  readonly point: Point;
  readonly startPoint: Point;
  /** The way since the last event of this finger. */
  readonly delta: Point;
  /** The node that hears it now. */
  readonly node: Node;
  /** Lets the touch go on to nodes beneath and to ancestors, which otherwise never learn of it. */
  passOn(): void;
}

export interface TouchEvents {
  'touch-start': [event: TouchEvent];
  'touch-move': [event: TouchEvent];
  /** Lifted over the node. */
  'touch-end': [event: TouchEvent];
  /** Lifted elsewhere, or taken away by the system, by the node's end or by its blocking. */
  'touch-cancel': [event: TouchEvent];
}
