import { offerSceneSize, sceneOutline } from './offer-scene';
import type { Picture } from './picture';
import { clipped } from './svg';

/** The head of an event's windows, 666 × 340. The ribbon covers its top, and clouds its lowest 50. */
export const eventScene = (...parts: readonly string[]): Picture => ({
  ...offerSceneSize,
  svg: clipped(sceneOutline, ...parts),
});

/** Behind the board while an event's theme is worn; mostly its top 560 and its edges are seen. */
export const backdropSize = { width: 900, height: 1760 } as const;
