import type { NodeData, PropValue } from '../../src/engine/assets/format';
import { atlasOfPicture } from '../art/homes';
import { node, type Place, withComponent } from './node';

/**
 * Refers to a picture: by its name in `content/art/README.md`, as "atlas path#name", or by the path
 * of a picture without an atlas.
 */
export function frame(name: string): PropValue {
  if (/#|^(gameassets|remote)\//.test(name)) return { $frame: name };
  return { $frame: `${atlasOfPicture(name)}#${name}` };
}

export interface PicturePlace extends Place {
  /** Tint: the picture's own colours are multiplied with this colour. */
  readonly color?: string;
  readonly flipX?: boolean;
}

/** Shows a whole picture, in its own size unless `place` sets another. */
export function sprite(
  name: string,
  picture: string,
  { color, flipX, ...place }: PicturePlace = {},
  ...children: NodeData[]
): NodeData {
  const look = { frame: frame(picture), color, flipX };
  return node(name, withComponent(place, 'Sprite', look), ...children);
}

/**
 * Continues a wide picture at both sides with its mirror image, because it isn't wide enough for
 * tablets and unfolded phones.
 */
export const mirrorWings = (picture: string, width: number, place: PicturePlace = {}): NodeData[] =>
  [1 - width, width - 1].map((x) => sprite('wing', picture, { ...place, x, flipX: true }));

/** Shows a picture that can be stretched: its borders keep their size. */
export function plate(
  name: string,
  picture: string,
  { color, ...place }: PicturePlace,
  ...children: NodeData[]
): NodeData {
  const look = { frame: frame(picture), type: 'sliced', color };
  return node(name, withComponent(place, 'Sprite', look), ...children);
}

/** Icons that mean "watch a video". Some platforms require their own icon instead. */
const videoSigns: ReadonlySet<string> = new Set(['icon/clapper-board', 'badge/video']);

/**
 * `picture` is the name of an icon without "icon/", or the name of any frame that contains a "/".
 */
export const icon = (
  name: string,
  picture: string,
  size: number,
  place: PicturePlace = {},
  ...children: NodeData[]
): NodeData => {
  const whole = picture.includes('/') ? picture : `icon/${picture}`;
  const sized = { width: size, height: size, ...place };
  const own = videoSigns.has(whole)
    ? withComponent(sized, 'VideoIcon', { tt: frame('icon_video_tt') })
    : sized;
  return sprite(name, whole, own, ...children);
};
