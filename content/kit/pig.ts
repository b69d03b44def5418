import type { NodeData } from '../../src/engine/assets/format';
import { node, type Place, withComponent } from './node';

const data = { $asset: 'remote/-bank/pig/PiggyBankIcon', type: 'skeleton' } as const;

/** The animated piggy bank, 280 × 280. `place` is the middle of its lower edge. */
export const piggyBank = (name: string, place: Place): NodeData =>
  node(name, withComponent(place, 'Skeleton', { data }));
