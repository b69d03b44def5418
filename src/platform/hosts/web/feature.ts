import { defineFeature } from '../../../core/define-feature';
import { Entry } from '../../../core/entry';
import { strayTaps } from '../../../engine';
import { adWindows } from '../../ads/ports';
import { payWindows } from '../../pay/ports';
import './ad-default-sdk-agent';
import './pay-web-sdk-agent';
import { StandInVideoViewController } from './stand-in-video-view-controller';
import { TillViewController } from './till-view-controller';

/**
 * A web page has no payment channel and no ad network. The game shows a payment window and a video
 * of its own instead, and both tell the player that they aren't real.
 */
export const webFeature = defineFeature({
  screens: {
    controllers: [TillViewController, StandInVideoViewController],
    views: {
      TillView: () => import('./till-view'),
      StandInVideoView: () => import('./stand-in-video-view'),
    },
    install(scope) {
      scope.provide(payWindows, {
        async showPaymentWindow(bill) {
          const ask = () => Entry.require(TillViewController).ask(bill);
          return (await strayTaps.showAsAnswer(ask)) ?? 'cancel';
        },
      });
      scope.provide(adWindows, {
        async playStandInVideo() {
          const play = () => Entry.require(StandInVideoViewController).ask(undefined);
          return (await strayTaps.showAsAnswer(play)) ?? 'failed';
        },
      });
    },
  },
});
