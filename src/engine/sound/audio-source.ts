import { host, type Voice } from '../host/host';
import { Component } from '../scene/component';
import { registered } from '../scene/registry';
import type { AudioClip } from './audio-clip';

/**
 * Plays one clip, such as music, and any number of short ones at the same time. Without a clip, or
 * after its node is destroyed, it does nothing.
 */
@registered('AudioSource')
export class AudioSource extends Component {
  loop = false;

  private ownClip: AudioClip | null = null;
  private voice: Voice | null = null;
  private readonly oneShots = new Set<Voice>();
  private loudness = 1;

  get clip(): AudioClip | null {
    return this.ownClip;
  }
  set clip(value: AudioClip | null) {
    if (value === this.ownClip) return;
    this.stop();
    this.ownClip = value;
  }

  /** From 0 (silent) to 1 (loudest). */
  get volume(): number {
    return this.loudness;
  }
  set volume(value: number) {
    this.loudness = Math.min(Math.max(value, 0), 1);
    if (this.voice) this.voice.volume = this.loudness;
  }

  get isPlaying(): boolean {
    return this.voice !== null;
  }

  /** Plays the clip from its beginning, even if it is already playing. */
  play(): void {
    this.stop();
    if (!this.ownClip || !this.isValid) return;
    const voice = host().sound.play(this.ownClip.data, { loop: this.loop, volume: this.loudness });
    this.voice = voice;
    voice.onEnd = () => {
      this.voice = null;
    };
  }

  stop(): void {
    this.voice?.stop();
    this.voice = null;
  }

  /**
   * Plays a short clip at the same time as the source's own clip. `scale` is the short clip's
   * volume relative to the source's volume, from 0 to 1.
   */
  playOneShot(clip: AudioClip | null, scale = 1): void {
    if (!clip || !this.isValid) return;
    const volume = Math.min(Math.max(scale, 0), 1) * this.loudness;
    const voice = host().sound.play(clip.data, { loop: false, volume });
    this.oneShots.add(voice);
    voice.onEnd = () => this.oneShots.delete(voice);
  }

  override onDestroy(): void {
    this.stop();
    for (const voice of this.oneShots) voice.stop();
    this.oneShots.clear();
  }
}
