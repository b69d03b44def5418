import { PrefUtils } from '../../core/pref-utils';
import { PromiseError } from '../../core/promise-error';
import { registered } from '../../engine';
import { BaseViewController } from '../../ui';
import { hasConsent, PrivacyAgreedKey } from '../consent';
import type { PrivacyView } from './privacy-view';

@registered('PrivacyViewController')
export class PrivacyViewController extends BaseViewController<PrivacyView> {
  private resolveAgreed: (() => void) | null = null;

  /**
   * Resolves when the player has agreed to the terms, now or at an earlier start. Rejects if the
   * terms can't be shown.
   */
  async waitForNext(): Promise<void> {
    if (hasConsent()) return;
    await new Promise<void>((resolve, reject) => {
      this.resolveAgreed = resolve;
      this.showView(undefined, (_, ok) => {
        if (!ok) reject(new PromiseError('The privacy terms could not be shown.'));
      });
    });
  }

  agree(): void {
    PrefUtils.setBool(PrivacyAgreedKey, true);
    this.hideView();
    this.resolveAgreed?.();
  }
}
