import { GameUtils } from '../../core/game-utils';
import { Component, type Node, registered, stage } from '../../engine';

/**
 * Heights that must stay free: the status bar above the room, and below it the tab bar with the map
 * and build buttons over it.
 */
const ABOVE = 110;
const BELOW = 298;

/**
 * Fits a room to a screen of any shape. The content rectangle of this node contains the important
 * part of the room, and is placed between the status bar and the tab bar. It is enlarged only if
 * the backdrop would be too small for the screen otherwise.
 */
@registered('FitScreen')
export class FitScreen extends Component {
  /**
   * Node with the wall and the floor of the room. It is larger than the content rectangle, and
   * always fills the screen.
   */
  backdrop: Node | null = null;
  /** Called when the room was scaled or moved, so that the buttons over it can follow. */
  onFitScaleChanged: (() => void) | null = null;

  override onEnable(): void {
    stage.on('resize', this.fitToScreen, this);
    this.fitToScreen();
  }

  override onDisable(): void {
    stage.offOwner(this);
  }

  private fitToScreen(): void {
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
