import { ViewAnimation, ViewLayer } from '../core/framework-enum';
import { Component, type Node, registered } from '../engine';

/** How a view stands on the screen. Set on the root node of its prefab; a popup needs no change. */
@registered('ViewOptions')
export class ViewOptions extends Component {
  viewLayer: ViewLayer = ViewLayer.Popup;
  viewAnimation: ViewAnimation = ViewAnimation.Scale;
  /** What the animation moves; the root node when unset. */
  viewAnimationNode: Node | null = null;
  showMask = true;
  /** 0 to 255. */
  maskOpacity = 153;
  /** A window or a chest follows, perhaps after the server was asked: its shade waits for that. */
  shadeStays = false;
  hideWhenClickMask = false;
  /** It tells about the window below, which has the same title and shows it no more meanwhile. */
  baresWindowBelow = false;
  destroyWhenClose = false;
  /** Seconds until then; the view may be opened again meanwhile. */
  destroyDelay = 0;
  /** It fills the screen: all that lies below is not drawn while it is open. */
  showSnapshot = false;
}
