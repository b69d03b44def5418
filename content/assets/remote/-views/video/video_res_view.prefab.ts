/*
 * Asks whether to watch a video or use a coupon, with a placeholder for the number of coupons.
 */
import { questionWindow } from '../../../../kit';

export const videoOrCouponPrompt = questionWindow('video_res_view', {
  title: 'coupon_title',
  icon: 'admission-tickets',
  question: { text: 'coupon_question' },
  note: { string: '现在有3张' },
  buttons: [
    { name: 'watch_btn', text: 'coupon_watch', role: 'sky', icon: 'clapper-board' },
    { name: 'coupon_btn', text: 'coupon_use', icon: 'admission-tickets', deliberate: true },
  ],
});
