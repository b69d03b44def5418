/*
 * Drives `PageSound` with a fake audio output and fake timers, and records each started source in
 * `played`. The output's clock follows the faked date unless a test stops it, so a stuck output
 * can be simulated while its state still says that it runs. The tests then cover recovery after a
 * call, muting, and touches that wake a sleeping output.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { PageSound } from './sound';

/**
 * An audio output whose clock can stand still although it reports that it runs, as on iPhones after
 * a call.
 */
class Output {
  static all: Output[] = [];
  state = 'running';
  onstatechange: (() => void) | null = null;
  /** Whether the clock runs again after the output was suspended and resumed. */
  isCurable = true;
  private stoppedAt: number | null = null;

  constructor() {
    Output.all.push(this);
  }
  get currentTime(): number {
    return this.stoppedAt ?? Date.now() / 1000;
  }
  stop(): void {
    this.stoppedAt = this.currentTime;
  }
  decodeAudioData = async () => ({ duration: 60 });
  resume = () => this.enter('running');
  suspend = () => this.enter('suspended');
  close = () => this.enter('closed');

  /**
   * Calls `onstatechange` before the promise resolves. So `suspend` already makes an unmuted
   * `PageSound` call `resume`, which restarts the clock of a curable output.
   */
  private async enter(state: string): Promise<void> {
    this.state = state;
    if (state === 'running' && this.isCurable) this.stoppedAt = null;
    this.onstatechange?.();
  }
}

/** The sounds that were played: on which output, and from which second on. */
const played: [output: number, offset: number][] = [];

/**
 * Stands in for gain, source and compressor alike. `stop` never triggers `onended`, so an `onEnd`
 * call in these tests comes from `finishEarly`.
 */
class Part {
  readonly gain = { value: 0.5, setTargetAtTime: () => {} };
  constructor(readonly context: Output) {}
  connect = (next: unknown) => next;
  disconnect = () => {};
  start = (_: number, offset: number) =>
    played.push([Output.all.indexOf(this.context), Math.round(offset)]);
  stop = () => {};
}

let sound: PageSound;

beforeEach(() => {
  // Starting at 0 makes the output's clock equal the seconds that a test has advanced.
  vi.useFakeTimers({ now: 0 });
  Output.all = [];
  played.length = 0;
  // A new target for each test, so that touches don't reach the listeners of earlier `PageSound`
  // objects.
  vi.stubGlobal('window', new EventTarget());
  vi.stubGlobal('AudioContext', Output);
  vi.stubGlobal('GainNode', Part);
  vi.stubGlobal('AudioBufferSourceNode', Part);
  vi.stubGlobal('DynamicsCompressorNode', Part);
  sound = new PageSound();
});
afterEach(() => {
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

// Each case gives the expected starts and how often the short sound ends. Music starts at second 0
// and the clock stops at 10. A replacement opens after two failed checks of 300 ms, yet music
// continues there from 10, because its position is read from the stopped clock.
test.each([
  ['runs', () => {}, [[0, 0]], 0],
  ['stands still until it is resumed', (output: Output) => output.stop(), [[0, 0]], 0],
  [
    'stands still for good',
    (output: Output) => {
      output.isCurable = false;
      output.stop();
    },
    [
      [0, 0],
      [1, 10],
    ],
    1,
  ],
  [
    'never runs again',
    (output: Output) => {
      output.stop();
      output.state = 'interrupted';
      output.resume = () => Promise.reject(new Error('Interrupted'));
    },
    [
      [0, 0],
      [1, 10],
    ],
    1,
  ],
])('after a call, music is heard even if the output %s', async (_, call, expected, ended) => {
  const clip = await sound.decode(new Uint8Array());
  sound.play(clip, { loop: true, volume: 0.5 });
  await vi.advanceTimersByTimeAsync(10_000);
  const onEnd = vi.fn();
  sound.play(clip, { loop: false, volume: 1 }).onEnd = onEnd;
  // Drops the start of the short sound, so that `expected` describes the music alone.
  played.pop();

  call(Output.all[0]!);
  window.dispatchEvent(new Event('pointerdown'));
  await vi.advanceTimersByTimeAsync(2000);
  expect(played).toEqual(expected);
  expect(onEnd).toHaveBeenCalledTimes(ended);
  const last = Output.all.at(-1)!;
  const before = last.currentTime;
  await vi.advanceTimersByTimeAsync(1000);
  expect([last.state, last.currentTime - before]).toEqual(['running', 1]);
});

test("when the player comes back, music continues, but the rest of a short sound isn't heard", async () => {
  const clip = await sound.decode(new Uint8Array());
  const [onMusicEnd, onEnd] = [vi.fn(), vi.fn()];
  sound.play(clip, { loop: true, volume: 1 }).onEnd = onMusicEnd;
  sound.play(clip, { loop: false, volume: 1 }).onEnd = onEnd;
  // The output takes a moment to stop. A sound can still be played meanwhile.
  Output.all[0]!.suspend = async () => {};
  sound.setMuted(true);
  // The output still reports that it runs, so it is `isMuted` that keeps this sound from being
  // played.
  sound.play(clip, { loop: false, volume: 1 });
  expect(played).toHaveLength(2);
  expect([onMusicEnd.mock.calls.length, onEnd.mock.calls.length]).toEqual([0, 1]);
});

test("music that was stopped in the background isn't heard again when the output is reopened", async () => {
  const clip = await sound.decode(new Uint8Array());
  const before = sound.play(clip, { loop: true, volume: 1 });
  sound.setMuted(true);
  // This must remove the voice from `voices`, or the replacement output would start it too and
  // `played` would end with two entries for output 1.
  before.stop();
  Object.assign(Output.all[0]!, { isCurable: false }).stop();
  sound.setMuted(false);
  sound.play(clip, { loop: true, volume: 1 });
  await vi.advanceTimersByTimeAsync(2000);
  expect(played).toEqual([
    [0, 0],
    [0, 0],
    [1, 0],
  ]);
});

test.each([
  ['heard if it wakes the output', true],
  ['dropped if the output stays silent', false],
])('the sound of the first touch is %s', async (_, wakes) => {
  const clip = await sound.decode(new Uint8Array());
  const output = Output.all[0]!;
  output.state = 'suspended';
  const { resume } = output;
  // Without `wakes`, the promise stays pending and the output remains suspended.
  output.resume = () => new Promise((resolve) => wakes && setTimeout(() => resolve(resume()), 100));
  const onEnd = vi.fn();
  sound.play(clip, { loop: false, volume: 1 });
  expect(played).toEqual([]);

  window.dispatchEvent(new Event('pointerup'));
  sound.play(clip, { loop: false, volume: 1 }).onEnd = onEnd;
  await vi.advanceTimersByTimeAsync(2000);
  // The sound was started on the sleeping output. After 1000 ms, it is ended early unless the
  // output runs by then.
  expect(onEnd.mock.calls.length).toBe(wakes ? 0 : 1);
  sound.play(clip, { loop: false, volume: 1 });
  // Now the touch is 2000 ms old and no longer counts as waking, so a sleeping output gets a
  // silent voice and `played` stays at 1.
  expect(played).toHaveLength(wakes ? 2 : 1);
});
