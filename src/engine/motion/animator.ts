import { applyTimeline, keyAt, mixPoses, type Pose } from './pose';
import type { Rig, RigAnimation } from './rig';
import { Track, type TrackListener } from './track';

/** Works out a skeleton's pose from the animations on its tracks. */
export class Animator {
  readonly pose: Pose;
  /** The name of the picture that each bone shows. */
  readonly pictures: string[];

  private readonly tracks: Track[] = [];
  private stale = true;
  /** Whether the pose comes from an animation, from which the next one can take over. */
  private animated = false;
  private readonly mixFrom: Pose;
  private mixTime = 0;
  private mixLeft = 0;

  constructor(
    readonly rig: Rig,
    private readonly listener: Omit<TrackListener, 'begin'>,
  ) {
    this.pose = rig.rest.slice();
    this.mixFrom = rig.rest.slice();
    this.pictures = rig.bones.map((bone) => bone.picture);
  }

  /** Higher tracks rule over lower ones where both move the same. */
  track(index: number): Track {
    while (this.tracks.length <= index) {
      this.tracks.push(new Track({ ...this.listener, begin: (next) => this.begin(next) }));
    }
    return this.tracks[index] as Track;
  }

  advance(delta: number): void {
    for (const track of this.tracks) {
      if (!track.running) continue;
      track.advance(delta);
      this.stale = true;
    }
    if (this.mixLeft > 0) {
      this.mixLeft -= delta;
      this.stale = true;
    }
  }

  /** Works the pose out anew if anything moved; returns whether it did. */
  refresh(): boolean {
    if (!this.stale) return false;
    this.stale = false;
    // Without any animation the pose stays as it was left.
    if (!this.tracks.some((track) => track.animation)) return true;
    this.toRest();
    for (const { animation, time } of this.tracks) if (animation) this.apply(animation, time);
    if (this.mixLeft > 0) mixPoses(this.mixFrom, this.pose, 1 - this.mixLeft / this.mixTime);
    this.animated = true;
    return true;
  }

  /** Leaves the pose, but for what other tracks go on moving. */
  clear(track: number): void {
    this.track(track).clear();
    this.stale = true;
  }

  clearAll(): void {
    for (const track of this.tracks) track.clear();
  }

  reset(): void {
    this.toRest();
    this.animated = false;
    this.mixLeft = 0;
    this.stale = true;
  }

  private begin({ mix }: RigAnimation): void {
    this.stale = true;
    if (!this.animated) return;
    this.mixFrom.set(this.pose);
    this.mixTime = mix;
    this.mixLeft = mix;
  }

  private toRest(): void {
    this.pose.set(this.rig.rest);
    for (let i = 0; i < this.pictures.length; i++) {
      this.pictures[i] = this.rig.bones[i]?.picture ?? '';
    }
  }

  private apply({ timelines, pictures }: RigAnimation, time: number): void {
    for (const timeline of timelines) applyTimeline(timeline, time, this.pose);
    for (const { bone, times, pictures: names } of pictures) {
      if (time >= (times[0] as number)) this.pictures[bone] = names[keyAt(times, time)] as string;
    }
  }
}
