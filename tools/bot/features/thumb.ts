import { ResourceType } from '../../../src/player/resource-type';
import { defineBotFeature, type Move } from '../feature';
import { resource } from '../ledger';
import { declareMoves } from '../move-names';

const named = declareMoves('thumb', { touch: ['drum'] });

/** What is dear: nobody may lose it by a tap that was not meant for it. */
const DEAR = [resource(ResourceType.Diamond), 'the double bet'];
const isMoney = (name: string) => name.startsWith('fen ');

/** A thumb that drums can merge, produce and open anything. It must not pay, or switch something. */
export const drumming: Move = { name: named('drum'), byRules() {}, byTouch() {} };

export const feature = defineBotFeature(() => ({
  watch: () => (open, move) => {
    if (move !== drumming) return;
    for (const [name, amount] of [...open]) {
      const isLost = DEAR.includes(name) && amount < 0;
      if (!isLost && !isMoney(name)) open.delete(name);
    }
  },
}));
