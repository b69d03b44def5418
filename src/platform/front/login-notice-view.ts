/*
 * Shows the title and text of one server notice. The button closes the dialog through the
 * controller, which waits for that before it shows the next notice, so one view serves a whole
 * series, and `onOpen` has to replace both texts.
 */
import { Label, RichText, registered } from '../../engine';
import type { pbMsg } from '../../protocol/messages';
import { BaseView, PLButton } from '../../ui';
import type { LoginNoticeViewController } from './login-notice-view-controller';

@registered('LoginNoticeView')
export class LoginNoticeView extends BaseView<pbMsg.Notice> {
  declare viewController: LoginNoticeViewController;

  private readonly parts = this.needs({ headline: Label, words: RichText, ok_btn: PLButton });

  override viewPrefabDirectory(): string {
    return 'gameassets/-views/loginnotice';
  }

  protected override onInit(): void {
    this.parts.ok_btn.onTouchEnd = () => this.viewController.hideView();
  }

  protected override onOpen({ title, content }: pbMsg.Notice): void {
    this.parts.headline.string = title;
    this.parts.words.string = content;
  }
}
