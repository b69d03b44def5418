/*
 * Lays out a limited offer window: a stage with props and two picture nodes, one for a skeleton
 * and one for a sprite, followed by the shared offer parts.
 */
import { node, offerParts, offerSceneY, offerStage, sceneProp, window } from '../../../../kit';

/**
 * The window and `offerSceneY` both use this, so the stage follows the window's height.
 */
const HEIGHT = 820;

export const limitGiftView = window(
  'limit_gift_view',
  { title: 'limit_gift_title', role: 'grape', width: 690, height: HEIGHT },
  offerStage(
    'scene',
    { role: 'rose', y: offerSceneY(HEIGHT) },
    sceneProp('balloon', 110, -270, 30, 10),
    sceneProp('gem-stone', 72, -216, -72, 12),
    sceneProp('confetti-ball', 100, 262, 36, -8),
    sceneProp('high-voltage', 76, 222, -70, -10),
    node('bg_spine', { y: -130, components: [['Skeleton']] }),
    node('bg_img', { components: [['Sprite']] }),
  ),
  ...offerParts(),
);
