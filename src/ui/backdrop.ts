import { Component, registered, stage } from '../engine';

/**
 * Enlarges a background picture until it covers screens of any shape, without distorting it. The
 * parts that don't fit lie beyond the screen's edges.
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
