/*
 * Builds a full-screen view that plays a simple picture show in place of a video, with a
 * countdown, a progress bar and buttons to close it or let it fail. The mask on the screen node
 * clips the sunburst and the pictures to its edges.
 */
import {
  button,
  closeButton,
  full,
  icon,
  label,
  node,
  panel,
  progressBar,
  sunburst,
  sunkenPanel,
  titleRibbon,
} from '../../../../kit';

/** One picture for each second of the video. */
const items = ['chestnut', 'seedling', 'herb', 'potted-plant', 'deciduous-tree'];

/**
 * Stacks all five pictures in one place, with only the first active. Each node is named after its
 * picture, and both sides have the same names, so a lookup has to start from left or right.
 */
const side = (name: string, x: number) =>
  node(
    name,
    { x, y: 30 },
    ...items.map((item, index) => icon(item, item, 190, index > 0 ? { active: false } : {})),
  );

export const standInVideoView = node(
  'stand_in_video_view',
  { pin: full, components: [['ViewOptions', { viewLayer: 5, maskOpacity: 235 }]] },
  label('countdown', { string: '5秒后获得奖励', size: 36, look: 'number', y: 510 }),
  panel(
    'panel',
    { width: 690, height: 760, y: 40 },
    sunkenPanel(
      'screen',
      { width: 610, height: 560, y: 36, components: [['Mask']] },
      ...sunburst(30),
      side('left', -150),
      side('right', 150),
      label('slogan', { text: 'video_slogan', size: 38, y: -210 }),
    ),
    progressBar('progress', { width: 590, y: -296 }),
    titleRibbon('ribbon', { text: 'video_mark', role: 'sky', y: 376 }),
    closeButton({ x: 331, y: 366 }, 'video_close_btn'),
  ),
  label('note', { text: 'video_note', size: 30, look: 'number', y: -396 }),
  button('video_fail_btn', { text: 'video_fail', role: 'rose', height: 74, width: 280, y: -490 }),
);
