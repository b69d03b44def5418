import { guarded } from '../../base/errors';
import type { SoundData, SoundOutput, Voice } from '../host';
import { SilentVoice } from '../silent-voice';

interface Decoded extends SoundData {
  readonly buffer: AudioBuffer;
}

/** Milliseconds in which the clock of an output that runs moves. */
const PULSE = 300;

/**
 * Web Audio. Browsers keep it silent until the first touch, and phones interrupt it for calls, so
 * every touch wakes it when it should be heard.
 */
export class PageSound implements SoundOutput {
  private context: AudioContext | null = null;
  private muted = false;
  private isTesting = false;
  private readonly voices = new Set<PageVoice>();

  constructor() {
    for (const touch of ['pointerdown', 'pointerup', 'touchend', 'keydown']) {
      window.addEventListener(touch, () => this.wake(), { capture: true, passive: true });
    }
  }

  async decode(bytes: Uint8Array): Promise<Decoded> {
    // Decoding takes the bytes' memory away, and others may hold them.
    const buffer = await this.open().decodeAudioData(bytes.slice().buffer);
    return { buffer, duration: buffer.duration };
  }

  play(data: SoundData, { loop, volume }: Parameters<SoundOutput['play']>[1]): Voice {
    const context = this.open();
    // Played to a sleeping output, all sounds until the first touch would burst out with it. Music
    // waits for that touch.
    if (context.state !== 'running' && !loop) return new SilentVoice(data.duration, false);
    const { buffer } = data as Decoded;
    const voice = new PageVoice(buffer, loop, volume, () => this.voices.delete(voice));
    this.voices.add(voice);
    voice.start(context);
    return voice;
  }

  setMuted(muted: boolean): void {
    this.muted = muted;
    if (muted) void this.context?.suspend().catch(() => {});
    else this.wake();
  }

  private open(): AudioContext {
    if (!this.context) {
      this.context = new AudioContext({ latencyHint: 'interactive' });
      this.context.onstatechange = () => this.wake();
    }
    return this.context;
  }

  private wake(): void {
    const { context } = this;
    if (this.muted || !context) return;
    // Refused until the player has touched the page; the next touch tries again.
    if (context.state !== 'running') void context.resume().catch(() => {});
    else if (!this.isTesting) void this.test(context);
  }

  /** After a call or a locked screen, iPhones may say that it runs while its clock stands still. */
  private async test(context: AudioContext): Promise<void> {
    this.isTesting = true;
    if (await this.isStill(context)) {
      void context
        .suspend()
        .then(() => this.wake())
        .catch(() => {});
      if (await this.isStill(context)) this.beginAnew(context);
    }
    this.isTesting = false;
  }

  private async isStill(context: AudioContext): Promise<boolean> {
    const { currentTime } = context;
    await new Promise((resolve) => setTimeout(resolve, PULSE));
    return !this.muted && context.currentTime === currentTime;
  }

  private beginAnew(old: AudioContext): void {
    old.onstatechange = null;
    void old.close().catch(() => {});
    this.context = null;
    const context = this.open();
    for (const voice of this.voices) voice.moveTo(context);
  }
}

class PageVoice implements Voice {
  onEnd: (() => void) | null = null;
  private source!: AudioBufferSourceNode;
  private gain!: GainNode;
  private begin = 0;

  constructor(
    private readonly buffer: AudioBuffer,
    private readonly loop: boolean,
    private readonly volume: number,
    private readonly forget: () => void,
  ) {}

  start(context: AudioContext, offset = 0): void {
    this.gain = new GainNode(context, { gain: this.volume });
    this.source = new AudioBufferSourceNode(context, { buffer: this.buffer, loop: this.loop });
    this.source.connect(this.gain).connect(context.destination);
    this.source.onended = () => this.end();
    this.source.start(0, offset);
    this.begin = context.currentTime - offset;
  }

  /** Music goes on there; a short sound would come too late. */
  moveTo(context: AudioContext): void {
    this.source.onended = null;
    const played = this.source.context.currentTime - this.begin;
    if (this.loop) this.start(context, played % this.buffer.duration);
    else this.end();
  }

  stop(): void {
    this.onEnd = null;
    this.source.stop();
  }

  private end(): void {
    this.gain.disconnect();
    this.forget();
    if (this.onEnd) guarded('end of a sound', this.onEnd);
  }
}
