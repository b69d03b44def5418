/*
 * Builds a window with two tabs, each with a framed code and hints of its own. The gzh page starts
 * active and wjq inactive, which matches label_on starting on the right half of the switch.
 */
import type { NodeData } from '../../../../../../src/engine/assets/format';
import {
  card,
  icon,
  iconOnDisc,
  label,
  node,
  type Place,
  plate,
  pressable,
  sentence,
  window,
} from '../../../../../kit';

const CODE = 380;
const SIDE = 116;

/**
 * Shared by both codes, which start inactive so that the waiting icon and text show through. Only
 * share_img is also made pressable.
 */
const place: Place = {
  width: CODE,
  height: CODE,
  y: 3,
  active: false,
  components: [['Sprite']],
};

/**
 * Frame for a code that friends can scan. It shows an icon and a text until the code has loaded and
 * covers them.
 */
const frame = (picture: string, code: NodeData) =>
  card(
    'frame',
    { width: CODE + 48, height: CODE + 54, y: -10 },
    iconOnDisc('waiting', picture, { y: 36 }),
    sentence('waiting_note', { text: 'wx_share_waiting', size: 27, look: 'soft', y: -100 }),
    code,
    icon('blossom', 'blossom', 72, { x: -CODE / 2 - 22, y: CODE / 2 + 20, angle: 15 }),
    icon('leaf', 'herb', 72, { x: CODE / 2 + 26, y: -CODE / 2 - 8 }),
  );

/**
 * Puts two labels with the same text in the same place. The jade one comes second and covers the
 * soft one, so hiding it by its name makes the tab look unselected.
 */
const tab = (name: string, text: string, x: number) => [
  label('words', { text, size: 31, look: 'soft', x, y: 4 }),
  label(name, { text, size: 31, look: 'jade', x, y: 4 }),
];

export const communityQrCodeView = window(
  'wx_share_view',
  { title: 'wx_share_title', height: 820 },
  plate(
    'button',
    'window/well',
    pressable({ width: 4 * SIDE + 16, height: 94, y: 284 }),
    plate('label_on', 'tabs/page-on', { width: 2 * SIDE - 4, height: 78, x: SIDE }),
    ...tab('wjq_sel', 'wx_share_group', -SIDE),
    ...tab('gzh_sel', 'wx_share_account', SIDE),
  ),
  node(
    'wjq',
    { active: false },
    frame('speech-balloon', node('share_img', pressable(place))),
    label('welcome_hint', { text: 'wx_share_welcome', size: 33, width: 540, y: -280 }),
    sentence('save_hint', { text: 'wx_share_save', look: 'soft', width: 540, y: -334 }),
  ),
  node(
    'gzh',
    {},
    frame('loudspeaker', node('pic_gzh', place)),
    label('follow', { text: 'wx_share_follow', size: 33, width: 540, y: -280 }),
    sentence('scan_hint', { text: 'wx_share_scan', look: 'soft', width: 540, y: -334 }),
  ),
);
