import { PopupJudge } from '../../activities/popups/popup-judge';
import { Label, registered, uiSound } from '../../engine';
import { BaseView, PLButton } from '../../ui';
import { CardOrderController } from './card-order-controller';
import type { MainCardTask, MatchCardTask } from './card-tasks';

/** Asks before an order is swapped for a video. */
@registered('CardTaskRefreshView')
export class CardTaskRefreshView extends BaseView<MainCardTask> {
  private readonly parts = this.needs({ refresh_btn: PLButton, cancel_btn: PLButton });

  override viewPrefabDirectory(): string {
    return 'remote/-card/taskrefresh';
  }

  protected override onInit(): void {
    this.parts.cancel_btn.onTouchEnd = () => this.close();
    this.parts.refresh_btn.onTouchEnd = () => {
      void CardOrderController.instance.mainCardTaskRefreshWatchAd(this.param);
      this.close();
    };
  }
}

/** Asks what is to become of an order whose time has run out. */
@registered('CardTaskKeepView')
export class CardTaskKeepView extends BaseView<MatchCardTask> {
  private readonly parts = this.needs({ keep_btn: PLButton, cancel_btn: PLButton, price: Label });

  override viewPrefabDirectory(): string {
    return 'remote/-card/taskkeep';
  }

  protected override onInit(): void {
    const orders = CardOrderController.instance;
    this.parts.keep_btn.onTouchEnd = () => {
      if (orders.keep(this.param)) uiSound.play('SFX_EXTRATIME');
      // It stays only for a player who is short of diamonds, not when the season has ended.
      if (orders.timedOut !== this.param) this.close();
    };
    this.parts.cancel_btn.onTouchEnd = () => {
      if (orders.timedOut === this.param) orders.giveUp(this.param);
      this.close();
    };
  }

  protected override onOpen({ keepConsume }: MatchCardTask): void {
    this.parts.price.string = String(keepConsume);
    uiSound.play('SFX_DINGDONG');
  }

  /** Another order may have run out as well. */
  protected override onClose(): void {
    PopupJudge.request('MatchCardTaskCheckTimeoutTask');
  }
}
