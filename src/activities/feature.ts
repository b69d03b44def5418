import { defineFeature } from '../core/define-feature';
import { ActivityManager } from './activity-manager';

/** The server's calendar of live activities. */
export const activitiesFeature = defineFeature({ managers: [ActivityManager] });
