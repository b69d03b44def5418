import { Component, registered, stage } from '../engine';

/**
 * For a picture behind everything: it fills a screen of any shape and keeps its own. What a phone
 * doesn't show of it lies beyond the edges.
 */
@registered('Backdrop')
export class Backdrop extends Component {
  override onEnable(): void {
    stage.on('resize', this.scaleToFill, this);
    this.scaleToFill();
  }

  override onDisable(): void {
    stage.offOwner(this);
  }

  private scaleToFill(): void {
    const { width, height } = this.node;
    this.node.setScale(Math.max(1, stage.size.width / width, stage.size.height / height));
  }
}
