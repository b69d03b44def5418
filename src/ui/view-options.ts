import { ViewAnimation, ViewLayer } from '../core/framework-enum';
import { Component, type Node, registered } from '../engine';

/**
 * Decides how a view appears on the screen. Set on the root node of the view's prefab. A popup can
 * use the defaults.
 */
@registered('ViewOptions')
export class ViewOptions extends Component {
  viewLayer: ViewLayer = ViewLayer.Popup;
  viewAnimation: ViewAnimation = ViewAnimation.Scale;
  /** The node that the animation moves. By default, this is the root node. */
  viewAnimationNode: Node | null = null;
  showMask = true;
  /** From 0 to 255. */
  maskOpacity = 153;
  /**
   * Keeps the screen dark after this view has closed. For views that are followed by another window
   * or a chest, which may take a moment to appear, for example if the server has to be asked first.
   */
  shadeStays = false;
  hideWhenClickMask = false;
  /**
   * Hides the title and the close button of the window below while this view is open. Use this for
   * views that explain that window and have the same title.
   */
  baresWindowBelow = false;
  destroyWhenClose = false;
  /** Seconds between closing and destroying the view. Meanwhile it can be opened again. */
  destroyDelay = 0;
  /** Whether the view fills the screen. If so, everything below it isn't drawn while it is open. */
  showSnapshot = false;
}
