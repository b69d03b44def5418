import { type AdOutcome, ChannelAd } from './ad';
import type { Fields } from './channel-host';
import type { Context } from './context';

type AdKind = 'BannerAd' | 'RewardedVideoAd' | 'InterstitialAd' | 'GridAd';

/** Options for an ad. All of them except for `name` go to the host. */
export interface AdOptions extends Fields {
  readonly adUnitId: string;
  readonly name?: string;
  readonly multiton?: boolean;
}

export interface PlayOptions {
  readonly name?: string;
}

/** Slots for videos that the SDK creates and plays itself. Each slot has its own ad. */
const slots = {
  instanceSimpleAd: { kind: '激励视频', unit: 'videoAdUnitId' },
  instanceStrategyAd: { kind: '策略激励视频', unit: 'videoAdStrategyUnitId' },
} as const;

export type AdSlot = keyof typeof slots;

export class Ads {
  readonly slotAds = new Map<AdSlot, ChannelAd>();
  private video: ChannelAd | null = null;
  private interstitial: ChannelAd | null = null;
  /**
   * Whether the game uses several videos at the same time. If so, every new video must be created
   * with this option.
   */
  private isMultiton = false;

  constructor(private readonly sdk: Context) {}

  createBannerAd(options: AdOptions): ChannelAd {
    return this.create('BannerAd', options);
  }

  createGridAd(options: AdOptions): ChannelAd {
    return this.create('GridAd', { adTheme: 'white', gridCount: 5, ...options });
  }

  replaceInterstitialAd(options: AdOptions): ChannelAd {
    this.destroyAd(this.interstitial, '自动销毁之前的插屏广告实例失败');
    this.interstitial = this.create('InterstitialAd', options);
    return this.interstitial;
  }

  replaceRewardedVideoAd(options: AdOptions): ChannelAd {
    this.destroyAd(this.video, '清理之前的视频对象失败');
    const multiton = this.sdk.sdkPlatform === 'bytedance' && options.multiton === true;
    this.isMultiton ||= multiton;
    this.video = this.create('RewardedVideoAd', { ...options, multiton });
    return this.video;
  }

  /** Returns the slot's ad. If `unit` is another ad unit than before, the old ad is replaced. */
  getOrCreateSlotAd(slot: AdSlot, name = '', unit?: string): ChannelAd {
    const known = this.slotAds.get(slot);
    if (known && (unit ?? known.adUnitId) === known.adUnitId) return known;
    this.destroyAd(known, '清理之前的视频对象失败');
    const adUnitId = unit ?? this.sdk[slots[slot].unit];
    const ad = this.create('RewardedVideoAd', { adUnitId, name, multiton: this.isMultiton });
    this.slotAds.set(slot, ad);
    return ad;
  }

  async play(slot: AdSlot, { name }: PlayOptions, reloads: boolean): Promise<AdOutcome> {
    const { log } = this.sdk;
    const { kind } = slots[slot];
    this.sdk.requireLogin();
    const ad = this.getOrCreateSlotAd(slot, name);
    const outcome = await ad.play().catch(log.logAndRethrow(`${kind}播放失败`));
    if (reloads) ad.load().catch(log.logAndIgnore(`${kind}加载失败`));
    return outcome;
  }

  destroyAd(ad: ChannelAd | null | undefined, failure: string): void {
    try {
      ad?.destroy();
    } catch (error) {
      this.sdk.log.debug(failure, error);
    }
  }

  private create(kind: AdKind, { name = '', ...options }: AdOptions): ChannelAd {
    const hostAd = this.sdk.host?.[`create${kind}`]?.(options);
    if (!hostAd) this.sdk.log.error(`未知的SDK或不支持${kind}`);
    return new ChannelAd(options.adUnitId, name, hostAd);
  }
}
