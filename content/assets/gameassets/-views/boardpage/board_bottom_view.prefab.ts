import type { NodeData } from '../../../../../src/engine/assets/format';
import type { RoleName } from '../../../../art/palette';
import {
  badge,
  button,
  icon,
  label,
  node,
  type Place,
  plate,
  pressable,
  roundButton,
  row,
  sentence,
  sprite,
} from '../../../../kit';

const panel = { width: 524, height: 136 };
const ends = 320;
/** x of the left end of the item's name and description, and y of the upper row. */
const words = -134;
const upper = 22;
/** Makes a row as wide as its contents. */
const closeUp = { spacingX: 10, resize: true } as const;

/**
 * Options for all buttons that change the item. They ignore accidental taps, because the player
 * can't undo the change.
 */
const change = { deliberate: true, active: false } as const;

/** Light that flashes over a button to point it out. */
const flash = (): NodeData =>
  sprite('flash', 'glow', { pin: { top: -20, right: -24, bottom: -20, left: -24 }, opacity: 0 });

/** A button for the selected item. Code fills in the price. */
const operate = (
  name: string,
  role: RoleName,
  picture: string | NodeData,
  key: string,
  width = 146,
): NodeData => button(name, { ...change, role, height: 74, width, icon: picture, key }, flash());

/**
 * A small button for a second choice next to the main button. It shows only a picture and what the
 * player gets.
 */
const small = (name: string, role: RoleName, picture: NodeData, ...words: NodeData[]): NodeData =>
  sprite(
    name,
    `round/${role}`,
    pressable({ ...change, width: 70, height: 70 }),
    picture,
    ...words,
    flash(),
  );
const video = icon('icon', 'badge/video', 52, { y: 2 });

/**
 * Icon of the star that the player gets for selling an item. Code shows the kind of star that
 * belongs to the board.
 */
const boardStar = (size: number, place: Place = {}): NodeData =>
  node(
    'icon',
    { ...place, width: size, height: size },
    icon('star', 'star', size),
    icon('cup_star', 'glowing-star', size, { active: false }),
  );

/**
 * The lower edge of a board's screen, with the button that leads home, the panel for the selected
 * item, and the warehouse. The names of the panel's buttons consist of an `OprType` and the way to
 * pay.
 */
export const boardBottomView = node(
  'board_bottom_view',
  { width: 750, height: 140 },
  roundButton('back_btn', 'house-with-garden', { text: 'tab_room', size: 100, x: -ends, y: 8 }),
  roundButton(
    'ware_house_entry',
    'package',
    { role: 'grape', text: 'ware_title', size: 100, x: ends, y: 8 },
    { ...badge('ware_badge', { count: '2', x: 36, y: 36 }), active: false },
  ),
  roundButton('atlas_btn', 'open-book', {
    role: 'grape',
    text: 'panel_menu',
    size: 100,
    x: ends,
    y: 8,
  }),
  plate(
    'game_item_info_view',
    'window/plain',
    { ...panel, components: [['TouchBlocker']] },
    sentence('no_data_hint', { text: 'panel_hint', look: 'soft', size: 27, y: 4 }),
    node(
      'item_info_container',
      { ...panel, active: false },
      sprite(
        'item_btn',
        'cell/light',
        pressable({ x: -200, y: 5, width: 100, height: 100 }),
        node('item_icon', { width: 78, height: 78, x: -2, y: 3, components: [['Sprite']] }),
        sprite('info', 'round/info', { x: 35, y: -33, width: 48, height: 48 }),
      ),
      node(
        'name_row',
        { x: words, y: upper, anchorX: 0, height: 40, components: [['Layout', closeUp]] },
        label('name', { key: '', size: 32 }),
        plate(
          'mark',
          'pill/sky',
          { width: 70, height: 30 },
          label('level', { key: 'xinxilan_dengji', size: 21, look: 'pale', width: 60 }),
        ),
      ),
      sentence('describe', {
        ...{ key: '', look: 'soft', size: 24, align: 'left' },
        ...{ x: words, y: -36, anchorX: 0, width: 378 },
      }),
      row(
        'operate_btns',
        { x: panel.width / 2 - 14, y: upper, anchorX: 1, height: 74, gap: 10, align: 'right' },
        operate('speed_up_free', 'jade', 'hourglass-done', 'panel_speed_up_free'),
        operate('speed_up_diamonds', 'honey', 'gem-stone', 'panel_speed_up'),
        small(
          'speed_up_video',
          'grape',
          video,
          label('minutes', { key: 'panel_speed_up_video', size: 22, look: 'number', y: -28 }),
        ),
        operate('unlock_free', 'jade', 'key', 'panel_unlock_free', 140),
        small('unlock_video', 'grape', video),
        operate('unlock_diamonds', 'honey', 'gem-stone', 'panel_unlock'),
        operate('sale', 'sky', boardStar(40), 'panel_sale'),
        small(
          'sale_small',
          'sky',
          boardStar(42, { y: 6 }),
          label('price', { key: 'panel_price', size: 24, look: 'number', y: -22 }),
        ),
        small('drop', 'rose', icon('icon', 'badge/bin', 52, { y: 2 })),
      ),
    ),
  ),
);
