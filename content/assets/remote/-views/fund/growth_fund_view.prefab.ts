/*
 * Fills the shared fund window with its scene: a gardener beside a seedling, and a gem above the
 * plant.
 */
import { icon, sceneProp, stillNpc } from '../../../../kit';
import { fundWindow } from '../../../../kit/fund';

export const growthFundView = fundWindow(
  'growth_fund_view',
  { title: 'fund_growth', role: 'jade' },
  stillNpc('gardener', 'npc3', { x: -236, y: -30, scale: 1.45 }),
  icon('plant', 'remote/-views/fund/plants#seedling', 160, { x: -106, y: -60 }),
  sceneProp('gem-stone', 54, -112, 52, 12),
);
