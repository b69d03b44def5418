import { Component } from '../scene/component';
import { registered } from '../scene/registry';
import { stage } from '../stage';

/**
 * Takes every touch inside its node, so that the nodes below get none. Touches that have already
 * begun there are cancelled.
 */
@registered('TouchBlocker')
export class TouchBlocker extends Component {
  override onEnable(): void {
    this.node.on('touch-start', () => {}, this).on('wheel', () => {}, this);
    stage.touches.cancelTouchesCoveredBy(this.node);
  }

  override onDisable(): void {
    this.node.offOwner(this);
  }
}
