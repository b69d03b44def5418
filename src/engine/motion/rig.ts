/*
 * Converts skeleton data once into indexes and flat number lists, so that playing needs no lookups
 * of bone names. The constructor's order matters: the bones fill the table of places, the rest
 * pose follows, and the animations come last because their keys are combined with the rest pose.
 * Pictures are resolved later, first to an attachment by skin and then to a frame. Faulty bone
 * references stop the construction with an error that names the skeleton.
 */
import type { AnimationData, AttachmentData, Key, SkeletonData } from '../assets/format';
import { easeNamed } from '../base/ease';
import { colorParts } from '../draw/color';
import type { Frame } from '../draw/frame';
import { type Pose, type Timeline, VALUE, VALUE_COUNT } from './pose';

export interface RigBone {
  /** Index of the parent in the list of bones; -1 for a bone without a parent. */
  readonly parent: number;
  /** Name of the picture that the bone shows unless an animation changes it. */
  readonly picture: string;
}

/**
 * `times` and `pictures` run in parallel: the picture at an index is shown from the time at the
 * same index.
 */
export interface PictureTimeline {
  readonly bone: number;
  readonly times: readonly number[];
  readonly pictures: readonly string[];
}

/**
 * The values in `timelines` already include the bone's rest pose, so applying one replaces the
 * number in the pose instead of adding to it.
 */
export interface RigAnimation {
  readonly name: string;
  readonly duration: number;
  readonly mix: number;
  readonly timelines: readonly Timeline[];
  readonly pictures: readonly PictureTimeline[];
  /** Sorted by time. */
  readonly events: readonly { readonly time: number; readonly name: string }[];
}

/** A skeleton's data, prepared for playing. All components that show this skeleton share it. */
export class Rig {
  readonly bones: readonly RigBone[];
  /** Indexes of the bones in the order in which they are drawn. */
  readonly drawOrder: readonly number[];
  readonly restPose: Pose;
  readonly animations: ReadonlyMap<string, RigAnimation>;

  private readonly places = new Map<string, number>();

  /**
   * `frames` returns the frame for the name of a picture in `data`. Pictures without a frame aren't
   * shown.
   */
  constructor(
    readonly name: string,
    private readonly data: SkeletonData,
    private readonly frames: (name: string) => Frame | null,
  ) {
    this.bones = data.bones.map(({ name: bone, parent, picture = bone }, place) => {
      if (this.places.has(bone)) this.refuse(`two bones are named "${bone}"`);
      // The parent is looked up before the bone itself is entered, so a bone can't be its own
      // parent. Parents therefore have smaller indexes than their children, and Figure relies on
      // this when it places bones in a single pass.
      const above =
        parent === undefined ? -1 : this.requireBoneIndex(parent, `the parent of "${bone}"`);
      this.places.set(bone, place);
      return { parent: above, picture };
    });
    const order = (place: number): number => data.bones[place]?.order ?? 0;
    // The sort is stable, so bones with equal order keep their place in the list. Orders 1, 0, 0
    // give the indexes 1, 2, 0.
    this.drawOrder = [...data.bones.keys()].sort((a, b) => order(a) - order(b));
    // The sequence of these nine numbers must match the indexes in VALUE. Opacity comes as 0 to
    // 255 and is stored as 0 to 1.
    this.restPose = Float64Array.from(
      data.bones.flatMap((bone) => [
        bone.x ?? 0,
        bone.y ?? 0,
        bone.angle ?? 0,
        bone.scaleX ?? 1,
        bone.scaleY ?? 1,
        (bone.opacity ?? 255) / 255,
        ...colorShares(bone.color ?? '#ffffff'),
      ]),
    );
    this.animations = new Map(
      Object.entries(data.animations).map(([id, animation]) => [
        id,
        this.prepareAnimation(id, animation),
      ]),
    );
  }

  findAttachment(skin: string, picture: string): AttachmentData | null {
    const { skins } = this.data;
    // A skin needs to contain only the pictures that differ from the default ones. An unknown skin
    // name shows the default pictures.
    return skins[skin]?.[picture] ?? skins.default?.[picture] ?? null;
  }

  findFrame(attachment: AttachmentData): Frame | null {
    return this.frames(attachment.frame);
  }

  private prepareAnimation(name: string, data: AnimationData): RigAnimation {
    const timelines: Timeline[] = [];
    const pictures: PictureTimeline[] = [];
    for (const [boneName, { color, picture, ...numbers }] of Object.entries(data.bones)) {
      const bone = this.requireBoneIndex(boneName, `a bone of animation "${name}"`);
      const add = (value: number, keys: readonly Key[], change: Change): void => {
        // For the bone at index 1, scaleX has the place 1 * 9 + 3 = 12.
        const place = bone * VALUE_COUNT + value;
        timelines.push(
          createTimeline(place, keys, (key) => change(this.restPose[place] as number, key)),
        );
      };
      for (const [property, keys] of Object.entries(numbers)) {
        const change = changes[property as keyof typeof changes];
        if (!change) this.refuse(`animation "${name}" changes the unknown value "${property}"`);
        add(VALUE[property as keyof typeof VALUE], keys, change);
      }
      // A colour becomes three timelines with the same times and easings, one for each of red,
      // green and blue.
      for (const part of color ? [0, 1, 2] : []) {
        const keys = color?.map(
          ([time, value, ease]): Key => [time, colorShares(value)[part] as number, ease],
        );
        add(VALUE.color + part, keys ?? [], product);
      }
      if (picture) {
        const [times, names] = [picture.map(([time]) => time), picture.map(([, shown]) => shown)];
        pictures.push({ bone, times, pictures: names });
      }
    }
    // Sorts a copy, so the loaded data keeps its order. Events at the same time stay in the order
    // of the data.
    const events = [...(data.events ?? [])].sort((a, b) => a.time - b.time);
    return { name, duration: data.duration, mix: data.mix ?? 0.1, timelines, pictures, events };
  }

  private requireBoneIndex(bone: string, role: string): number {
    return (
      this.places.get(bone) ??
      this.refuse(`${role}, "${bone}", doesn't exist or comes later in the list`)
    );
  }

  private refuse(reason: string): never {
    throw new Error(`Skeleton "${this.name}": ${reason}.`);
  }
}

/** Calculates a value of the pose from the bone's own value and the value of a key. */
type Change = (own: number, key: number) => number;

/**
 * Keys are relative to the rest pose: a bone that rests at 90 degrees stands at 180 with an angle
 * key of 90, and a scale key of 1 changes nothing.
 */
const sum: Change = (own, key) => own + key;
const product: Change = (own, key) => own * key;
const changes = {
  x: sum,
  y: sum,
  angle: sum,
  scaleX: product,
  scaleY: product,
  // Only the key is in the range 0 to 255: an own opacity of 1 and a key of 127.5 give 0.5.
  opacity: (own: number, key: number) => (own * key) / 255,
};

/**
 * The keys aren't sorted here, and keyIndexAt searches from the end, so the data must list them by
 * ascending time. A key without an easing moves linearly to the next.
 */
const createTimeline = (
  place: number,
  keys: readonly Key[],
  valueFor: (key: number) => number,
): Timeline => ({
  place,
  times: keys.map(([time]) => time),
  values: keys.map(([, key]) => valueFor(key)),
  eases: keys.map(([, , ease = 'linear']) => (ease === 'step' ? null : easeNamed(ease))),
});

/** Returns red, green and blue, each from 0 to 1. */
const colorShares = (color: string): number[] =>
  [16, 8, 0].map((shift) => ((colorParts(color).rgb >> shift) & 255) / 255);
