/*
 * Lays out a window that shows notices on a letter, with buttons to page through them.
 */
import {
  button,
  greetingBanner,
  label,
  letter,
  smallButton,
  titleRibbon,
  window,
  withRewardPrefab,
} from '../../../../kit';

/**
 * Four buttons share this height. `reward_btn` and `ok_btn` also share their x, so `ok_btn` starts
 * inactive. The paging buttons use one picture, mirrored by `scaleX` for the following page.
 */
const foot = -428;

export const noticeView = withRewardPrefab(
  window(
    'notice_view',
    { width: 690, height: 1040, view: { destroyWhenClose: true } },
    greetingBanner({
      role: 'honey',
      npcs: ['npc6'],
      prop: 'loudspeaker',
      text: 'notice_crier',
      width: 622,
      y: 350,
    }),
    letter({ width: 622, height: 572, y: -74 }),
    label('page', { size: 25, look: 'soft', x: 258, y: 164 }),
    titleRibbon('ribbon', { text: 'notice_title', labelName: 'heading', y: 516 }),
    smallButton('previous_btn', 'back', { x: -240, y: foot }),
    smallButton('following_btn', 'back', { x: 240, y: foot, scaleX: -1 }),
    button('reward_btn', { text: 'inbox_take', y: foot }),
    button('ok_btn', {
      text: 'login_notice_ok',
      role: 'sky',
      y: foot,
      active: false,
      deliberate: true,
    }),
  ),
);
