import { host, type Voice } from '../host/host';
import { tween } from '../motion/tween';
import { tweens } from '../motion/tweens';
import { Component } from '../scene/component';
import { registered } from '../scene/registry';
import type { AudioClip } from './audio-clip';

/**
 * Plays one clip, such as music, and any number of short ones beside it. Without a clip, or after
 * its node is gone, it does nothing.
 */
@registered('AudioSource')
export class AudioSource extends Component {
  loop = false;

  private ownClip: AudioClip | null = null;
  private voice: Voice | null = null;
  /** Where a paused clip goes on. */
  private pausedAt: number | null = null;
  private readonly oneShots = new Set<Voice>();
  private loudness = 1;
  private share = 1;

  get clip(): AudioClip | null {
    return this.ownClip;
  }
  set clip(value: AudioClip | null) {
    if (value === this.ownClip) return;
    this.stop();
    this.ownClip = value;
  }

  /** 0 to 1. */
  get volume(): number {
    return this.loudness;
  }
  set volume(value: number) {
    this.loudness = Math.min(Math.max(value, 0), 1);
    this.refreshVolume();
  }

  /** The clip's own part of the volume, 0 to 1. Short sounds beside it don't fade with it. */
  get level(): number {
    return this.share;
  }
  set level(value: number) {
    this.share = Math.min(Math.max(value, 0), 1);
    this.refreshVolume();
  }

  get playing(): boolean {
    return this.voice !== null;
  }

  /** From the start, at full level. */
  play(): void {
    this.stop();
    this.level = 1;
    this.begin(0);
  }

  stop(): void {
    tweens.stopAllOf(this);
    this.voice?.stop();
    this.voice = null;
    this.pausedAt = null;
  }

  pause(): void {
    if (!this.voice) return;
    const { position } = this.voice;
    this.stop();
    this.pausedAt = position;
  }

  /** Goes on where it was paused. */
  resume(): void {
    if (this.pausedAt === null) return;
    const position = this.pausedAt;
    this.pausedAt = null;
    this.begin(position);
  }

  /** A clip that has faded to 0 stops. */
  fade(level: number, seconds: number): void {
    tweens.stopAllOf(this);
    const way = tween<AudioSource>(this).to(seconds, { level });
    if (level === 0) way.call(() => this.stop());
    way.start();
  }

  /** `scale` is its part of the volume. */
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

  private begin(offset: number): void {
    if (!this.ownClip || !this.isValid) return;
    const volume = this.loudness * this.share;
    const voice = host().sound.play(this.ownClip.data, { loop: this.loop, volume, offset });
    this.voice = voice;
    voice.onEnd = () => {
      this.voice = null;
    };
  }

  private refreshVolume(): void {
    if (this.voice) this.voice.volume = this.loudness * this.share;
  }
}
