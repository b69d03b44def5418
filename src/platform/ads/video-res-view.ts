import { i18nManager } from '../../core/i18n-manager';
import { tip } from '../../core/tips-manager';
import { Label, Node, registered, setGrey, tween } from '../../engine';
import { PlayerManager } from '../../player/player-manager';
import { ResourceType } from '../../player/resource-type';
import { BaseView, PLButton } from '../../ui';
import type { RewardAdSpot } from './ad-define';
import { GameAdManager } from './game-ad-manager';
import type { VideoResViewController } from './video-res-view-controller';

/** Lets the player choose between a video and a video coupon. */
@registered('VideoResView')
export class VideoResView extends BaseView<RewardAdSpot> {
  declare viewController: VideoResViewController;
  private readonly parts = this.needs({
    halo: Node,
    note: Label,
    coupon_btn: PLButton,
    watch_btn: PLButton,
  });

  override viewPrefabDirectory(): string {
    return 'remote/-views/video';
  }

  protected override onInit(): void {
    this.parts.coupon_btn.onTouchEnd = () => this.viewController.closeWithAnswer('coupon');
    this.parts.watch_btn.onTouchEnd = () =>
      this.hasVideoLeftToday ? this.viewController.closeWithAnswer('video') : tip('ad_loading_01');
  }

  private get hasVideoLeftToday(): boolean {
    return GameAdManager.instance.getHasVideoByAdSpot(this.param);
  }

  protected override onOpen(): void {
    const { halo, note, watch_btn } = this.parts;
    const coupons = PlayerManager.instance.userResData.getResourceByType(ResourceType.Video);
    note.string = i18nManager.getLabel('coupon_count', [coupons]);
    setGrey(watch_btn.node, !this.hasVideoLeftToday);
    halo.angle = 20;
    tween(halo).to(0.5, { angle: 0 }, { easing: 'backOut' }).start();
  }
}
