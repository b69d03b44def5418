/*
 * Builds the entrance card of the space race, with a planet, a rocket and a medal. Its foot holds
 * two pills for two states: the invitation to join shows at first, and the searching pill with its
 * dots starts inactive.
 */
import {
  entranceCard,
  FOOT_WIDTH,
  icon,
  label,
  node,
  plate,
  prefab,
  pressable,
  sprite,
  textPill,
  withAssets,
} from '../../../../../kit';
import { medalOfAnyPlace } from '../../../../../kit/match';

/** The last part of "匹配中…". The dots hop one after the other. */
const dots = node(
  'dots',
  { x: 24, y: -4 },
  ...[0, 1, 2].map((index) => sprite(`dot${index}`, 'disc', { x: 9 * index, width: 6, height: 6 })),
);

/**
 * The prefab of the flying number is attached as an asset and not placed as a child. The empty
 * nodes startpoint and endpoint mark two positions 90 apart, one straight above the other.
 */
export const spaceTravelEntrance = withAssets(
  { flutter_num: prefab('remote/-spaceTravel/entrance/prefab/flutter_num') },
  entranceCard(
    'spacetravel_entrance',
    {
      role: 'grape',
      token: 'rocket',
      figure: [
        sprite('planet', 'remote/-spaceTravel/entrance/planet', { y: 28 }),
        node('orbit', { y: 28, angle: 16 }, icon('rocket', 'rocket', 56)),
      ],
      foot: [
        plate(
          'searching',
          'pill/grape',
          { width: FOOT_WIDTH, height: 30, active: false },
          label('label', { text: 'space_card_searching', size: 21, look: 'pale', x: -15 }),
          dots,
        ),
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
