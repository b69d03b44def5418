import type { Point } from '../base/geometry';
import { Component } from '../scene/component';
import { registered } from '../scene/registry';
import { stage } from '../stage';
import { clock } from '../time/clock';
import type { TouchEvent } from '../touch/touch-event';

/** Sees every tap on the screen, whoever gets it, and takes none. */
@registered('TapObserver')
export class TapObserver extends Component {
  onTap: ((point: Point) => void) | null = null;
  /** Two taps within half a second; the second was told as a tap before. */
  onDoubleTap: ((point: Point) => void) | null = null;

  private lastTap = Number.NEGATIVE_INFINITY;

  override onEnable(): void {
    stage.root.on('capture-end', this.see, this);
  }

  override onDisable(): void {
    stage.root.off('capture-end', null, this);
  }

  private see({ point, startPoint }: TouchEvent): void {
    const way = Math.hypot(point.x - startPoint.x, point.y - startPoint.y);
    if (way > TAP_LIMIT) return;
    const double = clock.time - this.lastTap < DOUBLE_TAP;
    this.lastTap = double ? Number.NEGATIVE_INFINITY : clock.time;
    this.onTap?.({ ...point });
    if (double) this.onDoubleTap?.({ ...point });
  }
}

const TAP_LIMIT = 10;
const DOUBLE_TAP = 0.5;
