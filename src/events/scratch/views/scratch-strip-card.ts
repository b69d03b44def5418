import { type CardContent, EntranceCardView } from '../../../activities/entrances/event-strip-card';
import { PopupJudge } from '../../../activities/popups/popup-judge';
import { Entry } from '../../../core/entry';
import { EventName } from '../../../core/event-name';
import { FrameworkEvent } from '../../../core/framework-enum';
import { ResourceType } from '../../../player/resource-type';
import { ScratchController } from '../scratch-controller';
import { ScratchViewOpenType } from '../scratch-define';
import { ScratchViewController } from '../scratch-windows';

/**
 * The event's card in the row of order cards. It shows how many coins the player has, and how many
 * it costs to scratch all hidden cells. Tickets fly into the card.
 */
export class ScratchEntrance extends EntranceCardView {
  protected override onInit(): void {
    super.onInit();
    this.addEventListener(FrameworkEvent.HideView, () => this.updateView());
    this.addEventListener(EventName.UP_RES, ({ resourceType }) => {
      // The card is updated a frame later, because a ticket may start to fly to the card in this
      // frame. Then the ticket's flight counts the coins up.
      if (resourceType === ResourceType.ScratchCoin) this.delayCall(0, () => this.updateView());
    });
    this.addEventListener(EventName.UP_PASSCARD_RES, (gain) => {
      if (gain.resourceType !== ResourceType.ScratchPassValue || gain.isNotShowAnimation) return;
      this.animateGain({ ...gain, isRealNumber: true, animClear: true });
    });
  }

  protected override onCounted(): void {
    PopupJudge.request('ScratchCardTask');
  }

  protected readContent(): CardContent {
    const { scratchCoinCount: current, allRewardConsume, scratchData } = ScratchController.instance;
    return { current, need: allRewardConsume || scratchData.grids.length, hasDot: current > 0 };
  }

  protected secondsLeft(): number {
    return ScratchController.instance.activity?.intervalToClose() ?? 0;
  }

  protected onTap(): void {
    Entry.require(ScratchViewController).showView(ScratchViewOpenType.BOARD);
  }
}
