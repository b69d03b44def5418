/*
 * Connects the packs of the scratch event with the player's saved data and with analytics. The
 * saved data holds the id of a run, and `deleteData` replaces that id and renews the quotas in one
 * go. The tracking methods send their events through `report`, which adds the event's name and the
 * player's current number of scratch coins.
 */
import { ActivityController } from '../../activities/activity-controller';
import { ActivityType } from '../../activities/activity-type';
import { registered } from '../../engine';
import { PlayerManager } from '../../player/player-manager';
import { playerPorts, type ReportValue } from '../../player/ports';
import { ResourceType } from '../../player/resource-type';
import { pbMsg } from '../../protocol/messages';
import type { Pack } from '../gift-packs/pack-define';
import { eventPacks, renewQuota } from '../gift-packs/pack-rules';

/** The packs that are sold beside the scratch event. Each run of it renews their limits. */
@registered('ActivityGiftpackController')
export class ActivityGiftpackController extends ActivityController {
  readonly activityType = pbMsg.EnActivityType.ACTIVITY_TYPE_SCRATCH;
  readonly activityName = 'scratch';

  get activityData(): pbMsg.GiftActivityData {
    return PlayerManager.instance.userData.activityData.giftActivityData;
  }

  get activityId(): string {
    return this.activityData.giftActivityIdOne;
  }

  get giftPacks(): Pack[] {
    return eventPacks(ActivityType.Scratch);
  }

  get activityResourceNumber(): number {
    return PlayerManager.instance.userResData.getResourceByType(ResourceType.ScratchCoin);
  }

  /** 1: the player opened the window. */
  trackViewOpenEvent(triggerType: number): void {
    this.report('pack_open', { trigger_type: triggerType });
  }

  /** For any pack, also those of other windows. */
  trackViewBuyEvent(packId: string): void {
    this.report('pack_buy', { pack_type: packId });
  }

  /**
   * The id is looked up among the scratch packs first, so an order for a pack of another window
   * sends nothing.
   */
  trackViewBuySuccessEvent(packId: string): void {
    const isOwn = this.giftPacks.some(({ id }) => id === packId);
    if (isOwn) this.report('pack_effect', { pack_type: packId });
  }

  /**
   * Without an activity, the saved id becomes an empty string. Packs whose `limitNum` is 0 or less
   * are passed over.
   */
  protected deleteData(): void {
    this.activityData.giftActivityIdOne = String(this.activity?.id ?? '');
    for (const pack of this.giftPacks) if (pack.limitNum > 0) renewQuota(pack);
  }

  /**
   * The fields of `more` are spread last, so one with the same name as a common field would
   * replace it.
   */
  private report(event: string, more: Readonly<Record<string, ReportValue>>): void {
    playerPorts.report(event, {
      activity_name: this.activityName,
      current_resource_num: this.activityResourceNumber,
      ...more,
    });
  }
}
