/*
 * Provides `taPort` and `gravityPort` on iOS by turning service calls into native selectors with
 * string arguments. Both services share the event and property calls but log in differently: one
 * passes the uid directly, while Gravity sets up, registers, and logs in once the shell reports
 * the result.
 */
import { defineFeature } from '../../core/define-feature';
import { NativeManager } from '../hosts/native/native-manager';
import { gravityPort } from './analytics-gravity-sdk-agent';
import type { AnalyticsReport, AnalyticsValue } from './analytics-sdk-agent';
import { taPort } from './analytics-ta-sdk-agent';

/**
 * Returns functions that call one of the shell's two analytics classes. The selectors for events
 * and properties are the same in both classes.
 */
function createShellService(name: string) {
  const call = (selector: string, ...args: AnalyticsValue[]): void =>
    void NativeManager.call(name, selector, ...args.map(String));
  return {
    call,
    // A selector has one colon for each argument passed, so the two must change together.
    setSuperProperty: (key: string, value: AnalyticsValue) =>
      call('setSuperProperty:value:', key, value),
    track: (report: AnalyticsReport) =>
      call('track:parameters:', report.name, JSON.stringify(report.parameters)),
  };
}

const ta = createShellService('TAAnalytics');
const gravity = createShellService('GravityAnalytics');

/** Connects ThinkingData and Gravity through classes of the iOS shell. */
export const iosAnalyticsFeature = defineFeature({
  install(scope) {
    scope.provide(taPort, { connect: () => ({ ...ta, login: (uid) => ta.call('login:', uid) }) });
    scope.provide(gravityPort, {
      // Building this object already subscribes to the registration result, so the listener is in
      // place before a caller can reach `register`.
      connect: ({ appId = '', appKey = '' }) => ({
        ...gravity,
        register(uid, { unionId = '' }, version) {
          gravity.call('setupWithAppId:accessToken:clientId:', appId, appKey, unionId);
          gravity.call('registerWithUserId:version:', uid, version);
        },
        pay: (fen, currency, orderId) =>
          gravity.call('payWithPrice:unit:orderId:', fen, currency, orderId),
        close: NativeManager.on('GRAVITY_REGISTER_RESULT', (result) => {
          // "1" triggers the login. "0" does not, nor does text without a leading number, because
          // `NaN > 0` is false.
          if (Number.parseInt(result, 10) > 0) gravity.call('login');
        }),
      }),
    });
  },
});
