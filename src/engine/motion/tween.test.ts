/*
 * Checks easings and tweens against values worked out by hand. Most tests build a tween on a plain
 * object or a node, start it, pass seconds to `clock.runFrame` and compare the target with the
 * eased share of the way. The running tweens are kept in the one `tweens` list that all tests
 * share, so a test must let its tweens end or stop them; otherwise they would move on in the
 * frames of later tests and spoil the checks that `tweens.count` is 0.
 */
import { describe, expect, it, vi } from 'vitest';
import { easeNamed, easeNames } from '../base/ease';
import { faults } from '../base/errors';
import type { Color } from '../draw/color';
import { Node } from '../scene/node';
import { clock } from '../time/clock';
import { rollNumber } from './roll-number';
import { tween } from './tween';
import { tweens } from './tweens';

const box = () => ({ x: 0, y: 0, inner: { size: 1 } });

describe('easings', () => {
  it('lead from 0 to 1 without a jump', () => {
    const steps = Array.from({ length: 1001 }, (_, i) => i / 1000);
    // The first share is compared with 0, so a curve that starts elsewhere is also caught. The
    // negated comparison makes NaN count as a jump, which `>= 0.05` would let through.
    const broken = easeNames.filter((name) => {
      const way = steps.map(easeNamed(name));
      const jumps = way.some((share, i) => !(Math.abs(share - (way[i - 1] ?? 0)) < 0.05));
      return jumps || Math.abs((way.at(-1) as number) - 1) > 1e-9;
    });
    expect(easeNames.length).toBe(43);
    expect(broken).toEqual([]);
  });

  // Half of `backOut` is above 1 because that curve overshoots its goal. `sineOutIn` at 0.25 is
  // half of `sineOut` at 0.5: 0.7071 / 2 = 0.3536.
  it('have the usual shapes; an unknown name is refused', () => {
    expect(easeNamed('backOut')(0.5)).toBeCloseTo(1.0877, 4);
    expect(easeNamed('sineIn')(0.5)).toBeCloseTo(0.2929, 4);
    expect(easeNamed('quadInOut')(0.25)).toBeCloseTo(0.125, 9);
    expect(easeNamed('sineOutIn')(0.25)).toBeCloseTo(0.3536, 4);
    expect(() => easeNamed('backInn')).toThrow('"backInn"');
  });
});

describe('tweens', () => {
  it('plays its steps in turn, gives the rest of a long frame to the next step, and ends at exact values', () => {
    const target = box();
    const seen: number[] = [];
    tween(target)
      .set({ x: 5 })
      .to(0.3, { x: 0.1, inner: { size: 3 } }, { easing: 'sineOut' })
      .delay(0.2)
      .call(() => seen.push(target.x))
      .by(1, { x: 10 }, { onUpdate: ({ x }, share) => seen.push(x, share) })
      .start();
    // `start` only puts the tween in the list, so even `set` waits for a frame. The frame of 0.6 s
    // then has 0.15 s for the rest of `to`, 0.2 s for the delay and 0.25 s for `by`, which gives
    // 0.1 + 10 * 0.25 = 2.6.
    expect(target.x).toBe(0);
    clock.runFrame(0.15);
    expect(target.inner.size).toBeCloseTo(1 + 2 * Math.SQRT1_2, 9);
    clock.runFrame(0.6);
    expect(target).toEqual({ x: 0.1 + 10 * 0.25, y: 0, inner: { size: 3 } });
    clock.runFrame(5);
    expect(seen).toEqual([0.1, 2.6, 0.25, 10.1, 1]);
    expect(tweens.count).toBe(0);
  });

  // Halfway, the channels are FF to 00 = 80, 00 to 80 = 40 and 00 to FF = 80, with the alpha
  // written out. At the end the target holds the goal exactly as it was written.
  it('blends colours', () => {
    const target: { color: Color } = { color: '#FF0000' };
    tween(target).to(1, { color: '#0080FF' }).start();
    clock.runFrame(0.5);
    expect(target.color).toBe('#804080ff');
    clock.runFrame(0.5);
    expect(target.color).toBe('#0080FF');
  });

  // An even count would show 1,667 after a third of the time, so 2,000 also checks that the count
  // is eased. The second count goes down from there to 100.
  it("counts a label's number to its goal, and starts a new count from the number that is shown", () => {
    const label = { string: '1,000' };
    const format = (value: number) => value.toLocaleString('en');
    rollNumber(label, 3000, { seconds: 1, format });
    clock.runFrame(1 / 3);
    expect(label.string).toBe('2,000');
    const landed = vi.fn();
    rollNumber(label, 100, { seconds: 1, format }).call(landed);
    clock.runFrame(1);
    expect(label.string).toBe('100');
    expect(landed).toHaveBeenCalledOnce();
  });

  // A round lasts 1 s, as long as its longest part. After 1.5 s, `a` is halfway through round two,
  // while `b` has just finished its second move in x and has no time left for y. `repeat` covers
  // just the steps before it, so `set` and the last call run once.
  it('plays tweens of several targets at once, and repeats them', () => {
    const [a, b] = [box(), box()];
    const calls: string[] = [];
    tween(a)
      .parallel(tween(a).by(1, { x: 1 }), tween(b).by(0.5, { x: 1 }).by(0.25, { y: 1 }))
      .call(() => calls.push('round'))
      .repeat(2)
      .sequence(tween(b).set({ y: 50 }))
      .call(() => calls.push('end'))
      .start();
    clock.runFrame(1.5);
    expect([a.x, b.x, b.y]).toEqual([1.5, 2, 1]);
    expect(calls).toEqual(['round']);
    clock.runFrame(0.5);
    expect([a.x, b.y]).toEqual([2, 50]);
    expect(calls).toEqual(['round', 'round', 'end']);
  });

  // A round of `endless` uses no seconds, so the loop gives up the frame after one round and adds
  // 1 to `y` per frame. `swing` gets 10 * 1.05 = 10.5 s, which is ten full rounds and the half
  // that ends at x = 1.
  it('repeats forever without blocking a frame, even if a round takes no time', () => {
    const target = box();
    const endless = tween(target)
      .call(() => target.y++)
      .repeatForever()
      .start();
    const swing = tween(target).to(0.5, { x: 1 }).to(0.5, { x: 0 }).repeatForever().start();
    for (let i = 0; i < 10; i++) clock.runFrame(1.05);
    expect(target.x).toBeCloseTo(1, 6);
    expect(target.y).toBeGreaterThanOrEqual(10);
    endless.stop();
    swing.stop();
  });

  // The tween starts in the middle of a frame and gets a step of 0 seconds before drawing. That is
  // enough for `set`, and `to` stays at share 0. If the frame's 0.1 s counted, the opacity would
  // be 25.5.
  it('moves its target before the frame in which it starts is drawn', () => {
    const node = new Node();
    const show = () => tween(node).set({ opacity: 0 }).to(1, { opacity: 255 }).start();
    clock.once('update', show);
    clock.runFrame(0.1);
    expect(node.opacity).toBe(0);
    tweens.stopAllOf(node);
  });

  // Halfway along the curve, the control point weighs 0.5 and each end 0.25: x = 0.5 * 50 + 0.25 *
  // 100 = 50 and y = 0.5 * 100 = 50.
  it('flies along a curve from where the node is', () => {
    const node = new Node();
    const end = { x: 100, y: 0 };
    tween(node).bezierTo(0.55, { x: 50, y: 100 }, end).start();
    clock.runFrame(0.275);
    expect([node.x, node.y]).toEqual([50, 50]);
    clock.runFrame(0.275);
    expect([node.x, node.y]).toEqual([100, 0]);
  });

  // The two expected calls of `late` come from `played` and `orphaned`, which finish before
  // `other` is destroyed. The paused tween still notices that its target is gone, and resolves to
  // false. `killer` runs before `part` and destroys the node, so the inner tween of `part` ends
  // without its call; the outer one has a living target and counts as finished.
  it('resolves its promise however it ends, and makes no calls after a stop', async () => {
    const late = vi.fn();
    const [node, other] = [new Node(), new Node()];
    const move = (target: Node) => tween(target).to(1, { x: 1 }).call(late).start();
    const [played, stopped, orphaned, paused] = [box(), box(), box(), box()].map(() => move(other));
    const ended = [played, stopped, orphaned, paused].map((one) => one?.done);
    stopped?.stop();
    const own = tween(node)
      .call(() => own.stop())
      .call(late)
      .start();
    const killer = tween(node)
      .delay(0.5)
      .call(() => node.destroy())
      .call(late)
      .start();
    const part = tween(other).parallel(tween(node).delay(0.6).call(late)).start();
    if (paused) paused.paused = true;
    clock.runFrame(1);
    expect(late).toHaveBeenCalledTimes(2);
    other.destroy();
    clock.runFrame(1);
    expect(await Promise.all(ended)).toEqual([true, false, true, false]);
    expect(await Promise.all([own.done, killer.done, part.done])).toEqual([false, false, true]);
    expect(late).toHaveBeenCalledTimes(2);
    expect(tweens.count).toBe(0);
  });

  // A stopped part hands its time back as if it had ended, so the parallel step around it goes on
  // with `b`.
  it('stops all tweens of one target, even inside a tween of another target, and no others', () => {
    const [a, b] = [box(), box()];
    tween(a).to(1, { x: 1 }).start();
    tween(b)
      .parallel(tween(a).to(1, { y: 1 }), tween(b).to(1, { x: 1 }))
      .start();
    clock.runFrame(0.5);
    tweens.stopAllOf(a);
    clock.runFrame(0.5);
    expect([a.x, a.y, b.x]).toEqual([0.5, 0.5, 1]);
  });

  // The two reports are one from `onUpdate`, which runs once because the first frame covers the
  // whole step, and one from `call`. The unknown goal is refused by `to` itself, before any start.
  it('continues after callbacks that throw, and refuses goals that its target lacks', () => {
    const report = vi.spyOn(faults, 'report').mockImplementation(() => {});
    const target = box();
    const fail = () => {
      throw new Error('oops');
    };
    tween(target).to(1, { x: 1 }, { onUpdate: fail }).call(fail).to(1, { y: 1 }).start();
    clock.runFrame(1);
    clock.runFrame(1);
    expect(target).toMatchObject({ x: 1, y: 1 });
    expect(report).toHaveBeenCalledTimes(2);
    report.mockRestore();
    expect(() => tween(target as object).to(1, { z: 1 } as object)).toThrow('"z"');
  });
});
