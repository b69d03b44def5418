import { Component } from '../scene/component';
import { registered } from '../scene/registry';
import { stage } from '../stage';

/** Takes every touch inside its node, so that none reaches what lies beneath; also those that have begun there. */
@registered('TouchBlocker')
export class TouchBlocker extends Component {
  override onEnable(): void {
    this.node.on('touch-start', () => {}, this).on('wheel', () => {}, this);
    stage.touches.noteCover(this.node);
  }

  override onDisable(): void {
    this.node.offOwner(this);
  }
}
