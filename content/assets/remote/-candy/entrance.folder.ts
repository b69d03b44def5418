import { entranceCard, mark, placeMedals } from '../../../kit';
import { banner, bannerView } from '../../../kit/event-board';

const role = 'rose';
const phase = { y: -46, width: 116, active: false } as const;

export const entrance = {
  'candy_entrance.prefab': entranceCard(
    'candy_entrance',
    { role, token: 'candy' },
    placeMedals('ranking', 58, { x: 44, y: -12 }),
    mark('quering', { ...phase, text: 'candy_searching' }),
    mark('gototown', { ...phase, role: 'jade', text: 'candy_set_out' }),
  ),
  'candy_container_full_view.prefab': bannerView(
    'candy_container_full_view',
    banner('full', { role, picture: 'candy', title: 'candy_full', note: 'candy_full_note' }),
  ),
};
