import { expect, test } from 'vitest';
import './host/node/environment';
import { clock, dropPendingWork, type Host, Node, stage, startEngine, timers, tween } from '.';
import { NodeHost } from './host/node/node-host';

test('only every second frame runs while there are just idle loops, and every fourth on a still screen, until something happens', async () => {
  const host: Host = new NodeHost();
  let frame = (_milliseconds: number): void => {};
  host.runFrames = (callback) => {
    frame = callback;
  };
  await startEngine(host);
  let now = 0;
  const framesInASecond = (): number => {
    const before = clock.frame;
    for (let count = 0; count < 60; count++) frame((now++ * 1000) / 60);
    return clock.frame - before;
  };

  framesInASecond();
  expect(framesInASecond()).toBe(15);
  tween(new Node('glow')).by(1, { angle: 10 }).repeatForever().start();
  tween(new Node('dot')).to(5, { y: 9 }).markDecorative().start();
  framesInASecond();
  expect(framesInASecond()).toBe(30);
  tween(new Node('window')).to(1, { x: 100 }).start();
  expect(framesInASecond()).toBeGreaterThan(58);
  framesInASecond();
  host.events.emit('pointer-down', 1, 10, 10);
  expect(framesInASecond()).toBe(60);
  for (let second = 0; second < 3; second++) framesInASecond();
  expect(framesInASecond()).toBe(30);
  // The finger is still on the screen, and now moves again.
  host.events.emit('pointer-move', 1, 20, 10);
  expect(framesInASecond()).toBe(60);
});

test("the game's frames come at even intervals at all usual screen rates", async () => {
  const host: Host = new NodeHost();
  let frame = (_milliseconds: number): void => {};
  host.runFrames = (callback) => {
    frame = callback;
  };
  await startEngine(host);
  let now = 100_000;
  /**
   * Returns how many frames of the screen pass from one frame of the game to the next. Even
   * intervals give a single number, uneven intervals several.
   */
  const rhythm = (rate: number): number[] => {
    const gaps = new Set<number>();
    let gap = Number.NaN;
    for (let count = 0; count < 3 * rate; count++) {
      now += 1000 / rate;
      const before = clock.frame;
      // The times of real screens vary by a fraction of a millisecond.
      frame(now + (count % 3) * 0.1);
      gap++;
      if (clock.frame === before) continue;
      // In the first second the game is still changing to its new pace.
      if (count > rate) gaps.add(gap);
      gap = 0;
    }
    return [...gaps];
  };

  tween(new Node('glow')).by(1, { angle: 10 }).repeatForever().start();
  const rates = [60, 75, 90, 100, 120, 144, 165];
  expect(rates.map(rhythm)).toEqual([[2], [2], [3], [3], [4], [4], [5]]);
  tween(new Node('window')).to(99, { x: 100 }).start();
  expect(rates.map(rhythm)).toEqual([[1], [1], [1], [1], [2], [2], [2]]);
  dropPendingWork();
});

test("an idle loop pauses while its window is closed, but a tween with an end doesn't", () => {
  const [window, prop] = [new Node('window'), new Node('prop')];
  stage.root.addChild(window.addChild(prop));
  tween(prop).by(1, { angle: 10 }).repeatForever().start();
  tween(prop).to(1, { x: 100 }).start();
  window.active = false;
  clock.runFrame(1);
  expect([prop.angle, prop.x]).toEqual([0, 100]);
  window.active = true;
  clock.runFrame(0.5);
  expect(prop.angle).toBeCloseTo(5);
  window.destroy();
});

test('after a halt, pending tweens and timers of the old game never report their end, and new ones run', async () => {
  const heard: string[] = [];
  const begin = (game: string) => {
    const node = new Node('flyer');
    const flight = tween(node).to(1, { x: 100 }).start();
    void flight.done.then(() => heard.push(`${game} flight`));
    void timers.sleep(1).then(() => heard.push(`${game} sleep`));
    return node;
  };
  const node = begin('first');
  dropPendingWork();
  node.destroy();
  begin('second');
  clock.runFrame(2);
  await new Promise((resolve) => setImmediate(resolve));
  expect(heard).toEqual(['second sleep', 'second flight']);
});
