import { defineFeature } from '../../../core/define-feature';
import { statusBarStarted } from '../../../ui/status/ports';
import { PaySDKManager } from '../../pay/pay-sdk-manager';
import { createLifeCycle } from '../life-cycle';
import './ad-agents';
import { NativeManager } from './native-manager';
import './wechat-login-agent';

/** Connects the game with the events that the Android and iOS shells send without a request. */
export const nativeEventsFeature = defineFeature({
  install(scope) {
    const pay = PaySDKManager.instance;
    const { show, hide } = createLifeCycle(scope);
    const events = {
      APP_SHOW: show,
      APP_HIDE: hide,
      NativeQueryOrder: () => void pay.queryOrder(pay.agent?.isNativeH5Pay()),
    };
    for (const [event, react] of Object.entries(events)) {
      scope.defer(NativeManager.on(event, react));
    }
    // The game has its own status bar at the top of the screen, so the phone's bar is hidden.
    scope.add(statusBarStarted, () => NativeManager.hideStatusBar());
  },
});
