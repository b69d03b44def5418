import { expect, test } from 'vitest';
import './host/node/environment';
import { clock, type Host, haltEngine, Node, startEngine, timers, tween } from '.';
import { NodeHost } from './host/node/node-host';

test('a screen with nothing but idle loops runs every second frame, until something happens', async () => {
  const host: Host = new NodeHost();
  let frame = (_milliseconds: number): void => {};
  host.run = (callback) => {
    frame = callback;
  };
  await startEngine(host);
  let now = 0;
  const framesInASecond = (): number => {
    const before = clock.frame;
    for (let count = 0; count < 60; count++) frame((now++ * 1000) / 60);
    return clock.frame - before;
  };

  tween(new Node('glow')).by(1, { angle: 10 }).repeatForever().start();
  framesInASecond();
  expect(framesInASecond()).toBe(30);
  tween(new Node('window')).to(1, { x: 100 }).start();
  expect(framesInASecond()).toBeGreaterThan(58);
  framesInASecond();
  host.events.emit('pointer-down', 1, 10, 10);
  expect(framesInASecond()).toBe(60);
});

test('after a halt nothing that was under way is heard of, and what begins then runs', async () => {
  const heard: string[] = [];
  const begin = (game: string) => {
    const node = new Node('flyer');
    const flight = tween(node).to(1, { x: 100 }).start();
    void flight.done.then(() => heard.push(`${game} flight`));
    void timers.sleep(1).then(() => heard.push(`${game} sleep`));
    return node;
  };
  const node = begin('first');
  haltEngine();
  node.destroy();
  begin('second');
  clock.step(2);
  await new Promise((resolve) => setImmediate(resolve));
  expect(heard).toEqual(['second sleep', 'second flight']);
});
