import { ViewAnimation, ViewLayer } from '../../../../../src/core/framework-enum';
import type { NodeData } from '../../../../../src/engine/assets/format';
import { RedDotType } from '../../../../../src/ui/red-dot-type';
import { badge, full, icon, label, node, plate, pressable, sprite } from '../../../../kit';

/** The tabs from left to right, in the order of `TabStage`. */
const tabs = [
  { name: 'cup', text: 'tab_cup', picture: 'trophy', dots: [RedDotType.NewChallenge] },
  {
    name: 'room',
    text: 'tab_room',
    picture: 'house-with-garden',
    dots: [RedDotType.CanUnlockRoomObject],
  },
  { name: 'board', text: 'tab_board', picture: 'basket', dots: [RedDotType.Board] },
  {
    name: 'card',
    text: 'tab_card',
    picture: 'flower-playing-cards',
    dots: [RedDotType.CardReward],
  },
  { name: 'rank', text: 'tab_rank', picture: '1st-place-medal', dots: [RedDotType.TabRankReward] },
] as const;

const step = 150;
const height = 128;

const item = ({ name, text, picture, dots }: (typeof tabs)[number], index: number): NodeData =>
  node(
    name,
    pressable({ x: (index - 2) * step, width: step, height, components: [['TabBarItem']] }),
    icon(
      'icon',
      picture,
      92,
      { y: 24, scale: 0.76 },
      // At this place, the badge is next to the name of a selected tab, and below the time that
      // some tabs show.
      badge('red_dot', { x: 46, y: 18, components: [['RedDot', { types: [...dots] }]] }),
    ),
    // While the player is in a cup, this tab leads back to the main game.
    ...(name === 'cup' ? [icon('way_back', 'houses', 92, { active: false })] : []),
    label('name', { text, size: 27, look: 'soft', y: -32 }),
    label('chosen_name', { text, size: 29, look: 'jade', y: -20, active: false }),
    node(
      'lock',
      { y: 20, active: false },
      sprite('padlock', 'badge/lock', { x: 34, y: 28 }),
      plate(
        'plate',
        'pill/mute',
        { width: 84, height: 34, y: -52 },
        label('level', { string: '10级', size: 24, look: 'pale', width: 68 }),
      ),
    ),
    plate(
      'timer',
      'entrance/plate-rose',
      { width: 112, height: 32, y: 66, active: false },
      label('time', { size: 21, look: 'pale', width: 96 }),
    ),
  );

/** The bar with the tabs at the bottom of the main screen. */
export const tabView = node(
  'tab_view',
  {
    pin: full,
    components: [
      [
        'ViewOptions',
        { viewLayer: ViewLayer.Content, viewAnimation: ViewAnimation.None, showMask: false },
      ],
    ],
  },
  node(
    'tab_bar',
    { height, pin: { left: 0, right: 0, bottom: 0, safeArea: true }, components: [['TabBar']] },
    node(
      'sheet',
      { height, pin: { left: 0, right: 0 }, components: [['TouchBlocker']] },
      // The bar extends below the safe area, to the edge of the screen.
      plate('bar', 'tabs/bar', { height: height + 120, pin: { top: 0, left: 0, right: 0 } }),
      node('items', {}, sprite('pad', 'tabs/chosen', { y: 24 }), ...tabs.map(item)),
    ),
  ),
);
