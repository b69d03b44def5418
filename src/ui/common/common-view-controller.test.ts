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

let bench: ViewHarness;
let dialog: CommonViewController;
let answers: string[];
let isThere: boolean;

beforeEach(async () => {
  Logger.divert(() => {});
  answers = [];
  isThere = true;
  bench = await ViewHarness.open(async (path) => {
    if (!isThere) throw new Error('gone');
    return new Prefab({ name: 'common_view', children }, path);
  });
  dialog = bench.entry.create(CommonViewController);
});

afterEach(() => bench.close());

function ask(name: string, button?: string): void {
  const answer = (how: string) => () => void answers.push(`${name} ${how}`);
  dialog.showTip(name, answer('confirmed'), answer('closed'), button);
}

const shown = (): string[] =>
  ['message', 'green_label'].map((name) => {
    const node = dialog.view?.getNodeWithName(name);
    return (node?.components[0] as { string?: string } | undefined)?.string ?? '';
  });

it('asks one thing after the other, and takes one answer to each', async () => {
  ask('first', 'Retry');
  ask('second');
  await bench.settle();
  expect(shown()).toEqual(['first', 'Retry']);
  bench.finger.tap('green_btn').tap('close_btn');
  expect(answers).toEqual(['first confirmed']);
  await bench.settle();
  await bench.settle();
  expect(shown()).toEqual(['second', 'OK']);
  bench.finger.tap('close_btn');
  await bench.settle();
  expect(answers).toEqual(['first confirmed', 'second closed']);
  expect(dialog.isViewVisible).toBe(false);
});

it('counts as closed when it can not be shown', async () => {
  isThere = false;
  ask('first');
  await bench.settle();
  isThere = true;
  ask('second');
  await bench.settle();
  expect(answers).toEqual(['first closed']);
  expect(shown()).toEqual(['second', 'OK']);
});
