/*
 * Puts questions to the dialog's controller, with a loader that the tests can delay or make fail,
 * and records how each one was answered. `ask` queues a question whose callbacks write to
 * `answers`, and `shown` reads the texts that the dialog displays.
 */
import { afterEach, beforeEach, expect, it } from 'vitest';
import { Logger } from '../../core/logger';
import { Prefab } from '../../engine';
import type { NodeData } from '../../engine/assets/format';
import { ViewHarness } from '../view-harness';
import { CommonViewController } from './common-view-controller';

const button = (name: string, x: number): NodeData => ({
  name,
  x,
  width: 100,
  height: 100,
  components: [['PLButton']],
});
const children: NodeData[] = [
  { name: 'message', components: [['Label']] },
  { name: 'green_label', components: [['Label', { string: 'OK' }]] },
  button('green_btn', -100),
  button('close_btn', 100),
];

let harness: ViewHarness;
let dialog: CommonViewController;
let answers: string[];
let isThere: boolean;
/** The dialog's prefab loads only after this promise has resolved. */
let line: Promise<void>;

beforeEach(async () => {
  Logger.divert(() => {});
  answers = [];
  isThere = true;
  line = Promise.resolve();
  // The loader reads `line` and `isThere` anew at each call, so a test can change them between
  // questions.
  harness = await ViewHarness.create(async (path) => {
    await line;
    if (!isThere) throw new Error('gone');
    return new Prefab({ name: 'common_view', children }, path);
  });
  dialog = harness.entry.getOrCreate(CommonViewController);
});

afterEach(() => harness.destroy());

function ask(name: string, button?: string): void {
  const answer = (how: string) => () => void answers.push(`${name} ${how}`);
  dialog.showTip(name, answer('confirmed'), answer('closed'), button);
}

const shown = (): string[] =>
  ['message', 'green_label'].map((name) => {
    const node = dialog.view?.getNodeWithName(name);
    return (node?.components[0] as { string?: string } | undefined)?.string ?? '';
  });

it('the dialog shows several questions one after the other, and takes one answer to each', async () => {
  ask('first', 'Retry');
  ask('second');
  await harness.settle();
  expect(shown()).toEqual(['first', 'Retry']);
  // The second tap comes when the dialog is already closing, and must not add a second answer.
  harness.finger.tap('green_btn').tap('close_btn');
  expect(answers).toEqual(['first confirmed']);
  await harness.settle();
  await harness.settle();
  // The second question brings no button text, so the prefab's own "OK" must replace the "Retry"
  // of the first.
  expect(shown()).toEqual(['second', 'OK']);
  harness.finger.tap('close_btn');
  await harness.settle();
  // "second closed" appears only if the confirmation of the first question was reset before the
  // second one ended.
  expect(answers).toEqual(['first confirmed', 'second closed']);
  expect(dialog.isViewVisible).toBe(false);
});

it("a question counts as closed if the dialog can't be shown", async () => {
  isThere = false;
  ask('first');
  await harness.settle();
  // One failed load must not block the dialog for good: the next question loads it again.
  isThere = true;
  ask('second');
  await harness.settle();
  expect(answers).toEqual(['first closed']);
  expect(shown()).toEqual(['second', 'OK']);
});

it("a question counts as closed if the dialog hasn't loaded after ten seconds", async () => {
  let wake = () => {};
  line = new Promise((resolve) => (wake = resolve));
  ask('first');
  await harness.settle(9);
  // Nine seconds are still within the limit of ten; the two that follow exceed it.
  expect(answers).toEqual([]);
  await harness.settle(2);
  await harness.settle();
  expect(answers).toEqual(['first closed']);
  // The prefab arrives after its question was given up, and must not open the dialog any more.
  wake();
  await harness.settle();
  expect(dialog.view?.isActive()).toBeFalsy();
});
