import { ItemHelper } from '../../src/board/model/item-helper';
import { PayloadForm } from '../../src/events/common/payload/carriers';
import type { PayloadEventController } from '../../src/events/common/payload/payload-event-controller';
import { passOf } from '../../src/passcard/model/pass-card-controller';
import { ResourceType } from '../../src/player/resource-type';
import type { BotFeature } from './feature';
import { Ledger, resourceName } from './ledger';

/** More points than any single item carries. */
const MAX_POINTS_PER_ITEM = 12;

/**
 * The books of the balloon or the butterfly event: the sum of the points that are still in the
 * event's pool, that items carry, and that have reached the pass. When points appear on items,
 * escape or are collected, they only move between these three places. So the sum only grows when
 * energy is spent.
 *
 * There are two exceptions: the first item with points is free, and the points of a rare payload
 * are refunded when its time is over. That can happen on the board or in the warehouse.
 */
export function payloadBooks(name: string, event: () => PayloadEventController): BotFeature {
  return {
    holdings: () => [[name, pointsOf(event())]],
    explainChangesFromNow() {
      const { activityId, send } = event().record;
      const rare = pointsOn(event(), PayloadForm.Rare);
      const wasOpen = event().isActivityOpen;
      return (open, move) => {
        const now = event();
        const goesOn = wasOpen && now.isActivityOpen && now.activityId === activityId;
        // When a run is over or the server has forgotten it, all its points are lost, including
        // those on items.
        if (!goesOn) return void open.delete(name);
        const spent = -Ledger.of(move?.change ?? []).amount(resourceName(ResourceType.Power));
        if (spent > 0) open.explain([[name, spent / now.payloadTunable('EnergyFactor')]]);
        if (now.record.send && !send) open.explainGains([name], MAX_POINTS_PER_ITEM);
        if (rare > 0)
          open.explainGains([name], Math.max(0, rare - pointsOn(now, PayloadForm.Rare)));
      };
    },
  };
}

function pointsOf(event: PayloadEventController): number {
  const { record, settings } = event;
  const inPass = passOf(settings.pass).recordOf(record.activityId)?.exp ?? 0;
  return record.scorePool + pointsOn(event) + inPass;
}

/**
 * Returns the points on items, on all boards and in the warehouse. Without `form`, payloads of
 * every form count.
 */
function pointsOn({ carriers }: PayloadEventController, form?: PayloadForm): number {
  let onItems = 0;
  for (const board of carriers.boards) {
    for (const { item } of carriers.carriersOn(board, form))
      onItems += carriers.payloadPointsFor(item);
  }
  for (const { id } of carriers.storedCarriers(form)) {
    const itemConfig = ItemHelper.itemConfigForId(id);
    if (itemConfig) onItems += carriers.payloadPointsFor({ itemConfig });
  }
  return onItems;
}
