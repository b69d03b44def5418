import { ViewAnimation } from '../../../../src/core/framework-enum';
import { closeButton, full, node } from '../../../kit';

/** A finished room, to be seen being built once more. */
export const completeRoomView = node(
  'complete_room_view',
  {
    pin: full,
    components: [
      [
        'ViewOptions',
        {
          viewAnimation: ViewAnimation.Default,
          maskOpacity: 0,
          showSnapshot: true,
          destroyWhenClose: true,
        },
      ],
      ['TouchBlocker'],
    ],
  },
  node('room_container', { pin: full }),
  closeButton({ pin: { top: 96, right: 28, safeArea: true } }),
);
