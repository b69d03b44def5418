/*
 * Supplies what is special about the butterfly event to the shared payload controller: the
 * activity type, the item field that holds the butterfly, the settings and the rules for the rare
 * kind. The base class calls the two protected methods, which compute points through the carriers
 * and report them. The event names at the top are passed on in the settings, and their argument
 * types are declared at the end.
 */
import type { BaseItem } from '../../board/model/base-item';
import type { BoardType } from '../../board/model/game-board-define';
import { Entry } from '../../core/entry';
import { type Point, registered } from '../../engine';
import { pbMsg } from '../../protocol/messages';
import { Carriers } from '../common/payload/carriers';
import {
  type CollectReason,
  type Gain,
  type Leaving,
  PayloadEventController,
  type PayloadSettings,
} from '../common/payload/payload-event-controller';

export const ButterFlyBingeStatusEvent = 'com.game.event.merge.butterflybingestatus';
export const ButterFlyBingeOverEvent = 'com.game.event.merge.butterflybingeover';
export const ButterFlyTypeChangedEvent = 'com.game.event.merge.butterflytypechanged';

/**
 * Multiplies the item's normal points: an item worth 4 pays 8 with a colour butterfly.
 */
const COLOR_RATE = 2;

/**
 * The rules of the butterfly event. Merges put butterflies on items. When such an item leaves the
 * board, its butterfly pays points into the pass. The rare colour butterfly is worth double until
 * its time is up.
 */
@registered('ButterFlyController')
export class ButterFlyController extends PayloadEventController {
  readonly activityType = pbMsg.EnActivityType.ACTIVITY_TYPE_BUTTERFLY;
  readonly carriers = new Carriers('butterFly');
  readonly settings: PayloadSettings = {
    record: 'butterFlyData',
    pass: 'butterfly',
    flight: { prefabName: 'bf_animation', arc: true },
    bingeComeEvent: ButterFlyBingeStatusEvent,
    bingeOverEvent: ButterFlyBingeOverEvent,
    typeChangedEvent: ButterFlyTypeChangedEvent,
  };

  static get instance(): ButterFlyController {
    return Entry.require(ButterFlyController);
  }

  /**
   * The gain is always a rare one, whatever the reason for leaving. The reason goes only into the
   * report, so a colour butterfly can't escape to another item here.
   */
  protected decideRareGain({ item }: Leaving, reason: CollectReason): Gain {
    const points = COLOR_RATE * this.carriers.payloadPointsFor(item);
    this.reportWithPoolScore('colorbutterfly_lose', {
      lose_type: reason,
      get_num: points,
      item_id: item.itemId,
    });
    return { points, isRare: true };
  }

  protected reportRareBorn(item: BaseItem): void {
    // This is the item's normal worth, before doubling. The report on losing the butterfly carries
    // the doubled points instead.
    const use_score = this.carriers.payloadPointsFor(item);
    this.reportWithPoolScore('colorbutterfly_get', { use_score, item_id: item.itemId });
  }
}

declare module '../../core/event-name' {
  interface EventPayloads {
    [ButterFlyBingeStatusEvent]: [board: BoardType];
    [ButterFlyBingeOverEvent]: [];
    [ButterFlyTypeChangedEvent]: [vector?: Point];
  }
}
