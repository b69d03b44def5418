import type { HostAd, HostAdEvents } from './channel-host';
import { ChannelError, ChannelErrorCode, createRefusal } from './errors';

export interface AdOutcome {
  /** Whether the player has watched the video to its end, or shared something in its place. */
  readonly isEnded: boolean;
  readonly count: number;
  readonly currentShow?: number;
}

/**
 * An ad of the host. If the host lacks this kind of ad, `hostAd` is undefined, and the ad can't be
 * shown.
 */
export class ChannelAd {
  private readonly removers = new Set<() => void>();
  private abortPlay: ((error: unknown) => void) | null = null;

  constructor(
    readonly adUnitId: string,
    readonly name: string,
    public hostAd: HostAd | undefined,
  ) {}

  load = (): Promise<void> => this.call('load');
  show = (): Promise<void> => this.call('show');
  hide = (): Promise<void> => this.call('hide');

  /** Returns a function that removes the listener. */
  on<Event extends keyof HostAdEvents>(
    event: Event,
    listener: (payload: HostAdEvents[Event]) => void,
  ): () => void {
    const { hostAd } = this;
    hostAd?.[`on${event}`]?.(listener as never);
    const remove = () => {
      if (this.removers.delete(remove)) hostAd?.[`off${event}`]?.(listener as never);
    };
    this.removers.add(remove);
    return remove;
  }

  /** Shows a rewarded video. Resolves when it is closed, and rejects if it fails. */
  async play(): Promise<AdOutcome> {
    if (this.abortPlay) throw createRefusal('视频正在播放');
    const removers: (() => void)[] = [];
    try {
      const closed = await new Promise<HostAdEvents['Close']>((resolve, reject) => {
        this.abortPlay = reject;
        removers.push(this.on('Close', resolve), this.on('Error', reject));
        this.show()
          .catch(() => this.load().then(this.show))
          .catch(reject);
      });
      // Old hosts offer no way to leave a video early, and pass no result. So a missing result
      // means that the video was watched.
      const isEnded = closed === undefined || closed.isEnded === true;
      return { isEnded, count: closed?.count ?? Number(isEnded) };
    } catch (error) {
      throw ChannelError.from(error);
    } finally {
      this.abortPlay = null;
      for (const remove of removers) remove();
    }
  }

  destroy(): void {
    const { hostAd } = this;
    this.abortPlay?.(createRefusal('激励视频对象已销毁'));
    for (const remove of this.removers) remove();
    this.hostAd = undefined;
    hostAd?.destroy?.();
  }

  private async call(action: 'load' | 'show' | 'hide'): Promise<void> {
    if (!this.hostAd) throw new ChannelError(ChannelErrorCode.BasicSdkNotSupported);
    try {
      await this.hostAd[action]?.();
    } catch (error) {
      throw ChannelError.from(error);
    }
  }
}
