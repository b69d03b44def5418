import type { ShareType } from '../../../core/game-enum';
import { Logger } from '../../../core/logger';
import { tip } from '../../../core/tips-manager';
import { host } from '../../../engine';
import { playerPorts } from '../../../player/ports';
import { rewardWindowsForHost } from '../../host-rewards';
import { InviteHelper } from '../../invite-helper';
import type { LaunchOptions } from '../../launch-options';
import { type ByTemplate, PlatformBase, type ShareMessage } from '../../platform-base';
import {
  ANSWER_TIMEOUT,
  callHost,
  type HostError,
  hostCallSucceeds,
  tryOrNull,
} from '../host-call';
import { type RawLaunchOptions, readLaunchOptions } from '../life-cycle';
import type { MiniGameHost, SystemInfo } from './host';

/** Seconds that the host has to download a file or to save a picture. */
const FILE_TIMEOUT = 20;
/**
 * Seconds for the player's answer to a question of the host about a permission. A later answer
 * counts at the next request.
 */
const PERMISSION_TIMEOUT = 30;

/** A platform where the game runs inside another app. */
export abstract class MiniGamePlatform extends PlatformBase {
  protected abstract readonly host: MiniGameHost;
  protected readonly shareEvent: string = 'wx_share';
  protected readonly albumScope: string = 'scope.writePhotosAlbum';
  private system: SystemInfo | null = null;
  /** Width of the game's drawing surface when the host last reported its system. */
  private windowWidth = 0;

  /** Returns null while the host fails to report its system. */
  getSystemInfoSync(): SystemInfo | null {
    // Ask again if the width has changed, because a phone was unfolded or a window was resized.
    const { width } = host().surface;
    if (width !== this.windowWidth) this.system = null;
    try {
      this.system ??= this.host.getSystemInfoSync();
      this.windowWidth = width;
    } catch (error) {
      Logger.warn('The host did not report its system info:', error);
    }
    return this.system;
  }

  override os(): string {
    return this.getSystemInfoSync()?.platform ?? super.os();
  }

  override enableShare(): boolean {
    return true;
  }
  override hasProfiles(): boolean {
    return true;
  }

  override getLaunchOptions(): LaunchOptions {
    return readLaunchOptions(tryOrNull(() => this.host.getLaunchOptionsSync()));
  }

  override onShow(listener: (options: LaunchOptions) => void): () => void {
    const tell = (options: RawLaunchOptions) => listener(readLaunchOptions(options));
    tryOrNull(() => this.host.onShow(tell));
    return () => void tryOrNull(() => this.host.offShow(tell));
  }

  /**
   * Restarts the game. If the host can't do that or doesn't reply, the game closes, because the
   * player must not continue without a restart.
   */
  override async restartGame(): Promise<void> {
    if (!(await this.tryRestart())) this.exitGame();
  }

  protected abstract tryRestart(): Promise<boolean>;

  override exitGame(): void {
    this.restartOnReturn();
    void hostCallSucceeds(this.host.exitMiniProgram, {});
  }

  override async copyToClipboard(text: string): Promise<boolean> {
    const { setClipboardData, getClipboardData } = this.host;
    if (!(await hostCallSucceeds(setClipboardData, { data: text }, ANSWER_TIMEOUT))) return false;
    // The host may not let the game read the clipboard, or ask the player first. So only a
    // different text means that the copy has failed.
    const found = await callHost(getClipboardData, {}, ANSWER_TIMEOUT).catch(() => null);
    return !found || found.data === text;
  }

  override share(message: ShareMessage, type: ShareType): void {
    callHost(this.host.shareAppMessage, this.reportShareAndAddInviter(message, type)).catch(
      (error: HostError) => {
        Logger.info(`The card was not shared: ${error}`);
        if (/cancel|取消/i.test(error.message)) return;
        tip('share_failed');
        rewardWindowsForHost.cancelShareReward();
      },
    );
  }

  /** Reports a share, and returns its card with the player's own id in the query. */
  protected reportShareAndAddInviter(message: ShareMessage, type?: ShareType): ShareMessage {
    playerPorts.report(this.shareEvent, type === undefined ? {} : { share_type: type });
    return { ...message, query: InviteHelper.addInviterToQuery(message.query) };
  }

  /** Returns whether the game has this permission. If it hasn't yet, the host asks the player. */
  async getSettingByKey(permissionToRequest: string): Promise<boolean> {
    const asking = callHost(this.host.getSetting, {}, ANSWER_TIMEOUT);
    const settings = await asking.catch(() => null);
    if (settings?.authSetting?.[permissionToRequest] === true) return true;
    return hostCallSucceeds(
      this.host.authorize,
      { scope: permissionToRequest },
      PERMISSION_TIMEOUT,
    );
  }

  /**
   * Returns whether the file was downloaded. Without `filePath` the host chooses where to store it.
   * Rejects if the address did not answer.
   */
  async downloadFile(url: string, filePath?: string): Promise<boolean> {
    const loading = callHost(this.host.downloadFile, { url, filePath }, FILE_TIMEOUT);
    return (await loading).statusCode === 200;
  }

  /** Saves a picture to the player's album, and tells them whether that worked. */
  async saveImage(filePath: string): Promise<boolean> {
    const isAllowed = await this.getSettingByKey(this.albumScope);
    const isSaved =
      isAllowed &&
      (await hostCallSucceeds(this.host.saveImageToPhotosAlbum, { filePath }, FILE_TIMEOUT));
    if (isAllowed) tip(isSaved ? 'UI_baocuncg' : 'UI_baocunsb');
    else tip('UI_savefail');
    return isSaved;
  }
}

/**
 * Returns for each template whether the player has accepted it. A host's answers may contain other
 * keys as well, or lack some.
 */
export const readAcceptedTemplates = (
  templateIds: readonly string[],
  answers?: Readonly<Record<string, string>>,
): ByTemplate<boolean> =>
  new Map(templateIds.map((id) => [id, answers?.[id]?.includes('accept') ?? false]));
