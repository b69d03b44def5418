/*
 * Runs the rules of the gift box offer against a clock that the tests move forward. They cover
 * when the entrance button appears for different payment tags, how the six boxes hand out their
 * rewards, and what happens when an offer ends during a video.
 */
import { afterEach, expect, test } from 'vitest';
import { passHours, startOfferRules } from '../../../tests/support/offer-rules';
import { GiftBoxsModel } from '../../config/models';
import { Entry } from '../../core/entry';
import { stubSlot } from '../../core/stub-port';
import { GameAdManager } from '../../platform/ads/game-ad-manager';
import { adWindows } from '../../platform/ads/ports';
import { AdGiftBoxController } from './ad-gift-box-controller';
import { adGiftBoxFeature } from './feature';

const offer = () => AdGiftBoxController.instance;

function isButtonShownAfter(hours: number): boolean {
  passHours(hours);
  return offer().buttonCanShow();
}

afterEach(() => {
  GameAdManager.forgetPaymentHistory();
  Entry.instance?.destroy();
});

// The waits add up: the second row looks at the button after 0, 1.1, 3.1, 4.1, 8.1 and 14.1 hours.
test.each([
  ['never for a beginner', 4, '1290001', [0, 5], [false, false]],
  [
    'twice a day for players who have never paid',
    5,
    '1290001',
    [0, 1.1, 2, 1, 4, 6],
    [true, false, false, true, false, true],
  ],
  ['after a wait for players who have paid', 5, '1290002', [0, 0.1, 0.1], [false, false, true]],
])('the entrance button appears %s', (_, level, tag, waits, expected) => {
  GameAdManager.userPayTag = tag;
  startOfferRules(adGiftBoxFeature, level);
  expect(waits.map(isButtonShownAfter)).toEqual(expected);
});

// The rows are read before any box opens, because an opened reward moves to the end of
// `randomRewards`. Each box draws its reward at random, so the final comparison uses sets and
// ignores the order.
test('the six boxes contain the previewed rewards, each of them once', async () => {
  startOfferRules(adGiftBoxFeature, 5);
  offer().refresh();
  const rows = offer().randomRewards.map((id) => GiftBoxsModel.getModelById(id));
  expect(rows.map((row) => row?.type)).toEqual([1, 1, 1, 2, 2, 3]);
  expect(rows.filter((row) => row?.unlockValue)).toEqual([]);
  for (const box of [5, 0, 1, 2, 3, 4]) expect(await offer().openBoxByVideo(box)).toBeDefined();
  expect([await offer().openBoxByVideo(5), offer().buttonCanShow()]).toEqual([undefined, false]);
  expect(new Set(offer().boxes.map(({ id }) => id))).toEqual(new Set(rows.map((row) => row?.id)));
});

// Two hours pass while the first video plays. Box 0 still opens, because after the video only its
// closed state matters, whereas box 1 is refused before its video starts, since the offer is no
// longer running.
test('a video that ends after the offer still opens its box', async () => {
  startOfferRules(adGiftBoxFeature);
  offer().refresh();
  stubSlot(adWindows, {
    async playStandInVideo() {
      passHours(2);
      return 'watched';
    },
  });
  expect(await offer().openBoxByVideo(0)).toBeDefined();
  expect(await offer().openBoxByVideo(1)).toBeUndefined();
});
