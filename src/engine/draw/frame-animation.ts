import { Component } from '../scene/component';
import { registered } from '../scene/registry';
import { framePace } from '../time/frame-pace';
import type { Frame } from './frame';
import { Sprite } from './sprite';

interface FrameClip {
  readonly frames: readonly Frame[];
  /** Frames a second. */
  readonly rate: number;
  readonly loop?: boolean;
}

/** Plays frames on the node's sprite. After the end, the last frame stays visible. */
@registered('FrameAnimation')
export class FrameAnimation extends Component {
  private clip: FrameClip | null = null;
  private time = 0;

  play(clip: FrameClip): void {
    this.clip = clip;
    this.time = 0;
    this.show(0);
  }

  /** The current frame stays visible. */
  stop(): void {
    this.clip = null;
  }

  override update(delta: number): void {
    const { clip } = this;
    if (!clip) return;
    framePace.ensureHalfRateBriefly();
    this.time += delta;
    // Because of rounding, frame times may add up to slightly less than they should.
    const index = Math.floor(this.time * clip.rate + 1e-6);
    const { length } = clip.frames;
    this.show(clip.loop ? index % length : Math.min(index, length - 1));
    if (!clip.loop && index >= length) this.stop();
  }

  private show(index: number): void {
    const frame = this.clip?.frames[index];
    const sprite = this.node.getComponent(Sprite);
    if (frame && sprite) sprite.frame = frame;
  }
}
