import { i18nManager } from '../core/i18n-manager';
import { TickManager } from '../core/tick-manager';
import { pbMsg } from './messages';
import { Interpolator } from './network-interpolator';
import { networkPort, sessionEnded } from './ports';
import { serverState } from './server-state';

const { EnCode } = pbMsg;

/** Tells the player what a result code means for the game, with one button to go on. */
abstract class TipInterpolator extends Interpolator {
  protected override skipWhenFailure = false;
  protected abstract readonly code: number;
  /** Key of the text; the button's is the same with "_ok". */
  protected abstract readonly text: string;

  protected override onExecute(): void {
    // Several requests may be under way, and each of their replies says the same.
    if (this.request.response?.errorCode !== this.code || serverState.tipAnswered) return;
    let answer = (): void => {};
    serverState.tipAnswered = new Promise((resolve) => {
      answer = resolve;
    });
    const isShown = networkPort.showTip({
      text: i18nManager.getLabel(this.text),
      button: i18nManager.getLabel(`${this.text}_ok`),
      onPress: () => {
        serverState.tipAnswered = null;
        this.exitOrRestart();
        answer();
      },
    });
    if (!isShown) serverState.tipAnswered = null;
  }

  protected readonly exitOrRestart: () => void = () => networkPort.exitGame();
}

const restart = (): void => networkPort.restartGame();

/** These channels tell their players themselves. */
const channelsWithNotices: ReadonlySet<string> = new Set(['taptap', 'hykb']);

export class ServerClosedInterpolator extends TipInterpolator {
  protected readonly code = EnCode.CODE_SERVER_CLOSED;
  protected readonly text = 'net_server_closed';

  static override canInitWithRequest(): boolean {
    return !channelsWithNotices.has(networkPort.androidNativeChannel());
  }
}

export class GameUpdateInterpolator extends TipInterpolator {
  protected readonly code = EnCode.CODE_CLIENT_NEED_HOT_UPDATE;
  protected readonly text = 'net_game_update';
  protected override readonly exitOrRestart = restart;
}

export class UserDataVerifyInterpolator extends TipInterpolator {
  protected readonly code = EnCode.CODE_DATA_VERIFY_FAIL;
  protected readonly text = 'net_login_again';
  protected override readonly exitOrRestart = restart;
}

/** Also for a list or a ranking: who is told there that the network is bad would try in vain. */
export class SessionEndInterpolator extends Interpolator {
  protected override skipWhenFailure = false;

  protected override onExecute(): void {
    if (this.request.refusalCode === EnCode.CODE_INVALID_TOKEN) sessionEnded.emit();
  }
}

export class GameVersionInterpolator extends Interpolator {
  protected override onExecute(): void {
    const part = this.request.response?.takeResponsePart(pbMsg.NsGameVersionConfig);
    if (!part?.isSuccess) return;
    serverState.serverPayFlag = part.content.enableIap;
    serverState.hasFirstFree = part.content.enableFirstBuyPowerFree;
  }
}

/** Every reply brings the time, and the game has no other source of it. */
export class SyncTimestampInterpolator extends Interpolator {
  protected override onExecute(): void {
    const seconds = this.request.response?.serverTime ?? 0;
    if (seconds > 0) TickManager.syncTimestamp(seconds, this.request.secondsSinceSent());
  }
}
