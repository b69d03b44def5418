import type { Container } from 'pixi.js';
import { Component } from '../scene/component';

/** A component that shows something: it owns one PixiJS object among the node's pictures. */
export abstract class Renderer<T extends Container = Container> extends Component {
  protected abstract readonly display: T;

  override onEnable(): void {
    this.display.visible = true;
    this.node.changed();
  }

  override onDisable(): void {
    this.display.visible = false;
    this.node.changed();
  }

  /** Called by the node once the component belongs to it. */
  override join(): void {
    this.node.addPicture(this.display);
    this.onResize?.();
  }

  override end(): void {
    if (!this.isValid) return;
    super.end();
    this.node.removePicture(this.display);
    this.display.destroy();
  }
}
