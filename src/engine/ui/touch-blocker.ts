import { Component } from '../scene/component';
import { registered } from '../scene/registry';

/** Takes every touch inside its node, so that none reaches what lies beneath. */
@registered('TouchBlocker')
export class TouchBlocker extends Component {
  override onEnable(): void {
    this.node.on('touch-start', () => {}, this).on('wheel', () => {}, this);
  }

  override onDisable(): void {
    this.node.offOwner(this);
  }
}
