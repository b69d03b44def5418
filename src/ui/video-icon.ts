import { Entry } from '../core/entry';
import { VariantManager, VariantType } from '../core/variant-manager';
import { Component, type Frame, registered, Sprite } from '../engine';

/** The sign of a video with a reward. ByteDance wants its own on every such button. */
@registered('VideoIcon')
export class VideoIcon extends Component {
  tt: Frame | null = null;

  override onEnable(): void {
    if (Entry.getManager(VariantManager)?.getVariant('tt') !== VariantType.ICON_VIDEO) return;
    this.node.component(Sprite).frame = this.tt;
  }
}
