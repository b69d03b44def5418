import type { Container } from 'pixi.js';
import { Component } from '../scene/component';
import { defineLiveProperties } from '../scene/live-properties';

/**
 * A component that shows something. Its PixiJS object (`display`) is one of the node's pictures.
 */
export abstract class Renderer<T extends Container = Container> extends Component {
  declare grey: boolean;

  protected abstract display: T;
  private joined = false;

  /** Adapts the PixiJS object to the properties and the node's size. */
  protected redraw?(): void;

  /**
   * Redraws the component. Called when a visible property has changed. Does nothing before the
   * component has a node, or after its end.
   */
  refresh(): void {
    if (!this.isAttached) return;
    this.redraw?.();
    this.node.markChanged();
  }

  /** Whether the component has a node and can draw. */
  protected get isAttached(): boolean {
    return this.joined && this.isValid;
  }

  protected replaceDisplay(display: T): void {
    const old = this.display;
    display.visible = old.visible;
    this.display = display;
    this.node.replacePicture(old, display);
    old.destroy();
  }

  override onAttached(): void {
    this.joined = true;
    this.node.addPicture(this.display);
    this.refresh();
  }

  override updateRunning(): void {
    super.updateRunning();
    if (!this.isValid || this.display.visible === this.enabled) return;
    this.display.visible = this.enabled;
    this.node.markChanged();
  }

  override onResize(): void {
    this.refresh();
  }

  override dispose(): void {
    if (!this.isValid) return;
    super.dispose();
    this.node.removePicture(this.display);
    this.display.destroy();
  }
}

defineLiveProperties(Renderer, 'refresh', { grey: false });
