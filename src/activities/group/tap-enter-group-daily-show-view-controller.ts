import { host, registered } from '../../engine';
import { SDKManager } from '../../platform/sdk-manager';
import { PlayerPrefs } from '../../player/player-prefs';
import { BaseViewController } from '../../ui';
import type { TapEnterGroupDailyShowView } from './tap-enter-group-daily-show-view';

const SHOWN_TODAY = 'group_shown_today';
const VISITED = 'group_visited';

/**
 * The invitation to the players' group, in builds that have a link to one. It opens with its
 * button, and once a day without a tap.
 */
@registered('TapEnterGroupDailyShowViewController')
export class TapEnterGroupDailyShowViewController extends BaseViewController<TapEnterGroupDailyShowView> {
  buttonCanShow(): boolean {
    return Boolean(SDKManager.sdkInfo?.groupUrl);
  }

  /**
   * Whether the invitation may open without a tap. Players who have followed the link before aren't
   * asked again.
   */
  canShowView(): boolean {
    const isAsked = PlayerPrefs.getBool(SHOWN_TODAY, false) || PlayerPrefs.getBool(VISITED, false);
    return this.buttonCanShow() && !isAsked;
  }

  /** Lets the invitation open again without a tap. Called on each new day. */
  resetTapOpenCache(): void {
    PlayerPrefs.setBool(SHOWN_TODAY, false);
  }

  openGroupAndStopAsking(): void {
    const url = SDKManager.sdkInfo?.groupUrl;
    if (url) host().device.openUrl(url);
    PlayerPrefs.setBool(VISITED, true);
  }

  override viewDidAppear(): void {
    PlayerPrefs.setBool(SHOWN_TODAY, true);
  }
}
