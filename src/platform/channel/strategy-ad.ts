/*
 * Settles whether one ad slot plays a rewarded video or asks for a share, and tells the service
 * how it went. Loading puts an ad into the slot and keeps the service's answer in `strategy`,
 * which playing then reads; playing loads first if the slot is empty. If no strategy is in force,
 * playing falls back to the plain video and reports nothing.
 */
import type { AdOutcome } from './ad';
import type { Ads, PlayOptions } from './ads';
import type { Context } from './context';
import { ChannelError } from './errors';
import type { Sharing } from './sharing';

const SLOT = 'instanceStrategyAd';

/**
 * The service receives these numbers as they stand, so a changed value changes what is reported.
 */
enum Operation {
  Shown = 2,
  Left = 3,
  Completed = 4,
  NotCompleted = 5,
}

interface Strategy {
  readonly in_force?: boolean;
  /** 1 if the player should share something instead of watching the video. */
  readonly share_value?: number;
  readonly scene_id?: number;
  readonly current_show?: number;
}

/**
 * Plays a rewarded video, or lets the player share something instead if the service says so. On
 * ByteDance it always plays the video, because a share can't replace it there.
 */
export class StrategyAd {
  private strategy: Strategy = {};
  /**
   * Set once a strategy in force is played, after which `discardAd` no longer reports `Left`.
   */
  private wasShown = false;

  constructor(
    private readonly sdk: Context,
    private readonly ads: Ads,
    private readonly sharing: Sharing,
  ) {}

  /**
   * Loads the video, and asks the service whether to replace it. If the service doesn't answer, the
   * video is played as usual.
   */
  async loadAdAndStrategy({ name, adUnitId }: { name?: string; adUnitId?: string }): Promise<void> {
    const { sdk } = this;
    sdk.requireLogin();
    const ad = this.ads.getOrCreateSlotAd(SLOT, name, adUnitId);
    // Not awaited, so the video loads while the service is asked, and a failed load is only
    // logged.
    ad.load().catch(sdk.log.logAndIgnore('策略激励视频加载失败'));
    const reply = await sdk
      .post<Strategy>('/plat/v1/strategy/query', { ad_unit_id: ad.adUnitId })
      .catch(sdk.log.logAndIgnore('查询策略失败'));
    this.strategy = reply ?? {};
  }

  async playOrShareByStrategy(options: PlayOptions = {}): Promise<AdOutcome> {
    const { sdk, ads } = this;
    if (sdk.sdkPlatform === 'bytedance') return ads.play(SLOT, options, true);
    if (!ads.slotAds.has(SLOT)) {
      sdk.log.info('没有视频对象则需要先加载');
      await this.loadAdAndStrategy(options);
    }
    const { in_force, share_value, current_show: currentShow = 0 } = this.strategy;
    if (!in_force) return ads.play(SLOT, options, true);

    this.wasShown = true;
    this.report(Operation.Shown);
    // The spread comes last so that its `currentShow` wins. With a `current_show` of 3, a player
    // tagged `no_ads` gets 0, and one who shares gets 3.
    if (share_value === 1) return { currentShow, ...(await this.shareOrSkipVideo(currentShow)) };
    const outcome = await ads.play(SLOT, options, false).catch(rethrowWith({ currentShow }));
    this.report(outcome.isEnded ? Operation.Completed : Operation.NotCompleted);
    return { ...outcome, currentShow };
  }

  discardAd(): void {
    const ad = this.ads.slotAds.get(SLOT);
    if (!ad || this.sdk.sdkPlatform === 'bytedance') return;
    if (!this.wasShown) this.report(Operation.Left);
    this.ads.destroyAd(ad, '清理之前的视频对象失败');
    // With the slot empty, the next `playOrShareByStrategy` loads the ad and the strategy anew.
    this.ads.slotAds.delete(SLOT);
    this.sdk.log.info('激励视频对象已销毁');
  }

  private async shareOrSkipVideo(currentShow: number): Promise<AdOutcome> {
    const { sdk } = this;
    if (sdk.hasUserTag('no_ads')) {
      sdk.log.debug('用户标签不显示广告');
      this.strategy = { ...this.strategy, current_show: 0 };
      return { isEnded: true, count: 1, currentShow: 0 };
    }
    // `Sharing.storeInviter` parses this text when someone opens the share, so `inviteUser`,
    // `adunit` and `sceneID` must keep their names.
    const inviteInfo = JSON.stringify({
      inviteUser: sdk.session?.openId,
      adunit: sdk.videoAdStrategyUnitId,
      sceneID: this.strategy.scene_id,
      shareValue: 0,
      rewardValue: 0,
    });
    await this.sharing.shareAppMessage({ query: `inviteInfo=${inviteInfo}` }).catch((error) => {
      this.report(Operation.NotCompleted);
      // Throws, so a failed share never reaches the `Completed` report below.
      rethrowWith({ isEnded: false, count: 0, currentShow })(error);
    });
    this.report(Operation.Completed);
    return { isEnded: true, count: 1 };
  }

  private report(operation: Operation): void {
    const { log } = this.sdk;
    this.sdk
      .post('/plat/v1/strategy/report', { operation, scene_id: this.strategy.scene_id })
      .then(
        ({ message }) => log.info('上传策略数据成功', message),
        log.logAndIgnore('上传策略数据失败'),
      );
  }
}

/**
 * Adds the outcome to the error, so that callers can read fields such as `currentShow` after a
 * failure too.
 */
const rethrowWith =
  (outcome: Partial<AdOutcome>) =>
  (cause: unknown): never => {
    throw Object.assign(ChannelError.from(cause), outcome);
  };
