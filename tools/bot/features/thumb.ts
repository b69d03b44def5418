import { ResourceType } from '../../../src/player/resource-type';
import { defineBotFeature, type Move } from '../feature';
import { resourceName } from '../ledger';
import { declareMoves } from '../move-names';

const named = declareMoves('thumb', { touch: ['tap quickly'] });

/** Things that the player must not lose through accidental taps. */
const PROTECTED = [resourceName(ResourceType.Diamond), 'the double bet'];
const isMoney = (name: string) => name.startsWith('fen ');

/**
 * Quick taps at one point. They may merge, produce and open anything, but must not spend money or
 * diamonds, or switch off the double bet.
 */
export const rapidTaps: Move = { name: named('tap quickly'), byRules() {}, byTouch() {} };

export const feature = defineBotFeature(() => ({
  explainChangesFromNow: () => (open, move) => {
    if (move !== rapidTaps) return;
    for (const [name, amount] of [...open]) {
      const isLost = PROTECTED.includes(name) && amount < 0;
      if (!isLost && !isMoney(name)) open.delete(name);
    }
  },
}));
