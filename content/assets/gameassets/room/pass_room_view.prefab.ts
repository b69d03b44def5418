/*
 * Holds two separate celebrations, `party` and `sign`, which both start inactive, so that one view
 * serves both. `fireworks` is outside them and comes last, so it can play with either and is drawn
 * above them. Only `party` has a touch blocker, which is why `sign` lets the player carry on. The
 * photos are listed from 3 to 1, because the last one is drawn on top. In each photo, the picture
 * comes after the house and covers it.
 */
import { ViewAnimation } from '../../../../src/core/framework-enum';
import type { NodeData } from '../../../../src/engine/assets/format';
import {
  button,
  darkSheet,
  full,
  icon,
  label,
  node,
  plate,
  sprite,
  titleRibbon,
} from '../../../kit';

/**
 * Builds a reference to a skeleton in the room folder, such as `gameassets/room/cat`. `as const`
 * keeps the type as the literal `skeleton` instead of any string. Neither use below names an
 * animation, unlike the NPCs at the stall, so the code that shows the celebration has to choose
 * one.
 */
const skeleton = (path: string) =>
  ({ $asset: `gameassets/room/${path}`, type: 'skeleton' }) as const;

/** A photo of the room. The icon of a house stays visible if the picture can't be loaded. */
const photo = (name: string): NodeData =>
  plate(
    name,
    'card/white',
    { width: 436, height: 640 },
    icon('house', 'house-with-garden', 220),
    sprite('picture', 'plain', { y: 4, width: 400, height: 592 }),
  );

/**
 * Celebrations on the main screen. `party` is for a finished room and shows its picture. `sign`
 * shows a few words and doesn't interrupt the player.
 */
export const mainScreenCelebrations: NodeData = node(
  'pass_room_view',
  {
    pin: full,
    components: [['ViewOptions', { viewAnimation: ViewAnimation.Default, showMask: false }]],
  },
  node(
    'party',
    { pin: full, active: false },
    darkSheet('mask', { pin: full, components: [['TouchBlocker']] }),
    sprite('rays', 'rays', { y: 90, width: 1900, height: 1900, color: '#FFD97A', opacity: 150 }),
    sprite('glow', 'glow', { y: 90, width: 1100, height: 1100, color: '#FFDE8A', opacity: 150 }),
    node(
      'content',
      { y: 26 },
      node('photos', { y: 84 }, photo('photo_3'), photo('photo_2'), photo('photo_1')),
      titleRibbon('banner', { width: 400, labelName: 'room_title', y: 404, scale: 1.12 }),
      plate(
        'chapter_note',
        'card/honey',
        { width: 420, height: 96, x: 136, y: -296, angle: 2 },
        label('chapter_text', { size: 32, width: 384, y: 5 }),
      ),
      node('cat', {
        x: -210,
        y: -330,
        scale: 1.5,
        components: [['Skeleton', { data: skeleton('cat') }]],
      }),
      node(
        'buttons',
        { y: -452 },
        button('go_btn', { height: 104, width: 320 }),
        button(
          'share_btn',
          { role: 'sky', height: 88, text: 'room_share', width: 220, x: -200, active: false },
          plate(
            'award_bubble',
            'pill/dark',
            { width: 106, height: 40, x: 66, y: 50 },
            icon('power', 'high-voltage', 44, { x: -38 }),
            label('power_value', { size: 27, look: 'number', x: 14, width: 60 }),
          ),
        ),
      ),
    ),
  ),
  node(
    'sign',
    { width: 400, height: 84, active: false, pin: { top: 150, centerX: 0, safeArea: true } },
    titleRibbon('ribbon', { width: 400, labelName: 'sign_text', scale: 1.2 }),
  ),
  node('fireworks', { components: [['Skeleton', { data: skeleton('fireworks') }]] }),
);
