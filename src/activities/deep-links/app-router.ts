import { BaseController } from '../../core/base-controller';
import { Entry } from '../../core/entry';
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { Logger } from '../../core/logger';
import { TickManager } from '../../core/tick-manager';
import { waitUntil } from '../../core/until';
import { clock, registered } from '../../engine';
import type { LaunchOptions } from '../../platform/launch-options';
import { PlatformManager } from '../../platform/platform-manager';
import { SDKManager } from '../../platform/sdk-manager';
import { OnGameStartManager } from '../../player/on-game-start-manager';
import { playerPorts } from '../../player/ports';
import { askServer } from '../../protocol/ask';
import { pbMsg } from '../../protocol/messages';
import { ActivityManager } from '../activity-manager';
import { type LinkSource, linkOpened } from './ports';
import { Router } from './router';

/** Maximum seconds that the game waits for the server before it follows a link. */
const SERVER_TIMEOUT = 4;

const partnerAppId = (): string | undefined => SDKManager.sdkInfo?.partnerAppId;

/**
 * Handles the links and apps through which a player opens the game, at the game's start and
 * whenever it returns to the foreground.
 */
@registered('AppRouter')
export class AppRouter extends BaseController {
  readonly router = new Router();

  static get instance(): AppRouter {
    return Entry.require(AppRouter);
  }

  /**
   * Starts to handle links: now those that opened the game, and later those of each return to it.
   * Called once, when the main screen is shown. `earlyLinks` holds the links that brought the game
   * to the foreground before that.
   */
  warmUp(earlyLinks: readonly LaunchOptions[] = []): void {
    this.router.registerRouteHandler('fennowickbind', ({ uid }) => {
      const appId = partnerAppId();
      if (appId && uid) this.reportToServer(appId, uid);
    });
    const { platform } = PlatformManager.instance;
    this.scope.defer(platform.onShow((shown) => void this.handleReturnToApp(shown)));
    this.handleOpening(platform.getLaunchOptions(), 'Launch');
    for (const options of earlyLinks) this.handleOpening(options, 'WarmUp');
  }

  /**
   * Waits until the server has reported the date and the live events, because a link's gift depends
   * on both and the phone may have slept.
   */
  private async handleReturnToApp(options: LaunchOptions): Promise<void> {
    const latest = clock.time + SERVER_TIMEOUT;
    const isUpToDate = () => !TickManager.mayClockBeLate && ActivityManager.instance.isUpToDate;
    await waitUntil(() => isUpToDate() || clock.time > latest);
    Entry.getManager(OnGameStartManager)?.loginTimeCount();
    this.handleOpening(options, 'Show');
    EventManager.dispatch(EventName.ON_SHOW_CALL, options);
  }

  private handleOpening(options: LaunchOptions, source: LinkSource): void {
    Logger.debug(`Opened by ${source}:`, options);
    const { query, referrerInfo } = options;
    // Only the host can name the referrer, so an ordinary link never reaches a route.
    if (query.action && referrerInfo && referrerInfo.appId === partnerAppId()) {
      this.router.route(query.action, referrerInfo.extraData);
    }
    linkOpened.emit(options, source);
  }

  private reportToServer(appId: string, uid: string): void {
    const message = pbMsg.NcDiversionMessage.create({ diversionAppId: appId, diversionUid: uid });
    void askServer(message);
    playerPorts.report('fennowick_bind', { appid: appId, uid });
  }
}
