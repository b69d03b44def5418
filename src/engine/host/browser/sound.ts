import { guarded } from '../../base/errors';
import type { SoundData, SoundOutput, Voice } from '../host';
import { SilentVoice } from '../silent-voice';

interface Decoded extends SoundData {
  readonly buffer: AudioBuffer;
}

/**
 * Web Audio. Browsers keep it silent until the first touch, and phones interrupt it for calls, so
 * every touch wakes it when it should be heard.
 */
export class PageSound implements SoundOutput {
  private context: AudioContext | null = null;
  private muted = false;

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

  play(data: SoundData, { loop, volume, offset = 0 }: Parameters<SoundOutput['play']>[1]): Voice {
    const context = this.open();
    // Played to a sleeping output, all sounds until the first touch would burst out with it. Music
    // waits for that touch.
    if (context.state !== 'running' && !loop) {
      return new SilentVoice(data.duration, false, volume, offset);
    }
    return new PageVoice(context, (data as Decoded).buffer, loop, volume, offset);
  }

  setMuted(muted: boolean): void {
    this.muted = muted;
    if (muted) void this.context?.suspend().catch(() => {});
    else this.wake();
  }

  private open(): AudioContext {
    this.context ??= new AudioContext({ latencyHint: 'interactive' });
    return this.context;
  }

  private wake(): void {
    if (this.muted || !this.context || this.context.state === 'running') return;
    // Refused until the player has touched the page; the next touch tries again.
    void this.context.resume().catch(() => {});
  }
}

class PageVoice implements Voice {
  onEnd: (() => void) | null = null;
  private readonly source: AudioBufferSourceNode;
  private readonly gain: GainNode;
  private readonly begin: number;

  constructor(
    private readonly context: AudioContext,
    private readonly buffer: AudioBuffer,
    private readonly loop: boolean,
    volume: number,
    offset: number,
  ) {
    this.gain = new GainNode(context, { gain: volume });
    this.source = new AudioBufferSourceNode(context, { buffer, loop });
    this.source.connect(this.gain).connect(context.destination);
    this.source.onended = () => {
      this.gain.disconnect();
      if (this.onEnd) guarded('end of a sound', this.onEnd);
    };
    this.source.start(0, offset);
    this.begin = context.currentTime - offset;
  }

  get volume(): number {
    return this.gain.gain.value;
  }

  set volume(value: number) {
    // A short slope: a jump would crackle.
    this.gain.gain.setTargetAtTime(value, this.context.currentTime, 0.01);
  }

  get position(): number {
    const played = this.context.currentTime - this.begin;
    const { duration } = this.buffer;
    return this.loop ? played % duration : Math.min(played, duration);
  }

  stop(): void {
    this.onEnd = null;
    this.source.stop();
  }
}
