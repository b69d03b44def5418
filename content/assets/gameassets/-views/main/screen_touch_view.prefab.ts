import { ViewAnimation, ViewLayer } from '../../../../../src/core/framework-enum';
import { full, node } from '../../../../kit';

/** Sees every tap and takes none. */
export const screenTouch = node(
  'screen_touch_view',
  {
    pin: full,
    components: [
      [
        'ViewOptions',
        { viewLayer: ViewLayer.Supreme, viewAnimation: ViewAnimation.Default, showMask: false },
      ],
    ],
  },
  node('taps', { components: [['TapObserver']] }),
);
