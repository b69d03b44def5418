import { ViewLayer } from '../../../../../src/core/framework-enum';
import { button, icon, label, row, speechBubble, sprite, stillNpc, window } from '../../../../kit';

/**
 * Gives stars to players of an old version of the game, in return for rooms that no longer exist.
 */
export const removedRoomsRefundView = window(
  'migrate_view',
  {
    titleKey: 'UI_room_need_migrate',
    height: 620,
    close: false,
    view: { viewLayer: ViewLayer.Supreme },
  },
  sprite('light', 'glow', { x: -178, y: 96, width: 300, height: 300, color: '#FFE49A' }),
  stillNpc('npc', 'npc1', { x: -178, y: 96, scale: 1.16 }),
  speechBubble(
    'content',
    { text: 'UI_room_migrate_content' },
    { x: 92, y: 110, width: 350, height: 190 },
  ),
  sprite('tip', 'speech/tip', { x: -92, y: 96, angle: -90 }),
  row(
    'sum',
    { gap: 10, y: -88 },
    icon('star', 'star', 96),
    label('count', { string: '0', size: 62, look: 'number' }),
  ),
  button('ok_btn', { text: 'migrate_take', y: -214 }),
);
