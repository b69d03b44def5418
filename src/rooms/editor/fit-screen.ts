import { GameUtils } from '../../core/game-utils';
import { Component, type Node, registered, stage } from '../../engine';

/** What the status row keeps for itself, and the tab bar with the map and build buttons above it. */
const ABOVE = 110;
const BELOW = 298;

/**
 * Shows the important part of a room, which is this node's content rectangle, on a screen of any
 * shape: between the status row and the tab bar, as large as its own size at most.
 */
@registered('FitScreen')
export class FitScreen extends Component {
  /** Wall and floor. They reach further than the node and fill the screen. */
  backdrop: Node | null = null;
  /** Whatever hangs over the room must move along, and stay on the screen. */
  onFitScaleChanged: (() => void) | null = null;

  override onEnable(): void {
    stage.on('resize', this.fit, this);
    this.fit();
  }

  override onDisable(): void {
    stage.offOwner(this);
  }

  private fit(): void {
    const { node, backdrop } = this;
    const { width, height } = stage.size;
    let scale = Math.min(1, width / node.width, (height - ABOVE - BELOW) / node.height);
    let y = (BELOW - ABOVE) / 2;
    if (backdrop) {
      scale = Math.max(scale, width / backdrop.width, height / backdrop.height);
      const spare = (backdrop.height * scale - height) / 2;
      const middle = backdrop.y * scale;
      y = GameUtils.clamp(y, -spare - middle, spare - middle);
    }
    node.setScale(scale).setPosition(node.x, y);
    this.onFitScaleChanged?.();
  }
}
