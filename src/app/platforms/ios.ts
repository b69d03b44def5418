/*
 * Lists the features for iOS. It shares nativeEventsFeature with Android, while the other two are
 * its own.
 */
import type { Feature } from '../../core/define-feature';
import { iosAnalyticsFeature } from '../../platform/analytics/ios';
import { iosFeature } from '../../platform/hosts/ios/feature';
import { nativeEventsFeature } from '../../platform/hosts/native/feature';

export const platformFeatures: readonly Feature[] = [
  nativeEventsFeature,
  iosFeature,
  iosAnalyticsFeature,
];
