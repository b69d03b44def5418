/*
 * Builds the calendar window for the VIP card's daily rewards. The calendar starts empty, and the
 * vip_day prefab is attached for its days. Both buttons have the same place, with card_btn
 * inactive at first.
 */
import {
  button,
  label,
  prefab,
  scrollArea,
  sentence,
  sunkenPanel,
  window,
  withAssets,
} from '../../../../kit';
import { bannerScene, bannerTiles, STORE } from '../../../../kit/store';

const words = { look: 'number', align: 'left', x: 110, width: 440 } as const;

/**
 * Five days of width 110 and four gaps of 10 fill the calendar's width of 590 exactly, so a change
 * to vip_day's width affects this layout too.
 */
const view = window(
  'vip_reward_view',
  { title: 'vip_title', role: 'grape', width: 690, height: 1000 },
  bannerScene(
    { y: 312, scale: 0.89 },
    label('daily', { ...words, text: 'vip_daily', size: 44, y: 90 }),
    bannerTiles({ y: 6 }),
    label('term', { ...words, string: '', size: 29, y: -82 }),
  ),
  sunkenPanel(
    'well',
    { y: -54, width: 618, height: 456 },
    scrollArea('calendar', { width: 590, height: 432, columns: 5, gap: 10 }),
  ),
  sentence('hint', { text: 'vip_hint', look: 'soft', y: -312, width: 600 }),
  button('claim_btn', { text: 'vip_claim', width: 340, y: -396 }),
  button('card_btn', {
    role: 'honey',
    labelName: 'card_text',
    text: 'vip_buy',
    width: 340,
    y: -396,
    active: false,
  }),
);

export const vipRewardView = withAssets({ vip_day: prefab(`${STORE}/vip_day`) }, view);
