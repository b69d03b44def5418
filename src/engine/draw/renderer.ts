import type { Container } from 'pixi.js';
import { Component } from '../scene/component';
import { defineLiveProperties } from '../scene/live-properties';

/** A component that shows something: it owns one PixiJS object among the node's pictures. */
export abstract class Renderer<T extends Container = Container> extends Component {
  /** Shows it without its colours. */
  declare grey: boolean;

  protected abstract display: T;
  private joined = false;

  /** Brings the PixiJS object up to date with the properties and the node's size. */
  protected redraw?(): void;

  /** Something that is shown has changed. Harmless before it has a node and after its end. */
  apply(): void {
    if (!this.isReady) return;
    this.redraw?.();
    this.node.markChanged();
  }

  /** Whether it has a node and can draw. */
  protected get isReady(): boolean {
    return this.joined && this.isValid;
  }

  /** Puts another PixiJS object in the place of the present one. */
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
    this.apply();
  }

  override updateRunning(): void {
    super.updateRunning();
    if (!this.isValid || this.display.visible === this.enabled) return;
    this.display.visible = this.enabled;
    this.node.markChanged();
  }

  override onResize(): void {
    this.apply();
  }

  override dispose(): void {
    if (!this.isValid) return;
    super.dispose();
    this.node.removePicture(this.display);
    this.display.destroy();
  }
}

defineLiveProperties(Renderer, { grey: false });
