/*
 * Offers the plug-in's activity as an entrance button and as a pop-up. Both ask canShwo first, and
 * since it returns false, neither is offered.
 */
import { featureButtons } from '../../activities/entrances/ports';
import { popups } from '../../activities/popups/ports';
import { ClientButtonType } from '../../core/button-types';
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import { RedDotType } from '../../ui';
import { PluginActivityController } from './plugin-activity-controller';

const plugin = () => Entry.require(PluginActivityController);

export const pluginActivityFeature = defineFeature({
  screens: {
    forLogin: [PluginActivityController],
    install(scope) {
      scope.provide(featureButtons, {
        [ClientButtonType.WxRActivityPlugin]: {
          canShow: () => plugin().canShwo() && plugin().isShowButton,
          onClickHandle: () => plugin().showView(() => {}),
          redDotType: RedDotType.WxRActivityPlugin,
        },
      });
      scope.provide(popups, {
        PluginActivityAutoTask: {
          urgency: 'news',
          predicate: () => plugin().canShwo(),
          execute(onSeen) {
            // The pop-up is reported as seen before the window is requested. The promise then
            // settles when showView calls back, with false if nothing was shown.
            onSeen();
            return new Promise((resolve) => plugin().showView(resolve));
          },
        },
      });
    },
  },
});
