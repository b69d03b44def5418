import { offerSceneSize, sceneOutline } from './offer-scene';
import type { Picture } from './picture';
import { clipped } from './svg';

/**
 * Makes the picture at the top of an event's windows, 666 × 340. The title ribbon covers its upper
 * edge, and clouds cover its lowest 50.
 */
export const eventScene = (...parts: readonly string[]): Picture => ({
  ...offerSceneSize,
  svg: clipped(sceneOutline, ...parts),
});

/**
 * Size of the background behind a board. During an event's theme, mostly its top 560 and its edges
 * are visible.
 */
export const backdropSize = { width: 900, height: 1760 } as const;
