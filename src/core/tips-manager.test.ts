/*
 * Tests how `TipsManager` orders, times and removes tips, and where `makeTip` breaks a line. Each
 * test gets its own screen, `Entry` and manager, then moves the clock with `screen.wait` and
 * compares the labels on the stage with the expected texts.
 */
import { afterEach, beforeEach, expect, it } from 'vitest';
import { Label, stage } from '../engine';
import { openScreen, type Screen } from '../engine/host/node/open-screen';
import { Entry } from './entry';
import { i18nManager, Language } from './i18n-manager';
import { makeTip } from './tip';
import { TipsManager } from './tips-manager';

let screen: Screen;
let entry: Entry;
let tips: TipsManager;

beforeEach(async () => {
  screen = await openScreen();
  await i18nManager.setupLanguage(Language.zh, async () => ({ later: '该活动&0级后开启！' }));
  entry = stage.root.addComponent(Entry);
  entry.getOrCreate(TipsManager);
  tips = TipsManager.instance;
});

afterEach(() => entry.destroy());

/** Returns the texts on the screen, from top to bottom. */
const shown = (): string[] =>
  stage.root
    .getComponentsInChildren(Label)
    .sort((a, b) => b.node.worldPosition.y - a.node.worldPosition.y)
    .map((label) => label.string);

it('shows plain texts and texts by key, the newest at the bottom, each for its own time', () => {
  const gone: string[] = [];
  tips.show('later', [5], () => gone.push('first'));
  screen.wait(1);
  // This text isn't a key, so the parameter is ignored and "&0" stays as it is.
  tips.show('复制成功&0', ['x'], () => gone.push('second'));
  screen.wait(0.3);
  expect(shown()).toEqual(['该活动5级后开启！', '复制成功&0']);
  // The clock is now at 1.8. The first tip ended at 1.6 and was destroyed after its fade of 0.15,
  // at about 1.75.
  screen.wait(0.5);
  expect([shown(), gone]).toEqual([['复制成功&0'], ['first']]);
  screen.wait(1);
  expect([shown(), gone]).toEqual([[], ['first', 'second']]);
});

it('breaks a long text at a punctuation mark', () => {
  // The break comes after character 12 of 25. The final "!" doesn't count as a pause, because no
  // character follows it.
  const tip = makeTip('有其他等级赛正在进行中,请完成后再来开启新的挑战!');
  const [{ lines } = {}] = tip.getComponentsInChildren(Label);
  const texts = lines?.map(({ runs }) => runs.map(({ text }) => text).join(''));
  expect(texts).toEqual(['有其他等级赛正在进行中,', '请完成后再来开启新的挑战!']);
});

it('moves a tip to the bottom when it is shown again', () => {
  for (const text of ['打开啦', '关上啦', '打开啦']) tips.show(text);
  screen.wait(0.3);
  expect(shown()).toEqual(['关上啦', '打开啦']);
});

it('keeps a tip longer if it is shown again, and calls every callback when it disappears', () => {
  let calls = 0;
  for (let tap = 0; tap < 3; tap++) {
    tips.show('复制成功', [], () => calls++);
    screen.wait(1);
  }
  expect([shown(), calls]).toEqual([['复制成功'], 0]);
  // Destroys the tip's node early. The callbacks must still come, because they depend on timers:
  // removal at 3.6, calls at about 3.75.
  stage.root.destroyAllChildren();
  screen.wait(1);
  expect(calls).toBe(3);
});

it('shows nothing after `ignoreFurtherTips`, but still calls the callbacks', () => {
  let calls = 0;
  tips.ignoreFurtherTips();
  tips.show('网络错误', [], () => calls++);
  screen.wait(0.3);
  expect([shown(), calls]).toEqual([[], 1]);
});

it('`removeTipsOnceRead` gives the player time to read each tip, and leaves the newest alone', () => {
  tips.show('打开啦');
  screen.wait(0.7);
  tips.show('关上啦');
  screen.wait(0.1);
  tips.show('复制成功');
  // The time is 0.8. The first tip has had its 0.6 seconds and goes at once, the second stays
  // until 1.3, and the third isn't older than `before`.
  tips.removeTipsOnceRead();
  screen.wait(0.2);
  expect(shown()).toEqual(['关上啦', '复制成功']);
  screen.wait(0.5);
  expect(shown()).toEqual(['复制成功']);
});
