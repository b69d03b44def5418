/*
 * Implements `taPort` on Android: `connect` sets the channel at once and returns a service whose
 * methods each forward to one native call. Results of the native calls are discarded.
 */
import { defineFeature } from '../../core/define-feature';
import { NativeManager } from '../hosts/native/native-manager';
import './analytics-qh-sdk-agent';
import { taPort } from './analytics-ta-sdk-agent';
import './analytics-wz-sdk-agent';

const callTA = (method: string, ...args: string[]): void =>
  void NativeManager.call('TAAnalytics', method, ...args);

/** Connects ThinkingData through a class of the Android shell. */
export const androidAnalyticsFeature = defineFeature({
  install(scope) {
    scope.provide(taPort, {
      connect({ gameChannel = '' }) {
        callTA('setSuperProperties', 'channel', gameChannel);
        return {
          login: (uid) => callTA('login', uid),
          // The native call takes strings, so the value 5 goes out as "5". `track` turns its
          // parameters into JSON for the same reason.
          setSuperProperty: (key, value) => callTA('setSuperProperties', key, String(value)),
          track: ({ name, parameters }) => callTA('trackEvent', name, JSON.stringify(parameters)),
        };
      },
    });
  },
});
