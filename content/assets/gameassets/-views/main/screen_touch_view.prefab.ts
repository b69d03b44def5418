import { ViewAnimation, ViewLayer } from '../../../../../src/core/framework-enum';
import { full, node } from '../../../../kit';

/** Notices every tap on the screen, but lets it through to the views below. */
export const screenTapObserver = node(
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
