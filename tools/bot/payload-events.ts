import { ItemHelper } from '../../src/board/model/item-helper';
import { Form } from '../../src/events/common/payload/carriers';
import type { PayloadEventController } from '../../src/events/common/payload/payload-event-controller';
import { passOf } from '../../src/passcard/model/pass-card-controller';
import { ResourceType } from '../../src/player/resource-type';
import type { BotFeature } from './feature';
import { Ledger, resourceName } from './ledger';

/** More than any item is worth. */
const MOST_WORTH = 12;

/**
 * The books of the balloon or the butterfly. Births, binges, escapes and collecting only move points
 * between the pool, the items and the pass, so their sum grows by spent energy alone; but for the
 * free first one, and the refund of a rare one that has timed out, on the board or on the shelf.
 */
export function payloadBooks(name: string, event: () => PayloadEventController): BotFeature {
  return {
    holdings: () => [[name, pointsOf(event())]],
    watch() {
      const { activityId, send } = event().data;
      const rare = pointsOn(event(), Form.Rare);
      const wasOpen = event().isActivityOpen;
      return (open, move) => {
        const now = event();
        const goesOn = wasOpen && now.isActivityOpen && now.activityId === activityId;
        // A run that the host has forgotten gives nothing more, and is lost with the items that it sits on.
        if (!goesOn) return void open.delete(name);
        const spent = -Ledger.of(move?.change ?? []).amount(resourceName(ResourceType.Power));
        if (spent > 0) open.explain([[name, spent / now.payloadTunable('EnergyFactor')]]);
        if (now.data.send && !send) open.explainGains([name], MOST_WORTH);
        if (rare > 0) open.explainGains([name], Math.max(0, rare - pointsOn(now, Form.Rare)));
      };
    },
  };
}

function pointsOf(event: PayloadEventController): number {
  const { data, settings } = event;
  const inPass = passOf(settings.pass).recordOf(data.activityId)?.exp ?? 0;
  return data.scorePool + pointsOn(event) + inPass;
}

/** On the boards and in the warehouse; of any form when none is given. */
function pointsOn({ carriers }: PayloadEventController, form?: Form): number {
  let onItems = 0;
  for (const board of carriers.boards) {
    for (const { item } of carriers.carriersOn(board, form)) onItems += carriers.worthOf(item);
  }
  for (const { id } of carriers.storedCarriers(form)) {
    const itemConfig = ItemHelper.itemConfigForId(id);
    if (itemConfig) onItems += carriers.worthOf({ itemConfig });
  }
  return onItems;
}
