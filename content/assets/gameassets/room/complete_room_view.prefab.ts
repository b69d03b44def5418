import { ViewAnimation } from '../../../../src/core/framework-enum';
import { closeButton, full, node } from '../../../kit';

/** Shows once more how a finished room was built. */
export const roomReplayView = node(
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
