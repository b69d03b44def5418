import { registered } from '../../engine';
import { PlayerManager } from '../../player/player-manager';
import { NativeManager } from '../hosts/native/native-manager';
import { type AnalyticsReport, AnalyticsSDKAgent } from './analytics-sdk-agent';

/**
 * Tells the WZ channel who is playing, at the start and at each new level. The channel takes no
 * other events.
 */
@registered('AnalyticsWZSDKAgent')
export class AnalyticsWZSDKAgent extends AnalyticsSDKAgent {
  private uid = '';

  override setUserId(uid: string): void {
    this.uid = uid;
  }

  override track(report: AnalyticsReport): void {
    if (report.name !== 'activate' && report.name !== 'level_up') return;
    const { nickName: name, level } = PlayerManager.instance.userData.playerData;
    NativeManager.call('WZActivity', 'submit', JSON.stringify({ uid: this.uid, name, level }));
  }
}
