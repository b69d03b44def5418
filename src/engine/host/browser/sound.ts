import { callSafely } from '../../base/errors';
import type { SoundData, SoundOutput, Voice } from '../host';
import { SilentVoice } from '../silent-voice';

interface Decoded extends SoundData {
  readonly buffer: AudioBuffer;
}

/**
 * Milliseconds within which the clock of a running audio output must advance. Otherwise, the output
 * counts as stuck.
 */
const PULSE = 300;

/**
 * Settings of the compressor that limits the volume. Without it, many sounds at once, such as a
 * shower of coins, would exceed the full level and crackle. The threshold is this high because
 * browsers make everything louder if it is lower.
 */
const LIMIT = { threshold: -1, knee: 0, ratio: 20, attack: 0, release: 0.15 };

/**
 * Milliseconds within which a sleeping audio output begins to run after the touch that wakes it.
 */
const WAKING = 1000;

/** Seconds in which most of a change of volume happens. A sudden change would crackle. */
const SLOPE = 0.01;

/**
 * Plays sounds through Web Audio. Browsers keep the audio output silent until the first touch, and
 * phones interrupt it for calls. So every touch resumes the output if sounds should be heard.
 */
export class PageSound implements SoundOutput {
  private context: AudioContext | null = null;
  private limiter!: AudioNode;
  isMuted = false;
  private isTesting = false;
  private touchedAt = Number.NEGATIVE_INFINITY;
  /** The sounds that are playing. If the output has to be reopened, music continues there. */
  readonly voices = new Set<PageVoice>();

  constructor() {
    const resume = (): void => {
      this.touchedAt = performance.now();
      this.resumeOrRecoverContext(true);
    };
    for (const touch of ['pointerdown', 'pointerup', 'touchend', 'keydown']) {
      window.addEventListener(touch, resume, { capture: true, passive: true });
    }
  }

  async decode(bytes: Uint8Array): Promise<Decoded> {
    // Decodes a copy, because `decodeAudioData` empties the buffer that it gets, and other code may
    // still need the bytes.
    const buffer = await this.ensureContext().decodeAudioData(bytes.slice().buffer);
    return { buffer, duration: buffer.duration };
  }

  play(data: SoundData, { loop, volume }: Parameters<SoundOutput['play']>[1]): Voice {
    const context = this.ensureContext();
    const isAsleep = context.state !== 'running';
    const isWaking = performance.now() - this.touchedAt < WAKING;
    // If sounds were played on a sleeping output, all of them would be heard at once after the
    // first touch. So only music waits for that touch, and the sound of the touch itself waits for
    // a moment.
    if (!loop && (this.isMuted || (isAsleep && !isWaking))) {
      return new SilentVoice(data.duration, false, volume);
    }
    const voice = new PageVoice((data as Decoded).buffer, loop, this);
    this.voices.add(voice);
    voice.start(this.limiter, volume);
    if (!loop && isAsleep) setTimeout(() => this.finishIfOutputAsleep(voice), WAKING);
    return voice;
  }

  setMuted(muted: boolean): void {
    this.isMuted = muted;
    if (!muted) {
      this.resumeOrRecoverContext();
      return;
    }
    // Ends short sounds. Otherwise, the rest of such a sound would be heard when the output
    // resumes, long after its cause.
    for (const voice of this.voices) if (!voice.loop) voice.finishEarly();
    void this.context?.suspend().catch(() => {});
  }

  private ensureContext(): AudioContext {
    if (!this.context) {
      this.context = new AudioContext({ latencyHint: 'interactive' });
      this.context.onstatechange = () => this.resumeOrRecoverContext();
      this.limiter = new DynamicsCompressorNode(this.context, LIMIT);
      this.limiter.connect(this.context.destination);
    }
    return this.context;
  }

  private finishIfOutputAsleep(voice: PageVoice): void {
    if (this.context?.state !== 'running' && this.voices.has(voice)) voice.finishEarly();
  }

  private resumeOrRecoverContext(isTouched = false): void {
    const { context } = this;
    if (this.isMuted || !context) return;
    const isRunning = context.state === 'running';
    // Browsers refuse this until the player has touched the page. The error is ignored, because the
    // next touch tries again.
    if (!isRunning) void context.resume().catch(() => {});
    const hasRun = isTouched && context.currentTime > 0;
    if ((isRunning || hasRun) && !this.isTesting) void this.recoverContextIfStuck(context);
  }

  /**
   * Restarts the sound output if its clock stands still. On iPhones, this can happen after a call
   * or a locked screen, even if the output is reported as running. If it doesn't help to suspend
   * and resume the output, this opens a new one.
   */
  private async recoverContextIfStuck(context: AudioContext): Promise<void> {
    this.isTesting = true;
    if (await this.isStuck(context)) {
      void context
        .suspend()
        .then(() => this.resumeOrRecoverContext())
        .catch(() => {});
      if (await this.isStuck(context)) this.replaceContext(context);
    }
    this.isTesting = false;
  }

  private async isStuck(context: AudioContext): Promise<boolean> {
    const { currentTime } = context;
    await new Promise((resolve) => setTimeout(resolve, PULSE));
    return !this.isMuted && context.currentTime === currentTime;
  }

  private replaceContext(old: AudioContext): void {
    old.onstatechange = null;
    void old.close().catch(() => {});
    this.context = null;
    this.ensureContext();
    for (const voice of this.voices) {
      if (voice.loop) voice.moveToOutput(this.limiter);
      // Short sounds are ended instead of continued, because they would be heard too late.
      else voice.finishEarly();
    }
  }
}

class PageVoice implements Voice {
  onEnd: (() => void) | null = null;
  private source!: AudioBufferSourceNode;
  private gain!: GainNode;
  private begin = 0;

  constructor(
    private readonly buffer: AudioBuffer,
    readonly loop: boolean,
    private readonly player: PageSound,
  ) {}

  /** `offset` is the number of seconds to skip at the beginning of the sound. */
  start(output: AudioNode, volume: number, offset = 0): void {
    const { context } = output;
    this.gain = new GainNode(context, { gain: volume });
    this.source = new AudioBufferSourceNode(context, { buffer: this.buffer, loop: this.loop });
    this.source.connect(this.gain).connect(output);
    this.source.onended = () => this.handleEnd();
    this.source.start(0, offset);
    this.begin = context.currentTime - offset;
  }

  moveToOutput(output: AudioNode): void {
    this.source.onended = null;
    this.start(output, this.volume, this.position);
  }

  finishEarly(): void {
    this.source.onended = null;
    this.source.stop();
    this.handleEnd();
  }

  get volume(): number {
    return this.gain.gain.value;
  }

  set volume(value: number) {
    this.gain.gain.setTargetAtTime(value, this.gain.context.currentTime, SLOPE);
  }

  private get position(): number {
    const played = this.gain.context.currentTime - this.begin;
    const { duration } = this.buffer;
    return this.loop ? played % duration : Math.min(played, duration);
  }

  stop(): void {
    this.onEnd = null;
    this.player.voices.delete(this);
    const { context } = this.gain;
    // While the output is suspended, the sound stops at once. Otherwise, its fade-out would be
    // heard when the output resumes.
    const isHeard = context.state === 'running' && !this.player.isMuted;
    if (isHeard) this.volume = 0;
    this.source.stop(isHeard ? context.currentTime + 5 * SLOPE : 0);
  }

  private handleEnd(): void {
    this.gain.disconnect();
    this.player.voices.delete(this);
    if (this.onEnd) callSafely('end of a sound', this.onEnd);
  }
}
