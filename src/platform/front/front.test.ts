/*
 * Plays through the consent dialogs and the login notices with a simulated finger, on the real
 * prefabs. Both tests share one harness, which starts the player and platform features once. The
 * controllers' promises stay open until the right buttons are tapped, so a dialog that appears
 * once too often leaves a test waiting until it times out.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import { AssetBundleInfoChecker } from '../../core/assets/asset-bundle-info-checker';
import { AssetsManager } from '../../core/assets/assets-manager';
import { Entry } from '../../core/entry';
import { Logger } from '../../core/logger';
import { findVisibleNode } from '../../engine/host/node/finger';
import { runUntil } from '../../engine/host/node/until';
import { playerFeature } from '../../player/feature';
import { pbMsg } from '../../protocol/messages';
import { ViewHarness } from '../../ui/view-harness';
import { platformFeature } from '../feature';
import { LoginNoticeViewController } from './login-notice-view-controller';
import { PrivacyViewController } from './privacy-view-controller';

let harness: ViewHarness;

beforeAll(async () => {
  Logger.divert(() => {});
  harness = await ViewHarness.create((path) =>
    AssetsManager.instance.loadAssetAsync(path, 'prefab'),
  );
  await AssetBundleInfoChecker.start();
  await harness.start(playerFeature, platformFeature);
});
afterAll(() => harness.destroy());

const isSeen = (path: string) => findVisibleNode(path) !== null;

/**
 * Waits for the node to be visible and for the screen to settle before tapping, then settles
 * again, so that the next check sees the result of the tap.
 */
async function tap(name: string): Promise<void> {
  await runUntil(() => isSeen(name));
  await harness.settle();
  harness.finger.tap(name);
  await harness.settle();
}

it('asks for consent once, lets the player read the terms, and continues only if they agree', async () => {
  const privacy = Entry.require(PrivacyViewController);
  let agreed = false;
  const asked = privacy.waitForNext().then(() => {
    agreed = true;
  });
  await tap('terms_btn');
  await tap('agreement_tab');
  expect([isSeen('privacy'), isSeen('agreement')]).toEqual([false, true]);
  await tap('close_btn');
  await tap('refuse_btn');
  // Refusing keeps the promise pending, and the player can still agree afterwards.
  expect([isSeen('refused'), agreed]).toEqual([true, false]);
  await tap('agree_btn');
  await asked;
  expect(isSeen('privacy_view')).toBe(false);
  // Nothing is tapped here, so this resolves only if the stored consent makes the question
  // unnecessary.
  await privacy.waitForNext();
});

it('shows each notice of the server once', async () => {
  const { NOTICE_LOADING_GAME, NOTICE_NORMAL } = pbMsg.EnNoticeType;
  const notices = Entry.require(LoginNoticeViewController);
  notices.setLoginNoticeDatas(
    [NOTICE_LOADING_GAME, NOTICE_NORMAL, NOTICE_LOADING_GAME].map((noticeType, index) =>
      pbMsg.Notice.create({ id: `${index}`, title: `news ${index}`, noticeType }),
    ),
  );
  const read = notices.tryShowLoginNoticeView();
  // Two taps suffice for three notices, because the controller leaves out the `NOTICE_NORMAL` one,
  // with id 1.
  await tap('ok_btn');
  await tap('ok_btn');
  await read;
  await notices.tryShowLoginNoticeView();
});
