import { ActivityController, type SavedRunId } from '../../activities/activity-controller';
import { ActivityType } from '../../activities/activity-type';
import { registered } from '../../engine';
import { PlayerManager } from '../../player/player-manager';
import { playerPorts, type ReportValue } from '../../player/ports';
import { ResourceType } from '../../player/resource-type';
import { pbMsg } from '../../protocol/messages';
import type { Pack } from '../gift-packs/pack-define';
import { eventPacks, renewQuota } from '../gift-packs/pack-rules';

/** Gift packs that are sold during the scratch event. Each run of the event renews their quotas. */
@registered('ActivityGiftpackController')
export class ActivityGiftpackController extends ActivityController {
  readonly activityType = pbMsg.EnActivityType.ACTIVITY_TYPE_SCRATCH;
  readonly activityName = 'scratch';

  get activityData(): pbMsg.GiftActivityData {
    return PlayerManager.instance.userData.activityData.giftActivityData;
  }

  get activityId(): SavedRunId {
    return this.activityData.giftActivityIdOne;
  }

  get giftPacks(): Pack[] {
    return eventPacks(ActivityType.Scratch);
  }

  /** The number of the player's scratch coins. */
  get activityResourceNumber(): number {
    return PlayerManager.instance.userResData.getResourceByType(ResourceType.ScratchCoin);
  }

  /** Reports that the scratch event's window opened. `triggerType` is 1 if the player opened it. */
  trackViewOpenEvent(triggerType: number): void {
    this.report('pack_open', { trigger_type: triggerType });
  }

  /** Called for every gift pack that a player starts to buy, including packs outside this event. */
  trackViewBuyEvent(packId: string): void {
    this.report('pack_buy', { pack_type: packId });
  }

  /** Called for every paid order, but reports only the packs of this event. */
  trackViewBuySuccessEvent(packId: string): void {
    const isOwn = this.giftPacks.some(({ id }) => id === packId);
    if (isOwn) this.report('pack_effect', { pack_type: packId });
  }

  /** Stores the id of the current run, and renews the quotas of its gift packs. */
  protected deleteData(): void {
    this.activityData.giftActivityIdOne = String(this.activity?.id ?? '');
    for (const pack of this.giftPacks) if (pack.limitNum > 0) renewQuota(pack);
  }

  private report(event: string, more: Readonly<Record<string, ReportValue>>): void {
    playerPorts.report(event, {
      activity_name: this.activityName,
      current_resource_num: this.activityResourceNumber,
      ...more,
    });
  }
}
