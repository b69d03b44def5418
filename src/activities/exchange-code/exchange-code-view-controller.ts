/*
 * Passes a typed gift code on to be redeemed and turns the outcome into a closed window or an
 * error prompt. A refusal goes to the view's `showErrorPrompt`, which asks this controller for the
 * matching text key.
 */
import { registered } from '../../engine';
import { pbMsg } from '../../protocol/messages';
import { BaseViewController } from '../../ui';
import type { ExchangeCodeView } from './exchange-code-view';
import { redeemAndShowGifts } from './redeem-code';

const { EnCode } = pbMsg;

/**
 * A code without an entry gives undefined, and the view then takes its text from `failureTextKey`.
 */
const promptKeys: Readonly<Partial<Record<number, string>>> = {
  [EnCode.CODE_CD_KEY_INVALID]: 'cdkey_invalid',
  [EnCode.CODE_CD_KEY_TIME_OUT]: 'cdkey_timeout',
  [EnCode.CODE_CD_KEY_USE_REPEAT]: 'cdkey_use_repeat',
  [EnCode.CODE_CD_KEY_USE_LIMIT]: 'cdkey_limit',
  [EnCode.CODE_CD_KEY_USE_TYPE_REPEAT]: 'cdkey_type_repeat',
};

@registered('ExchangeCodeViewController')
export class ExchangeCodeViewController extends BaseViewController<ExchangeCodeView> {
  /** Redeems a gift code. Then closes the window, or shows why the code was refused. */
  async requestCdKeyReward(code: string): Promise<void> {
    const result = await redeemAndShowGifts(code);
    // 'offline' isn't a result code of the server, so the view gets undefined instead.
    if (result === EnCode.CODE_SUCCESS) this.hideView();
    else this.loadedView?.showErrorPrompt(result === 'offline' ? undefined : result);
  }

  getErrorCodePromptKey(code: number | undefined): string | undefined {
    return code === undefined ? undefined : promptKeys[code];
  }
}
