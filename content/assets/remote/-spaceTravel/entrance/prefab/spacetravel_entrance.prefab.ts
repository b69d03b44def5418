import { button, entranceCard, node, prefab, withAssets } from '../../../../../kit';
import { placeMedals } from '../../../../../kit/match';

export const spaceTravelEntrance = withAssets(
  { flutter_num: prefab('remote/-spaceTravel/entrance/prefab/flutter_num') },
  entranceCard(
    'spacetravel_entrance',
    { role: 'grape', token: 'rocket' },
    placeMedals('rankIcon', 62, { x: 42, y: -26 }),
    button('wait_for_fighting', { text: 'space_join', height: 62, width: 136, y: -78 }),
    node('startpoint', { x: -30, y: -50 }),
    node('endpoint', { x: -30, y: 40 }),
  ),
);
