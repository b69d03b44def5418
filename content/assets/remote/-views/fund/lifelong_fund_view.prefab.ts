/*
 * Fills the shared fund window with a grown tree. The tree comes first, so the gems appear in its
 * crown and the gardener stands in front.
 */
import { icon, sceneProp, stillNpc } from '../../../../kit';
import { fundWindow } from '../../../../kit/fund';

export const lifelongFundView = fundWindow(
  'lifelong_fund_view',
  { title: 'fund_lifelong', role: 'grape' },
  icon('tree', 'remote/-views/fund/plants#tree', 270, { x: -190, y: -4 }),
  sceneProp('gem-stone', 50, -246, 36, 12),
  sceneProp('gem-stone', 44, -172, 66, -10),
  sceneProp('gem-stone', 48, -200, -22, 4),
  stillNpc('gardener', 'npc8', { x: -92, y: -66, scale: 1.05 }),
);
