import { AudioPath } from '../../core/audio-path';
import { i18nManager } from '../../core/i18n-manager';
import { EditBox, fade, Label, Node, registered, type Tween, tween, uiSound } from '../../engine';
import { BaseView, PLButton } from '../../ui';
import { startGreeting } from '../../ui/greeting';
import { failureTextKey } from '../mail/gifts';
import { normalizeCode } from './code-format';
import type { ExchangeCodeViewController } from './exchange-code-view-controller';

/**
 * The window in which the player types a gift code. The text stays after a refusal, so that a
 * mistake can be corrected.
 */
@registered('ExchangeCodeView')
export class ExchangeCodeView extends BaseView {
  declare viewController: ExchangeCodeViewController;
  private readonly parts = this.needs({
    banner: Node,
    editbox: EditBox,
    reward_btn: PLButton,
    prompt_bg: Node,
    prompt: Label,
  });
  private shake: Tween<Node> | null = null;

  override viewPrefabDirectory(): string {
    return 'remote/-views/exchangecode';
  }

  /**
   * Shows why the server refused the gift code. `code` is the server's result code; without it, the
   * server couldn't be reached.
   */
  showErrorPrompt(code?: number): void {
    this.showErrorAndShake(this.viewController.getErrorCodePromptKey(code) ?? failureTextKey(code));
  }

  protected override onInit(): void {
    const { banner, editbox, reward_btn, prompt_bg } = this.parts;
    const hidePrompt = () => fade(prompt_bg, false);
    reward_btn.onTouchEnd = () => {
      hidePrompt();
      if (normalizeCode(editbox.text) === '') this.showErrorAndShake('cdkey_empty');
      else void this.viewController.requestCdKeyReward(editbox.text);
    };
    editbox.node.on('text-changed', hidePrompt);
    startGreeting(banner);
  }

  private showErrorAndShake(textKey: string): void {
    const { editbox, prompt, prompt_bg } = this.parts;
    prompt.string = i18nManager.getLabel(textKey);
    fade(prompt_bg, true);
    uiSound.play(AudioPath.ANSWER_WRONG);
    this.shake?.stop();
    this.shake = tween(editbox.node)
      .to(0.05, { x: -14 })
      .to(0.08, { x: 10 })
      .to(0.14, { x: 0 }, { easing: 'backOut' })
      .start();
  }
}
