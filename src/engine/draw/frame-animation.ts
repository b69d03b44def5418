import { Emitter } from '../base/emitter';
import { Component } from '../scene/component';
import { registered } from '../scene/registry';
import { framePace } from '../time/frame-pace';
import type { Frame } from './frame';
import { Sprite } from './sprite';

export interface FrameClip {
  readonly name: string;
  readonly frames: readonly Frame[];
  /** Frames a second. */
  readonly rate: number;
  readonly loop?: boolean;
}

interface FrameAnimationEvents {
  /** A clip that doesn't loop has shown its last frame for its time. */
  finished: [clip: string];
}

/** Plays clips of frames on the node's sprite. */
@registered('FrameAnimation')
export class FrameAnimation extends Component {
  readonly events = new Emitter<FrameAnimationEvents>();
  clips: FrameClip[] = [];
  /** Starts by itself when the node first becomes active. */
  defaultClip = '';
  speed = 1;

  private clip: FrameClip | null = null;
  private time = 0;

  /** Name of the clip that plays; empty when none does. */
  get playing(): string {
    return this.clip?.name ?? '';
  }

  override onLoad(): void {
    if (this.defaultClip && !this.clip) this.play();
  }

  /** From its first frame, also when it plays already. Returns whether there is such a clip. */
  play(name = this.defaultClip): boolean {
    const clip = this.clips.find((one) => one.name === name && one.frames.length > 0);
    this.clip = clip ?? null;
    this.time = 0;
    this.show(0);
    return clip !== undefined;
  }

  /** Leaves the frame that is shown. */
  stop(): void {
    this.clip = null;
  }

  override update(delta: number): void {
    const { clip } = this;
    if (!clip) return;
    framePace.keepHalf();
    this.time += delta * this.speed;
    // A sum of frame times may fall short by a rounding error.
    const index = Math.floor(this.time * clip.rate + 1e-6);
    const { length } = clip.frames;
    if (clip.loop || index < length) {
      this.show(index % length);
      return;
    }
    this.show(length - 1);
    this.clip = null;
    this.events.emit('finished', clip.name);
  }

  private show(index: number): void {
    const frame = this.clip?.frames[index];
    const sprite = this.node.getComponent(Sprite);
    if (frame && sprite) sprite.frame = frame;
  }
}
