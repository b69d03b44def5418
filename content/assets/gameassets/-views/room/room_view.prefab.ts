import { ViewAnimation, ViewLayer } from '../../../../../src/core/framework-enum';
import { full, node, sprite } from '../../../../kit';

/** The lane with the house that waits to be done up. */
export const roomView = node(
  'room_view',
  {
    pin: full,
    components: [
      [
        'ViewOptions',
        { viewLayer: ViewLayer.Root, viewAnimation: ViewAnimation.Default, showMask: false },
      ],
    ],
  },
  sprite('backdrop', 'gameassets/lane/lane', {
    width: 900,
    height: 1760,
    components: [['Backdrop']],
  }),
  sprite('house', 'gameassets/lane/house', { y: 190, scale: 1.35 }),
);
