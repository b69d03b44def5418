/*
 * Builds the loading screen from a backdrop, the stall with its NPCs, the logo, a progress bar,
 * login buttons, the consent row and small print. `progress` is visible at first, while the login
 * buttons and the consent row start inactive. The bar and the buttons use almost the same height,
 * -466 and -440, so they are meant to take turns. Parts in `middle` are placed from the centre of
 * the screen, and the small print is pinned to the lower edge of the safe area.
 */
import type { NodeData } from '../../../../src/engine/assets/format';
import { logoY, stallSize, stallY } from '../../../art/stall';
import {
  full,
  label,
  node,
  type Place,
  plate,
  pressable,
  ref,
  row,
  sentence,
  sprite,
  withComponent,
} from '../../../kit';

/**
 * Pictures come from the loading atlas, so a name such as `bar/track` becomes
 * `gameassets/loading/loading#bar/track`.
 */
const own = (picture: string): string => `gameassets/loading/loading#${picture}`;

/**
 * Shared by the track, the bar and the walker. The bar is anchored at its left end and starts at
 * -560 / 2 = -280, the left end of the track, so a change of its width keeps that end in place.
 * The walker starts 38 further right, at -242.
 */
const barWidth = 560;

/**
 * Each button starts inactive, and so does the row around them. Both the row and the wanted
 * buttons must be activated before a player sees one. A main button is jade, taller and has larger
 * text.
 */
const loginButton = (name: string, text: string, width: number, isMain = false): NodeData =>
  plate(
    name,
    own(isMain ? 'button/jade' : 'button/sky'),
    { ...pressable({}), width, height: isMain ? 104 : 88, active: false },
    label('label', { text, size: isMain ? 46 : 36, look: isMain ? 'jade' : 'sky', y: 4 }),
  );

/**
 * Petals have no position here and start inactive, so other code has to place and show them. The
 * index only makes the names differ, from `petal_0` to `petal_6`.
 */
const petal = (index: number): NodeData =>
  sprite(`petal_${index}`, own('blossom'), { active: false });

/**
 * Small text at the lower edge, but inside the safe area, because phones use the lowest part of the
 * screen themselves.
 */
const footnote = (name: string, bottom: number, words: Place & { text?: string }): NodeData =>
  sentence(name, {
    size: 21,
    look: 'number',
    width: 600,
    pin: { bottom, centerX: 0, safeArea: true },
    ...words,
  });

/**
 * The order matters: the NPCs are drawn after the posts but before the counter and the awning, so
 * they seem to stand inside the stall. The skeleton computes its bones from the same `stallSize`,
 * measured from the middle of this node.
 */
const stall = node(
  'stall',
  { ...stallSize, y: stallY },
  sprite('posts', own('stall/posts')),
  node(
    'role',
    withComponent({}, 'Skeleton', {
      data: { $asset: 'gameassets/loading/npcs', type: 'skeleton' },
      animation: 'idle',
    }),
  ),
  sprite('counter', own('stall/counter')),
  sprite('awning', own('stall/awning')),
);

/**
 * `words` is a row, so the hint and the percentage stay side by side with a gap of 12 when the
 * length of either changes.
 */
const progress = node(
  'loading',
  { y: -466 },
  plate(
    'progress',
    own('bar/track'),
    { width: barWidth, height: 38, components: [['ProgressBar']] },
    plate('bar', own('bar/honey'), { x: -barWidth / 2, anchorX: 0, width: barWidth, height: 38 }),
    sprite('walker', own('walker'), { width: 72, height: 72, x: 38 - barWidth / 2, y: 6 }),
  ),
  row(
    'words',
    { gap: 12, y: -54 },
    label('hint', { text: 'loading_wake', size: 27, look: 'number' }),
    label('progressNum', { string: '0%', size: 27, look: 'number' }),
  ),
);

/**
 * Buttons for all kinds of login. Each platform shows only one or two of them. They are in a single
 * row, because low screens have no room for a second.
 */
const loginButtons = row(
  'loginButtons',
  { gap: 16, y: -440, active: false },
  loginButton('quickButton', 'loading_begin', 380, true),
  loginButton('backButton', 'loading_back', 320, true),
  loginButton('guestButton', 'loading_guest', 320, true),
  loginButton('wechatButton', 'loading_wechat', 250),
  loginButton('appleButton', 'loading_apple', 250),
);

/**
 * The bottom distance of 70 leaves room for the two footnotes, which are at 44 and 14. The marks
 * are found by path, so renaming `toggleButton`, `on` or `off` means changing these references
 * too.
 */
const consent = row(
  'privacy',
  { gap: 4, pin: { bottom: 70, centerX: 0, safeArea: true }, height: 60, active: false },
  node(
    'toggleButton',
    withComponent({ width: 64, height: 60 }, 'Toggle', {
      checkMark: ref('toggleButton/on'),
      emptyMark: ref('toggleButton/off'),
    }),
    sprite('off', own('check/off')),
    sprite('on', own('check/on')),
  ),
  sentence('agreed', { text: 'loading_agreed', look: 'number' }),
  node(
    'privacyButton',
    pressable({ width: 220, height: 60 }),
    sentence('label', { text: 'loading_terms', look: 'number', width: 216 }),
  ),
);

/** The loading screen. It disappears when the game begins. */
export const loadingScreen = node(
  'main_scene',
  { pin: full, components: [['MainScene'], ['TouchBlocker']] },
  node('sceneBg', {
    width: 900,
    height: 1760,
    components: [
      ['RemoteSprite', { frame: { $frame: 'gameassets/loading/backdrop' } }],
      ['Backdrop'],
    ],
  }),
  sprite('branch_left', own('branch'), { anchorX: 0, anchorY: 1, pin: { top: 0, left: -16 } }),
  sprite('branch_right', own('branch'), {
    scaleX: -1,
    anchorX: 0,
    anchorY: 1,
    pin: { top: 0, right: -346 },
  }),
  node(
    'middle',
    {},
    stall,
    sprite('logo', own('logo'), { y: logoY }),
    sprite(
      'tagline',
      own('tagline'),
      { y: 336 },
      label('label', { text: 'loading_tagline', size: 33, look: 'rose', y: 5 }),
    ),
    progress,
    loginButtons,
  ),
  node('petals', { pin: full }, ...[0, 1, 2, 3, 4, 5, 6].map(petal)),
  consent,
  sprite(
    'age',
    own('age'),
    { pin: { bottom: 73, right: 24, safeArea: true } },
    label('years', { string: '12+', size: 36, look: 'jade', y: 18 }),
    label('word', { text: 'loading_age', size: 20, width: 84, y: -30 }),
  ),
  footnote('advice', 44, { text: 'loading_advice' }),
  footnote('uid', 14, {}),
);
