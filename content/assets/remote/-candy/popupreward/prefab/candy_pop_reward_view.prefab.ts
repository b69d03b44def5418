/*
 * Builds the candy popup in which a player picks one of two prize cards and goes on with a button.
 * The window stacks a decorated stage, a candy counter, the two cards, a tip and the button. Both
 * cards come from one helper, so they differ only in tint, place, heading and the parts passed in.
 * Labels such as the counter and the tip get no text here, and the veil and the tick start
 * inactive.
 */
import type { NodeData } from '../../../../../../src/engine/assets/format';
import {
  button,
  type CardTint,
  card,
  icon,
  label,
  node,
  offerSceneY,
  offerStage,
  plate,
  pressable,
  sceneProp,
  sprite,
  window,
} from '../../../../../kit';
import { candyMapFrame, prizeParts } from '../../../../../kit/candy';

/**
 * The window and `offerSceneY` both take this height, so the stage moves along when it changes.
 */
const HEIGHT = 900;
const size = { width: 290, height: 290 };

/**
 * The parts go between the prizes and the veil, so the inactive `gone` plate covers them too once
 * it is activated. It shares `size` with the card and therefore fits it exactly. With x at -156
 * and 156, cards 290 wide leave a gap of 22.
 */
const offer = (name: string, tint: CardTint, x: number, heading: string, ...parts: NodeData[]) =>
  card(
    name,
    { tint, ...pressable({ ...size, x }) },
    sprite('disc', 'disc', { y: 10, color: '#FFF0CF' }),
    label('heading', { text: heading, size: 31, y: 112 }),
    ...prizeParts(112, 12),
    ...parts,
    plate(
      'gone',
      'card/veil',
      { ...size, active: false },
      plate(
        'stamp',
        'card/stamp',
        { y: -84, width: 190, height: 56, angle: 6 },
        label('words', { size: 31, look: 'pale', width: 166 }),
      ),
    ),
  );

export const candyRoomRewardsView = window(
  'candy_pop_reward_view',
  {
    title: 'candy_room_1',
    width: 690,
    height: HEIGHT,
    view: { destroyWhenClose: true, hideWhenClickMask: true },
  },
  offerStage(
    'scene',
    { role: 'rose', y: offerSceneY(HEIGHT) },
    sceneProp('lollipop', 120, -220, -40, 12),
    sceneProp('candy', 84, 220, -30, -10),
    node(
      'houses',
      { y: -14 },
      ...[1, 2, 3, 4, 5, 6].map((room) => sprite('house', candyMapFrame(`house_${room}`))),
    ),
  ),
  plate(
    'store',
    'pill/dark',
    { x: -236, y: 376, width: 130, height: 52 },
    icon('icon', 'candy', 62, { x: -52 }),
    label('detail_num', { size: 31, look: 'pale', x: 16, width: 76 }),
  ),
  node(
    'cards',
    { y: -56 },
    offer(
      'freeItem',
      'white',
      -156,
      'candy_free',
      label('cost', { text: 'candy_free_cost', size: 33, look: 'jade', y: -96 }),
    ),
    offer(
      'expensiveItem',
      'honey',
      156,
      'candy_big',
      plate(
        'cost',
        'button/honey-62',
        { y: -96, width: 170, height: 62 },
        icon('candy', 'candy', 44, { x: -34, y: 3 }),
        label('cost_num', { size: 33, look: 'honey', x: 26, y: 3 }),
      ),
      sprite('chosen', 'badge/tick', { x: 122, y: 124, scale: 1.8, active: false }),
    ),
  ),
  label('tip', { size: 27, look: 'soft', y: -244, width: 610 }),
  button('go_btn', { height: 104, y: -346, labelName: 'go_label', text: 'candy_go_on' }),
);
