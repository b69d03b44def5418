/*
 * Wraps start-up steps that return promises as pipeline tasks. When a task is executed, AsyncTask
 * starts the subclass's work and passes the outcome to onExecuteComplete. The steps show the login
 * notice, fetch the server's changes to the tables, and check the player's real name. Only the
 * table step handles its own errors; a rejection in the others makes the task fail.
 */
import { ClientConfigManager } from '../config/client-config-manager';
import { Entry } from '../core/entry';
import { Logger } from '../core/logger';
import { Task } from '../core/pipeline';
import { registered } from '../engine';
import { AntiAddictionFlow } from '../platform/anti-addiction-flow';
import { LoginNoticeViewController } from '../platform/front/login-notice-view-controller';
import { pbMsg } from '../protocol/messages';
import { NetworkManager } from '../protocol/network-manager';

/** A step that is over when its promise is. */
export abstract class AsyncTask extends Task {
  protected abstract work(): Promise<void>;

  protected override onExecute(): void {
    // Both handlers are in one then, so an error thrown while completing successfully doesn't also
    // complete the task as failed.
    this.work().then(
      () => this.onExecuteComplete(true),
      (error: unknown) => this.onExecuteComplete(false, error),
    );
  }
}

@registered('LoginNoticeViewTask')
export class LoginNoticeViewTask extends AsyncTask {
  constructor() {
    super('LoginNoticeViewTask');
  }

  protected async work(): Promise<void> {
    await Entry.require(LoginNoticeViewController).tryShowLoginNoticeView();
  }
}

/** In seconds. The shipped tables are good enough when the server takes longer. */
const CONFIG_TIMEOUT = 5;

@registered('LoadConfigTask')
export class LoadConfigTask extends AsyncTask {
  constructor() {
    super('LoadConfigTask');
  }

  protected async work(): Promise<void> {
    const request = NetworkManager.session.POST(pbMsg.EnMid.MID_NC_GAME_CONFIG);
    request.timeout = CONFIG_TIMEOUT;
    // A failed request is only logged, so the task still succeeds and the start goes on with the
    // tables already loaded.
    try {
      const { response } = await request.sendAsync();
      const part = response?.takeResponsePart(pbMsg.NsGameConfig);
      // A missing or unsuccessful part changes nothing.
      if (part?.isSuccess) ClientConfigManager.override(part.content);
    } catch (error) {
      Logger.info('Load config failed.', error);
    }
  }
}

@registered('RealNameTask')
export class RealNameTask extends AsyncTask {
  constructor(
    private readonly uid: string,
    private readonly isNew: boolean,
  ) {
    super('RealNameTask');
  }

  protected work(): Promise<void> {
    return AntiAddictionFlow.start(this.uid, this.isNew);
  }
}
