import { distance, type Point } from '../base/geometry';
import { Component } from '../scene/component';
import { registered } from '../scene/registry';
import { stage } from '../stage';
import type { TouchEvent } from '../touch/touch-event';

/**
 * Reports every tap on the screen, no matter which node is tapped. That node still gets the tap.
 */
@registered('TapObserver')
export class TapObserver extends Component {
  onTap: ((point: Point) => void) | null = null;

  override onEnable(): void {
    stage.root.on('capture-end', this.reportTap, this);
  }

  override onDisable(): void {
    stage.root.off('capture-end', null, this);
  }

  private reportTap({ point, startPoint }: TouchEvent): void {
    if (distance(startPoint, point) <= TAP_LIMIT) this.onTap?.({ ...point });
  }
}

const TAP_LIMIT = 10;
