import { defineFeature } from '../../../core/define-feature';
import { host } from '../../../engine';
import { PaySDKManager } from '../../pay/pay-sdk-manager';
import './ad-agents';
import { NativeManager } from './native-manager';
import './wechat-login-agent';

/** What both shells tell the game by themselves. */
export const nativeFeature = defineFeature({
  install(scope) {
    const pay = PaySDKManager.instance;
    const events = {
      APP_SHOW: () => host().events.emit('show'),
      APP_HIDE: () => host().events.emit('hide'),
      NativeQueryOrder: () => void pay.queryOrder(pay.agent?.isNativeH5Pay()),
    };
    for (const [event, react] of Object.entries(events))
      scope.defer(NativeManager.on(event, react));
  },
});
