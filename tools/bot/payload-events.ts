import { ItemHelper } from '../../src/board/model/item-helper';
import { Form } from '../../src/events/common/payload/carriers';
import type { PayloadEventController } from '../../src/events/common/payload/payload-event-controller';
import { passOf } from '../../src/passcard/model/pass-card-controller';
import { ResourceType } from '../../src/player/resource-type';
import type { BotFeature } from './feature';
import { Ledger, resource } from './ledger';

/** More than any item is worth. */
const MOST_WORTH = 12;

/**
 * The books of the balloon or the butterfly. Births, binges, escapes and collecting only move points
 * between the pool, the items and the pass, so their sum grows by spent energy alone; but for the
 * free first one, and the refund of a rare one that has timed out.
 */
export function payloadBooks(name: string, event: () => PayloadEventController): BotFeature {
  const hasRare = () => {
    const { carriers } = event();
    return carriers.boards.some((board) => carriers.on(board, Form.Rare).length > 0);
  };
  return {
    holdings: () => [[name, pointsOf(event())]],
    watch() {
      const { activityId, send } = event().data;
      const hadRare = hasRare();
      return (open, move) => {
        const now = event();
        if (now.activityId !== activityId) open.delete(name);
        if (!now.activityId) return;
        const spent = -Ledger.of(move?.change ?? []).amount(resource(ResourceType.Power));
        if (spent > 0) open.explain([[name, spent / now.tuned('energyFactor')]]);
        if (now.data.send && !send) open.explainAny([name], MOST_WORTH);
        if (hadRare && !hasRare()) open.explainAny([name], MOST_WORTH);
      };
    },
  };
}

function pointsOf({ carriers, data, settings }: PayloadEventController): number {
  let onItems = 0;
  for (const board of carriers.boards) {
    for (const { item } of carriers.on(board)) onItems += carriers.worthOf(item);
  }
  for (const { id } of carriers.stored()) {
    const itemConfig = ItemHelper.itemConfigForId(id);
    if (itemConfig) onItems += carriers.worthOf({ itemConfig });
  }
  return data.scorePool + onItems + (passOf(settings.pass).recordOf(data.activityId)?.exp ?? 0);
}
