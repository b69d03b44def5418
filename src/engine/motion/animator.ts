import { applyTimeline, keyIndexAt, mixIntoPose, type Pose } from './pose';
import type { Rig, RigAnimation } from './rig';
import { Track, type TrackListener } from './track';

/** Calculates a skeleton's pose from the animations on its tracks. */
export class Animator {
  readonly pose: Pose;
  /** Name of the picture that each bone shows. */
  readonly pictures: string[];

  private readonly tracks: Track[] = [];
  private stale = true;
  /**
   * Whether the current pose comes from an animation. If so, the next animation starts with a
   * transition from this pose.
   */
  private animated = false;
  private readonly mixFrom: Pose;
  private mixTime = 0;
  private mixLeft = 0;

  constructor(
    readonly rig: Rig,
    private readonly listener: Omit<TrackListener, 'begin'>,
  ) {
    this.pose = rig.restPose.slice();
    this.mixFrom = rig.restPose.slice();
    this.pictures = rig.bones.map((bone) => bone.picture);
  }

  /**
   * Returns a track, and creates it if needed. Where several tracks change the same value, the one
   * with the highest index wins.
   */
  track(index: number): Track {
    while (this.tracks.length <= index) {
      this.tracks.push(new Track({ ...this.listener, begin: (next) => this.startMix(next) }));
    }
    return this.tracks[index] as Track;
  }

  advance(delta: number): void {
    for (const track of this.tracks) {
      if (!track.isRunning) continue;
      track.advance(delta);
      this.stale = true;
    }
    if (this.mixLeft > 0) {
      this.mixLeft -= delta;
      this.stale = true;
    }
  }

  /** Recalculates the pose if anything has moved. Returns whether it did. */
  updatePose(): boolean {
    if (!this.stale) return false;
    this.stale = false;
    // If no track has an animation, the last pose stays.
    if (!this.tracks.some((track) => track.animation)) return true;
    this.applyRestPose();
    for (const { animation, time } of this.tracks)
      if (animation) this.applyAnimation(animation, time);
    if (this.mixLeft > 0) mixIntoPose(this.mixFrom, this.pose, 1 - this.mixLeft / this.mixTime);
    this.animated = true;
    return true;
  }

  /**
   * Ends the track's animations. The pose then comes only from the animations of other tracks. If
   * there are none, the last pose stays.
   */
  clearTrack(track: number): void {
    this.track(track).dropAnimations();
    this.stale = true;
  }

  clearTracks(): void {
    for (const track of this.tracks) track.dropAnimations();
  }

  resetPose(): void {
    this.applyRestPose();
    this.animated = false;
    this.mixLeft = 0;
    this.stale = true;
  }

  private startMix({ mix }: RigAnimation): void {
    this.stale = true;
    if (!this.animated) return;
    this.mixFrom.set(this.pose);
    this.mixTime = mix;
    this.mixLeft = mix;
  }

  private applyRestPose(): void {
    this.pose.set(this.rig.restPose);
    for (let i = 0; i < this.pictures.length; i++) {
      this.pictures[i] = this.rig.bones[i]?.picture ?? '';
    }
  }

  private applyAnimation({ timelines, pictures }: RigAnimation, time: number): void {
    for (const timeline of timelines) applyTimeline(timeline, time, this.pose);
    for (const { bone, times, pictures: names } of pictures) {
      if (time >= (times[0] as number))
        this.pictures[bone] = names[keyIndexAt(times, time)] as string;
    }
  }
}
