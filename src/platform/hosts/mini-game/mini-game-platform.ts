import type { ShareType } from '../../../core/game-enum';
import { Logger } from '../../../core/logger';
import { tip } from '../../../core/tips-manager';
import { host } from '../../../engine';
import { playerPorts } from '../../../player/ports';
import { hostRewards } from '../../host-rewards';
import { InviteHelper } from '../../invite-helper';
import type { LaunchOptions } from '../../launch-options';
import { type ByTemplate, PlatformBase, type ShareMessage } from '../../platform-base';
import { ANSWER_TIMEOUT, callHost, type HostError, tryHostCall, tryOrNull } from '../host-call';
import { type RawLaunchOptions, readLaunchOptions, tryReadLaunchOptions } from '../life-cycle';
import type { MiniGameHost, SystemInfo } from './host';

/** Seconds. */
const FILE_TIMEOUT = 20;
/** The same for the player's yes or no in a dialog of the host. A later one counts at the next request. */
const PERMISSION_TIMEOUT = 30;

/** A game inside another app. */
export abstract class MiniGamePlatform extends PlatformBase {
  protected abstract readonly host: MiniGameHost;
  protected readonly shareEvent: string = 'wx_share';
  protected readonly albumScope: string = 'scope.writePhotosAlbum';
  private system: SystemInfo | null = null;
  /** The surface's width when the host was asked. */
  private windowWidth = 0;

  /** Null while the host fails to tell. */
  getSystemInfoSync(): SystemInfo | null {
    // A phone may have been unfolded, or a window pulled.
    const { width } = host().surface;
    if (width !== this.windowWidth) this.system = null;
    try {
      this.system ??= this.host.getSystemInfoSync();
      this.windowWidth = width;
    } catch (error) {
      Logger.warn('The host does not tell its system:', error);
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
    return tryReadLaunchOptions(() => this.host.getLaunchOptionsSync());
  }

  override onShow(listener: (options: LaunchOptions) => void): () => void {
    const tell = (options: RawLaunchOptions) => listener(readLaunchOptions(options));
    tryOrNull(() => this.host.onShow(tell));
    return () => void tryOrNull(() => this.host.offShow(tell));
  }

  /** Where the host can't do that, or stays silent, the game closes: it must not be played on. */
  override async restartGame(): Promise<void> {
    if (!(await this.tryRestart())) this.exitGame();
  }

  protected abstract tryRestart(): Promise<boolean>;

  override exitGame(): void {
    this.restartWhenShown();
    void tryHostCall(this.host.exitMiniProgram, {});
  }

  override async copyToClipboard(text: string): Promise<boolean> {
    const { setClipboardData, getClipboardData } = this.host;
    if (!(await tryHostCall(setClipboardData, { data: text }, ANSWER_TIMEOUT))) return false;
    // A host may not show what it has taken, or ask the player first: only another text says that it has not.
    const found = await callHost(getClipboardData, {}, ANSWER_TIMEOUT).catch(() => null);
    return !found || found.data === text;
  }

  override share(message: ShareMessage, type: ShareType): void {
    callHost(this.host.shareAppMessage, this.reportAndSignShare(message, type)).catch(
      (error: HostError) => {
        Logger.info(`Nothing was shared: ${error}`);
        if (/cancel|取消/i.test(error.message)) return;
        tip('share_failed');
        hostRewards.cancelShareReward();
      },
    );
  }

  /** Names the player on a card that is about to leave, and reports it. */
  protected reportAndSignShare(message: ShareMessage, type?: ShareType): ShareMessage {
    playerPorts.report(this.shareEvent, type === undefined ? {} : { share_type: type });
    return { ...message, query: InviteHelper.shareQuery(message.query) };
  }

  /** Whether the game has that permission; the player is asked when it hasn't yet. */
  async getSettingByKey(scope: string): Promise<boolean> {
    const asking = callHost(this.host.getSetting, {}, ANSWER_TIMEOUT);
    const settings = await asking.catch(() => null);
    if (settings?.authSetting?.[scope] === true) return true;
    return tryHostCall(this.host.authorize, { scope }, PERMISSION_TIMEOUT);
  }

  /** Without `filePath` the host chooses the file. Rejects when no answer came from the address. */
  async downloadFile(url: string, filePath?: string): Promise<boolean> {
    const loading = callHost(this.host.downloadFile, { url, filePath }, FILE_TIMEOUT);
    return (await loading).statusCode === 200;
  }

  /** Tells the player how it went. */
  async saveImage(filePath: string): Promise<boolean> {
    const isAllowed = await this.getSettingByKey(this.albumScope);
    const isSaved =
      isAllowed &&
      (await tryHostCall(this.host.saveImageToPhotosAlbum, { filePath }, FILE_TIMEOUT));
    if (isAllowed) tip(isSaved ? 'UI_baocuncg' : 'UI_baocunsb');
    else tip('UI_savefail');
    return isSaved;
  }
}

/** A host's answers hold more than those for the templates, or less. */
export const readAcceptedTemplates = (
  templateIds: readonly string[],
  answers?: Readonly<Record<string, string>>,
): ByTemplate<boolean> =>
  new Map(templateIds.map((id) => [id, answers?.[id]?.includes('accept') ?? false]));
