import { defineFeature } from '../core/define-feature';
import { Entry } from '../core/entry';
import { viewFramework } from '../core/ports';
import { playerPorts } from '../player/ports';
import { tipDialog } from '../protocol/ports';
import { AssetHolder } from './asset-holder';
import { Backdrop } from './backdrop';
import { BaseViewController } from './base-view-controller';
import { CommonViewController } from './common/common-view-controller';
import { LoadingManager } from './loading-manager';
import { MainUI } from './main-ui';
import { MaskManager } from './mask-manager';
import { PLButton } from './pl-button';
import { PLTableView } from './pl-table-view';
import { RedDot } from './red-dot';
import { SnowVfx } from './snow-vfx';
import { VideoIcon } from './video-icon';
import { ViewManager } from './view-manager';
import { ViewOptions } from './view-options';

/** The view framework, and the dialog in which all features show their messages. */
export const viewsFeature = defineFeature({
  screens: {
    framework: [ViewManager, MaskManager],
    forLogin: [LoadingManager, CommonViewController],
    views: {
      CommonView: () => import('./common/common-view'),
    },
    components: [
      AssetHolder,
      Backdrop,
      PLButton,
      PLTableView,
      RedDot,
      SnowVfx,
      VideoIcon,
      ViewOptions,
    ],
    install(scope) {
      scope.provide(viewFramework, {
        containerForLayer: MainUI.uiContainerForLayer,
        async showRootView(controller) {
          if (!(controller instanceof BaseViewController))
            throw new Error('The root view controller must extend BaseViewController.');
          await controller.viewManager.placeView(controller);
        },
      });
      scope.provide(tipDialog, {
        show({ text, button, onPress, onMissed = onPress, hasNoClose }) {
          const close = (wasSeen: boolean) => (wasSeen ? onPress() : onMissed());
          Entry.require(CommonViewController).showTip(text, onPress, close, button, hasNoClose);
          return true;
        },
      });
      scope.provide(playerPorts, {
        showWaiting() {
          const loading = LoadingManager.instance;
          const handle = loading.showLoading();
          return () => {
            loading.hideLoading(handle);
            Entry.getManager(ViewManager)?.fadeUnneededMaskAfter(0.1);
          };
        },
      });
    },
  },
});
