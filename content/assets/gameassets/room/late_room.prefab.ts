/*
 * Reuses the backdrop, the stall pictures and the NPC skeleton of the loading screen, so a change
 * to those appears here too. The stall is scaled to 0.7 and moved down, which leaves room for the
 * speech bubble above it. Its parts keep the order that puts the NPCs behind the counter.
 */
import { stallSize } from '../../../art/stall';
import { full, label, node, plate, sprite, withComponent } from '../../../kit';

/**
 * Points to the atlas of the loading screen, not to one in this folder.
 */
const own = (picture: string): string => `gameassets/loading/loading#${picture}`;

/** Shown instead of a room while its files are loading: the lane, with neighbours at work. */
export const loadingRoomPlaceholder = node(
  'late_room',
  { pin: full },
  sprite('lane', 'gameassets/loading/backdrop', {
    width: 900,
    height: 1760,
    components: [['Backdrop']],
  }),
  node(
    'stall',
    { ...stallSize, y: -110, scale: 0.7 },
    sprite('posts', own('stall/posts')),
    node(
      'people',
      withComponent({}, 'Skeleton', {
        data: { $asset: 'gameassets/loading/npcs', type: 'skeleton' },
        animation: 'idle',
      }),
    ),
    sprite('counter', own('stall/counter')),
    sprite('awning', own('stall/awning')),
  ),
  plate(
    'words',
    'speech/bubble',
    { y: 236, width: 440, height: 128 },
    label('label', { text: 'room_late', size: 33, width: 380, lines: 2 }),
  ),
);
