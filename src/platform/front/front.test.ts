import { setTimeout as sleep } from 'node:timers/promises';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { AssetBundleInfoChecker } from '../../core/assets/asset-bundle-info-checker';
import { AssetsManager } from '../../core/assets/assets-manager';
import { Entry } from '../../core/entry';
import { Logger } from '../../core/logger';
import { uiRoot } from '../../core/ports';
import { stage } from '../../engine';
import { pbMsg } from '../../protocol/messages';
import { ViewBench } from '../../ui/view-bench';
import { LoginNoticeViewController } from './login-notice-view-controller';
import { PrivacyViewController } from './privacy-view-controller';

let bench: ViewBench;

beforeAll(async () => {
  Logger.divert(() => {});
  bench = await ViewBench.open((path) => AssetsManager.instance.loadAssetAsync(path, 'prefab'));
  await AssetBundleInfoChecker.start();
  for (const name of ['Privacy', 'PrivacyDetail', 'LoginNotice']) {
    const controller = bench.entry.createController(`${name}ViewController`);
    if (controller) uiRoot.adoptController(controller);
  }
});
afterAll(() => bench.close());

const isSeen = (name: string): boolean => {
  for (const node of stage.root.walk()) if (node.name === name) return node.activeInHierarchy;
  return false;
};

/** Waits for the part, and for the motion that brings it, then touches it. */
async function tap(name: string): Promise<void> {
  for (let tries = 0; !isSeen(name) && tries < 500; tries++) {
    await sleep(2);
    bench.screen.wait(0);
  }
  await bench.settle();
  bench.finger.tap(name);
  await bench.settle();
}

it('asks for consent once, lets the terms be read, and goes on only with a yes', async () => {
  const privacy = Entry.getController(PrivacyViewController) as PrivacyViewController;
  let agreed = false;
  const asked = privacy.waitForNext().then(() => {
    agreed = true;
  });
  await tap('terms_btn');
  await tap('agreement_tab');
  expect([isSeen('privacy'), isSeen('agreement')]).toEqual([false, true]);
  await tap('close_btn');
  await tap('refuse_btn');
  expect([isSeen('refused'), agreed]).toEqual([true, false]);
  await tap('agree_btn');
  await asked;
  expect(isSeen('privacy_view')).toBe(false);
  await privacy.waitForNext();
});

it('shows each notice of the server once', async () => {
  const { NOTICE_LOADING_GAME, NOTICE_NORMAL } = pbMsg.EnNoticeType;
  const notices = Entry.getController(LoginNoticeViewController) as LoginNoticeViewController;
  notices.setLoginNoticeDatas(
    [NOTICE_LOADING_GAME, NOTICE_NORMAL, NOTICE_LOADING_GAME].map((noticeType, index) =>
      pbMsg.Notice.create({ id: `${index}`, title: `news ${index}`, noticeType }),
    ),
  );
  const read = notices.tryShowLoginNoticeView();
  await tap('ok_btn');
  await tap('ok_btn');
  await read;
  await notices.tryShowLoginNoticeView();
});
