import {
  entranceCard,
  FOOT_WIDTH,
  node,
  prefab,
  pressable,
  textPill,
  withAssets,
} from '../../../../../kit';
import { medalOfAnyPlace } from '../../../../../kit/match';

export const spaceTravelEntrance = withAssets(
  { flutter_num: prefab('remote/-spaceTravel/entrance/prefab/flutter_num') },
  entranceCard(
    'spacetravel_entrance',
    {
      role: 'grape',
      token: 'rocket',
      foot: [
        textPill('wait_for_fighting', {
          ...pressable({ width: FOOT_WIDTH }),
          role: 'jade',
          text: 'space_join',
        }),
      ],
    },
    medalOfAnyPlace('rankIcon', 62, { x: 54, y: 10 }),
    node('startpoint', { x: -30, y: -50 }),
    node('endpoint', { x: -30, y: 40 }),
  ),
);
