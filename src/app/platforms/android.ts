/*
 * Gathers what the game adds on Android. The agent modules are imported only for what they do on
 * loading, so they don't appear in the list.
 */
import type { Feature } from '../../core/define-feature';
import { androidAnalyticsFeature } from '../../platform/analytics/android';
import '../../platform/hosts/android/ad-agents';
import '../../platform/hosts/android/login-agents';
import '../../platform/hosts/android/pay-agents';
import { nativeEventsFeature } from '../../platform/hosts/native/feature';

export const platformFeatures: readonly Feature[] = [nativeEventsFeature, androidAnalyticsFeature];
