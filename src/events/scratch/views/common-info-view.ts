import { i18nManager } from '../../../core/i18n-manager';
import { Label, registered } from '../../../engine';
import { BaseView, PLButton } from '../../../ui';
import { CommonViewType } from '../scratch-define';
import { type CommonInfoViewController, WINDOWS } from '../scratch-windows';

interface Question {
  readonly type: CommonViewType;
  /** In coins or diamonds. Undefined if the player pays with a video. */
  readonly price?: number;
}

/** The language keys of each question, and of the button that says yes. */
const words: Readonly<Record<CommonViewType, readonly [message: string, yes: string]>> = {
  [CommonViewType.GET_REWARD_AND_REFRESH]: ['scratch_ask_won_refresh', 'scratch_refresh_free'],
  [CommonViewType.GET_REWARD_AND_SCRATCH]: ['scratch_ask_won_all', 'scratch_all'],
  [CommonViewType.SCREATCH]: ['scratch_ask_all', 'scratch_all'],
  [CommonViewType.GET_NOREWARD_AND_REFRESH]: ['scratch_ask_refresh', 'scratch_refresh'],
};

/** Asks the player before many coins are spent, or before a card is given up. */
@registered('CommonInfoView')
export class CommonInfoView extends BaseView<Question> {
  declare viewController: CommonInfoViewController;
  private readonly parts = this.needs({
    message: Label,
    yes_label: Label,
    yes_btn: PLButton,
    no_btn: PLButton,
  });

  override viewPrefabDirectory(): string {
    return WINDOWS;
  }

  protected override onInit(): void {
    this.parts.yes_btn.onTouchEnd = () => this.viewController.closeWithAnswer(true);
    this.parts.no_btn.onTouchEnd = () => this.viewController.closeWithAnswer(false);
  }

  protected override onOpen({ type, price }: Question): void {
    const [message, yes] = words[type];
    const isForVideo = type === CommonViewType.GET_NOREWARD_AND_REFRESH && price === undefined;
    const key = isForVideo ? 'scratch_ask_refresh_ad' : message;
    this.parts.message.string = i18nManager.getLabel(key, [price ?? 0]);
    this.parts.yes_label.string = i18nManager.getLabel(yes);
  }
}
