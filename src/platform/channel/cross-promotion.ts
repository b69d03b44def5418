/*
 * Lists the channel's other games, opens one of them, and turns the player's clicks into a reward.
 * `listGames` stores each game under its id, `openGame` later reads the target app from that
 * entry, and a successful jump adds a timed entry to the stored click list. That list links the
 * remaining steps: `checkForClickReward` asks the service for a reward only while a recent click
 * is in it, and `confirmReward` takes the confirmed games out again.
 */
import { clock } from '../../engine';
import { callHost, type Fields } from './channel-host';
import type { Context } from './context';
import type { PromotedGame } from './storage';

const CLICKS = 'kvsdk:crossClicks';
/** Time in which a click on a promoted game can still bring a reward. */
const CLICK_LIFETIME_MS = 86_400_000;

export interface CrossReward {
  readonly hasReward: boolean;
  readonly rewards: readonly Fields[];
}

/** Shows players other games of the channel, and rewards them for trying these. */
export class CrossPromotion {
  onReward: ((reward: CrossReward) => void) | null = null;

  constructor(private readonly sdk: Context) {}

  async countGames({ adUnitId = '' } = {}): Promise<{ hasAds: boolean; count: number }> {
    const { sdk } = this;
    sdk.requireLogin();
    // The service spells the field like this.
    const { cuont: count = 0 } = await sdk
      .post<{ cuont?: number }>('/cross/v1/cross/adgame/check', { ad_unit_id: adUnitId })
      .catch(sdk.log.logAndRethrow('检查交叉推广失败'));
    return { hasAds: count > 0, count };
  }

  async listGames({ adUnitId = '' } = {}) {
    const { sdk } = this;
    sdk.requireLogin();
    const { items = [] } = await sdk
      .post<{ items?: PromotedGame[] }>('/cross/v1/cross/adgame/get', { ad_unit_id: adUnitId })
      .catch(sdk.log.logAndRethrow('获取交叉推广列表失败'));
    // `openGame` gets nothing but an id, so it depends on these entries. An id that no list has
    // brought is refused there.
    for (const item of items) sdk.storage.write(`kvsdk:crossGame:${item.id}`, item);
    return items.map(({ id, game_id, game_name, game_icon, tags = '', intro = '' }) => ({
      id,
      tags,
      intro,
      gameId: game_id,
      gameName: game_name,
      gameIcon: game_icon,
    }));
  }

  openGame(id: string): void {
    const { storage, host, log } = this.sdk;
    const game = storage.read(`kvsdk:crossGame:${id}`);
    if (!game) {
      log.error('无对应交叉推广游戏');
      return;
    }
    callHost(host, 'navigateToMiniProgram', {
      appId: game.app_id,
      path: game.app_path,
      extraData: game.app_extra_data,
      envVersion: 'release',
    }).then(() => {
      // Drops an earlier click on the same game first, so that each game has one entry and a
      // repeated click renews its time.
      storage.write(CLICKS, [...this.readClicksExcept([id]), { time: clock.wallTime(), id }]);
      this.eventPush({ crossTrackId: id, eventType: 'host_click' }).catch(
        log.logAndIgnore('发送点击事件失败'),
      );
      log.debug('游戏跳转成功');
    }, log.logAndIgnore('跳转失败!'));
  }

  async checkForClickReward(): Promise<void> {
    const { storage, log } = this.sdk;
    const clicks = storage.read(CLICKS);
    if (!clicks) return log.debug('没有点击交叉推广游戏!无奖励');
    // A click after 23 hours (82,800,000 ms) stays, and one after 25 hours goes. The shortened
    // list is stored even if it is empty.
    const recent = clicks.filter(({ time }) => clock.wallTime() - time <= CLICK_LIFETIME_MS);
    storage.write(CLICKS, recent);
    if (recent.length === 0) return log.debug('交叉推广任务超时!无奖励');
    const reply = await this.sdk.post<{ has_reward?: boolean; rewards?: Fields[] }>(
      '/cross/v1/cross/reward/get',
    );
    // The handler also hears of a reply without a reward, as `hasReward: false` with an empty
    // list.
    this.onReward?.({ hasReward: reply.has_reward === true, rewards: reply.rewards ?? [] });
  }

  async confirmReward(crossTrackIds: readonly string[]): Promise<{ count: number }> {
    const { sdk } = this;
    const { count } = await sdk
      .post<{ count: number }>('/cross/v1/cross/reward/confirm', { cross_track_ids: crossTrackIds })
      .catch(sdk.log.logAndRethrow('确认交叉推广奖励失败'));
    // Comes after the service's reply, so that clicks stay stored if the confirmation fails.
    sdk.storage.write(CLICKS, this.readClicksExcept(crossTrackIds));
    return { count };
  }

  async eventPush(event: { readonly crossTrackId: string; readonly eventType: string }) {
    const { crossTrackId: cross_track_id, eventType: event_type } = event;
    await this.sdk.post('/cross/v1/cross/event/push', { cross_track_id, event_type });
  }

  private readClicksExcept(ids: readonly string[]) {
    return (this.sdk.storage.read(CLICKS) ?? []).filter(({ id }) => !ids.includes(id));
  }
}
