import { Entry } from '../core/entry';
import { VariantManager, VariantType } from '../core/variant-manager';
import { Component, type Frame, registered, Sprite } from '../engine';

/**
 * The icon on buttons that play a video for a reward. ByteDance requires its own icon on all of
 * them.
 */
@registered('VideoIcon')
export class VideoIcon extends Component {
  tt: Frame | null = null;

  override onEnable(): void {
    if (Entry.getManager(VariantManager)?.getVariant('tt') !== VariantType.ICON_VIDEO) return;
    this.node.component(Sprite).frame = this.tt;
  }
}
