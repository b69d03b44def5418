import { ViewAnimation, ViewLayer } from '../../../../../src/core/framework-enum';
import type { NodeData } from '../../../../../src/engine/assets/format';
import {
  type DrawerEntry,
  drawerEntries,
  drawerSwitches,
} from '../../../../../src/ui/drawer/drawer-entries';
import { RedDotType } from '../../../../../src/ui/red-dot-type';
import { colors } from '../../../../art/palette';
import {
  badge,
  button,
  card,
  closeButton,
  full,
  grid,
  icon,
  label,
  node,
  panel,
  plate,
  pressable,
  roundButton,
  scrollArea,
  smallButton,
  sprite,
  titleRibbon,
  toggle,
} from '../../../../kit';
import { buildStarIcon } from '../../../../kit/build-star';

/** Moves a part off the screen while the player builds something, and back afterwards. */
const leaves = { components: [['MoveOutOfScreenAnimation']] } as const;

const inner = 540;
/**
 * The x coordinate of the middle of the drawer's visible part. Its right edge is outside the
 * screen.
 */
const middle = -17;

const setting = ({ name, text, icon: picture }: (typeof drawerSwitches)[number]): NodeData =>
  node(
    `${name}_row`,
    { width: 126, height: 152 },
    icon('icon', picture, 46, { y: 50 }),
    label('label', { text, size: 25, width: 120, y: 8 }),
    // The toggle also reacts to taps on its icon and its name.
    toggle(name, { width: 126, height: 152, anchorY: 34 / 152, y: -42, checked: true }),
  );

const entry = ({ name, icon: picture, text, redDotType }: DrawerEntry): NodeData =>
  node(
    name,
    pressable({ width: 172, height: 164 }),
    plate(
      'face',
      'card/white',
      { width: 112, height: 106, y: 16 },
      icon('icon', picture, 74, { y: 3 }),
      ...(redDotType === undefined
        ? []
        : [badge('dot', { x: 48, y: 42, components: [['RedDot', { types: [redDotType] }]] })]),
    ),
    label('label', { text, size: 27, y: -56, width: 160 }),
  );

const drawer = node(
  'drawer_view',
  { pin: full, components: [['NodeHolder']] },
  sprite('mask', 'plain', {
    pin: full,
    color: colors.night,
    active: false,
    components: [['TouchBlocker']],
  }),
  panel(
    'drawer',
    {
      width: 620,
      height: 1090,
      anchorY: 1,
      active: false,
      pin: { top: 136, safeArea: true },
      components: [['TouchBlocker']],
    },
    titleRibbon('ribbon', { text: 'drawer_title', x: middle, y: -4 }),
    closeButton({ x: 226, y: -10 }, 'drawer_close'),
    node(
      'head_view',
      { width: inner, height: 150, x: middle, y: -137, components: [['NodeHolder']] },
      // Shown until the pictures of the player's decorations have loaded.
      card('card', { width: inner, height: 150 }),
      node(
        'look_btn',
        pressable({ width: 128, height: 128, x: -196, y: 3 }),
        sprite('avatar', 'disc', { width: 128, height: 128 }),
        node('frame', { width: 128, height: 128, components: [['Sprite']] }),
      ),
      label('player', { size: 33, align: 'left', width: 250, x: 6, y: 38 }),
      plate(
        'pill',
        'pill/sky',
        { width: 76, height: 30, x: 212, y: 40 },
        label('level', { size: 21, look: 'pale', width: 66 }),
      ),
      plate(
        'copy_btn',
        'pill/white',
        pressable({ width: 240, height: 52, y: -26 }),
        label('uid', { size: 25, look: 'soft', width: 170, x: -18 }),
        label('copied', { text: 'login_copied', size: 25, look: 'soft', x: -18, active: false }),
        icon('copy', 'clipboard', 36, { x: 90 }),
      ),
      button('edit_btn', {
        text: 'UI_edit_decorate',
        role: 'sky',
        height: 62,
        width: 120,
        x: 192,
        y: -24,
      }),
    ),
    card(
      'switches',
      { width: inner, height: 176, x: middle, y: -319, components: [['NodeHolder']] },
      grid(
        'settings',
        { width: 516, height: 152, y: 3, columns: 4, gap: 4 },
        ...drawerSwitches.map(setting),
      ),
    ),
    scrollArea(
      'btn_ScrollView',
      { width: inner, height: 590, columns: 3, gap: 0, x: middle, y: -735 },
      ...drawerEntries.map(entry),
      entry({ name: 'wx_club', icon: 'video-game', text: 'drawer_game_club' }),
    ),
  ),
);

/**
 * Everything above the room on the main screen: the buttons for the map and for building, the live
 * events, and the drawer.
 */
export const mainView = node(
  'main_view',
  {
    pin: full,
    components: [
      [
        'ViewOptions',
        { viewLayer: ViewLayer.Content, viewAnimation: ViewAnimation.Default, showMask: false },
      ],
    ],
  },
  node(
    'menu',
    { width: 112, height: 92, pin: { top: 108, right: 8, safeArea: true }, ...leaves },
    smallButton('drawer_btn', 'menu', { y: 8 }),
    badge('drawer_reddot', {
      x: 30,
      y: 25,
      components: [['RedDot', { types: [RedDotType.Notice, RedDotType.Email, RedDotType.Atlas] }]],
    }),
  ),
  roundButton(
    'record_btn',
    'badge/video',
    {
      role: 'grape',
      size: 88,
      deliberate: true,
      pin: { right: 20, bottom: 330, safeArea: true },
      ...leaves,
    },
    badge('record_off', { x: 32, y: 32, active: false }),
  ),
  roundButton('tour_btn', 'world-map', {
    text: 'main_map',
    pin: { left: 22, bottom: 174, safeArea: true },
    ...leaves,
  }),
  node(
    'build_btn_container',
    { width: 124, height: 124, pin: { right: 20, bottom: 174, safeArea: true }, ...leaves },
    roundButton(
      'build_btn',
      'hammer-and-wrench',
      { role: 'honey', size: 124, text: 'main_build' },
      plate(
        'stars',
        'pill/dark',
        { width: 106, height: 40, x: -118, y: -24 },
        buildStarIcon('star', 44, { x: -38 }),
        label('note_label', { string: '0', size: 29, look: 'number', x: 16, width: 62 }),
      ),
    ),
  ),
  node('entrances', { pin: full }),
  drawer,
  node('world_mask', { pin: full, active: false, components: [['TouchBlocker']] }),
);
