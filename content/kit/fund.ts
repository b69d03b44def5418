import type { NodeData } from '../../src/engine/assets/format';
import type { RoleName } from '../art/palette';
import { button } from './button';
import { list, row } from './list';
import { offerSceneY, offerStage } from './offer-window';
import { icon } from './picture';
import { label } from './text';
import { sunkenPanel, window } from './window';

const HEIGHT = 1100;

/** The window of a fund. `figures` are placed in the left half of its scene. */
export const fundWindow = (
  name: string,
  { title, role }: { readonly title: string; readonly role: RoleName },
  ...figures: NodeData[]
): NodeData =>
  window(
    name,
    { title, width: 690, height: HEIGHT },
    offerStage(
      'scene',
      { role, y: offerSceneY(HEIGHT) },
      ...figures,
      label('promise', { text: 'fund_promise', size: 33, look: role, x: 140, y: 62 }),
      row(
        'sum',
        { x: 140, y: -18, gap: 6, width: 340, height: 100 },
        icon('gem', 'gem-stone', 84),
        label('total', { string: '2400', size: 84, look: 'honey' }),
      ),
    ),
    label('note', { size: 29, y: 200, width: 600 }),
    sunkenPanel('well', { y: -108, width: 642, height: 552 }),
    list('list', 'remote/-views/fund/milestone_row', { y: -108, width: 630, height: 536, gap: 10 }),
    button('buy_btn', { role: 'honey', height: 104, y: -456, labelName: 'price', string: '￥68' }),
    button('claim_btn', { text: 'fund_claim', height: 104, y: -456, active: false }),
    label('next_level', { size: 33, look: 'soft', y: -452, active: false }),
  );
