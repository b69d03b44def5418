import { i18nManager } from '../core/i18n-manager';
import { TickManager } from '../core/tick-manager';
import { pbMsg } from './messages';
import { Interpolator } from './network-interpolator';
import { gameControl, loggedInElsewhere, tipDialog } from './ports';
import { stateFromReplies } from './state-from-replies';

const { EnCode } = pbMsg;

/**
 * Explains a result code to the player in a dialog with one button, which exits or restarts the
 * game.
 */
abstract class TipInterpolator extends Interpolator {
  protected override skipWhenFailure = false;
  protected abstract readonly code: number;
  /** Key of the dialog's text. The key of the button's text is the same with "_ok" at the end. */
  protected abstract readonly text: string;

  protected override onExecute(): void {
    // Several requests may fail with this code at the same time. Only the first one shows a dialog.
    if (this.request.response?.errorCode !== this.code || stateFromReplies.tipAnswered) return;
    let answer = (): void => {};
    stateFromReplies.tipAnswered = new Promise((resolve) => {
      answer = resolve;
    });
    const isShown = tipDialog.show({
      text: i18nManager.getLabel(this.text),
      button: i18nManager.getLabel(`${this.text}_ok`),
      onPress: () => {
        stateFromReplies.tipAnswered = null;
        this.exitOrRestart();
        answer();
      },
    });
    if (!isShown) stateFromReplies.tipAnswered = null;
  }

  protected readonly exitOrRestart: () => void = () => gameControl.exitGame();
}

const restart = (): void => gameControl.restartGame();

/** These channels (app stores) inform their players about a closed server themselves. */
const channelsWithNotices: ReadonlySet<string> = new Set(['taptap', 'hykb']);

export class ServerClosedInterpolator extends TipInterpolator {
  protected readonly code = EnCode.CODE_SERVER_CLOSED;
  protected readonly text = 'net_server_closed';

  static override canInitWithRequest(): boolean {
    return !channelsWithNotices.has(gameControl.androidNativeChannel());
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

/**
 * Reports that the player has logged in elsewhere, no matter which request has revealed it.
 * Otherwise a screen that loads a list or a ranking would blame the network, and the player would
 * retry in vain.
 */
export class SessionEndInterpolator extends Interpolator {
  protected override skipWhenFailure = false;

  protected override onExecute(): void {
    if (this.request.refusalCode === EnCode.CODE_INVALID_TOKEN) loggedInElsewhere.emit();
  }
}

export class GameVersionInterpolator extends Interpolator {
  protected override onExecute(): void {
    const part = this.request.response?.takeResponsePart(pbMsg.NsGameVersionConfig);
    if (!part?.isSuccess) return;
    stateFromReplies.serverPayFlag = part.content.enableIap;
    stateFromReplies.hasFirstFree = part.content.enableFirstBuyPowerFree;
  }
}

/** Sets the game's clock. Every reply contains the time, and the clock has no other source. */
export class SyncTimestampInterpolator extends Interpolator {
  protected override onExecute(): void {
    const seconds = this.request.response?.serverTime ?? 0;
    if (seconds > 0) TickManager.syncTimestamp(seconds, this.request.secondsSinceSent());
  }
}
