import { ResourceType } from '../../../src/player/resource-type';
import { defineBotFeature, type Move } from '../feature';
import { resourceName } from '../ledger';
import { declareMoves } from '../move-names';

const named = declareMoves('thumb', { touch: ['drum'] });

/** What is dear: nobody may lose it by a tap that was not meant for it. */
const PROTECTED = [resourceName(ResourceType.Diamond), 'the double bet'];
const isMoney = (name: string) => name.startsWith('fen ');

/** A thumb that drums can merge, produce and open anything. It must not pay, or switch something. */
export const rapidTaps: Move = { name: named('drum'), byRules() {}, byTouch() {} };

export const feature = defineBotFeature(() => ({
  watch: () => (open, move) => {
    if (move !== rapidTaps) return;
    for (const [name, amount] of [...open]) {
      const isLost = PROTECTED.includes(name) && amount < 0;
      if (!isLost && !isMoney(name)) open.delete(name);
    }
  },
}));
