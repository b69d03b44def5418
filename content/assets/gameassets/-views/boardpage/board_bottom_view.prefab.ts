import type { NodeData } from '../../../../../src/engine/assets/format';
import type { RoleName } from '../../../../art/palette';
import {
  badge,
  button,
  icon,
  label,
  node,
  plate,
  pressable,
  roundButton,
  row,
  sentence,
  sprite,
} from '../../../../kit';

const panel = { width: 508, height: 120 };
const ends = 317;
/** As wide as what is in it. */
const closeUp = { spacingX: 10, resize: true } as const;

/** Something to do with the chosen thing; code fills in the price. */
const operate = (
  name: string,
  role: RoleName,
  picture: string,
  key: string,
  width = 146,
): NodeData => button(name, { role, height: 74, width, icon: picture, key, active: false });

/** Selling beside something better: only the picture, and what it brings. */
const small = (name: string, role: RoleName, picture: string, ...price: NodeData[]): NodeData =>
  sprite(
    name,
    `round/${role}`,
    { ...pressable({ width: 70, height: 70 }), active: false },
    icon('icon', picture, 42, { y: price.length ? 6 : 2 }),
    ...price,
  );

/**
 * The foot of a board's screen: the way home, what is chosen on the board, and the warehouse. The
 * names of the buttons are those of `OprType`, with how they are paid.
 */
export const boardBottomView = node(
  'board_bottom_view',
  { width: 750, height: 132 },
  roundButton('back_btn', 'house-with-garden', { text: 'tab_room', size: 100, x: -ends, y: 8 }),
  roundButton(
    'ware_house_entry',
    'package',
    { role: 'grape', text: 'ware_title', size: 100, x: ends, y: 8 },
    { ...badge('ware_badge', { count: '2', x: 36, y: 36 }), active: false },
  ),
  plate(
    'game_item_info_view',
    'window/plain',
    { ...panel, components: [['TouchBlocker']] },
    sentence('no_data_hint', { text: 'panel_hint', look: 'soft', size: 27, width: 440, y: 4 }),
    node(
      'item_info_container',
      { ...panel, active: false },
      sprite(
        'item_btn',
        'cell/light',
        pressable({ x: -203, y: 4, width: 80, height: 80 }),
        node('item_icon', { width: 64, height: 64, components: [['Sprite']] }),
        sprite('info', 'round/info', { x: 31, y: -29, width: 32, height: 32 }),
      ),
      node(
        'name_row',
        { x: -151, y: 26, anchorX: 0, height: 40, components: [['Layout', closeUp]] },
        label('name', { key: '', size: 30 }),
        plate(
          'mark',
          'pill/sky',
          { width: 56, height: 30 },
          label('level', { key: 'xinxilan_dengji', size: 21, look: 'pale', width: 46 }),
        ),
      ),
      sentence('describe', {
        ...{ key: '', look: 'soft', size: 22, lines: 2, align: 'left' },
        ...{ x: -151, y: -19, anchorX: 0, width: 340 },
      }),
      row(
        'operate_btns',
        { x: panel.width / 2 - 14, y: 3, anchorX: 1, height: 74, gap: 10, align: 'right' },
        operate('speed_up_free', 'jade', 'hourglass-done', 'panel_speed_up_free'),
        operate('speed_up_diamonds', 'honey', 'gem-stone', 'panel_speed_up'),
        operate('speed_up_video', 'grape', 'badge/video', 'panel_speed_up_free', 130),
        operate('unlock_free', 'jade', 'key', 'panel_unlock_free', 140),
        operate('unlock_video', 'grape', 'badge/video', 'panel_unlock_free', 130),
        operate('unlock_diamonds', 'honey', 'gem-stone', 'panel_unlock'),
        operate('sale', 'sky', 'star', 'panel_sale'),
        small(
          'sale_small',
          'sky',
          'star',
          label('price', { key: 'panel_price', size: 24, look: 'number', y: -24 }),
        ),
        small('drop', 'rose', 'wastebasket'),
      ),
    ),
  ),
);
