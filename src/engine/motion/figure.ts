import { type Container, Matrix, Sprite } from 'pixi.js';
import { stage } from '../stage';
import { clock } from '../time/clock';
import { framePace } from '../time/frame-pace';
import { type Pose, VALUE, VALUE_COUNT } from './pose';
import type { Rig } from './rig';

/** A bone on the screen. In its matrix, y points down, as in PixiJS. */
class Bone {
  readonly matrix = new Matrix();
  readonly sprite = new Sprite({ anchor: 0.5, visible: false });
  /** Position, rotation and stretch of the picture in relation to the bone. */
  readonly offset = new Matrix();
  opacity = 1;
  r = 1;
  g = 1;
  b = 1;
  /** Name of the picture in the skin. */
  picture = '';

  constructor(readonly parent: Bone | null) {}
}

/** The pictures of a skeleton: one PixiJS sprite for each bone, placed where the bone is. */
export class Figure {
  private readonly bones: Bone[] = [];
  private skin = '';
  private grey = false;

  constructor(
    private readonly rig: Rig,
    private readonly container: Container,
  ) {
    for (const { parent } of rig.bones) this.bones.push(new Bone(this.bones[parent] ?? null));
    for (const place of rig.drawOrder) container.addChild((this.bones[place] as Bone).sprite);
  }

  /**
   * `pictures` contains the name of each bone's picture. Returns whether the figure looks different
   * from when it was last drawn.
   */
  showPoseAndCheckChange(
    pose: Pose,
    pictures: readonly string[],
    skin: string,
    grey: boolean,
  ): boolean {
    const anew = skin !== this.skin || grey !== this.grey;
    this.skin = skin;
    this.grey = grey;
    const world = this.container.worldTransform;
    let differs = false;
    for (let i = 0; i < this.bones.length; i++) {
      const bone = this.bones[i] as Bone;
      placeBone(bone, pose, i * VALUE_COUNT);
      if (anew || bone.picture !== pictures[i]) {
        this.setPicture(bone, pictures[i] as string);
        differs = true;
      }
      if (bone.sprite.visible && placeSprite(bone, world)) differs = true;
    }
    return differs;
  }

  /** Whether a visible picture of the skeleton is at this point. y points down. */
  containsPoint(x: number, y: number): boolean {
    return this.bones.some(({ sprite, offset, matrix }) => {
      const isSeen = sprite.visible && sprite.alpha > 0;
      return (
        isSeen && sprite.containsPoint(drawn.appendFrom(offset, matrix).applyInverse({ x, y }))
      );
    });
  }

  destroy(): void {
    for (const { sprite } of this.bones) sprite.destroy();
  }

  private setPicture(bone: Bone, picture: string): void {
    const { sprite, offset } = bone;
    bone.picture = picture;
    const attachment = this.rig.findAttachment(this.skin, picture);
    const frame = attachment && this.rig.findFrame(attachment);
    sprite.visible = frame !== null;
    if (!frame) return;
    sprite.texture = (this.grey ? frame.grey : frame).texture;
    const { x = 0, y = 0, angle = 0, width = frame.width, height = frame.height } = attachment;
    offset.identity().scale(width / frame.width, height / frame.height);
    offset.rotate(-angle * RADIANS).translate(x, -y);
  }
}

const RADIANS = Math.PI / 180;

function placeBone(bone: Bone, pose: Pose, at: number): void {
  const { matrix, parent } = bone;
  const turn = (pose[at + VALUE.angle] as number) * RADIANS;
  const cos = turn === 0 ? 1 : Math.cos(turn);
  const sin = turn === 0 ? 0 : Math.sin(turn);
  const scaleX = pose[at + VALUE.scaleX] as number;
  const scaleY = pose[at + VALUE.scaleY] as number;
  matrix.set(
    cos * scaleX,
    -sin * scaleX,
    sin * scaleY,
    cos * scaleY,
    pose[at + VALUE.x] as number,
    -(pose[at + VALUE.y] as number),
  );
  bone.opacity = pose[at + VALUE.opacity] as number;
  bone.r = pose[at + VALUE.color] as number;
  bone.g = pose[at + VALUE.color + 1] as number;
  bone.b = pose[at + VALUE.color + 2] as number;
  if (!parent) return;
  matrix.prepend(parent.matrix);
  bone.opacity *= parent.opacity;
  bone.r *= parent.r;
  bone.g *= parent.g;
  bone.b *= parent.b;
}

const drawn = new Matrix();

/**
 * Speed in design units per second. A movement up to this speed looks smooth even if only every
 * second frame is shown.
 */
const GENTLE = 150;
/** Speed in design units a second up to which every fourth frame is enough for a movement. */
const SLOW = 20;
/**
 * Greatest distance in design units that players can't see. It is less than a pixel on the sharpest
 * phone.
 */
const UNSEEN = 0.5;

/** Returns about how far the picture's edge has moved since it was last drawn. */
function movedDistance({ localTransform: last, texture }: Sprite, next: Matrix): number {
  const across = Math.max(Math.abs(next.a - last.a), Math.abs(next.b - last.b));
  const along = Math.max(Math.abs(next.c - last.c), Math.abs(next.d - last.d));
  const shift = Math.max(Math.abs(next.tx - last.tx), Math.abs(next.ty - last.ty));
  return shift + Math.max(across * texture.width, along * texture.height) / 2;
}

/**
 * Whether the picture is completely to the left or right of the screen, like the NPC on an order
 * card that was scrolled away. `world` converts to the surface's units.
 */
function isBesideScreen(
  { texture }: Sprite,
  { a, b, c, d, tx, ty }: Matrix,
  world: Matrix,
): boolean {
  const across = Math.abs(world.a * a + world.c * b) * texture.width;
  const reach = (across + Math.abs(world.a * c + world.c * d) * texture.height) / 2;
  const x = world.a * tx + world.c * ty + world.tx;
  return x < -reach || x > stage.size.width * stage.scale + reach;
}

/**
 * Moves the picture of a bone to its place on the screen. Returns whether a player could see a
 * difference from the last drawing.
 */
function placeSprite({ sprite, matrix, offset, opacity, r, g, b }: Bone, world: Matrix): boolean {
  drawn.appendFrom(offset, matrix);
  const staysBeside =
    isBesideScreen(sprite, drawn, world) && isBesideScreen(sprite, sprite.localTransform, world);
  const stride = staysBeside ? 0 : movedDistance(sprite, drawn);
  if (stride > GENTLE * clock.delta) framePace.ensureFullRate();
  else if (stride > UNSEEN + SLOW * clock.delta) framePace.ensureHalfRateBriefly();
  sprite.position.set(drawn.tx, drawn.ty);
  sprite.scale.set(Math.hypot(drawn.a, drawn.b), Math.hypot(drawn.c, drawn.d));
  // Needs two angles instead of one rotation, because a stretched bone slants the bones and
  // pictures attached to it.
  sprite.skew.set(Math.atan2(drawn.c, drawn.d), Math.atan2(drawn.b, drawn.a));
  const tint = (Math.round(r * 255) << 16) | (Math.round(g * 255) << 8) | Math.round(b * 255);
  if (sprite.alpha === opacity && sprite.tint === tint) return stride > UNSEEN;
  framePace.ensureHalfRateBriefly();
  sprite.alpha = opacity;
  sprite.tint = tint;
  return true;
}
